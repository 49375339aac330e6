#pragma once

#include "engine/animation/ClipPlayer.h"
#include "render/effects/RD_GfxLayerBase.h"

// A layer that plays a clip on a model, at a speed and in a colour that follow the phase.
class RD_GfxLayer_Model : public RD_GfxLayerBase {
 public:
  void Init() override;
  void Deactive() override;
  bool Play(double fDeltaTime) override;

 private:
  friend void Describe(engine::Class<RD_GfxLayer_Model>& type);

  void _setColor(const engine::Color& kColor);

  engine::Ref<engine::SceneObject> m_kModel;  // a child named "Model" takes its place
  std::shared_ptr<engine::AnimationClip> m_kModelAnimClip;
  OptionalCurve m_kAnimSpeedCurve;
  std::shared_ptr<engine::ClipPlayer::State> m_kAnimState;
  std::vector<engine::Held<engine::Material>> m_kMaterialList;
};
