/*
 * Registers the chapter map's camera controller and its scene with the engine's class system.
 */
#include "tutorial/chapter/Classes.h"

#include "engine/core/Class.h"
#include "tutorial/chapter/CA_Controller_Chapter.h"
#include "tutorial/chapter/Lc_Scene_Chapter.h"

void RegisterChapterClasses() {
  engine::Register<CA_Controller_Chapter>();
  engine::Register<Lc_Scene_Chapter>();
}
