#include "app/helpers/Classes.h"

#include "app/helpers/Util.h"
#include "config/LC_DBHelper.h"
#include "util/LC_Helper.h"
#include "util/UT_Helper.h"

void RegisterHelperClasses() {
  engine::RegisterEnum<UT_Helper::LanguageType>("UT_Helper.LanguageType", {{"zh", 1},
                                                                           {"cht", 2},
                                                                           {"en", 3},
                                                                           {"kor", 4},
                                                                           {"jp", 5},
                                                                           {"pt", 6},
                                                                           {"fra", 7},
                                                                           {"spa", 8},
                                                                           {"de", 9},
                                                                           {"ru", 10},
                                                                           {"vie", 12},
                                                                           {"ind", 13},
                                                                           {"th", 14}});
  engine::Register<UT_Helper::FormerShaders>("UT_Helper.FormerShaders");
  engine::Register<LC_Helper>("LC_Helper");
  engine::Register<UT_Helper>("UT_Helper");
  engine::Register<Util>("Util");
  engine::Register<LC_DBHelper>("LC_DBHelper");
  engine::Register<LC_DBHelper::TaskSimpleEntry>("LC_DBHelper.TaskSimpleEntry");
}
