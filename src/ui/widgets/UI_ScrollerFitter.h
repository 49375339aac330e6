#pragma once

#include <vector>

#include "engine/ui/layout/LayoutGroups.h"
#include "engine/ui/widgets/RowList.h"
#include "engine/ui/widgets/Toggle.h"

class LC_LuaComponent;

// Lets the list on its object come to rest on whole items, the pages. Scripts hear of each page by
// "OnScrollerChange".
class UI_ScrollerFitter : public engine::Behaviour {
 public:
  int32_t PosIndex() const { return m_kPosIndex; }
  void SetPosIndex(int32_t iIndex);  // glides there; not while the player drags

 private:
  friend void Describe(engine::Class<UI_ScrollerFitter>& type);

  void OnStarted() override;
  void OnStep() override;
  void _onItem(engine::SceneObject*) { _computePages(); }
  void _onBeginDrag(float);
  void _onEndDrag(float);
  void _computePages();
  void _makeToggles();
  void _showToggles();
  void _switchByTime();

  engine::Ref<LC_LuaComponent> m_kLuaComp;
  engine::Ref<engine::RowList> m_kScrollRect;
  engine::Ref<engine::GridGroup> m_kGrid;

  std::vector<float> m_kPosArr;  // the list's position for each page
  float maxWidth = 0;
  float betweenDistance = 0;
  int32_t m_kPosIndex = 0;
  float m_kTargetPos = 0;
  bool IsTweening = false;
  bool IsDraging = false;
  float m_kSwipSpeed = 1;
  float centerSpeed = 9;

  bool m_kCreateToggle = false;  // a toggle for each page, beside the template
  engine::Ref<engine::Toggle> m_kTogglePrefab;
  std::vector<engine::Ref<engine::Toggle>> m_kToggleList;

  bool AutoSwitch = false;
  float CheckTime = 1;  // between two pages
  double lastCheckTime = -1;
};
