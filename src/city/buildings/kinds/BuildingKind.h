#pragma once

#include "city/buildings/LC_Building_Base.h"
#include "protocol/March.h"

// The base of the kinds of buildings. Most of what sets one apart is told by its rules.
class BuildingKind : public LC_Building_Base {
 public:
  void GetValidActionTypeList(ActionTypes& list) override;

 protected:
  using ActionType = Protocol::ActionType;
  using enum Protocol::ActionType;

  struct Rules {
    // False: its ring of actions offers neither details nor an upgrade, and nothing before it is built.
    bool hasLevels = true;
    ActionTypes offers{};  // once it is built
    ActionTypes spedUp{};  // while one of these jobs runs in it, it offers the speed-up
    // Whether it works. Without a test it does while any job runs in it.
    bool (*works)(const LC_Building_Base& building) = nullptr;
    ActionType effectAction = AT_PRODUCTION_BEGIN;
  };
  explicit BuildingKind(Rules rules) : m_kRules(std::move(rules)) {}

  static bool Always(const LC_Building_Base& /*building*/) { return true; }
  static bool HasJob(const LC_Building_Base& building, ActionType type);
  // Whether a march of that type is at its target.
  static bool IsMarchWorking(ActionType type);

  void _checkWorkingState() override;
  ActionType _getPlayEffectAction() const override { return m_kRules.effectAction; }
  // If it is selected in the city that is shown.
  void _deselect();

 private:
  const Rules m_kRules;
};
