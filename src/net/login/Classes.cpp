#include "net/login/Classes.h"

#include "net/accounts/GameCenterManager.h"
#include "net/accounts/LC_AccountController.h"
#include "net/login/ApplicationManager.h"
#include "net/login/LC_WebManager.h"
#include "net/login/UISystem_UserAgreenment.h"
#include "net/login/UI_LoginFaileNotice.h"
#include "net/login/UI_System_Login.h"

void RegisterLoginClasses() {
  engine::Register<LC_AccountController>("LC_AccountController");
  engine::Register<GameCenterManager>("GameCenterManager");
  engine::Register<UI_LoginFaileNotice>("UI_LoginFaileNotice");
  engine::Register<UI_System_Maintance_Notice>("UI_System_Maintance_Notice");
  engine::Register<UI_System_Login>("UI_System_Login");
  engine::Register<UISystem_UserAgreenment>("UISystem_UserAgreenment");
  engine::Register<LC_WebManager>("LC_WebManager");
  engine::Register<ApplicationManager>("ApplicationManager");
}
