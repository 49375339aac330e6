#include "app/helpers/Classes.h"

#include "app/helpers/Util.h"
#include "config/LC_DBHelper.h"
#include "engine/core/Class.h"
#include "util/LC_Helper.h"
#include "util/UT_Helper.h"

void RegisterHelperClasses() {
  engine::Register<UT_Helper::FormerShaders>();
  engine::Register<LC_Helper>();
  engine::Register<UT_Helper>();
  engine::Register<Util>();
  engine::Register<LC_DBHelper>();
  engine::Register<LC_DBHelper::TaskSimpleEntry>();
}
