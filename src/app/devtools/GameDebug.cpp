#include "app/devtools/GameDebug.h"

#include "engine/codecs/Unicode.h"
#include "engine/core/Class.h"
#include "engine/graphics/Screen.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Overlay.h"
#include "engine/ui/text/Text.h"

void GameDebug::OnCreated() {
  engine::Scenes::Keep(*Owner());
  subscription = engine::Log::Subscribe(engine::Log::Delivery::OnMainThread,
                                        [this](const engine::Log::Entry& entry) { Add(entry.text); });
}

void GameDebug::Add(const std::string& text) {
  if (!showLog) return;
  const std::u16string all = engine::ToUtf16(text + "\n" + logText);
  logText = engine::ToUtf8(all.substr(0, 2048));
  if (te) te->SetContent(logText);
}

void GameDebug::OnStep() {
  if (!showLog) return;
  const engine::Screen& screen = engine::Screen::Current();
  engine::Overlay::Label({0, 0, float(screen.Width() / 2), float(screen.Height())}, logText, {1, 0, 0, 1});
}

void Describe(engine::Class<GameDebug>& type) {
  type.Base<engine::Behaviour>().Field<&GameDebug::showLog>().Field<&GameDebug::te>();
}
