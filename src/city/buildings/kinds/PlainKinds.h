#pragma once

#include "city/buildings/kinds/BuildingKind.h"
#include "stores/army/AS_InjuredUnit.h"
#include "stores/social/AS_LeagueExtra.h"

// The kinds of buildings that have nothing but their rules.

struct LC_Building_Embassy : BuildingKind {
  LC_Building_Embassy() : BuildingKind({.offers = {AT_MISC_BUILD_DESTROY}, .works = Always}) {}
};

struct LC_Building_EmergencyCenter : BuildingKind {
  LC_Building_EmergencyCenter()
      : BuildingKind({.works = [](auto&) { return !Store<AS_InjuredUnit>()->HaveInjuredUnit(); }}) {}
};

struct LC_Building_LeagueCommand : BuildingKind {
  LC_Building_LeagueCommand()
      : BuildingKind({.works = [](auto&) { return Store<AS_LeagueExtra>()->HaveMass(); }}) {}
};

struct LC_Building_ResearchCenter : BuildingKind {
  LC_Building_ResearchCenter()
      : BuildingKind({.offers = {AT_RESEARCH_START},
                      .spedUp = {AT_RESEARCH_START},
                      .effectAction = AT_RESEARCH_START}) {}
};

struct LC_Building_Ruling : BuildingKind {
  LC_Building_Ruling() : BuildingKind({.offers = {AT_PRODUCTION_RULING}, .works = Always}) {}
};

struct LC_Building_TrainingField : BuildingKind {
  LC_Building_TrainingField() : BuildingKind({.works = Always}) {}
};
