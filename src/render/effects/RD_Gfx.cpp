#include "render/effects/RD_Gfx.h"

#include "engine/animation/ClipPlayer.h"
#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "render/RD_Helper.h"
#include "render/effects/RD_GfxLayer_Particle.h"
#include "render/effects/RD_GfxManager.h"

using engine::Ref;
using engine::Vector3;

static bool ShowsHighQuality() {
  return UT_PerformanceSettings::Instance()->QualityConfig_ShowGfxHightQuality();
}

const std::vector<Ref<RD_GfxLayerBase>>& RD_Gfx::AllGfxLayers() {
  if (!std::exchange(m_bLayersFound, true)) m_kAllGfxLayers = EnabledPartsOf<RD_GfxLayerBase>(*Owner());
  std::erase(m_kAllGfxLayers, nullptr);  // a node may destroy itself after a time
  return m_kAllGfxLayers;
}

void RD_Gfx::Init() {
  // A copy: showing a node may start this very effect.
  for (const Ref<RD_GfxLayerBase>& layer : std::vector(AllGfxLayers())) {
    layer->Owner()->SetActive(true);
    layer->Init();
    layer->SetISUIEffect(m_bISUIEffect);
    layer->SetIsAboveUI(m_bAboveUI);
  }
  m_kAnimationArray = EnabledPartsOf<engine::ClipPlayer>(*Owner());
  m_eQualityRunTimeType = UT_PerformanceSettings::QualityRunTimeType::QRTT_OTHER;
}

void RD_Gfx::Active(double fCurrentTime, int32_t /*iLevel*/) {
  for (const Ref<engine::ClipPlayer>& animation : m_kAnimationArray)
    if (animation) animation->Play();
  if (IsGfxPlaying()) return;
  m_fLastUpdateTime = fCurrentTime;
  m_fUpdateDeltaTime = 0;
  m_eGfxState = GfxState::GS_ACTIVE;

  const bool showsAll = ShowsHighQuality();
  for (const Ref<RD_GfxLayerBase>& layer : std::vector(AllGfxLayers())) {
    const bool isShown = showsAll || layer->m_bIncludedInLowQuality;
    layer->Owner()->SetActive(isShown);
    if (isShown) layer->Active(m_eQualityRunTimeType);
  }
}

void RD_Gfx::Play(double fCurrentTime, float fPlaySpeed) {
  if (!IsGfxPlaying()) return;
  m_fUpdateDeltaTime += (fCurrentTime - m_fLastUpdateTime) * fPlaySpeed;
  m_fLastUpdateTime = fCurrentTime;

  const bool showsAll = ShowsHighQuality();
  for (const Ref<RD_GfxLayerBase>& layer : AllGfxLayers())
    if (showsAll || layer->m_bIncludedInLowQuality) layer->Play(m_fUpdateDeltaTime);
}

void RD_Gfx::Deactive() {
  if (!IsGfxPlaying()) return;
  m_fLastUpdateTime = m_fUpdateDeltaTime = 0;
  m_eGfxState = GfxState::GS_INACTIVE;
  for (const Ref<RD_GfxLayerBase>& layer : AllGfxLayers()) layer->Deactive();
}

float RD_Gfx::GetLastTime() const {
  float longest = 0;
  for (const Ref<RD_GfxLayerBase>& layer : EnabledPartsOf<RD_GfxLayerBase>(*Owner()))
    longest = std::max(longest, layer->m_fEndTime - layer->m_fStarTime);
  return longest;
}

void RD_Gfx::RegisterSelf() {
  m_iGfxHandler = RD_GfxManager::Instance()->RegisterActiveGfx(this, false, 0, 1, false,
                                                               RD_GfxManager::PrefabType::PT_GFX);
}

void RD_Gfx::UnReisterSelf() {
  if (m_iGfxHandler >= 1) RD_GfxManager::Instance()->UnRegisterActiveGfx(std::exchange(m_iGfxHandler, -1));
}

void RD_Gfx::SetLinkDummyTransformData(const std::vector<Vector3>& kLinkPositionList) {
  if (kLinkPositionList.empty()) return;
  for (size_t i = 0; i < m_kLinkDummys.size(); ++i)
    if (m_kLinkDummys[i])
      m_kLinkDummys[i]->SetPosition(kLinkPositionList[std::min(i, kLinkPositionList.size() - 1)]);
}

