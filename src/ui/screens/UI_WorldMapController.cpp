#include "ui/screens/UI_WorldMapController.h"

#include "app/GameMain.h"
#include "city/scene/CA_Controller_MainCity.h"
#include "engine/core/Class.h"
#include "engine/input/Input.h"
#include "render/camera/CA_GameCamera.h"
#include "ui/core/UI_Manager.h"
#include "util/LC_Helper.h"

using engine::Vector2;

// Where the pointer is within the camera's picture, 0 to 1.
static Vector2 PointerIn(const engine::Camera& camera) {
  const engine::Rect area = camera.PixelArea();
  const Vector2 pointer = engine::Input::Current().Pointer();
  return {(pointer.x - area.x) / area.width, (pointer.y - area.y) / area.height};
}

void UI_WorldMapController::OnClick() {
  const engine::Ref<CA_GameCamera> camera = GameMain::Instance()->m_kMainCamera;
  if (camera && dynamic_cast<CA_Controller_MainCity*>(camera->GetCameraController().Get())) {
    m_kSize = t->Size();
    const Vector2 place = t->AnchoredPosition();
    const Vector2 pointer = PointerIn(*camera->GetCurCamera());
    const float row = m_fRowCount * (m_fStartPosx - place.x) / m_kSize.x + pointer.x * m_fRowCountInScene;
    const float column =
        m_fColumnCount * (place.y - m_fStartPosy) / m_kSize.y + pointer.y * m_fColumnCountInScene;
    LC_Helper::GoToPos(
        static_cast<int32_t>(static_cast<float>(LC_Helper::WORLD_MAP_WIDTH) * row / m_fRowCount),
        static_cast<int32_t>(static_cast<float>(LC_Helper::WORLD_MAP_HEIGHT) * column / m_fColumnCount));
  }
  UI_Manager::Instance()->UnLoadUISystem("UI_SYSTEM_WORLDMAP");
}

void Describe(engine::Class<UI_WorldMapController>& type) {
  using T = UI_WorldMapController;
  type.Base<UI_Base>()
      .Field<&T::t>()
      .Field<&T::m_fStartPosx>()
      .Field<&T::m_fStartPosy>()
      .Field<&T::m_fColumnCount>()
      .Field<&T::m_fRowCount>()
      .Field<&T::m_fColumnCountInScene>()
      .Field<&T::m_fRowCountInScene>()
      .Method<&T::OnClick>();
}
