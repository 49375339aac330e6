#include <cmath>
#include <numbers>

#include "engine/core/Log.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Screen.h"
#include "engine/input/Input.h"
#include "engine/physics/Physics.h"
#include "util/LC_Helper.h"
#include "util/UT_Helper.h"

using engine::Vector2;
using engine::Vector3;

// What the main camera sees of the ground at a point of the screen.
static std::optional<Vector3> GroundUnder(Vector2 point) {
  const auto camera = engine::Camera::Main();
  if (!camera) return std::nullopt;
  const auto hit =
      engine::Physics::Cast(camera->ScreenRay(point), 1000, 1u << int(LC_Helper::Layer::LY_TERRAIN));
  if (!hit) return std::nullopt;
  return hit->point;
}

int32_t UT_Helper::CityPosToTileID(const Vector3& pos) {
  constexpr int32_t farthest = 1'000'000;
  return engine::ToInt(pos.x, farthest) + engine::ToInt(pos.z, farthest) * 200;
}

Vector2 UT_Helper::CityPosToTile(const Vector3& pos) {
  return {std::trunc(pos.x), std::trunc(pos.z)};
}

Vector3 UT_Helper::TitleToCityPos(int32_t x, int32_t z) {
  return {static_cast<float>(x), 0, static_cast<float>(z)};
}

bool UT_Helper::GetMainCityCameraCenter(Vector3& pos) {
  if (!engine::Camera::Main()) return false;
  const engine::Screen& screen = engine::Screen::Current();
  const auto ground = GroundUnder({float(screen.Width() / 2), float(screen.Height() / 2)});
  if (ground)
    pos = *ground;
  else
    engine::Log::Error("No ground under the middle of the screen");
  return ground.has_value();
}

Vector3 UT_Helper::GetMainCityCameraByMousePos() {
  return GetMainCityCameraByMousePos(engine::Input::Current().Pointer());
}

Vector3 UT_Helper::GetMainCityCameraByMousePos(Vector2 pos) {
  return GroundUnder(pos).value_or(Vector3(-1, -1, -1));
}

std::shared_ptr<Protocol::ST_Vector3Int_PB> UT_Helper::ConvertCoordinateFromVector3(
    const Vector3& kCoordinate) {
  auto coordinate = std::make_shared<Protocol::ST_Vector3Int_PB>();
  coordinate->X = ConverM2CM(kCoordinate.x);
  coordinate->Y = ConverM2CM(kCoordinate.y);
  coordinate->Z = ConverM2CM(kCoordinate.z);
  return coordinate;
}

Vector3 UT_Helper::ConvertCoordinateFromVec3Int(const Protocol::ST_Vector3Int_PB& kCoordinate) {
  return {ConvertCM2M(kCoordinate.X), ConvertCM2M(kCoordinate.Y), ConvertCM2M(kCoordinate.Z)};
}

float UT_Helper::VectorToDegreeInCameraView(float cameraRotateY, Vector2 dir) {
  const Vector3 from = Vector3(dir).Normalized();
  const float c = std::cos(cameraRotateY), s = std::sin(cameraRotateY);
  const Vector3 seen = Vector3(c * from.x + s * from.y, c * from.y - s * from.x).Normalized();
  const float x = std::clamp(seen.x, -1.0f, 1.0f);
  return seen.y > 0 ? std::acos(x) : std::acos(-x) + std::numbers::pi_v<float>;
}
