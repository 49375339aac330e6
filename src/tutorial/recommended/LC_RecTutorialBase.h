#pragma once

#include <string_view>
#include <vector>

#include "engine/core/Object.h"
#include "protocol/Common.h"

class LC_RecTutorialActionBase;
class UI_System_RecommendTutorial;

// A guide: it leads the player to one goal, action by action, and he may leave it at any time. Once CanStart
// holds it gets ReloadAction, PreStart and Start, then Update in each frame until that says false, then End.
class LC_RecTutorialBase : public engine::Object {
 public:
  using Goal = Protocol::ST_Vector4Int_PB;  // X: its kind; Y: what it is about; Z: a level or a count

  enum class TutorialType {
    TT_NONE = 0,
    TT_CREATE_BUILDING = 1,
    TT_UPGRADE_BUILDING = 2,
    TT_RECRUIT = 3,
    TT_TECH_UPGRADE = 4,
    TT_REPAIR_CURE = 5,
    TT_LEAGUE_JOIN = 6,
    TT_CHANGE_NAME = 8,
    TT_FIRST_HERO_TALENT = 9,
    TT_FIRST_TECH = 10,
    TT_FIRST_ENTER_BIG_MAP = 11,
    TT_AIRSHIP_PROGRAM = 20,
    TT_HERO_TALENT = 21,
    TT_FIGHT_MONSTER = 22,
    TT_UNLOCK_LAND = 23,
    TT_LEAGUE_BASE = 24,
    TT_SEND_TASK = 25,
    TT_HERO = 26,
    TT_PRODUCE_EQUIP = 27,
    TT_BACKPACK = 28,
    TT_COMMANDER = 29,
    TT_BEGINNER_MISSION = 51
  };
  // Where the overlay lies, seen from the main screen.
  enum class RenderLayer { RL_NONE = 0, RL_BEHIND = 1, RL_FORWARD = 2 };

  LC_RecTutorialBase();
  ~LC_RecTutorialBase() override;

  // For a task, with which it ends; or for a goal alone.
  void Init(int32_t iID, int32_t iTaskID, std::string_view kTaskObject, TutorialType eType);
  void InitByCondition(int32_t iID, const Goal& kCondition, int32_t iStartIndex, TutorialType eType);

  virtual bool CanStart();
  void ReloadAction();
  virtual void PreStart() {}
  virtual void Start();
  virtual bool Update(double fCurrentTime);
  virtual void End(bool bUnloadUI);
  // True refuses it with a tip, before it is installed.
  virtual bool InAction() const { return false; }

  int32_t pro_ActionIndex() const { return m_iCurActionIndex; }
  bool pro_StartState() const { return m_bConditionTutorialStart; }
  TutorialType Type() const { return m_eType; }
  int32_t RecTaskID() const { return m_iRecTaskID; }
  LC_RecTutorialActionBase* GetCurTutorialAction() const;  // null after the last one
  void SetForceEndFlag(bool bForceEnd) { m_bForceEnd = bForceEnd; }
  bool TaskObjectCheck(const Goal& kGoal) const;

 protected:
  virtual void _addActions() = 0;
  template <class Action, class... A>
  Action& _add(A&&... arguments) {
    return static_cast<Action&>(
        *m_kTutorialActionList.emplace_back(new Action(std::forward<A>(arguments)...)));
  }

  // Sets m_bCondition.
  virtual void _checkCondition() {}
  // The running action has found its target, or has done its part.
  virtual void _actionComplete() {}
  void _changeUIRenderLayer(bool bBehind);
  // One frame of the present action; false when it was interrupted, or there is none.
  bool _runAction(double fCurrentTime);

  TutorialType m_eType = TutorialType::TT_NONE;
  Goal m_kTaskObject;
  int32_t m_iCurActionIndex = 0;
  bool m_bCondition = false;  // the player can reach the goal now: he has the means and the buildings
  bool isUICreated = false;

 private:
  friend void Describe(engine::Class<LC_RecTutorialBase>& type);

  void _dropActions();

  int32_t m_iTutorialID = 0;  // for the telemetry, which is silent about 0
  int32_t m_iRecTaskID = 0;
  int32_t m_iStartIndex = 0;
  RenderLayer m_eRenderLayer = RenderLayer::RL_NONE;
  bool m_bConditionTutorialStart = false;
  bool m_bForceEnd = false;
  engine::Ref<UI_System_RecommendTutorial> m_kTutorialUI;
  std::vector<engine::Owned<LC_RecTutorialActionBase>> m_kTutorialActionList;
};
