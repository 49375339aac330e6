#include "ui/screens/Classes.h"

#include "ui/screens/UISystem_DebugConsole.h"
#include "ui/screens/UI_System_MiniDebugConsole.h"

using engine::Register;

void RegisterUiScreensClasses() {
  Register<UISystem_DebugConsole>("UISystem_DebugConsole");
  Register<UI_System_MiniDebugConsole>("UI_System_MiniDebugConsole");
}
