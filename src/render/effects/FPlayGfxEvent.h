#pragma once

#include "engine/timeline/Sequence.h"

class RD_Gfx;

// An event of a cut scene that shows a pooled effect below the actor of its track, above that one's canvas.
class FPlayGfxEvent : public engine::SequenceEvent {
 private:
  friend void Describe(engine::Class<FPlayGfxEvent>& type);

  void OnTriggered() override;
  void OnUpdated(float) override;
  void OnPaused() override;
  void OnResumed() override;
  void OnFinished() override { _release(); }
  void OnStopped() override { _release(); }
  void _release();

  std::string _prefabName;
  uint32_t _speed = 1;  // while the sequence doesn't play forwards
  engine::Vector3 _scale{50, 50, 50};
  engine::Vector3 _pos;
  int32_t _readerQuene = 0;  // added to the sorting order
  engine::Ref<RD_Gfx> _gfx;
};
