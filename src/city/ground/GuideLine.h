#pragma once

#include "engine/core/Math.h"

// For developers: a thin line just above the ground between two points (x, z), which goes by itself.
void DrawGuideLine(engine::Vector2 from, engine::Vector2 to, const engine::Color& color, float seconds = 30);
