/*
 * Changes the parts of a title without the caller knowing whether they stand in the world or on a
 * canvas. Each helper passes over a null part, so callers needn't test for parts that a template
 * lacks.
 */
#include "world/titles/TitlePart.h"

#include "engine/graphics/SpriteRenderer.h"
#include "engine/ui/Images.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/text/WorldText.h"
#include "ui/core/UI_SpriteManager.h"

using engine::SceneObject;

namespace title {

// Looks for the world component first and for the canvas one only if that is absent. An object
// with neither is left as it is.
template <class InWorld, class OnCanvas>
static void Change(const SceneObject* part, const auto& change) {
  if (!part) return;
  if (const auto inWorld = part->Get<InWorld>()) return change(*inWorld);
  if (const auto onCanvas = part->Get<OnCanvas>()) change(*onCanvas);
}

void Show(SceneObject* part, bool isShown) {
  if (part) part->SetActive(isShown);
}

void SetText(SceneObject* part, const std::string& text) {
  Change<engine::WorldText, engine::Text>(part, [&](auto& label) { label.SetContent(text); });
}

void SetTextColor(SceneObject* part, const engine::Color& color) {
  Change<engine::WorldText, engine::Text>(part, [&](auto& label) { label.SetColor(color); });
}

void SetSprite(SceneObject* part, engine::Sprite* sprite) {
  Change<engine::SpriteRenderer, engine::Image>(part, [&](auto& picture) { picture.SetSprite(sprite); });
}

void SetSprite(SceneObject* part, const std::string& atlas, const std::string& sprite) {
  // Tested here too, so that no sprite is loaded for a missing part.
  if (part) SetSprite(part, UI_SpriteManager::Instance()->LoadAtlasSprite(atlas, sprite));
}

void Place(SceneObject* part, const engine::Vector3& localPosition) {
  if (part) part->GetTransform().SetLocalPosition(localPosition);
}

void SetLocalY(SceneObject* part, float y) {
  if (!part) return;
  // Keeps x and z: (1, 2, 3) with y 5 becomes (1, 5, 3).
  const engine::Vector3 position = part->GetTransform().LocalPosition();
  Place(part, {position.x, y, position.z});
}

}  // namespace title
