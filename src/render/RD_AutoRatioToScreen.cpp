/*
 * Sets the fitter's ratio when the component starts; 1920 by 1080 gives about 1.78.
 */
#include "render/RD_AutoRatioToScreen.h"

#include "engine/core/Class.h"
#include "engine/graphics/Screen.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/layout/Fitters.h"

void RD_AutoRatioToScreen::OnStarted() {
  const engine::Vector2 size = engine::Screen::Current().Size();
  Get<engine::AspectFitter>()->SetRatio(size.x / size.y);
  // Removes this component; the fitter keeps its ratio.
  if (DestroyAfterSet) engine::Destroy(this);
}

void Describe(engine::Class<RD_AutoRatioToScreen>& type) {
  type.Base<engine::Behaviour>().Field<&RD_AutoRatioToScreen::DestroyAfterSet>();
}
