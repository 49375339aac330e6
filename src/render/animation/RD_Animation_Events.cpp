/*
 * Registers the stored fields of the animation events with the engine's type description, the base
 * first and then what each kind adds.
 */
#include "render/animation/RD_Animation_Events.h"

#include "engine/core/Class.h"

void Describe(engine::Class<RD_Animation_Event_Base>& type) {
  using T = RD_Animation_Event_Base;
  // m_bIsTrigger is left out, as it changes during play.
  type.Field<&T::m_iEventID>().Field<&T::m_fTriggerStartTime>().Field<&T::m_fTriggerLength>();
}

void Describe(engine::Class<RD_Animation_Event_AttachGFX>& type) {
  using T = RD_Animation_Event_AttachGFX;
  // m_kChannels isn't listed, since Init builds it from these curves.
  type.Base<RD_Animation_Event_Base>().Field<&T::m_kAttachedConfig>().Field<&T::m_kAnimationDataList_1D>();
}

void Describe(engine::Class<RD_Animation_Event_AttachAudio>& type) {
  using T = RD_Animation_Event_AttachAudio;
  type.Base<RD_Animation_Event_Base>()
      .Field<&T::m_kAudioResName>()
      .Field<&T::m_eAudioChannelType>()
      .Field<&T::m_bBind>()
      .Field<&T::m_iMaxPlayingCount>()
      .Field<&T::m_fVolume>()
      .Field<&T::m_iLoopCount>();
}
