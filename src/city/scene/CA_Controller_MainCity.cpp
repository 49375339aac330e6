#include "city/scene/CA_Controller_MainCity.h"

#include "app/GameMain.h"
#include "app/scenes/LC_SceneManager.h"
#include "city/scene/LC_Scene_MainCity.h"
#include "config/cells/Map.h"
#include "engine/animation/Tweens.h"
#include "engine/codecs/Text.h"
#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/gestures/TouchCamera.h"
#include "engine/graphics/Screen.h"
#include "render/camera/CA_GameCamera.h"
#include "stores/city/AS_MainCityEvent.h"

using engine::Bind;
using engine::Quaternion;
using engine::Ref;
using engine::Tweens;
using engine::Vector2;
using engine::Vector3;

namespace {

const Vector3 lookRotation{40, 45, 0};
constexpr float farthestExtraPitch = 5;
constexpr float dragFollowSpeed = 200;  // units a second
constexpr float lookSeconds = 0.05f, closeMoveSeconds = 0.5f;

struct ScreenArea {
  float top, bottom, left, right;  // fractions of the screen
};

bool IsInside(const ScreenArea& area, const Vector3& point, int32_t w, int32_t h) {
  const Ref<engine::Camera> camera = GameMain::Instance()->m_kMainCamera->GetCurCamera();
  const Vector2 screen = engine::Screen::Current().Size();
  const auto seen = [&](int32_t x, int32_t z) {
    return camera->WorldToScreen(point + Vector3(float(x), 0, float(z)));
  };
  return seen(0, 0).y > area.bottom * screen.y && seen(w, h).y < area.top * screen.y &&
         seen(w, 0).x > area.left * screen.x && seen(0, h).x < area.right * screen.x;
}

Vector3 Level(const Vector3& direction) {
  return Vector3(direction.x, 0, direction.z).Normalized();
}

// Null while another scene is shown.
Ref<LC_Scene_MainCity> ShownCity() {
  const Ref<LC_SceneManager> scenes = LC_SceneManager::Instance();
  return scenes && scenes->GetCurrentShowSceneType() == SceneType::ST_MAIN_CITY ? scenes->GetMainCity()
                                                                                : nullptr;
}

}  // namespace

// ---------------------------------------------------------------- setting up

engine::Ref<CA_Controller_MainCity> CA_Controller_MainCity::OfGame() {
  const engine::Ref<CA_GameCamera> camera = GameMain::Instance()->m_kMainCamera;
  if (!camera) return {};
  return dynamic_cast<CA_Controller_MainCity*>(
      camera->GetCameraController(CA_GameCamera::ControllerType::CT_MAINCITY).Get());
}

void CA_Controller_MainCity::Init() {
  CA_Controller_Base::Init();
  if (const auto events = Store<AS_MainCityEvent>()) {
    const engine::Vector4 bound = events->MainCityCameraBound;
    SetCameraBounds(bound.x, bound.y, bound.z, bound.w, true);
  }
  GetTransform().SetAngles(lookRotation);
  SetLookDistanceRange({CamZoomMin, CamZoomMax});
  m_fZoomSpeed = 0.2f;
  m_kCamera->SetFieldOfView(30);
  m_kCamera->SetWantsDepthTexture(false);
  _setUpTouchCamera();
}

void CA_Controller_MainCity::_readViewBounds() {
  try {
    if (const auto bounds = cells::CityCameraBounds())
      SetCameraOldBounds(float(bounds->lowX), float(bounds->lowY), float(bounds->highX),
                         float(bounds->highY));
  } catch (const std::invalid_argument& error) {
    engine::Log::Error(engine::Concat("OldCameraLock: ", error.what()));
    SetCameraOldBounds(0, 0, 0, 0);
  }
}

void CA_Controller_MainCity::_setUpTouchCamera() {
  engine::TouchCamera& touch = *MoveController();
  touch.overDragMargin = 0;
  touch.overZoomMargin = 5;
  touch.zoomsByMoving = true;
  touch.zoomMin = CamZoomMin;
  touch.zoomMax = CamZoomMax;
  touch.followFactor = 45;
  touch.scrollSpeedLimit = 200;
  touch.scrollDamping = 3000;
  touch.correctPosition = Bind<&CA_Controller_MainCity::GetLegalPos>(this);
  SetDragThreshold(0.001f);
}

void CA_Controller_MainCity::SetCameraOldBounds(float minX, float minY, float maxX, float maxY) {
  m_fMinX = minX;
  m_fMinY = minY;
  m_fMaxX = maxX;
  m_fMaxY = maxY;
}

