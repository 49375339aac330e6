#include "city/scene/CA_Controller_MainCity.h"

#include "engine/core/Class.h"

void Describe(engine::Class<CA_Controller_MainCity>& type) {
  type.Base<CA_Controller_Base>().Method<&CA_Controller_MainCity::CameraMoveTo>();
}
