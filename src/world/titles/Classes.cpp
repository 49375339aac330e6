/*
 * Registers the title classes with the engine in one call. What a class offers, such as its base
 * and its fields, stands in a Describe function of its own, as with the city titles, so this list
 * holds nothing but the types.
 */
#include "world/titles/Classes.h"

#include "engine/core/Class.h"
#include "world/titles/CityTitles.h"
#include "world/titles/KingWarTitles.h"
#include "world/titles/MineTitles.h"
#include "world/titles/MonsterTitles.h"
#include "world/titles/SiteTitles.h"
#include "world/titles/UI_WorldEntryTitle.h"
#include "world/titles/UI_WorldEntryTitleBase.h"

// The city title's 3D class comes before the canvas class built on it. In the king war pair the
// plain class comes first, as there the 3D one derives from it.
void RegisterTitleClasses() {
  engine::Register<UI_WorldEntryTitleBase>();
  engine::Register<UI_WorldEntryCityTitle_3D>();
  engine::Register<UI_WorldEntryCityTitle>();
  engine::Register<UI_WorldEntryCapitalCityTitle_3D>();
  engine::Register<UI_WorldEntryCapitalCityTitle>();
  engine::Register<UI_WorldEntryStationTitle_3D>();
  engine::Register<UI_WorldEntryStationTitle>();
  engine::Register<UI_WorldEntryMineTitle_3D>();
  engine::Register<UI_WorldEntryMineTitle>();
  engine::Register<UI_WorldEntryOtherCityTitle>();
  engine::Register<UI_WorldEntryKingWarTitle>();
  engine::Register<UI_WorldEntryKingWarTitle_3D>();
  engine::Register<UI_WorldEntryTitle_lite_3D>();
  engine::Register<UI_WorldEntryTitle_lite>();
  engine::Register<MonsterTitle>();
  engine::Register<UI_WorldEntrySingleMonsterTitle_lite_3D>();
  engine::Register<UI_WorldEntrySingleMonsterTitle_lite>();
  engine::Register<UI_WorldEntryTitle>();
}
