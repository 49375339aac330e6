#include "ui/helpers/UI_BezierHelper.h"

engine::Vector3 UI_BezierHelper::CalculateCubicBezierPoint(float t, const engine::Vector3& p0,
                                                           const engine::Vector3& p1,
                                                           const engine::Vector3& p2) {
  const float u = 1 - t;
  return p0 * (u * u) + p1 * (2 * u * t) + p2 * (t * t);
}

std::vector<engine::Vector3> UI_BezierHelper::GetBeizerList(const engine::Vector3& startPoint,
                                                            const engine::Vector3& controlPoint,
                                                            const engine::Vector3& endPoint,
                                                            int32_t segmentNum) {
  std::vector<engine::Vector3> points;
  for (int32_t i = 1; i <= segmentNum; ++i) {
    const float t = static_cast<float>(i) / static_cast<float>(segmentNum);
    points.push_back(CalculateCubicBezierPoint(t, startPoint, controlPoint, endPoint));
  }
  return points;
}
