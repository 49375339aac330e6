#include "world/alliance/Classes.h"

#include "engine/core/Class.h"
#include "world/alliance/LC_LeagueBoxManager.h"
#include "world/alliance/LC_LeagueBoxObject.h"
#include "world/alliance/LC_LeagueIndependDataManager.h"
#include "world/alliance/LC_LeagueInfoManager.h"
#include "world/alliance/UI_LeagueBoxTitle.h"

// Templates of boxes may still carry it; it does nothing.
class LC_Action_LeagueBox : public engine::Behaviour {};

static void Describe(engine::Class<LC_Action_LeagueBox>& type) {
  type.Base<engine::Behaviour>();
}

void RegisterAllianceClasses() {
  engine::Register<LC_LeagueInfoManager>();
  engine::Register<LC_LeagueInfoManager::DataEntry>();
  engine::Register<LC_LeagueIndependDataManager>();
  engine::Register<LC_LeagueBoxManager>();
  engine::Register<LC_LeagueBoxObject>();
  engine::Register<UI_LeagueBoxTitle>();
  engine::Register<LC_Action_LeagueBox>();
}
