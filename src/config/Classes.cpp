#include "config/Classes.h"

#include "config/ConfigRows.h"
#include "config/ConfigTable.h"
#include "config/Database.h"
#include "config/LC_DBManager.h"
#include "engine/core/Class.h"

void RegisterConfigClasses() {
  engine::Register<DatabaseReader>();
  engine::Register<ConfigTable>();
  engine::Register<LC_DBManager>();
  RegisterConfigRows();
}
