#include "engine/timeline/Classes.h"

#include "engine/timeline/TransformTrack.h"
#include "engine/timeline/TweenEvents.h"

namespace engine {

void RegisterTimelineClasses() {
  Register<Sequence>("Sequence");
  Register<SequenceTrack>("SequenceTrack");
  Register<TransformTrack>("TransformTrack");
  Register<SequenceEvent>("SequenceEvent");
  Register<TweenEvent>("TweenEvent");
  Register<ColorEvent>("ColorEvent");
}

}  // namespace engine
