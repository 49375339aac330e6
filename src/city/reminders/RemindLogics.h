#pragma once

#include "city/reminders/LC_HotRemindLogicBase.h"

// The logics that do more than read a count out of a store.
namespace remind {

using Answer = LC_HotRemindLogicBase::Answer;
using Arguments = LC_HotRemindLogicBase::Arguments;
using Standard = LC_HotRemindLogicBase::Standard;

// ---- Of the hero whose id is the argument, or else of all (RemindLogics_Heroes.cpp)

Answer HeroCanEvolution(const Arguments& arguments, Standard);
Answer HeroCanRecruit(const Arguments& arguments, Standard);
Answer HeroCanEquip(const Arguments& arguments, Standard);      // counts slots
Answer HeroCanRaiseRank(const Arguments& arguments, Standard);  // the same

// ---- Of the city (RemindLogics_City.cpp)

// Counts types of buildings: of the build menu's group that is the argument, or else of all.
Answer CanBuildBuilding(const Arguments& arguments, Standard);
Answer FreeQueue(const Arguments&, Standard);

}  // namespace remind
