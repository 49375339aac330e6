#include "render/effects/Gfx_Beam.h"

#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/core/Random.h"
#include "engine/physics/RigidBody.h"
#include "engine/scene/SceneObject.h"

using engine::Material;

Material* Gfx_Beam::LineMaterial() const {
  return lineRenderer ? lineRenderer->OwnMaterial() : nullptr;
}

void Gfx_Beam::ShowFrame(size_t frame) {
  Material* material = LineMaterial();
  if (material && frame < BeamFrames.size()) material->SetMainTexture(BeamFrames[frame]);
}

void Gfx_Beam::OnCreated() {
  lineRenderer = Get<engine::LineRenderer>();
  if (!AnimateUV) ShowFrame(0);
  initialBeamOffset = engine::Random::Range(0.0f, 5.0f);
}

void Gfx_Beam::OnSpawned() {
  if (BeamFrames.size() > 1) Animate();
  if (OneShot) Raycast();
}

void Gfx_Beam::OnDespawned() {
  frameNo = 0;
  CancelCalls();
}

void Gfx_Beam::Animate() {
  OnDespawned();
  OnFrameStep();
  const float period = std::max(FrameStep, 0.001f);  // 0 would call it only once
  CallLater("OnFrameStep", period, period);
}

void Gfx_Beam::OnFrameStep() {
  ShowFrame(frameNo);
  if (++frameNo >= BeamFrames.size()) frameNo = 0;
}

void Gfx_Beam::OnStep() {
  if (Material* material = AnimateUV ? LineMaterial() : nullptr)
    material->SetTextureArea(
        material->TextureScale(),
        {static_cast<float>(std::fmod(engine::Clock::Now() * UVTime + initialBeamOffset, 1.0)), 0});
  if (!OneShot) Raycast();
}

void Gfx_Beam::Raycast() {
  const engine::Ray ray{GetTransform().Position(), GetTransform().Forward()};
  hitPoint = engine::Physics::Cast(ray, MaxBeamLength, layerMask);
  const float length = hitPoint ? hitPoint->distance : MaxBeamLength;

  if (rayImpact) rayImpact->SetPosition(ray.At(hitPoint ? length - 0.5f : length));
  if (rayMuzzle) rayMuzzle->SetPosition(ray.At(0.1f));
  if (lineRenderer) ShapeLine(*lineRenderer, length);
  if (Material* material = LineMaterial())
    material->SetTextureArea({length * beamScale / 10, 1}, material->TextureOffset());
  if (hitPoint && SendsHits()) hitPoint->object->Send("OnHit");  // last: the receiver may end the beam
}

void Gfx_Beam::ShapeLine(engine::LineRenderer& line, float length) const {
  line.SetPoint(1, {0, 0, length});
}

void Gfx_Beam_Parabolic::ShapeLine(engine::LineRenderer& line, float length) const {
  line.SetPoint(1, {0, length * 0.01f, 0});
  line.SetPoint(2, {0, 0, length});
}

void Gfx_Beam::ApplyForce(float force) {
  if (hitPoint) engine::RigidBody::Push(*hitPoint, GetTransform().Forward() * force);
}

void Describe(engine::Class<Gfx_Beam>& type) {
  using T = Gfx_Beam;
  type.Base<engine::Behaviour>()
      .Field<&T::layerMask>()
      .Field<&T::OneShot>()
      .Field<&T::BeamFrames>()
      .Field<&T::FrameStep>()
      .Field<&T::beamScale>()
      .Field<&T::MaxBeamLength>()
      .Field<&T::AnimateUV>()
      .Field<&T::UVTime>()
      .Field<&T::rayImpact>()
      .Field<&T::rayMuzzle>()
      .Method<&T::OnSpawned>()
      .Method<&T::OnDespawned>()
      .Method<&T::OnFrameStep>();
}

void Describe(engine::Class<Gfx_Beam_Parabolic>& type) {
  type.Base<Gfx_Beam>();
}
