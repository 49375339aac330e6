#include "render/effects/RD_Gfx.h"

void RD_Gfx::Active(float fCurrentTime, int32_t /*iLevel*/) {
  m_fStartTime = fCurrentTime;
  m_bPlaying = true;
}
