/*
 * Creates sprites, working out once which fraction of the texture each shows, and offers them to
 * scripts.
 */
#include "engine/graphics/Sprite.h"

#include "engine/core/Class.h"

namespace engine {

Sprite::Sprite(Texture* texture, const Rect& area, Vector2 pivot, const Vector4& borders, float pixelsPerUnit)
    : texture_(texture), area_(area), pivot_(pivot), borders_(borders), pixelsPerUnit_(pixelsPerUnit) {
  // Without a texture there is no size to divide by, and the fraction keeps its default.
  if (!texture) return;
  const float width = texture->Width(), height = texture->Height();
  // In a texture of 256 by 128, the area {64, 32, 128, 64} becomes {0.25, 0.25, 0.5, 0.5}.
  textureArea_ = {area.x / width, area.y / height, area.width / width, area.height / height};
}

// Null gives an empty area instead of being asked for its size.
Sprite::Sprite(Texture* texture)
    : Sprite(texture, texture ? Rect{0, 0, texture->Size().x, texture->Size().y} : Rect()) {}

void Describe(Class<Sprite>& type) {
  // The script that takes a new one holds it.
  type.Scriptable()
      .Static<[](Texture* texture) { return new Sprite(texture); }>("New")
      .Static<[](Texture* texture, const Rect& area) { return new Sprite(texture, area); }>("New")
      .Property<&Sprite::Name, &Sprite::SetName>()
      .Property<&Sprite::GetTexture>("Texture")
      .Property<&Sprite::Area>()
      .Property<&Sprite::Size>()
      .Property<&Sprite::Pivot>()
      .Property<&Sprite::Borders>()
      .Property<&Sprite::PixelsPerUnit>()
      .Property<&Sprite::TextureArea>();
}

}  // namespace engine
