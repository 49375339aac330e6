#pragma once

#include "tutorial/beginner/LC_BeginnerTutorialSectionBase.h"

// The steps of tutorials that point at something and wait for the tap. The overlay draws the finger and takes
// the tap; the section passes it on.

// At a part of a screen, or of what floats over a building or a plot.
class LC_BeginnerTutorialSection_Click : public LC_BeginnerTutorialSectionBase {
 public:
  explicit LC_BeginnerTutorialSection_Click(const Row& kRow)
      : LC_BeginnerTutorialSectionBase(kRow), m_kFocus(kRow) {}

  void Start() override;
  bool UpdateLogic(double fProcessTime) override;
  void End() override;

 private:
  friend struct LC_TutorialSectionData;
  friend void Describe(engine::Class<LC_BeginnerTutorialSection_Click>& type);

  virtual bool _findTarget();
  // Follows the target once it is found. False when the step needs no tap any more.
  virtual bool _updateSection();
  virtual void _responseCallback(engine::SceneObject* kTapped);
  virtual bool _showsArrow() const { return m_kRow.FingerDirection != 0; }

  engine::Ref<engine::SceneObject> _findTargetUI() const;
  void _followNode();
  void _showTutorialUI();

  const Offsets m_kFocus;
  bool m_bFindTarget = false;
  engine::Ref<engine::SceneObject> m_kTargetUI, m_kTargetNodeObject;
};

// At a building of the city.
class LC_BeginnerTutorialSection_ClickModel : public LC_BeginnerTutorialSection_Click {
 public:
  using LC_BeginnerTutorialSection_Click::LC_BeginnerTutorialSection_Click;
  bool UpdateLogic(double fProcessTime) override;

 private:
  bool _findTarget() override;
  bool _updateSection() override { return bool(m_kTargetBuilding); }
  void _responseCallback(engine::SceneObject* kTapped) override;
  bool _showsArrow() const override { return true; }

  engine::Ref<LC_Building_Base> m_kTargetBuilding;
};

// At a chapter of the campaign's map. The row has its number in the place of a building's type.
class LC_BeginnerTutorialSection_ClickPushMap : public LC_BeginnerTutorialSection_Click {
 public:
  using LC_BeginnerTutorialSection_Click::LC_BeginnerTutorialSection_Click;

 private:
  bool _findTarget() override;
  bool _updateSection() override { return bool(m_kTargetIndex); }
  void _responseCallback(engine::SceneObject* kTapped) override;
  bool _showsArrow() const override { return true; }

  engine::Ref<engine::SceneObject> m_kTargetIndex;
};

// What the overlay's script is told of such a step.
struct LC_TutorialSectionData {
  explicit LC_TutorialSectionData(const LC_BeginnerTutorialSection_Click* kSection);

  int32_t m_iSectionIndex, m_iSectionType;
  std::string m_kDescript;
  int32_t m_iFingerDirection, m_iTargetBuildingTypeID;
  std::string m_kUIType, m_kTargetNode, m_kCopyNode;
  engine::Ref<engine::SceneObject> m_kTargetNodeObject;  // none for buildings and chapters
  engine::Vector3 m_kFocusPositionOffset, m_kFocusRotationOffset, m_kFocusScaleOffset;
  bool m_bShowArrow;
};
void Describe(engine::Class<LC_TutorialSectionData>& type);
