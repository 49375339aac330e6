#include "render/camera/CA_DebugWindow.h"

#include "app/GameMain.h"
#include "engine/codecs/Text.h"
#include "engine/core/Class.h"
#include "engine/gestures/TouchCamera.h"
#include "engine/gestures/TouchInput.h"
#include "render/camera/CA_Controller_Base.h"
#include "ui/core/UI_Manager.h"

std::vector<CA_DebugWindow::Setting> CA_DebugWindow::_settings() const {
  const engine::Ref<CA_Controller_Base> controller = GameMain::Instance()->GetMainCameraCtrl();
  if (!controller) return {};
  engine::TouchCamera& camera = *controller->MoveController();
  return {{&*m_kZoomMin, &camera.zoomMin},
          {&*m_kZoomMax, &camera.zoomMax},
          {&*m_kOverZoomMargin, &camera.overZoomMargin},
          {&*m_kOverDragMargin, &camera.overDragMargin},
          {&*m_kFollowFactor, &camera.followFactor},
          {&*m_kScrollDamping, &camera.scrollDamping},
          {&*m_kDragThreshold, &controller->TouchController()->dragThreshold}};
}

void CA_DebugWindow::OnStarted() {
  if (m_kCloseButton) m_kCloseButton->Clicked.Add(engine::Bind<&CA_DebugWindow::_close>(this));
  for (const auto [field, value] : _settings()) field->SetContent(engine::ToText(*value));
}

void CA_DebugWindow::OnStep() {
  for (const auto [field, value] : _settings())
    *value = engine::ReadNumber<float>(field->Content()).value_or(*value);
}

void CA_DebugWindow::_close() {
  UI_Manager::Instance()->UnLoadUISystem("UI_SYSTEM_DEBUG_CAM");
}

void Describe(engine::Class<CA_DebugWindow>& type) {
  using T = CA_DebugWindow;
  type.Base<UI_Base>()
      .Field<&T::m_kZoomMin>()
      .Field<&T::m_kZoomMax>()
      .Field<&T::m_kOverZoomMargin>()
      .Field<&T::m_kOverDragMargin>()
      .Field<&T::m_kFollowFactor>()
      .Field<&T::m_kScrollDamping>()
      .Field<&T::m_kDragThreshold>()
      .Field<&T::m_kCloseButton>();
}