void RD_Gfx::SetLinkDummyTransformData(const std::string& kDummyNodeName, const Vector3& kPosition) {
  for (const Ref<engine::Transform>& dummy : m_kLinkDummys)
    if (dummy && dummy->Owner()->Name() == kDummyNodeName) return dummy->SetPosition(kPosition);
}

Vector3 RD_Gfx::StraightMoveToTarget(const Vector3& kTargetLocation, float fSpeed) {
  engine::Transform& root = GetTransform();
  const Vector3 onScreen = RD_Helper::TransWorldPosToScreenPos(kTargetLocation) -
                           RD_Helper::TransWorldPosToScreenPos(root.LocalPosition());
  root.SetPosition(root.Position() + root.Rotation() * (onScreen * engine::Clock::Delta() * fSpeed));
  return root.LocalPosition();
}

Vector3 RD_Gfx::CurvedMoveToTarget(const Vector3& kTargetLocation, float fAngel) {
  return _turnBetween(m_kEnergyStartPosition, kTargetLocation, fAngel);
}

Vector3 RD_Gfx::SpiralMoveToTarget(const Vector3& kTargetLocation, float fAngel) {
  return _turnBetween(GetTransform().LocalPosition(), kTargetLocation, fAngel);
}

Vector3 RD_Gfx::_turnBetween(const Vector3& kFrom, const Vector3& kTo, float fDegrees) {
  engine::Transform& root = GetTransform();
  const Vector3 middle = (kFrom + kTo) / 2;
  root.TurnAround({middle.x, root.LocalPosition().y, middle.z}, Vector3::Up(), fDegrees);
  return root.LocalPosition();
}

void RD_Gfx::TryChangeParticleEmitRate(RD_GfxLayerBase* kGFXMesh, float fParticleEmitPercentage) {
  if (auto* particles = dynamic_cast<RD_GfxLayer_Particle*>(kGFXMesh))
    particles->ScaleEmitRate(fParticleEmitPercentage);
}

void Describe(engine::Class<RD_Gfx>& type) {
  using T = RD_Gfx;
  using engine::Overload;
  using enum T::GfxState;
  using enum T::AttachedGFXMode;
  using enum T::LocationType;
  type.Base<engine::Component>()
      .Scriptable()
      .Enum<GS_INACTIVE, GS_ACTIVE>()
      .Enum<AGM_TRANSLATE, AGM_TRANSLATE_ROTATE, AGM_MAX_COUNT>()
      .Enum<DEFAULT, WITH_PLAYER, WITH_PLAYER_LOIN>()
      .Field<&T::m_bAutoPlay>()
      .Field<&T::m_fTotalLiftTime>()
      .Field<&T::m_eQualityRunTimeType>()
      .Field<&T::m_kLinkDummys>()
      .Field<&T::m_eAttachedGfxMode>()
      .Field<&T::m_eLocationType>()
      .Field<&T::m_kTempParent>()
      .Field<&T::m_bISUIEffect>()
      .Field<&T::m_bAboveUI>()
      .Property<[](T& gfx) { return gfx.m_iGfxHandler; }, [](T& gfx, int32_t id) { gfx.m_iGfxHandler = id; }>(
          "m_iGfxHandler")  // a copy of an effect isn't registered
      .Property<&T::AllGfxLayers>()
      .Property<&T::State>()
      .Property<&T::ISUIEffect, &T::SetISUIEffect>()
      .Property<[](T& gfx) { return gfx.m_bAboveUI; }, &T::SetIsAboveUI>("IsAboveUI")
      .Property<[](T& gfx) { return gfx.m_kEnergyStartPosition; }, &T::SetStartLocation>("SetStartLocation")
      .Method<&T::GetLastTime>()
      .Method<&T::IsGfxPlaying>()
      .Method<&T::Init>()
      .Method<&T::Active>()
      .Method<&T::Deactive>()
      .Method<&T::Play>()
      .Method<&T::SetQuality>()
      .Method<Overload<const std::vector<Vector3>&>(&T::SetLinkDummyTransformData)>()
      .Method<Overload<const std::string&, const Vector3&>(&T::SetLinkDummyTransformData)>()
      .Method<&T::StraightMoveToTarget>()
      .Method<&T::CurvedMoveToTarget>()
      .Method<&T::SpiralMoveToTarget>();
}
