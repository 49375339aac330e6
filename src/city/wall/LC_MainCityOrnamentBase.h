#pragma once

#include <string>

#include "engine/scene/Behaviour.h"

class RD_Gfx;

// A piece of the wall or a tower, which shows how the city's defence stands: by one of four variants, and by
// smoke while the city burns.
class LC_MainCityOrnamentBase : public engine::Behaviour {
 public:
  enum class OrnamentState { OS_NONE = 0, OS_NORMAL = 1, OS_BURNING = 2, OS_S_BROKEN = 3, OS_D_BROKEN = 4 };

  virtual void SetState(OrnamentState state);
  // With the fraction of the wall that is left.
  void OnMainCityStateChange(bool burning, float fraction);
  void RefreshSate();
  // The settings of the smoke.
  void CopyPublicParam(const LC_MainCityOrnamentBase* other);

  engine::Ref<engine::SceneObject> m_kNormalModel, m_kSlightBrokenModel, m_kDeepBrokenModel,
      m_kBadlyBrokenModel;
  std::string m_sBurningGfxName;  // empty for no smoke; any other name gives the same smoke
  float m_fFxScaleX = 1, m_fFxScaleY = 1, m_fFxScaleZ = 1;
  // Ranges of whole numbers, without their upper ends.
  bool m_bFxPosRandom = true;
  int32_t m_iFxPosRandomMaxX = 0, m_iFxPosRandomMinX = 0, m_iFxPosRandomMaxZ = 0, m_iFxPosRandomMinZ = 0;
  bool m_bFxScaleRandom = true;
  int32_t m_iFxScaleRandomMax = 1, m_iFxScaleRandomMin = 1;

 private:
  friend void Describe(engine::Class<LC_MainCityOrnamentBase>& type);

  void OnStarted() override;
  void OnDestroyed() override;
  int32_t _variantOf(OrnamentState state) const;
  void _startSmoke();

  engine::Ref<RD_Gfx> m_kBurningGfx;
  // Variants, from 1 (whole) to 4 (badly broken).
  int32_t m_iIndex_Normal = 1, m_iIndex_SBroken = 2, m_iIndex_DBroken = 3;
  OrnamentState m_CurrentState = OrnamentState::OS_NONE;
};
