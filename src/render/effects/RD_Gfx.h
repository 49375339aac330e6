#pragma once

#include "engine/scene/Behaviour.h"

// An effect: particles, light, sound. Until its layers are shown it only knows whether it plays.
class RD_Gfx : public engine::Behaviour {
 public:
  enum class AttachedGFXMode { AGM_TRANSLATE = 0, AGM_TRANSLATE_ROTATE = 1 };
  enum class GfxState { GS_INACTIVE = 0, GS_ACTIVE = 1 };

  void Init();
  void Active(float fCurrentTime, int32_t iLevel);
  void Play(float fCurrentTime, float fPlaySpeed);  // up to that time
  void Deactive() { m_bPlaying = false; }
  GfxState State() const { return m_bPlaying ? GfxState::GS_ACTIVE : GfxState::GS_INACTIVE; }
  bool IsGfxPlaying() const { return m_bPlaying; }
  float StartTime() const { return m_fStartTime; }

  int32_t m_iGfxHandler = -1;  // of RD_GfxManager
  AttachedGFXMode m_eAttachedGfxMode = AttachedGFXMode::AGM_TRANSLATE;
  bool ISUIEffect = false;
  engine::Ref<engine::SceneObject> m_kTempParent;  // made for it, and destroyed when it returns to its pool

 private:
  friend void Describe(engine::Class<RD_Gfx>& type);

  bool m_bPlaying = false;
  float m_fStartTime = 0;
  float m_fLastTime = 0;
  float m_fElapsedTime = 0;
};
