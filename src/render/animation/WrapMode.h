#pragma once

#include "engine/models/BakedClipPlayer.h"

// Whether a clip is played once or again and again.
using WrapMode = engine::BakedClipPlayer::Wrap;
