/*
 * Passes pointer events on the globe's picture to the globe and turns a tap into a jump to a city.
 * The press and the drags only set flags and axes, which the globe reads in its own step. Each
 * handler looks the globe up again and does nothing when none is shown.
 */
#include "world/globe/UI_RenderTexture_EarthController.h"

#include "app/GameMain.h"
#include "engine/core/Class.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Screen.h"
#include "engine/physics/Physics.h"
#include "ui/core/UI_Manager.h"
#include "ui/helpers/UI_Helper.h"
#include "world/data/LC_WorldManager.h"
#include "world/globe/LC_Earth_Building_Base.h"
#include "world/globe/LC_Earth_Controller.h"
#include "world/overview/LC_SmallWorldMapController.h"

void UI_RenderTexture_EarthController::OnPointerDown(engine::PointerEvent&) {
  const auto globe = LC_Earth_Controller::Find();
  if (!globe) return;
  globe->m_bPointDown = true;
  // Otherwise the last movement of an earlier drag would turn the globe before this one has moved.
  globe->m_kAxisX = globe->m_kAxisY = 0;
}

void UI_RenderTexture_EarthController::OnBeginDrag(engine::PointerEvent&) {
  if (const auto globe = LC_Earth_Controller::Find()) globe->m_bOnDrag = true;
}

void UI_RenderTexture_EarthController::OnDrag(engine::PointerEvent& event) {
  const auto globe = LC_Earth_Controller::Find();
  if (event.button != 0 || !m_bRotate || !globe) return;
  const engine::Vector2 screen = engine::Screen::Current().Size();
  globe->m_bOnDrag = true;
  // With 192 of 1920 pixels the axis is 0.1, which a drag speed of 3 makes 0.3 degrees.
  globe->m_kAxisX = event.movement.x / screen.x;
  globe->m_kAxisY = -event.movement.y / screen.y;
}

void UI_RenderTexture_EarthController::OnEndDrag(engine::PointerEvent&) {
  if (const auto globe = LC_Earth_Controller::Find()) globe->m_bOnDrag = false;
}

void UI_RenderTexture_EarthController::OnPointerClick(engine::PointerEvent& event) {
  const auto globe = LC_Earth_Controller::Find();
  // While the drag flag is set, letting go does not count as a tap.
  if (!m_bRaycast || event.button != 0 || !globe || globe->m_bOnDrag) return;

  // The tap becomes a fraction of the picture, as the ray starts from the camera that renders it:
  // at x 300 on a picture that starts at 100 and is 400 wide, it is 0.5.
  const engine::Rect area = UI_Helper::GetScreenCoordinates(&GetRect());
  const engine::Vector2 point{(event.position.x - area.x) / area.width,
                              (event.position.y - area.y) / area.height};
  const auto hit =
      engine::Physics::Cast(GameMain::Instance()->m_kUI3DRenderCamera->ViewportRay(point), 1000, ~0u);
  const auto building = hit ? hit->object->Get<LC_Earth_Building_Base>() : nullptr;
  if (!building) return;

  // Chosen before the tile is asked for, since GetTileID works on the server that the player looks
  // at.
  LC_WorldManager::Instance()->SetSelectServer(globe->m_kSid);
  const int32_t tile = building->GetTileID();
  // The screens go first: until then the small map's camera is the one in use.
  UI_Manager::Instance()->UnLoadUISystem("UI_SYSTEM_SERVERLIST");
  UI_Manager::Instance()->UnLoadUISystem("UI_SYSTEM_WORLDMAP");
  LC_SmallWorldMapController::ShowWorldAt(tile);
}

void Describe(engine::Class<UI_RenderTexture_EarthController>& type) {
  type.Base<UI_RendenderTextureListener>();
}
