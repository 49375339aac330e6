#include "world/entries/Classes.h"

#include "engine/core/Class.h"
#include "world/entries/LC_MoveCityProxy.h"
#include "world/entries/LC_WorldDeco.h"
#include "world/entries/LC_WorldEntry_MainCity.h"
#include "world/entries/LC_WorldEntry_WorldCity.h"
#include "world/entries/Mines.h"
#include "world/entries/Monsters.h"
#include "world/entries/Strongholds.h"

void RegisterWorldEntryClasses() {
  engine::Register<LC_WorldDeco>();
  engine::Register<LC_WorldEntryBase>();
  engine::Register<LC_MoveCityProxy>();
  engine::Register<LC_WorldEntry_MainCity>();
  engine::Register<LC_WorldEntry_WorldCity>();
  engine::Register<LC_WorldEntry_BigMiracle>();
  engine::Register<LC_WorldEntry_Fortress>();
  engine::Register<LC_WorldEntry_UndergroundPalace>();
  engine::Register<LC_WorldEntry_LeagueManor>();
  engine::Register<LC_WorldEntry_Stationed>();
  engine::Register<LC_WorldEntry_Mine>();
  engine::Register<LC_WorldEntry_MultiMine>();
  engine::Register<LC_WorldEntry_MonsterBase>();
  engine::Register<LC_WorldEntry_WildMonster>();
  engine::Register<LC_WorldEntry_WildMonster_Multi>();
}
