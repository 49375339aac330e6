/*
 * Draws a sprite as quads in its own plane, placed so that the pivot lies at the origin. Simple
 * mode takes one quad; the others cut each side into strips and paint a quad wherever a column
 * crosses a row. Sizes are in units, so pixels are divided by the sprite's pixels per unit first.
 */
#include "engine/graphics/SpriteRenderer.h"

#include "engine/core/Class.h"
#include "engine/scene/Transform.h"

namespace engine {
namespace {

// A stretch of one side, in units, and the part of the texture that it shows.
struct Strip {
  float start, end, textureStart, textureEnd;
};

// Cuts a side into the two borders and what lies between them; tiled, that part is repeated at its own
// length.
std::vector<Strip> Cut(float start, float length, float textureStart, float textureLength,
                       float pictureLength, float low, float high, bool tiled) {
  // Borders that don't fit shrink together: 3 and 3 on a length of 4 become 2 and 2, with nothing
  // between them. Their part of the texture stays whole.
  const float fit = low + high > length ? length / (low + high) : 1;
  const float from = start + low * fit, to = start + length - high * fit;
  const float perUnit = textureLength / pictureLength;
  const float textureFrom = textureStart + low * perUnit;
  const float textureTo = textureStart + textureLength - high * perUnit;

  std::vector<Strip> strips;
  if (low > 0) strips.push_back({start, from, textureStart, textureFrom});
  const float piece = pictureLength - low - high;
  constexpr float maxPieces = 200;
  // Repeats only if fewer than 200 pieces fill the gap; beyond that one is stretched. This also
  // keeps out pieces of zero or negative length, with which the loop would never end.
  if (tiled && piece * maxPieces > to - from)
    for (float at = from; at < to; at += piece) {
      const float end = std::min(at + piece, to);
      // The last piece is cut off, not squeezed: a gap of 1.25 with pieces of 0.5 ends with one of
      // 0.25 that shows half of the texture's middle.
      strips.push_back({at, end, textureFrom, Lerp(textureFrom, textureTo, (end - at) / piece)});
    }
  else
    strips.push_back({from, to, textureFrom, textureTo});
  if (high > 0) strips.push_back({to, start + length, textureTo, textureStart + textureLength});
  return strips;
}

}  // namespace

// In simple mode the set size is ignored: 200 pixels at 100 per unit are 2 units.
Vector2 SpriteRenderer::Size() const {
  if (mode_ != Mode::Simple) return size_;
  return sprite_ ? sprite_->Size() / sprite_->PixelsPerUnit() : Vector2();
}

Rect SpriteRenderer::Area() const {
  const Vector2 size = Size(), pivot = sprite_ ? sprite_->Pivot() : Vector2{0.5f, 0.5f};
  return {-pivot.x * size.x, -pivot.y * size.y, size.x, size.y};
}

// Flipping mirrors about the pivot, so only the center moves, as in Paint.
Bounds SpriteRenderer::LocalBounds() const {
  const Rect area = Area();
  const Vector2 center = area.Center();
  return {{flipX_ ? -center.x : center.x, flipY_ ? -center.y : center.y}, {area.width / 2, area.height / 2}};
}

void SpriteRenderer::Paint(Painter& painter, const Camera&) {
  if (!sprite_) return;
  const Sprite& sprite = *sprite_;
  const Rect area = Area(), texture = sprite.TextureArea();
  const Matrix4& toWorld = GetTransform().ToWorld();
  const uint32_t color = PaintColor(color_);
  const auto corner = [&](float x, float y, float u, float v) {
    return PaintVertex{toWorld.Point({flipX_ ? -x : x, flipY_ ? -y : y}), {u, v}, color};
  };
  // Reserves all quads at once, then writes exactly four corners for each; three columns and three
  // rows make 9 quads and 36 corners.
  const auto paint = [&](std::span<const Strip> columns, std::span<const Strip> rows) {
    auto next = painter.AddQuads(rows.size() * columns.size(), sprite.GetTexture(), SharedMaterial()).begin();
    for (const Strip& row : rows)
      for (const Strip& column : columns) {
        *next++ = corner(column.start, row.start, column.textureStart, row.textureStart);
        *next++ = corner(column.start, row.end, column.textureStart, row.textureEnd);
        *next++ = corner(column.end, row.end, column.textureEnd, row.textureEnd);
        *next++ = corner(column.end, row.start, column.textureEnd, row.textureStart);
      }
  };
  // One strip each way on the stack spares the vectors that Cut would allocate.
  if (mode_ == Mode::Simple) {  // most are, and crowds of them
    const Strip across{area.Left(), area.Right(), texture.Left(), texture.Right()};
    const Strip up{area.Bottom(), area.Top(), texture.Bottom(), texture.Top()};
    return paint({&across, 1}, {&up, 1});
  }
  const float unit = 1 / sprite.PixelsPerUnit();
  const Vector2 picture = sprite.Size() * unit;
  const Vector4 border = sprite.Borders();
  const bool tiled = mode_ == Mode::Tiled;
  // Borders x and z are the left and right ones, y and w the bottom and top.
  paint(Cut(area.x, area.width, texture.x, texture.width, picture.x, border.x * unit, border.z * unit, tiled),
        Cut(area.y, area.height, texture.y, texture.height, picture.y, border.y * unit, border.w * unit,
            tiled));
}

void Describe(Class<SpriteRenderer>& type) {
  using enum SpriteRenderer::Mode;
  type.Base<Renderer>()
      .Scriptable()
      .Enum<Simple, Sliced, Tiled>()
      .Field<&SpriteRenderer::sprite_>("Sprite")
      .Field<&SpriteRenderer::color_>("Color")
      .Field<&SpriteRenderer::flipX_>("FlipX")
      .Field<&SpriteRenderer::flipY_>("FlipY")
      .Field<&SpriteRenderer::mode_>("Mode")
      .Field<&SpriteRenderer::Size, &SpriteRenderer::SetSize>();
}

}  // namespace engine
