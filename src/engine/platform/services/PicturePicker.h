#pragma once

#include <string>

#include "engine/core/Task.h"

namespace engine {

class SceneObject;

// Lets the player choose a picture. Its middle, cut to a square, is written to the file, whose path then goes
// to an operation of the object. A player who chooses none gives no answer. Where the desktop has no dialog,
// the path is empty.
Task PickPicture(Ref<SceneObject> object, std::string operation, std::string file);

}  // namespace engine
