#include "ui/helpers/Classes.h"

#include "engine/core/Class.h"
#include "ui/helpers/UI_Grey.h"
#include "ui/helpers/UI_Helper.h"
#include "ui/helpers/UI_Language.h"
#include "ui/helpers/UI_TextThousandsSeparator.h"

void RegisterUiHelperClasses() {
  engine::Register<UI_Helper>();
  engine::Register<UI_Grey>();
  engine::Register<UI_Language>();
  engine::Register<UI_TextMeshLanguage>();
  engine::Register<UI_TextThousandsSeparator>();
}
