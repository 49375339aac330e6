#include "tutorial/chapter/CA_Controller_Chapter.h"

#include "engine/core/Class.h"

void Describe(engine::Class<CA_Controller_Chapter>& type) {
  type.Base<CA_Controller_Base>().Method<&CA_Controller_Chapter::CameraMoveTo>();
}
