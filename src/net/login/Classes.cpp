#include "net/login/Classes.h"

#include "engine/core/Class.h"
#include "net/accounts/GameCenterManager.h"
#include "net/accounts/LC_AccountController.h"
#include "net/login/ApplicationManager.h"
#include "net/login/LC_WebManager.h"
#include "net/login/UISystem_UserAgreenment.h"
#include "net/login/UI_LoginFaileNotice.h"
#include "net/login/UI_System_Login.h"
#include "net/login/UI_System_Maintance_Notice.h"

void RegisterLoginClasses() {
  engine::Register<LC_AccountController>();
  engine::Register<GameCenterManager>();
  engine::Register<UI_LoginFaileNotice>();
  engine::Register<UI_System_Maintance_Notice>();
  engine::Register<UI_System_Login>();
  engine::Register<UISystem_UserAgreenment>();
  engine::Register<LC_WebManager>();
  engine::Register<ApplicationManager>();
}
