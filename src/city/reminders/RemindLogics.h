#pragma once

#include "city/reminders/LC_HotRemindLogicBase.h"

// The larger logics. LC_HotRemindLogicFactory.cpp has the others.
namespace remind {

using Answer = LC_HotRemindLogicBase::Answer;
using Arguments = LC_HotRemindLogicBase::Arguments;
using Standard = LC_HotRemindLogicBase::Standard;

// ---- Of the hero whose id is the argument, or else of all (RemindLogics_Heroes.cpp)

Answer LC_HotRemindLogic_Hero_CanEvolution(const Arguments& arguments, Standard);
Answer LC_HotRemindLogic_Hero_CanRecruit(const Arguments& arguments, Standard);
Answer LC_HotRemindLogic_Hero_CanEquip(const Arguments& arguments, Standard);      // counts slots
Answer LC_HotRemindLogic_Hero_CanRaiseRank(const Arguments& arguments, Standard);  // the same

// ---- Of the city (RemindLogics_City.cpp)

// Counts types of buildings: of the build menu's group that is the argument, or else of all.
Answer LC_HotRemindLogic_CanBuildBuilding(const Arguments& arguments, Standard);
Answer LC_HotRemindLogicFreeQueue(const Arguments&, Standard);

}  // namespace remind
