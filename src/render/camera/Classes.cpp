#include "render/camera/Classes.h"

#include "engine/core/Class.h"
#include "render/camera/CA_Controller_Base.h"
#include "render/camera/CA_DebugWindow.h"
#include "render/camera/CA_GameCamera.h"

void RegisterCameraClasses() {
  engine::Register<CA_Controller_Base>();
  engine::Register<CA_DebugWindow>();
  engine::Register<CA_GameCamera>();
}
