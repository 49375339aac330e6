#include "app/devtools/FullScreenOption.h"

#include "engine/core/Class.h"
#include "engine/graphics/Screen.h"
#include "engine/input/Input.h"

void FullScreenOption::OnStep() {
  constexpr engine::Key f5{int32_t(engine::Key::F1) + 4};
  if (!engine::Input::Current().IsPressed(f5)) return;
  engine::Screen& screen = engine::Screen::Current();
  screen.SetFullScreen(!screen.IsFullScreen());
}

void Describe(engine::Class<FullScreenOption>& type) {
  type.Base<engine::Behaviour>();
}
