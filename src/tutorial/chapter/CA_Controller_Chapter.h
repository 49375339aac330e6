#pragma once

#include "render/camera/CA_Controller_Base.h"

// Moves the camera over the map of chapters.
class CA_Controller_Chapter : public CA_Controller_Base {
 private:
  friend void Describe(engine::Class<CA_Controller_Chapter>& type);
};
