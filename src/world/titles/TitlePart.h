#pragma once

#include <string>

#include "engine/scene/SceneObject.h"

namespace engine {
class Sprite;
}

// A title's parts are named by their objects, so that the same steps fill one that stands in the world and
// one on a canvas. A part that the template lacks is passed over.
using TitlePart = engine::Ref<engine::SceneObject>;

namespace title {

void Show(engine::SceneObject* part, bool isShown);
void SetText(engine::SceneObject* part, const std::string& text);
void SetTextColor(engine::SceneObject* part, const engine::Color& color);
void SetSprite(engine::SceneObject* part, engine::Sprite* sprite);
void SetSprite(engine::SceneObject* part, const std::string& atlas, const std::string& sprite);
void Place(engine::SceneObject* part, const engine::Vector3& localPosition);
void SetLocalY(engine::SceneObject* part, float y);

// "[TAG]name"
inline std::string Tagged(const std::string& tag, const std::string& name) {
  return "[" + tag + "]" + name;
}

// Layouts, fitters and rollers arrange themselves so many frames after their texts have changed.
template <class T>
void MarkDirty(const engine::Ref<T>& part, int32_t delayedFrames) {
  if (part) part->MarkDirty(delayedFrames);
}

}  // namespace title