void CA_Controller_MainCity::SetLookDistanceRange(Vector2 range) {
  m_fMinLookDistance = range.x;
  m_fMaxLookDistance = range.y;
  SetLookDistance((range.x + range.y) / 2, false);
}

// ---------------------------------------------------------------- dragging and gliding

void CA_Controller_MainCity::OnStep() {
  CA_Controller_Base::OnStep();
  if (m_bGlide) UpdateSpeed();
}

bool CA_Controller_MainCity::CanMove(const engine::DragGesture& kGesture) {
  const Ref<LC_Scene_MainCity> city = ShownCity();
  if (city && m_fMinX == m_fMaxX) _readViewBounds();  // Init may run before the tables are read
  return !city || city->CanMoveCamera(kGesture.startPosition);
}

void CA_Controller_MainCity::OnMove(const engine::DragGesture& kGesture) {
  if (const Ref<LC_Scene_MainCity> city = ShownCity()) city->ShowBuildTitle();
  engine::Transform* place = &GetTransform();
  const Vector3 target = _shifted(kGesture.movement * m_fDragSpeed);
  Tweens::Kill(place);
  Tweens::Move(place, target, Distance(target, place->Position()) / dragFollowSpeed);
}

void CA_Controller_MainCity::OnMoveStop(const engine::DragGesture& kGesture) {
  if (const Ref<LC_Scene_MainCity> city = ShownCity()) city->HideBuildTitle();
  SetSpeed(kGesture);
}

void CA_Controller_MainCity::GlideCamera() {
  const Vector3 target = _shifted(m_fCurSpeed * engine::Clock::Delta());
  Tweens::Kill(&GetTransform());
  GetTransform().SetPosition(target);
}

// Where the camera is once the ground has moved that far along the screen's axes. Each axis is tested on its
// own, so that a drag slides along a limit. A zoom or a look at an outlying building may have left the view
// beyond its rectangle: then it may go anywhere but further out.
Vector3 CA_Controller_MainCity::_shifted(Vector2 distance) {
  constexpr float rounding = 0.001f;
  const Vector3 position = GetTransform().Position();
  const float present = m_fMinX < m_fMaxX ? _overshoot(position) : 0;
  const float allowed = present > 0 ? present + rounding : 0;
  Vector3 target = position;
  for (const Vector3& step :
       {Level(GetTransform().Right()) * distance.x, Level(GetTransform().Forward()) * distance.y})
    if (_overshoot(position - step) <= allowed) target -= step;
  return MoveController()->Corrected(target);
}

// ---------------------------------------------------------------- where it may be

void CA_Controller_MainCity::GetCameraPos(const Vector3& position, float& minX, float& minY, float& maxX,
                                          float& maxY) {
  constexpr float diagonal = 0.707f;
  const Vector3 angles = GetTransform().Angles();
  const float distance = CurrentLookDistance();
  const Vector3 middle =
      Quaternion::Euler({0, -angles.y, 0}) * (position + GetTransform().Forward() * distance);

  // How far from the camera's foot the upper edge, the lower edge and the middle of the view meet the ground.
  const float fromVertical = (90 - angles.x) * engine::degreesToRadians;
  const float halfView = m_kCamera->FieldOfView() / 2 * engine::degreesToRadians;
  const float height = distance * std::cos(fromVertical);
  const float upper = height * std::tan(fromVertical + halfView);
  const float lower = height * std::tan(fromVertical - halfView);
  const float centre = height * std::tan(fromVertical);

  const float halfWidth = (upper - lower) * m_kCamera->Aspect() * diagonal / 2;
  minX = middle.x - halfWidth;
  maxX = middle.x + halfWidth;
  minY = middle.z + (lower - centre) * diagonal;
  maxY = middle.z + (upper - centre) * diagonal;
}

float CA_Controller_MainCity::_overshoot(const Vector3& position) {
  float minX, minY, maxX, maxY;
  GetCameraPos(position, minX, minY, maxX, maxY);
  return std::max({0.0f, m_fMinX - minX, maxX - m_fMaxX}) + std::max({0.0f, m_fMinY - minY, maxY - m_fMaxY});
}

Vector3 CA_Controller_MainCity::GetLegalPos(const Vector3& position) {
  if (!m_kCenter) return position;
  const Vector3 view = GetTransform().Forward() * CurrentLookDistance();
  Vector3 point = m_kCenter->ToLocal(position + view);
  point.x = std::max(std::min(point.x, CitySize.x - Offset.z), Offset.w - CitySize.x);
  point.z = std::max(std::min(point.z, CitySize.y - Offset.x), Offset.y - CitySize.y);
  return m_kCenter->ToWorld(point) - view;
}

