#include "city/wall/LC_MainCityOrnamentBase.h"

#include "engine/core/Class.h"
#include "engine/core/Random.h"
#include "render/effects/RD_Gfx.h"
#include "stores/city/AS_Defense.h"
#include "ui/helpers/UI_Helper.h"

using engine::Bind;
using engine::Vector3;
using enum LC_MainCityOrnamentBase::OrnamentState;

static int32_t Pick(int32_t low, int32_t high) {
  return engine::Random::Range(low, std::max(low, high));
}

void LC_MainCityOrnamentBase::OnStarted() {
  Store<AS_Defense>()->AddDefenseStateListener(Bind<&LC_MainCityOrnamentBase::OnMainCityStateChange>(this));
  m_iIndex_SBroken = Pick(2, 4);
  m_iIndex_DBroken = Pick(3, 5);
}

void LC_MainCityOrnamentBase::OnDestroyed() {
  if (const auto defense = Store<AS_Defense>())
    defense->RemoveDefenseStateListener(Bind<&LC_MainCityOrnamentBase::OnMainCityStateChange>(this));
}

void LC_MainCityOrnamentBase::RefreshSate() {
  const auto defense = Store<AS_Defense>();
  OnMainCityStateChange(defense->IsBurning(), defense->GetDefensePercent());
}

void LC_MainCityOrnamentBase::OnMainCityStateChange(bool burning, float fraction) {
  if (burning)
    SetState(OS_BURNING);
  else if (fraction >= 0 && fraction < 1)
    SetState(fraction < 0.3f ? OS_D_BROKEN : OS_S_BROKEN);
  else
    SetState(OS_NORMAL);
}

void LC_MainCityOrnamentBase::SetState(OrnamentState state) {
  if (std::exchange(m_CurrentState, state) == state) return;
  int32_t number = 0;
  for (const auto& variant : {m_kNormalModel, m_kSlightBrokenModel, m_kDeepBrokenModel, m_kBadlyBrokenModel})
    UI_Helper::SetActive(variant, ++number == _variantOf(state));

  if (state == OS_BURNING)
    _startSmoke();
  else
    UI_Helper::DeallocGFX(std::exchange(m_kBurningGfx, {}));
}

int32_t LC_MainCityOrnamentBase::_variantOf(OrnamentState state) const {
  switch (state) {
    case OS_BURNING:
      return 2;
    case OS_S_BROKEN:
      return m_iIndex_SBroken;
    case OS_D_BROKEN:
      return m_iIndex_DBroken;
    default:
      return m_iIndex_Normal;
  }
}

void LC_MainCityOrnamentBase::_startSmoke() {
  if (m_sBurningGfxName.empty() || m_kBurningGfx) return;
  m_sBurningGfxName = "FX_yanwu_01";
  m_kBurningGfx = UI_Helper::AllocGFX(m_sBurningGfxName, &GetTransform(), 0, true);
  if (!m_kBurningGfx) return;
  engine::Transform& smoke = m_kBurningGfx->GetTransform();
  if (m_bFxPosRandom)
    smoke.SetLocalPosition({float(Pick(m_iFxPosRandomMinX, m_iFxPosRandomMaxX)), 0,
                            float(Pick(m_iFxPosRandomMinZ, m_iFxPosRandomMaxZ))});
  const int32_t factor = m_bFxScaleRandom ? Pick(m_iFxScaleRandomMin, m_iFxScaleRandomMax) : 1;
  smoke.SetLocalScale(Vector3(m_fFxScaleX, m_fFxScaleY, m_fFxScaleZ) * float(factor));
}

void LC_MainCityOrnamentBase::CopyPublicParam(const LC_MainCityOrnamentBase* other) {
  m_sBurningGfxName = other->m_sBurningGfxName;
  m_fFxScaleX = other->m_fFxScaleX;
  m_fFxScaleY = other->m_fFxScaleY;
  m_fFxScaleZ = other->m_fFxScaleZ;
  m_bFxPosRandom = other->m_bFxPosRandom;
  m_iFxPosRandomMaxX = other->m_iFxPosRandomMaxX;
  m_iFxPosRandomMinX = other->m_iFxPosRandomMinX;
  m_iFxPosRandomMaxZ = other->m_iFxPosRandomMaxZ;
  m_iFxPosRandomMinZ = other->m_iFxPosRandomMinZ;
  m_bFxScaleRandom = other->m_bFxScaleRandom;
  m_iFxScaleRandomMax = other->m_iFxScaleRandomMax;
  m_iFxScaleRandomMin = other->m_iFxScaleRandomMin;
}

void Describe(engine::Class<LC_MainCityOrnamentBase>& type) {
  using T = LC_MainCityOrnamentBase;
  type.Base<engine::Behaviour>()
      .Field<&T::m_kNormalModel>()
      .Field<&T::m_kSlightBrokenModel>()
      .Field<&T::m_kDeepBrokenModel>()
      .Field<&T::m_kBadlyBrokenModel>()
      .Field<&T::m_sBurningGfxName>()
      .Field<&T::m_fFxScaleX>()
      .Field<&T::m_fFxScaleY>()
      .Field<&T::m_fFxScaleZ>()
      .Field<&T::m_bFxPosRandom>()
      .Field<&T::m_iFxPosRandomMaxX>()
      .Field<&T::m_iFxPosRandomMinX>()
      .Field<&T::m_iFxPosRandomMaxZ>()
      .Field<&T::m_iFxPosRandomMinZ>()
      .Field<&T::m_bFxScaleRandom>()
      .Field<&T::m_iFxScaleRandomMax>()
      .Field<&T::m_iFxScaleRandomMin>();
}
