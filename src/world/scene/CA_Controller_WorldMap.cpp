#include "world/scene/CA_Controller_WorldMap.h"

#include "app/scenes/LC_SceneBase.h"
#include "engine/animation/Tweens.h"
#include "engine/core/Class.h"
#include "engine/gestures/TouchCamera.h"
#include "world/overview/LC_SmallWorldMapController.h"

void CA_Controller_WorldMap::Init() {
  CA_Controller_Base::Init();
  GetTransform().SetPosition(m_kMoveArea.center);
  GetTransform().SetAngles(m_kLookRotation);
  SetLookDistanceRange({13.5f, 30});
  m_fZoomSpeed = 0.06f;
  m_kCamera->SetFieldOfView(m_fCameraFOV);
  m_kCamera->SetWantsDepthTexture(false);
  SetCameraBounds(-17, -15, 18, 17, true);
  m_kMoveArea.extents = {13, 0, 13};

  engine::TouchCamera& touch = *MoveController();
  touch.overZoomMargin = 1;
  touch.overDragMargin = 3.5f;
  touch.zoomsByMoving = true;
  touch.zoomMin = 20;
  touch.zoomMax = 28;
  touch.followFactor = 15;
  touch.scrollDamping = 600;
}

void CA_Controller_WorldMap::SetLookDistanceRange(engine::Vector2 kRange) {
  CA_Controller_MapBase::SetLookDistanceRange(kRange);
  SetLookDistance(m_fMaxLookDistance, false);
}

void CA_Controller_WorldMap::OnDrag(const engine::DragGesture& kGesture) {
  if (kGesture.phase != engine::GesturePhase::Updated) return;
  _follow(kGesture);
  // The middle of the picture stays on the map, which may be smaller than the area.
  const auto scene = LC_SmallWorldMapController::Scene();
  if (!scene || !scene->m_kSmallWorldMap) return;
  const engine::Vector3 low = scene->m_kSmallMapLeftBottom->Position();
  const engine::Vector3 high = scene->m_kSmallMapRightTop->Position(), middle = GetLookAtPoint();
  _shift({std::clamp(middle.x, low.x, high.x) - middle.x, 0, std::clamp(middle.z, low.z, high.z) - middle.z});
}

void CA_Controller_WorldMap::LookAt(const engine::Vector3& kLookPosition, bool bFast) {
  m_kCamera->SetFieldOfView(m_fCameraFOV);
  const engine::Vector3 target = _limited(_aim(kLookPosition, CurrentLookDistance()));
  if (bFast)
    GetTransform().SetPosition(target);
  else
    _moveTo(target, lookAtSeconds);
}

void CA_Controller_WorldMap::CameraEaseIn() {
  // It narrows a little too far, and settles back.
  const auto setAngle = [this](float time) {
    constexpr float from = 50, overshoot = 1.70158f;
    const float left = 1 - time;
    const float done = 1 - left * left * ((overshoot + 1) * left - overshoot);
    m_kCamera->SetFieldOfView(engine::Lerp(from, m_fCameraFOV, done));
  };
  engine::Tweens::Number(0, 1, 1, {this, setAngle}).SetEase(engine::Ease::Linear);
}

void Describe(engine::Class<CA_Controller_WorldMap>& type) {
  type.Base<CA_Controller_MapBase>().Field<&CA_Controller_WorldMap::m_fCameraFOV>();
}
