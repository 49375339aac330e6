#pragma once

#include <vector>

#include "engine/ui/Canvas.h"
#include "engine/ui/Images.h"
#include "engine/ui/text/Text.h"

// Small things that layouts carry on their objects.

// Tells the layout group on its object how large its texts and pictures are.
class UI_ElementAlignment : public engine::UiPart {
 public:
  enum class AlignmentType { AT_HORIZONTAL = 0, AT_VERTICAL = 1 };

  void Resize();

  std::vector<engine::Ref<engine::Graphic>> m_kElements;
  // Of the layout editor; nothing reads them.
  AlignmentType m_eAlignmentType = AlignmentType::AT_HORIZONTAL;
  float m_fGap = 5;
  bool m_bAutoSet = true;

 private:
  friend void Describe(engine::Class<UI_ElementAlignment>& type);
  void OnEnabled() override;
  void OnDisabled() override;
};

// Makes a parent as large as its child, and stays unseen until that has settled.
class UI_AdjustParentSizeByChild : public engine::UiPart {
 public:
  enum class AxisType { AT_Horizontal = 1, AT_Vertical = 2 };

  void ResetSize();

  engine::Ref<engine::RectTransform> parGameObject, childGameObject;
  AxisType m_aType = AxisType::AT_Horizontal;
  float HeightSpace = 0, WidthSpace = 0;  // more than the child has

 private:
  friend void Describe(engine::Class<UI_AdjustParentSizeByChild>& type);
  void OnStarted() override;
  void OnLateStep() override { ResetSize(); }
  engine::Ref<engine::CanvasGroup> group_;
};

// Greys out everything below it.
class UI_Invalid : public engine::UiPart {
 public:
  engine::Held<engine::Material> m_kMaterial_UIInvalid;

 private:
  friend void Describe(engine::Class<UI_Invalid>& type);
  void OnStarted() override;
  void OnStep() override;

  std::vector<engine::Ref<engine::Image>> m_kImages;
  std::vector<engine::Ref<engine::Text>> m_kLabels;
};
