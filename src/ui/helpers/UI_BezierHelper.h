#pragma once

#include <vector>

#include "engine/core/Math.h"

// Points of a curve from the first point to the last, pulled towards the one in the middle.
struct UI_BezierHelper {
  static engine::Vector3 CalculateCubicBezierPoint(float t, const engine::Vector3& p0,
                                                   const engine::Vector3& p1, const engine::Vector3& p2);
  // That many points at even steps, without the start point.
  static std::vector<engine::Vector3> GetBeizerList(const engine::Vector3& startPoint,
                                                    const engine::Vector3& controlPoint,
                                                    const engine::Vector3& endPoint, int32_t segmentNum);
};
