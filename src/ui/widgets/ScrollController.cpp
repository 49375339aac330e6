#include "ui/widgets/ScrollController.h"

#include <algorithm>

#include "app/lua/LC_LuaComponent.h"
#include "engine/animation/Tweens.h"
#include "engine/codecs/Text.h"
#include "engine/core/Class.h"
#include "engine/core/Clock.h"

using engine::Bind;
using engine::SceneObject;
using engine::Toggle;

void ScrollController::OnStarted() {
  if (m_kPoint) m_kPoint->Changed.Add(Bind<&ScrollController::_onPoint>(this));
  m_fLastScrollTime = engine::Clock::Now();
}

void ScrollController::OnStep() {
  if (!m_bAutoScroll || m_fScrollDeltaTime <= 1 || _pageCount() < 2) return;
  if (IsTouched() || IsDragged()) m_fLastScrollTime = engine::Clock::Now();  // no page turns under a finger
  if (engine::Clock::Now() - m_fLastScrollTime > m_fScrollDeltaTime)
    SetIndex(m_iCurrentIndex + m_iDeltaInddex);
}

void ScrollController::InitPoints(const std::string& luaEventFunction, int32_t index) {
  m_sLuaEventFunctionName = luaEventFunction;
  m_kPoints.clear();
  if (m_kPointRoot && m_kPoint) {
    for (engine::Transform* each : m_kPointRoot->Children()) each->Owner()->SetActive(false);
    for (int32_t i = 0; i < _pageCount(); ++i) {
      SceneObject* point;
      if (i < m_kPointRoot->ChildCount()) {
        point = m_kPointRoot->ChildAt(i)->Owner();
      } else {
        point = &SceneObject::Copy(*m_kPoint->Owner(), m_kPointRoot);
        point->SetName(engine::Concat(m_kPoint->Owner()->Name(), i));
        point->GetTransform().SetLocalScale(engine::Vector3::One());
        point->GetTransform().SetLocalRotation({});
      }
      const auto toggle = point->Get<Toggle>();
      toggle->SetIsOnQuietly(false);
      toggle->Changed.Add(Bind<&ScrollController::_onPoint>(this));
      point->SetActive(true);
      m_kPoints.push_back(toggle);
    }
  }
  m_iCurrentIndex = -1;  // so that this page is reported in any case
  SetIndex(index);
}

void ScrollController::SetIndex(int32_t index) {
  if (!Content()) return;
  const int32_t last = std::max(_pageCount() - 1, 0);
  index = std::clamp(index, 0, last);
  const bool isNew = std::exchange(m_iCurrentIndex, index) != index;
  if (index == last) m_iDeltaInddex = -1;
  if (index == 0) m_iDeltaInddex = 1;
  m_fLastScrollTime = engine::Clock::Now();

  if (m_kContent) {
    engine::Vector3 place = Content()->LocalPosition();
    const float pageLength = m_kContent->CellSize().x + m_kContent->Spacing().x;
    place.x = -(pageLength * static_cast<float>(index) + m_kContent->Padding().x);
    if (m_kGlide) m_kGlide->Kill();
    m_kGlide = &engine::Tweens::MoveLocal(Content(), place, 0.5f);
    SetVelocity({});
  }
  if (index < std::ssize(m_kPoints)) {
    for (int32_t i = 0; i < std::ssize(m_kPoints); ++i)
      if (i != index) m_kPoints[i]->SetIsOn(false);
    m_kPoints[index]->SetIsOn(true);
  }
  if (isNew) _report();
}

// Of two that are on, the player has just touched the one that isn't the present page's.
void ScrollController::_onPoint(bool isOn) {
  if (!isOn) return;
  for (int32_t i = 0; i < std::ssize(m_kPoints); ++i)
    if (i != m_iCurrentIndex && m_kPoints[i]->IsOn()) return SetIndex(i);
}

void ScrollController::_report() const {
  if (m_sLuaEventFunctionName.empty() || !m_kLuaComp) return;
  m_kLuaComp->GetLuaFunction(m_sLuaEventFunctionName)(m_iCurrentIndex);
}

void ScrollController::OnBeginDrag(engine::PointerEvent& event) {
  if (m_kGlide) m_kGlide->Kill();
  ScrollView::OnBeginDrag(event);
}

void ScrollController::OnDrag(engine::PointerEvent& event) {
  ScrollView::OnDrag(event);
  m_fLastMovement = event.movement.x;
  m_iMovementFrame = engine::Clock::Frame();
}

void ScrollController::OnEndDrag(engine::PointerEvent& event) {
  ScrollView::OnEndDrag(event);
  if (!m_kContent || _pageCount() < 2) return;
  // A finger is often lifted in the frame after its last movement.
  const bool hasJustMoved = engine::Clock::Frame() - m_iMovementFrame <= 1;
  const float movement = event.movement.x == 0 && hasJustMoved ? m_fLastMovement : event.movement.x;
  SetIndex(m_iCurrentIndex + (movement < -5 ? 1 : movement > 5 ? -1 : 0));
}

void Describe(engine::Class<ScrollController>& type) {
  using T = ScrollController;
  type.Base<engine::ScrollView>()
      .Scriptable()
      .Field<&T::m_kContent>()
      .Field<&T::m_kPointRoot>()
      .Field<&T::m_kPoint>()
      .Field<&T::m_kLuaComp>()
      .Field<&T::m_bAutoScroll>()
      .Field<&T::m_fScrollDeltaTime>()
      .Method<&T::InitPoints>()
      .Method<[](T& banner, engine::PointerEvent* event) { banner.OnEndDrag(*event); }>("OnEndDrag");
}
