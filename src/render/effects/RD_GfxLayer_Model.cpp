#include "render/effects/RD_GfxLayer_Model.h"

#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "engine/graphics/MeshRenderer.h"

static constexpr const char* clipName = "ModelAnim";

void RD_GfxLayer_Model::Init() {
  RD_GfxLayerBase::Init();
  m_kAnimState = nullptr;
  m_kMaterialList.clear();
  if (const auto child = GetTransform().Child("Model")) m_kModel = child->Owner();
  if (!m_kModel) return;

  if (m_kModelAnimClip) {
    const auto player = m_kModel->Get<engine::ClipPlayer>();
    if (!player) return engine::Log::Error("特效层无法找到动画组件" + Owner()->Name());
    player->SetAutoPlay(false);
    player->AddClip(m_kModelAnimClip, clipName);
    player->SetDefaultClip(clipName);  // which the effect starts
    player->SetEnabled(true);
    m_kAnimState = player->FindState(clipName);
  }
  for (const auto& renderer : EnabledPartsOf<engine::MeshRenderer>(*m_kModel)) {
    renderer->SetCastsShadows(false);
    renderer->SetReceivesShadows(false);
    if (renderer->SharedMaterial() && renderer->SharedMaterial()->Has("_DiffuseColor"))
      m_kMaterialList.emplace_back(renderer->OwnMaterial());
  }
}

bool RD_GfxLayer_Model::Play(double fDeltaTime) {
  if (_isUnseen(fDeltaTime) || !RD_GfxLayerBase::Play(fDeltaTime)) return false;
  if (m_kAnimState) m_kAnimState->speed = ValueAt(m_kAnimSpeedCurve, m_fPhase, 1);
  if (m_bUseDiffuseColorGradient) _setColor(_diffuseColor());
  return true;
}

void RD_GfxLayer_Model::Deactive() {
  RD_GfxLayerBase::Deactive();
  _setColor(engine::Color::White());
}

void RD_GfxLayer_Model::_setColor(const engine::Color& kColor) {
  for (const auto& material : m_kMaterialList) material->SetColor("_DiffuseColor", kColor);
}

void Describe(engine::Class<RD_GfxLayer_Model>& type) {
  using T = RD_GfxLayer_Model;
  type.Base<RD_GfxLayerBase>()
      .Field<&T::m_kModel>()
      .Field<&T::m_kModelAnimClip>()
      .Field<&T::m_kAnimSpeedCurve>();
}
