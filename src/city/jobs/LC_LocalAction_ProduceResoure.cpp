#include "city/jobs/LC_LocalAction_ProduceResoure.h"

#include "engine/animation/Tweens.h"

void LC_LocalAction_ProduceResoure::OnPlayFinished() {
  engine::Tweens::Call(3, {this, [this] { m_bIsPlaying = false; }});
}
