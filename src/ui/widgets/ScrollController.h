#pragma once

#include <string>
#include <vector>

#include "engine/animation/Tween.h"
#include "engine/ui/layout/LayoutGroups.h"
#include "engine/ui/widgets/ScrollView.h"
#include "engine/ui/widgets/Toggle.h"

class LC_LuaComponent;

// A banner of pages with a dot for each. It can turn them by itself, to the last one and back.
class ScrollController : public engine::ScrollView {
 public:
  // Makes a dot for each page and goes to one. The script's function gets the index of each page from then
  // on.
  void InitPoints(const std::string& luaEventFunction, int32_t index);
  void SetIndex(int32_t index);

  void OnBeginDrag(engine::PointerEvent& event) override;
  void OnDrag(engine::PointerEvent& event) override;
  void OnEndDrag(engine::PointerEvent& event) override;

  // From the layout. The view has its pivot at the left edge, as the content has.
  engine::Ref<engine::GridGroup> m_kContent;
  engine::Ref<engine::Transform> m_kPointRoot;
  engine::Ref<engine::Toggle> m_kPoint;  // the dots are copies of it
  engine::Ref<LC_LuaComponent> m_kLuaComp;
  bool m_bAutoScroll = false;
  float m_fScrollDeltaTime = 0;  // between two pages; more than a second

 private:
  friend void Describe(engine::Class<ScrollController>& type);

  void OnStarted() override;
  void OnStep() override;
  int32_t _pageCount() const { return Content() ? Content()->ChildCount() : 0; }
  void _onPoint(bool isOn);
  void _report() const;

  std::vector<engine::Ref<engine::Toggle>> m_kPoints;
  std::string m_sLuaEventFunctionName;
  int32_t m_iCurrentIndex = 0;
  int32_t m_iDeltaInddex = 1;
  double m_fLastScrollTime = 0;
  engine::Ref<engine::Tween> m_kGlide;
  float m_fLastMovement = 0;  // of the finger, and in which frame
  int m_iMovementFrame = 0;
};
