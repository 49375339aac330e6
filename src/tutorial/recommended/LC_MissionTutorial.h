#pragma once

#include "config/Tables.h"
#include "tutorial/recommended/LC_RecTutorialBase.h"

// A guide whose steps stand in the tables. All are started as they are loaded, without a start time. So the
// camera moves at once, a target that isn't there at its turn is passed over, and screens are waited for.
class LC_MissionTutorial : public LC_RecTutorialBase {
 public:
  explicit LC_MissionTutorial(int32_t missionTutorialID) : m_iMissionTutorialID(missionTutorialID) {}

 private:
  // Throws when a number can't be read.
  void _addActions() override;
  // Null for a kind of section that guides don't have.
  LC_RecTutorialActionBase* LoadActionDetail(const CF_BeginnerMissionTutorialSection::DataEntry& kRow);

  const int32_t m_iMissionTutorialID;
};
