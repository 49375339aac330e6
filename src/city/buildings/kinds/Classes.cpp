#include "city/buildings/kinds/Classes.h"

#include "city/buildings/kinds/LC_Building_AirPlane.h"
#include "city/buildings/kinds/LC_Building_Barracks.h"
#include "city/buildings/kinds/LC_Building_CureCenter.h"
#include "city/buildings/kinds/LC_Building_DefenseCenter.h"
#include "city/buildings/kinds/LC_Building_DrawCard.h"
#include "city/buildings/kinds/LC_Building_EnergyTower.h"
#include "city/buildings/kinds/LC_Building_EquipFactory.h"
#include "city/buildings/kinds/LC_Building_EventHub.h"
#include "city/buildings/kinds/LC_Building_Forge.h"
#include "city/buildings/kinds/LC_Building_GemMine.h"
#include "city/buildings/kinds/LC_Building_LeagueCenter.h"
#include "city/buildings/kinds/LC_Building_MainBase.h"
#include "city/buildings/kinds/LC_Building_Market.h"
#include "city/buildings/kinds/LC_Building_Mine.h"
#include "city/buildings/kinds/LC_Building_Prison.h"
#include "city/buildings/kinds/LC_Building_Road.h"
#include "city/buildings/kinds/LC_Building_StoreHouse.h"
#include "city/buildings/kinds/LC_Building_Wall.h"
#include "city/buildings/kinds/LC_ObservationTower.h"
#include "city/buildings/kinds/PlainKinds.h"
#include "engine/core/Class.h"

// Templates and scripts reach a kind as they reach any building.
template <std::derived_from<LC_Building_Base> Kind>
void Describe(engine::Class<Kind>& type) {
  type.template Base<LC_Building_Base>();
}

void Describe(engine::Class<LC_Building_Barracks>& type) {
  type.Base<LC_Building_Base>().Field<&LC_Building_Barracks::m_kDummy_UnitMoveStart>();
}

void RegisterBuildingKinds() {
  engine::Register<LC_Building_AirPlane>();
  engine::Register<LC_Building_Barracks>();
  engine::Register<LC_Building_CureCenter>();
  engine::Register<LC_Building_DefenseCenter>();
  engine::Register<LC_Building_DrawCard>();
  engine::Register<LC_Building_Embassy>();
  engine::Register<LC_Building_EmergencyCenter>();
  engine::Register<LC_Building_EnergyTower>();
  engine::Register<LC_Building_EquipFactory>();
  engine::Register<LC_Building_EventHub>();
  engine::Register<LC_Building_Forge>();
  engine::Register<LC_Building_GemMine>();
  engine::Register<LC_Building_LeagueCenter>();
  engine::Register<LC_Building_LeagueCommand>();
  engine::Register<LC_Building_MainBase>();
  engine::Register<LC_Building_Market>();
  engine::Register<LC_Building_Mine>();
  engine::Register<LC_Building_Prison>();
  engine::Register<LC_Building_ResearchCenter>();
  engine::Register<LC_Building_Road>();
  engine::Register<LC_Building_Ruling>();
  engine::Register<LC_Building_StoreHouse>();
  engine::Register<LC_Building_TrainingField>();
  engine::Register<LC_Building_Wall>();
  engine::Register<LC_ObservationTower>();
}
