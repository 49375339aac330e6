#pragma once

#include "engine/scene/RectTransform.h"
#include "ui/core/UI_Base.h"

// The small picture of the whole world: a tap goes there.
class UI_WorldMapController : public UI_Base {
 public:
  void OnClick();  // bound in the layout

 private:
  friend void Describe(engine::Class<UI_WorldMapController>& type);

  engine::Vector2 m_kSize;
  engine::Ref<engine::RectTransform> t;  // the picture
  float m_fStartPosx = 0, m_fStartPosy = 1366;
  // Of the whole picture, and of the part that is seen.
  float m_fColumnCount = 40, m_fRowCount = 56;
  float m_fColumnCountInScene = 40, m_fRowCountInScene = 25;
};
