#pragma once

#include <optional>

#include "config/BuildingTypes.h"
#include "tutorial/recommended/LC_RecTutorialBase.h"

// The guides for the goals of tasks and missions. They find buttons by their paths, so screens must keep
// them.

// Y: the building's type.
class LC_RecTutorial_CreateBuilding : public LC_RecTutorialBase {
 public:
  bool Update(double fCurrentTime) override;

 private:
  void _addActions() override;
  void _checkCondition() override;
};

// Y: the building's type; Z: the level to reach. It goes on to a building that is needed first, if there is
// one.
class LC_RecTutorial_BuildingUpgrade : public LC_RecTutorialBase {
 public:
  // Collects what waits in the building, which would take the first tap.
  void PreStart() override;
  bool Update(double fCurrentTime) override;

 private:
  void _addActions() override;
  void _checkCondition() override;
  bool _inAction();
  int32_t _slot();  // of the highest building of the type

  int32_t m_iBuildingSlotID = -1;
  int32_t m_iBuildingLastLevel = -1;  // that the condition was checked for
};

// Y: the technology; Z: its level. It waits while another one is researched.
class LC_RecTutorial_TechnologyUpgrade : public LC_RecTutorialBase {
 public:
  static constexpr int32_t m_iBuildingTypeID = BuildingTypes::Laboratory;

  // Without the details it ends at the laboratory's button.
  explicit LC_RecTutorial_TechnologyUpgrade(bool bShowDetailTutorial)
      : m_bShowDetailTutorial(bShowDetailTutorial) {}

  bool CanStart() override { return LC_RecTutorialBase::CanStart() && !_inAction(); }
  bool Update(double fCurrentTime) override {
    return LC_RecTutorialBase::Update(fCurrentTime) && !_inAction();
  }

 private:
  void _addActions() override;
  void _checkCondition() override;
  void _actionComplete() override { _changeUIRenderLayer(m_iCurActionIndex < 3); }
  bool _inAction() const;

  const bool m_bShowDetailTutorial;
};

// Y: the unit; Z: how many. It waits while units of the same type are trained.
class LC_RecTutorial_Recruit : public LC_RecTutorialBase {
 public:
  // The type of building that trains the units of that UnitPosType.
  static std::optional<int32_t> CampOf(int32_t iUnitPosType);

  // The building counts only when the unit's row tells none.
  explicit LC_RecTutorial_Recruit(int32_t iBuildingTypeID) : m_iBuildingTypeID(iBuildingTypeID) {}

  bool CanStart() override { return LC_RecTutorialBase::CanStart() && !_inAction(); }
  void Start() override;
  bool Update(double fCurrentTime) override;

 private:
  void _addActions() override;
  void _checkCondition() override;
  void _actionComplete() override { _changeUIRenderLayer(true); }
  bool _inAction() const;

  int32_t m_iBuildingTypeID;
};

// A talk in front of the screen for a new name, for a player who has never changed his.
class LC_RecTutorial_ChangeName : public LC_RecTutorialBase {
 public:
  bool CanStart() override;

 private:
  void _addActions() override;
};

class LC_RecTutorial_AirShipProgram : public LC_RecTutorialBase {
 public:
  static constexpr int32_t m_iBuildingTypeID = BuildingTypes::AirPlane;

 private:
  void _addActions() override;
};

// Y: the plot of land.
class LC_RecTutorial_UnlockLand : public LC_RecTutorialBase {
  void _addActions() override;
};

// ---- These lead to a screen, whatever the goal tells.

class LC_RecTutorial_SendTask : public LC_RecTutorialBase {
  void _addActions() override;
};

class LC_RecTutorial_Hero : public LC_RecTutorialBase {
  void _addActions() override;
};

class LC_RecTutorial_HeroRecruit : public LC_RecTutorialBase {
  void _addActions() override;
};

class LC_RecTutorial_HeroTalent : public LC_RecTutorialBase {
  void _addActions() override;
};

class LC_RecTutorial_LeagueBase : public LC_RecTutorialBase {
  void _addActions() override;
};

class LC_RecTutorial_ProduceEquip : public LC_RecTutorialBase {
  void _addActions() override;
};

class LC_RecTutorial_Commander : public LC_RecTutorialBase {
  void _addActions() override;
};

class LC_RecTutorial_Backpack : public LC_RecTutorialBase {
  void _addActions() override;
};

class LC_RecTutorial_FightMonster : public LC_RecTutorialBase {
  void _addActions() override;
};
