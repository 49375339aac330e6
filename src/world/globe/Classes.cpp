/*
 * Registers the four globe classes with the engine in a single call; a new globe class gets its
 * line here as well.
 */
#include "world/globe/Classes.h"

#include "engine/core/Class.h"
#include "world/globe/EarthParam.h"
#include "world/globe/LC_Earth_Building_Base.h"
#include "world/globe/LC_Earth_Controller.h"
#include "world/globe/UI_RenderTexture_EarthController.h"

void RegisterGlobeClasses() {
  engine::Register<LC_Earth_Controller>();
  engine::Register<LC_Earth_Building_Base>();
  engine::Register<UI_RenderTexture_EarthController>();
  engine::Register<EarthParam>();
}
