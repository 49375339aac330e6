#include "ui/helpers/Classes.h"

#include "ui/helpers/UI_Helper.h"

void RegisterUiHelperClasses() {
  engine::Register<UI_Helper>("UI_Helper");
}
