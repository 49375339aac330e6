#include "app/devtools/GameDebug.h"

#include <cmath>

#include "engine/codecs/Unicode.h"
#include "engine/scene/Scene.h"
#include "engine/ui/text/Text.h"

using engine::Vector2;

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

void GameDebug::Paint(engine::Painter& painter, const engine::Camera* camera) {
  if (camera || !showLog) return;
  const Vector2 size = painter.Size();
  engine::TextSettings settings;
  settings.color = {1, 0, 0, 1};
  settings.isRich = false;
  settings.extents = {std::floor(size.x / 2), size.y};
  settings.pivot = {0, 1};
  engine::TextGenerator letters;
  letters.Generate(engine::ToUtf16(logText), settings);

  std::vector<uint32_t> indices;
  for (uint32_t quad = 0; quad < letters.Vertices().size(); quad += 4)
    for (const uint32_t corner : {0, 1, 2, 0, 2, 3}) indices.push_back(quad + corner);
  painter.Draw(engine::Matrix4::Flat(0, size.x, -size.y, 0, -1, 1), letters.Vertices(), indices,
               engine::Font::Default().Atlas());
}
