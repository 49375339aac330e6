#pragma once

#include "tutorial/recommended/LC_RecTutorialActionBase.h"
#include "tutorial/recommended/Targets.h"
#include "tutorial/recommended/UI_System_RecommendTutorial.h"

// The kinds of steps that guides are made of.

namespace engine {
class ScrollView;
}
class LC_LuaComponent;

// Points at a button or a toggle. The overlay takes the tap, and this passes it on.
class LC_RecTutorialAction_Click : public LC_RecTutorialActionBase {
 public:
  explicit LC_RecTutorialAction_Click(const targets::Target& kTarget);

  bool Update(double fCurrentTime) override;
  void LetGo() override;

  const std::string m_kTargetUIType, m_kTargetPath;
  const engine::Vector2 m_kPositionOffset;
  UI_System_RecommendTutorial::ArrowDirection m_eArrowDirection =
      UI_System_RecommendTutorial::ArrowDirection::AD_DOWN;
  std::string m_kSrollRectNode;    // the path of a list that is held still meanwhile
  bool m_bExecuteClick = true;     // else the tap only ends the step
  bool m_bCheckCondition = false;  // the tap ends the guide when the player can't reach its goal
  bool m_bShowClickUI = true;      // the frame and the arrow

 protected:
  bool _inTop() const;

 private:
  virtual bool _initUI();  // whether the target is found
  virtual void _updateActionState();
  virtual void _updateTutorialUI() const;
  void _focusClickCallBack() override;
  // False while it isn't at its top: it must get there first.
  bool _holdScrollRect() const;

  engine::Ref<engine::Transform> m_kCanvasRoot;
  engine::Ref<engine::SceneObject> m_kTargetUI, m_kTragetUINode;
  engine::Ref<engine::ScrollView> m_kScrollRect;
  bool m_bInitUI = false;
};

// Points at the highest building of a type.
class LC_RecTutorialAction_3DClick : public LC_RecTutorialAction_Click {
 public:
  explicit LC_RecTutorialAction_3DClick(int32_t iBuildingTypeID)
      : LC_RecTutorialAction_Click(targets::Target()), m_iBuildingTypeID(iBuildingTypeID) {}

  const int32_t m_iBuildingTypeID;

 private:
  void _begin() override;
  bool _initUI() override;
  void _updateActionState() override;
  void _updateTutorialUI() const override;
  void _focusClickCallBack() override;

  int32_t m_iBuildingSlotID = 0;
  engine::Ref<LC_Building_Base> m_kBuilding;
};

// Moves the city's camera, as soon as it is started. Without its target it waits until the player ends the
// guide.
class LC_RecTutorialAction_FocusOn : public LC_RecTutorialActionBase {
 public:
  // Selects the highest building of the type; with a level, of those below it.
  explicit LC_RecTutorialAction_FocusOn(int32_t iBuildingTypeID = 0, int32_t iBuildingLevel = 0)
      : m_iBuildingTypeID(iBuildingTypeID), m_iBuildingLevel(iBuildingLevel) {}

  bool Update(double fCurrentTime) override;

  const int32_t m_iBuildingTypeID, m_iBuildingLevel;
  // In place of a building
  bool m_bLeagueBox = false;
  int32_t m_bLeagueBox_posX = 0, m_bLeagueBox_posY = 0;
  bool m_bUnLockLand = false;
  engine::Vector3 m_v3UnLockLandPos;

 private:
  void _begin() override;
  // Whether the camera is on its way.
  bool _showPlace() const;
  bool _showBuilding() const;
};

// One line of a talk, in front of a screen.
class LC_RecTutorialAction_Talk : public LC_RecTutorialActionBase {
 public:
  // The speaker is written as for an LC_StoryTalkSection.
  LC_RecTutorialAction_Talk(std::string kTargetUIType, int32_t kContentLanguage,
                            const std::string& kModelInfo);

  bool Update(double fCurrentTime) override;

  const std::string m_kTargetUIType;
  const LC_StoryTalkSection::List m_kTalkList;
  bool m_bLight = false;  // the speaker gets the standard light

 protected:
  // Begins the talk anew. The result holds the screen; null while that isn't there.
  engine::Ref<engine::Transform> _showTalk(bool bInTalkBox);

  int32_t m_iTalkCount = 1;  // as reported

 private:
  void _chooseGroups() const override;
  virtual bool _initUI() { return bool(_showTalk(true)); }
  void _continueCallback(int32_t iTalkIndex);
  void _skipCallback();

  int32_t m_iCurTalkIndex = 0;
  bool m_bTargetUIInit = false;
};

// The same, with a circle around the part of the screen that it is about.
class LC_RecTutorialAction_Introduce : public LC_RecTutorialAction_Talk {
 public:
  LC_RecTutorialAction_Introduce(const targets::Target& kTarget, int32_t kContentLanguage,
                                 const std::string& kModelInfo);

  void LetGo() override;

  const std::string m_kTargetPath;
  LC_RecTutorialDefine::CirclePositionType m_eOffsetPositionType =
      LC_RecTutorialDefine::CirclePositionType::CPT_NONE;

 private:
  void _chooseGroups() const override;
  bool _initUI() override;
};

// Waits for a screen, and has its script turn to the goal.
class LC_RecTutorialAction_OpenUI : public LC_RecTutorialActionBase {
 public:
  LC_RecTutorialAction_OpenUI(std::string kUIType, TutorialType eTutorialType,
                              const LC_RecTutorialBase::Goal& kTaskObject)
      : m_kUIType(std::move(kUIType)), m_eTutorialType(eTutorialType), m_kTaskObject(kTaskObject) {}

  bool Update(double fCurrentTime) override;
  void End() override;

  const std::string m_kUIType;
  const TutorialType m_eTutorialType;  // tells which function of the script that is
  const LC_RecTutorialBase::Goal m_kTaskObject;

 private:
  // Seconds for the screen; without a start time it waits for ever.
  static constexpr float m_fWaitTime = 3;

  virtual void _whileClosed() {}
  virtual bool _updateOpenUI(LC_LuaComponent& kScript) const;  // whether that is done

  engine::Ref<engine::SceneObject> m_kProcessUI;
};

// The same, but it opens the screen itself.
class LC_RecTutorialAction_OpenNewUI : public LC_RecTutorialAction_OpenUI {
 public:
  using LC_RecTutorialAction_OpenUI::LC_RecTutorialAction_OpenUI;

 private:
  void _whileClosed() override;
  bool _updateOpenUI(LC_LuaComponent& kScript) const override;

  bool m_bLoading = false;
};
