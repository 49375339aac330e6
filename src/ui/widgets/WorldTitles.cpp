#include "ui/widgets/WorldTitles.h"

#include <cmath>

#include "app/GameMain.h"
#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "render/camera/CA_GameCamera.h"

using engine::Bounds;
using engine::Renderer;
using engine::Transform;
using engine::Vector3;

// In the world, as if it were not turned.
static Bounds UprightBounds(const Renderer& renderer) {
  Transform& transform = renderer.GetTransform();
  const engine::Quaternion rotation = transform.LocalRotation();
  transform.SetRotation({});
  const Bounds bounds = renderer.WorldBounds();
  transform.SetLocalRotation(rotation);
  return bounds;
}

void DelayedRequest::MarkDirty(int32_t delayedFrame) {
  m_HasBeenModified = true;
  m_DelayedFrame = delayedFrame;
  m_FrameCount = 0;
}

bool DelayedRequest::IsDue() {
  return m_HasBeenModified && m_FrameCount++ >= m_DelayedFrame && std::exchange(m_HasBeenModified, false);
}

// ---------------------------------------------------------------- rows and columns

// Of all that shows on it and below it.
static Vector3 SizeOf(const Transform& child) {
  std::optional<Bounds> all;
  for (const auto& renderer : child.Owner()->GetAllBelow<Renderer>()) {
    const Bounds bounds = UprightBounds(*renderer);
    if (bounds.extents == Vector3()) continue;  // an empty text, or no picture
    if (all)
      all->Include(bounds);
    else
      all = bounds;
  }
  return all ? all->Size() : Vector3();
}

void UT_3DUILayout::OnLateStep() {
  if (!m_kRequest.IsDue()) return;
  float Vector3::* const axis = Direction == CenterDirection::Horizonal ? &Vector3::x : &Vector3::y;
  std::vector<std::pair<Transform*, float>> children;
  float total = -Spacing;
  for (Transform* child : GetTransform().Children()) {
    if (!child->Owner()->ActiveSelf()) continue;
    const float length = SizeOf(*child).*axis;
    children.emplace_back(child, length);
    total += length + Spacing;
  }
  float from = -total / 2;
  for (const auto& [child, length] : children) {
    Vector3 position = child->LocalPosition();
    position.*axis = from + length / 2;
    child->SetLocalPosition(position);
    from += length + Spacing;
  }
}

void UT_SpriteRendererAdapter::OnLateStep() {
  if (!m_kRequest.IsDue() || !Reference) return;
  Size = UprightBounds(*Reference).Size().x + Spacing;
  const auto sprite = Get<engine::SpriteRenderer>();
  sprite->SetSize({Size, sprite->Size().y});
}

// ---------------------------------------------------------------- long texts

void UT_RendererRoller::OnStarted() {
  MarkDirty(1);
  Play();
}

void UT_RendererRoller::MarkDirty(int32_t delayedFrame) {
  m_DelayedFrame = delayedFrame;
  m_Update = m_RendererHasBeenChanged = true;
}

void UT_RendererRoller::Measure() {
  m_RendererPosition = RolledRenderer->GetTransform().LocalPosition();
  const float area = UprightBounds(*AeraRenderer).Size().x, length = UprightBounds(*RolledRenderer).Size().x;
  m_Update = length > area;
  m_From = m_Update ? (area + length) / 2 / AeraRenderer->GetTransform().WorldScale().x : 0;
  m_To = -m_From;
  m_RealVelocity = m_Update ? -Velocity : 0;
  if (std::abs(length - std::exchange(m_RolledRendererLength, length)) > 0.00001f)
    m_CurrentPositionX = m_From;
}

void UT_RendererRoller::OnLateStep() {
  if (!m_Update) return;
  const bool isDue = m_FrameCount++ >= m_DelayedFrame;
  if (isDue && std::exchange(m_RendererHasBeenChanged, false)) Measure();
  if (!m_Playing || !isDue) return;
  m_CurrentPositionX += engine::Clock::Delta() * m_RealVelocity;
  if (m_CurrentPositionX < m_To) m_CurrentPositionX = m_From;
  RolledRenderer->GetTransform().SetLocalPosition(
      {m_CurrentPositionX, m_RendererPosition.y, m_RendererPosition.z});
}

// ---------------------------------------------------------------- bars

void UT_SpriteRendererSlider::SetPercentage(float percentage) {
  m_Percentage = percentage;
  UpdateSlider();
}

void UT_SpriteRendererSlider::UpdateSlider() {
  m_Percentage = engine::Clamp01(m_Percentage);
  const float whole = m_BackgroundSprite->Size().x, cut = whole * (1 - m_Percentage);
  m_FrontSprite->SetSize({whole - cut, m_FrontSprite->Size().y});
  Transform& front = m_FrontSprite->GetTransform();
  front.SetLocalPosition({-cut / 2, front.LocalPosition().y, front.LocalPosition().z});
}

// ---------------------------------------------------------------- how they are seen

void UT_Billboard::OnLateStep() {
  if (const auto camera = GameMain::Instance()->m_kMainCamera->GetCurCamera())
    GetTransform().SetRotation(camera->GetTransform().Rotation());
}

void UT_SettingSortingOrder::OnEnabled() {
  for (const auto& renderer : Owner()->GetAll<Renderer>()) renderer->SetSortingOrder(SortingOrder);
}

// ---------------------------------------------------------------- descriptions

void Describe(engine::Class<UT_3DUILayout>& type) {
  using T = UT_3DUILayout;
  using enum T::CenterDirection;
  type.Base<engine::Behaviour>()
      .Enum<Horizonal, Verticle>()
      .Field<&T::Direction>()
      .Field<&T::Spacing>()
      .Method<&T::MarkDirty>();
}
void Describe(engine::Class<UT_SpriteRendererAdapter>& type) {
  using T = UT_SpriteRendererAdapter;
  type.Base<engine::Behaviour>()
      .Field<&T::Reference>()
      .Field<&T::Spacing>()
      .Field<&T::Size>()
      .Method<&T::MarkDirty>();
}
void Describe(engine::Class<UT_RendererRoller>& type) {
  using T = UT_RendererRoller;
  type.Base<engine::Behaviour>()
      .Field<&T::RolledRenderer>()
      .Field<&T::AeraRenderer>()
      .Field<&T::Velocity>()
      .Method<&T::MarkDirty>()
      .Method<&T::Play>()
      .Method<&T::Stop>();
}
void Describe(engine::Class<UT_SpriteRendererSlider>& type) {
  using T = UT_SpriteRendererSlider;
  type.Base<engine::Behaviour>()
      .Field<&T::m_FrontSprite>()
      .Field<&T::m_BackgroundSprite>()
      .Field<&T::m_Percentage>()
      .Method<&T::SetPercentage>();
}
void Describe(engine::Class<UT_Billboard>& type) {
  type.Base<engine::Behaviour>();
}
void Describe(engine::Class<UT_SettingSortingOrder>& type) {
  type.Base<engine::Component>().Field<&UT_SettingSortingOrder::SortingOrder>();
}
