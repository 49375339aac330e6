#include "world/alliance/Classes.h"

#include "engine/core/Class.h"
#include "world/alliance/LC_LeagueBoxManager.h"
#include "world/alliance/LC_LeagueBoxObject.h"
#include "world/alliance/LC_LeagueIndependDataManager.h"
#include "world/alliance/LC_LeagueInfoManager.h"
#include "world/alliance/UI_LeagueBoxTitle.h"

void RegisterAllianceClasses() {
  engine::Register<LC_LeagueInfoManager>();
  engine::Register<LC_LeagueInfoManager::DataEntry>();
  engine::Register<LC_LeagueIndependDataManager>();
  engine::Register<LC_LeagueBoxManager>();
  engine::Register<LC_LeagueBoxObject>();
  engine::Register<UI_LeagueBoxTitle>();
}
