#include "world/scene/CA_Controller_World.h"

#include "app/device/UT_PerformanceSettings.h"
#include "app/scenes/LC_SceneManager.h"
#include "engine/animation/Tweens.h"
#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/gestures/TouchCamera.h"
#include "engine/graphics/ScreenEffects.h"
#include "util/UT_Helper.h"
#include "world/scene/LC_Scene_World.h"

using engine::Vector3;

void CA_Controller_World::OnCreated() {
  if (UT_PerformanceSettings::Instance()->CurrentQuality() != UT_Helper::LOW_QUALITY) return;
  Get<engine::Camera>()->SetAllowsHdr(false);
  if (const auto effects = Get<engine::ScreenEffects>()) engine::Destroy(effects);
}

void CA_Controller_World::Init() {
  CA_Controller_Base::Init();
  if (m_kZoomTweener) m_kZoomTweener->Kill();
  m_kLookRotation = {45, 45, 0};
  m_fZoomSpeed = 0.35f;
  m_kCamera->SetFieldOfView(30);
  m_kCamera->SetWantsDepthTexture(false);
  SetCameraBounds(-10, -10, 1001, 1001, true);

  engine::TouchCamera& touch = *MoveController();
  touch.overZoomMargin = 3;
  touch.zoomsByMoving = true;
  touch.zoomMin = 21.2f;
  touch.zoomMax = 32.7f;
  touch.followFactor = 35;
  touch.scrollDamping = 900;
  SetDragThreshold(0.001f);
}

void CA_Controller_World::OnStep() {
  engine::Transform& place = GetTransform();
  if (m_iPinnedFrames > 0) {
    --m_iPinnedFrames;
    place.SetPosition(m_kTargetPos);
  }
  CA_Controller_Base::OnStep();
  if (m_bGlide) UpdateSpeed();
  if (Distance(place.Position(), m_kLastPos) <= 1) return;
  m_kLastPos = place.Position();
  LC_Scene_World::UpdateCenterTile(m_kCamera);
}

void CA_Controller_World::OnLateStep() {
  if (m_kBorderCameraScrollDir != Vector3()) _shift(m_kBorderCameraScrollDir * m_fCameraScrollSpeed);
  m_kCachedPosition = GetTransform().Position();
  m_kCachedForward = GetTransform().Forward();
}

void CA_Controller_World::LookAt(const Vector3& kLookPosition, bool bFast) {
  _stop();
  engine::TouchCamera& touch = *MoveController();
  const float distance = (touch.zoomMin + touch.zoomMax) / 2;
  const Vector3 target = _aim(kLookPosition, distance);
  SetCurrentLookDistance(distance);
  touch.RecomputeBoundary();
  if (!bFast) return _moveTo(target, lookAtSeconds);
  GetTransform().SetPosition(m_kTargetPos = target);
  m_iPinnedFrames = 11;
}

bool CA_Controller_World::CanMove(const engine::DragGesture& kGesture) {
  const auto world = LC_SceneManager::Instance()->GetScene<LC_Scene_World>(SceneType::ST_WORLD);
  return !world || !world->IsOnProxy(kGesture);
}

void CA_Controller_World::OnMove(const engine::DragGesture& kGesture) {
  m_iPinnedFrames = 0;
  _follow(kGesture);
}

// The ground goes on as fast as the finger took it along.
void CA_Controller_World::OnMoveStop(const engine::DragGesture& kGesture) {
  if (kGesture.seconds <= 0) return;
  const Vector3 speed = MoveController()->StepFor(kGesture) / kGesture.seconds;
  _glide({speed.x, speed.z});
}

void CA_Controller_World::GlideCamera() {
  _shift(Vector3(m_fCurSpeed.x, 0, m_fCurSpeed.y) * engine::Clock::Delta());
}

void CA_Controller_World::OnPinch(const engine::PinchGesture& kGesture) {
  _stop();  // a move that is under way would bring the former height back
  m_iPinnedFrames = 0;
  CA_Controller_Base::OnPinch(kGesture);
}

void Describe(engine::Class<CA_Controller_World>& type) {
  type.Base<CA_Controller_MapBase>().Field<&CA_Controller_World::m_fCameraScrollSpeed>();
}
