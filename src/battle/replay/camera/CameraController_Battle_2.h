#pragma once

#include "battle/replay/camera/AnchoredCamera.h"
#include "engine/animation/Curve.h"
#include "engine/graphics/Camera.h"

// The camera through which a replayed battle is watched. One finger turns it around the field, two zoom, and
// explosions shake it.
class CameraController_Battle_2 : public AnchoredCamera {
 public:
  // For an explosion so far away. Ignored during a shake and for a while after it.
  void DoShakeCamera(float distanceToCamera);

  engine::Ref<engine::Camera> camera;
  engine::Vector2 zoomRange{100, 700};

  bool IsShake = false;       // or it waits after one
  float shakeValue = 25;      // the strength at distance 0
  float MaxShakeTime = 0.5f;  // seconds
  float ShakeWaitTime = 1;
  engine::Curve shakeCurveX{
      std::vector<engine::Curve::Key>{{0, 0}, {0.25f, 0.75f}, {0.5f, -0.5f}, {0.75f, 0.25f}, {1, 0}}};
  engine::Curve shakeCurveY = shakeCurveX;

 private:
  static constexpr float MaxShakeDistance = 1500;

  void OnCreated() override;
  void OnEnabled() override;
  void OnStep() override;
  void OnLateStep() override;
  void _shake();

  float shakeTime = 0, shakePower = 0;
};
void Describe(engine::Class<CameraController_Battle_2>& type);
