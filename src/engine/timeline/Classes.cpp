/*
 * Registers the timeline's classes in one call, with each base listed here ahead of its derived
 * classes: SequenceTrack before TransformTrack, SequenceEvent before TweenEvent, and that before
 * ColorEvent.
 */
#include "engine/timeline/Classes.h"

#include "engine/core/Class.h"
#include "engine/timeline/ActorEvents.h"
#include "engine/timeline/Sequence.h"
#include "engine/timeline/TransformTrack.h"
#include "engine/timeline/TweenEvents.h"

namespace engine {

void RegisterTimelineClasses() {
  Register<Sequence>();
  Register<SequenceTrack>();
  Register<TransformTrack>();
  Register<SequenceEvent>();
  Register<TweenEvent>();
  Register<ColorEvent>();
  Register<ActivationEvent>();
  Register<AnimationEvent>();
  Register<SoundEvent>();
  Register<CameraShot>();
  Register<CameraDriver>();
}

}  // namespace engine
