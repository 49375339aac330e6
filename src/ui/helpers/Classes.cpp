#include "ui/helpers/Classes.h"

#include "ui/helpers/UI_Grey.h"
#include "ui/helpers/UI_Helper.h"
#include "ui/helpers/UI_Language.h"

void RegisterUiHelperClasses() {
  using Button = UI_Helper::ButtonType;
  using Show = UI_TextThousandsSeparator::ShowType;
  engine::RegisterEnum<Button>("UI_Helper.ButtonType",
                               {{"BT_NORMAL_BLUE", int64_t(Button::BT_NORMAL_BLUE)},
                                {"BT_NORMAL_GREEN", int64_t(Button::BT_NORMAL_GREEN)},
                                {"BT_NORMAL_RED", int64_t(Button::BT_NORMAL_RED)},
                                {"BT_NORMAL_VIOLET", int64_t(Button::BT_NORMAL_VIOLET)},
                                {"BT_NORMAL_YELLOW", int64_t(Button::BT_NORMAL_YELLOW)},
                                {"BT_OTHER", int64_t(Button::BT_OTHER)}});
  engine::RegisterEnum<Show>("UI_TextThousandsSeparator.ShowType",
                             {{"ST_THOUSANDS_SEPARATOR", int64_t(Show::ST_THOUSANDS_SEPARATOR)},
                              {"ST_BYTE", int64_t(Show::ST_BYTE)}});
  engine::Register<UI_Helper>("UI_Helper");
  engine::Register<UI_Grey>("UI_Grey");
  engine::Register<UI_Language>("UI_Language");
  engine::Register<UI_TextMeshLanguage>("UI_TextMeshLanguage");
  engine::Register<UI_TextThousandsSeparator>("UI_TextThousandsSeparator");
}
