/*
 * Draws a flat-coloured line as a new scene object of its own, which the engine is told to destroy
 * once the given seconds are over.
 */
#include "city/ground/GuideLine.h"

#include "engine/effects/Ribbons.h"
#include "engine/graphics/Material.h"
#include "engine/scene/SceneObject.h"

void DrawGuideLine(engine::Vector2 from, engine::Vector2 to, const engine::Color& color, float seconds) {
  constexpr float width = 0.1f, height = 0.05f;
  const auto material = engine::MakeAsset<engine::Material>("Unlit");
  material->SetMainColor(color);
  auto& line = engine::SceneObject::New("GuideLine").Add<engine::LineRenderer>();
  line.SetSharedMaterial(material);
  // The second coordinate of both points becomes z.
  line.SetPoints({{from.x, height, from.y}, {to.x, height, to.y}});
  line.SetStartWidth(width);
  line.SetEndWidth(width);
  engine::Destroy(line.Owner(), seconds);
}