void CA_Controller_MainCity::DebugCameraPos() {
  float minX, minY, maxX, maxY;
  GetCameraPos(GetTransform().Position(), minX, minY, maxX, maxY);
  engine::Log::Info(engine::Concat("minX:", minX, "     minY:", minY, "    maxX:", maxX, "    maxY:", maxY));
}

// ---------------------------------------------------------------- its own moves

Vector3 CA_Controller_MainCity::_viewpointOf(const Vector3& point, float lookDistance) {
  GetTransform().SetAngles(lookRotation);
  return point - GetTransform().Forward() * lookDistance;
}

void CA_Controller_MainCity::LookAt(const Vector3& kLookPosition, bool bFast) {
  const Vector3 target = _viewpointOf(kLookPosition, CurrentLookDistance());
  _stop();
  if (bFast)
    GetTransform().SetPosition(target);
  else
    Tweens::Move(&GetTransform(), target, lookSeconds).OnKilled({this, [this] { m_bMoving = false; }});
  m_bMoving = !bFast;
}

void CA_Controller_MainCity::CameraMoveTo(const Vector3& kLookPosition, float lookDistance, float moveTime) {
  _stop();
  m_bMoving = true;
  const auto end = [this] {
    m_bMoving = false;
    MoveController()->RecomputeBoundary();
  };
  Tweens::Move(&GetTransform(), _viewpointOf(kLookPosition, lookDistance), moveTime).OnKilled({this, end});
}

void CA_Controller_MainCity::CameraMoveTCurrent(const Vector3& kLookPosition, float moveTime) {
  CameraMoveTo(kLookPosition, CurrentLookDistance(), moveTime);
}

void CA_Controller_MainCity::MoveCloseToPostion(const Vector3& point, int32_t width, int32_t height) {
  const int32_t w = width / 2, h = height / 2;
  if (IsInCameraStartMove(point, w, h)) return;
  _stop();
  m_bMoving = true;
  MoveController()->SetEnabled(false);
  const Ref<engine::Tween> move =
      &Tweens::Move(&GetTransform(), _viewpointOf(point, CurrentLookDistance()), closeMoveSeconds);
  const auto stopWhenSeen = [this, move, point, w, h] {
    if (IsInCameraStop(point, w, h)) move->Kill();
  };
  move->OnStep({this, stopWhenSeen}).OnKilled(Bind<&CA_Controller_MainCity::_endCloseMove>(this));
}

// Also when another move takes its place.
void CA_Controller_MainCity::_endCloseMove() {
  m_bMoving = false;
  MoveController()->SetEnabled(true);
  MoveController()->RecomputeBoundary();
}

bool CA_Controller_MainCity::IsInCameraStartMove(const Vector3& point, int32_t w, int32_t h) const {
  return IsInside(
      {m_fStartBuildingPosTop, m_fStartBuildingPosBottom, m_fStartBuildingPosLeft, m_fStartBuildingPosRight},
      point, w, h);
}

bool CA_Controller_MainCity::IsInCameraStop(const Vector3& point, int32_t w, int32_t h) const {
  return IsInside({m_fBuildingPosTop, m_fBuildingPosBottom, m_fBuildingPosLeft, m_fBuildingPosRight}, point,
                  w, h);
}

void CA_Controller_MainCity::UpdateAngle() {
  const float range = CamZoomMax - CamZoomMin;
  const float fraction = range > 0 ? (CurrentLookDistance() - CamZoomMin) / range : 0;
  const Quaternion wanted = Quaternion::Euler(lookRotation + Vector3(fraction * farthestExtraPitch, 0, 0));
  GetTransform().SetRotation(Slerp(GetTransform().Rotation(), wanted, 0.1f));
}

void Describe(engine::Class<CA_Controller_MainCity>& type) {
  using T = CA_Controller_MainCity;
  type.Base<CA_Controller_Base>()
      .Field<&T::m_kCenter>()
      .Field<&T::m_fBuildingPosTop>()
      .Field<&T::m_fBuildingPosBottom>()
      .Field<&T::m_fBuildingPosLeft>()
      .Field<&T::m_fBuildingPosRight>()
      .Field<&T::m_fStartBuildingPosTop>()
      .Field<&T::m_fStartBuildingPosBottom>()
      .Field<&T::m_fStartBuildingPosLeft>()
      .Field<&T::m_fStartBuildingPosRight>()
      .Field<&T::CamZoomMin>()
      .Field<&T::CamZoomMax>()
      .Field<&T::CitySize>()
      .Field<&T::Offset>()
      .Method<&T::CameraMoveTo>()
      .Method<&T::CameraMoveTCurrent>();
}
