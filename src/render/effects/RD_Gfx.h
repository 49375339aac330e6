#pragma once

#include "engine/scene/Behaviour.h"

// An effect: particles, light, sound. Until its layers are shown it only knows whether it plays.
class RD_Gfx : public engine::Behaviour {
 public:
  void Init() { m_bPlaying = false; }
  void Active(float fCurrentTime, int32_t iLevel);
  void Deactive() { m_bPlaying = false; }
  bool IsGfxPlaying() const { return m_bPlaying; }
  float StartTime() const { return m_fStartTime; }

  int32_t m_iGfxHandler = -1;  // of RD_GfxManager

 private:
  friend void Describe(engine::Class<RD_Gfx>& type);

  bool m_bPlaying = false;
  float m_fStartTime = 0;
};

// Turns its object around.
class RD_RigidRotation : public engine::Behaviour {
 public:
  // Turns a minute.
  float m_kSpeedRpm = 0;
  float fastSpeed = 0;
  float slowSpeed = 0;

 private:
  friend void Describe(engine::Class<RD_RigidRotation>& type);
};
