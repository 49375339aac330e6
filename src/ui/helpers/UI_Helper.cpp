#include "ui/helpers/UI_Helper.h"

#include "engine/timeline/Sequence.h"

void UI_Helper::SetActive(engine::SceneObject* go, bool state) {
  if (go) go->SetActive(state);
}

void Describe(engine::Class<UI_Helper>& type) {
  using T = UI_Helper;
  type.Static<&T::SetActive>("SetActive")
      .Static<&T::AttachGfxInUI>("AttachGfxInUI")
      .Static<&T::UnAttachGfx>("UnAttachGfx")
      .Static<&T::PlayTween>("PlayTween")
      .Static<&T::PlayChildTween>("PlayChildTween")
      .Static<&T::KillTween>("KillTween")
      .Static<&T::PlayTweenByName>("PlayTweenByName")
      .Static<&T::PlayChildTweenByName>("PlayChildTweenByName")
      .Static<&T::PlayTweenForLoopScroll>("PlayTweenForLoopScroll")
      .Static<&T::TweenAnimationPlayLua>("TweenAnimationPlayLua")
      .Static<&T::SetColorForEvent>("SetColorForEvent")
      .Static<&T::PlaySequence>("PlaySequence")
      .Static<&T::PlayChildSequence>("PlayChildSequence")
      .Static<&T::PlaySequenceNoDelay>("PlaySequenceNoDelay")
      .Static<&T::StopSequence>("StopSequence")
      .Static<&T::StopChildSequence>("StopChildSequence")
      .Static<&T::ClearSequenceSnapshots>("ClearSequenceSnapshots");
}
