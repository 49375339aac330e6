/*
 * Builds the meshes of pictures: sprites that are stretched, sliced, tiled or partly filled, plain
 * textures, and meshes given from outside. Setters store a value and mark the vertices; BuildMesh
 * runs later and picks a way by kind, handing sliced and tiled sprites to BuildCells and round
 * fills to BuildRadial. Positions and texture coordinates are cut by the same fractions, so a
 * partial fill uncovers the picture instead of squeezing it. An override sprite changes what is
 * drawn but not whose pixel size the layout asks for.
 */
#include "engine/ui/Images.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Class.h"
#include "engine/ui/Canvas.h"

namespace engine {

static Rect Part(const Rect& of, const Rect& fraction) {
  return {of.x + of.width * fraction.x, of.y + of.height * fraction.y, of.width * fraction.width,
          of.height * fraction.height};
}

// ---------------------------------------------------------------- sprites

template <class T>
void Image::Set(T& part, const T& value) {
  // An equal value stops here and costs no new mesh.
  if (part == value) return;
  part = value;
  MarkVertices();
}

void Image::SetSprite(Sprite* sprite) {
  if (sprite_ == sprite) return;
  sprite_ = sprite;
  MarkVertices();
  // SizesAlong depends on the sprite, so the groups above must arrange again. Its kind and borders
  // count there too.
  MarkLayout();
}
void Image::SetOverrideSprite(Sprite* sprite) {
  if (overrideSprite_ == sprite) return;
  overrideSprite_ = sprite;
  MarkVertices();
}
void Image::SetKind(Kind kind) {
  Set(kind_, kind);
}
void Image::SetKeepsAspect(bool keeps) {
  Set(keepsAspect_, keeps);
}
void Image::SetFillsCenter(bool fills) {
  Set(fillsCenter_, fills);
}
void Image::SetFillAmount(float amount) {
  Set(fillAmount_, Clamp01(amount));
}
void Image::SetFillMethod(FillMethod method) {
  Set(fillMethod_, method);
}
void Image::SetFillOrigin(int origin) {
  // The range matches the four columns of the table in BuildRadial, which is indexed without a
  // further check.
  Set(fillOrigin_, std::clamp(origin, 0, 3));
}
void Image::SetFillsClockwise(bool clockwise) {
  Set(fillsClockwise_, clockwise);
}

// Sprites of the usual density show a pixel in each unit.
float Image::UnitsPerPixel() const {
  // At 50 pixels per unit a pixel takes 2 units. Needs a shown sprite, which callers make sure of
  // first.
  return Shown()->PixelsPerUnit() > 0 ? 100 / Shown()->PixelsPerUnit() : 1;
}

void Image::SetNativeSize() {
  if (!sprite_) return;
  // The anchors are brought together first, so that the size delta stands for the whole size.
  GetRect().SetAnchorMax(GetRect().AnchorMin());
  GetRect().SetSizeDelta(sprite_->Size() * UnitsPerPixel());
}

Texture* Image::GetTexture() const {
  return Shown() ? Shown()->GetTexture() : nullptr;
}

LayoutSizes Image::SizesAlong(Axis axis) const {
  if (!sprite_) return {.preferred = 0};
  const Vector4& borders = sprite_->Borders();
  const bool holdsBorders = kind_ == Kind::Sliced || kind_ == Kind::Tiled;  // and needs no more
  // With borders of 10 and 20 pixels at the sides, a sliced sprite asks for a width of 30 pixels,
  // however wide the sprite is.
  const Vector2 pixels =
      holdsBorders ? Vector2{borders.x + borders.z, borders.y + borders.w} : sprite_->Size();
  return {.preferred = (axis == Axis::Horizontal ? pixels.x : pixels.y) * UnitsPerPixel()};
}

Rect Image::PictureArea() const {
  Rect area = GetRect().Area();
  // A sprite without width or height has no ratio, and would lead to a division by zero below.
  if (!keepsAspect_ || !Shown() || Shown()->Size().x <= 0 || Shown()->Size().y <= 0) return area;
  const float ratio = Shown()->Size().x / Shown()->Size().y;
  const Vector2 pivot = GetRect().Pivot();
  // Too wide for the ratio: a square sprite in 200 by 100 has 100 to spare. With the pivot at 0.5
  // it moves 50 to the right and becomes 100 wide.
  if (area.width > area.height * ratio) {
    const float spare = area.width - area.height * ratio;
    area.x += spare * pivot.x;
    area.width -= spare;
  } else {
    const float spare = area.height - area.width / ratio;
    area.y += spare * pivot.y;
    area.height -= spare;
  }
  return area;
}

void Image::BuildMesh(UiMesh& mesh) {
  const uint32_t color = PaintColor(GetColor());
  const Rect area = PictureArea();
  const Rect texture = Shown() ? Shown()->TextureArea() : Rect{0, 0, 1, 1};
  // A sliced sprite without borders, and a tiled image without a sprite, end up at the plain quad
  // at the bottom.
  if (kind_ == Kind::Tiled || (kind_ == Kind::Sliced && Shown() && Shown()->HasBorders())) {
    if (Shown()) return BuildCells(mesh, color);
  } else if (kind_ == Kind::Filled && fillMethod_ > FillMethod::Vertical) {
    return BuildRadial(mesh, color);
  } else if (kind_ == Kind::Filled) {
    const bool isWide = fillMethod_ == FillMethod::Horizontal;
    // Origin 0 grows from the left or bottom, others from the far side: an amount of 0.25 then
    // starts at 0.75.
    const float from = fillOrigin_ == 0 ? 0 : 1 - fillAmount_;
    const Rect fraction = isWide ? Rect{from, 0, fillAmount_, 1} : Rect{0, from, 1, fillAmount_};
    if (fillAmount_ > 0) mesh.AddQuad(Part(area, fraction), Part(texture, fraction), color);
    return;
  }
  mesh.AddQuad(area, texture, color);
}

// Fills the area with copies of a part of the texture, the last ones cut off.
static void AddTiles(UiMesh& mesh, const Rect& area, const Rect& texture, Vector2 tile, uint32_t color) {
  constexpr float mostTiles = 100;  // along each side: a tiny sprite on a large area is stretched instead
  // Cells squeezed to nothing by the borders end here, and so do tiles without a size, with which
  // the steps below could not advance.
  if (area.width <= 0 || area.height <= 0 || tile.x <= 0 || tile.y <= 0) return;
  // A tile of 2 on a width of 1000 becomes 10, which makes 100 columns.
  tile = {std::max(tile.x, area.width / mostTiles), std::max(tile.y, area.height / mostTiles)};
  // The small margin keeps rounding in the sums from adding a sliver at the end.
  for (float y = 0; y < area.height - 0.01f; y += tile.y)
    for (float x = 0; x < area.width - 0.01f; x += tile.x) {
      // A width of 50 with tiles of 20 gives 20, 20 and 10; the last takes half of the texture's
      // width.
      const Vector2 size{std::min(tile.x, area.width - x), std::min(tile.y, area.height - y)};
      mesh.AddQuad({area.x + x, area.y + y, size.x, size.y},
                   {texture.x, texture.y, texture.width * size.x / tile.x, texture.height * size.y / tile.y},
                   color);
    }
}

// Nine cells: corners keep their size, the others are stretched or tiled.
void Image::BuildCells(UiMesh& mesh, uint32_t color) const {
  const Rect area = PictureArea(), texture = Shown()->TextureArea();
  const Vector4& borders = Shown()->Borders();
  const Vector2 pixels = Shown()->Size();
  const float scale = UnitsPerPixel();

  struct Side {
    float at[4], texture[4], tile[3];
  };
  const auto side = [&](float start, float length, float before, float after, float textureStart,
                        float textureLength, float count) {
    // Borders that do not fit shrink together: 30 and 30 on a length of 40 become 20 each, leaving
    // no middle. The lower limit avoids dividing by zero when there are no borders.
    const float fraction = std::min(1.0f, length / std::max((before + after) * scale, 0.001f));
    // For 100 pixels with borders of 10 and 20, the texture is cut at 0, 0.1, 0.8 and 1 of its
    // length. These cuts do not shrink with the borders.
    Side side{
        {start, start + before * scale * fraction, start + length - after * scale * fraction, start + length},
        {textureStart, textureStart + textureLength * before / count,
         textureStart + textureLength * (count - after) / count, textureStart + textureLength},
        {}};
    // A tile as large as its cell gives one stretched quad.
    for (int i = 0; i < 3; ++i) side.tile[i] = side.at[i + 1] - side.at[i];
    // The middle keeps the sprite's own size, 70 pixels in the example above, and repeats. As this
    // holds for both directions, edges repeat along their length and the centre both ways.
    if (kind_ == Kind::Tiled) side.tile[1] = (count - before - after) * scale;
    return side;
  };
  const Side x = side(area.x, area.width, borders.x, borders.z, texture.x, texture.width, pixels.x);
  const Side y = side(area.y, area.height, borders.y, borders.w, texture.y, texture.height, pixels.y);
  for (int row = 0; row < 3; ++row)
    for (int column = 0; column < 3; ++column) {
      if (row == 1 && column == 1 && !fillsCenter_) continue;
      AddTiles(mesh, {x.at[column], y.at[row], x.at[column + 1] - x.at[column], y.at[row + 1] - y.at[row]},
               {x.texture[column], y.texture[row], x.texture[column + 1] - x.texture[column],
                y.texture[row + 1] - y.texture[row]},
               {x.tile[column], y.tile[row]}, color);
    }
}

// A fan around the middle, a side or a corner. Angles are counted as if the picture were square.
void Image::BuildRadial(UiMesh& mesh, uint32_t color) const {
  struct Fan {
    Vector2 center;
    float low;  // the angle where it begins, counter-clockwise from the right
  };
  // Rows follow the radial methods from Radial90 on, columns the fill origin. Centres are
  // fractions of the picture.
  static constexpr Fan fans[3][4] = {
      {{{0, 0}, 0}, {{0, 1}, 270}, {{1, 1}, 180}, {{1, 0}, 90}},
      {{{0.5f, 0}, 0}, {{0, 0.5f}, 270}, {{0.5f, 1}, 180}, {{1, 0.5f}, 90}},
      {{{0.5f, 0.5f}, 270}, {{0.5f, 0.5f}, 0}, {{0.5f, 0.5f}, 90}, {{0.5f, 0.5f}, 180}}};
  // Relies on the radial methods being last and in this order in the enum; BuildMesh sends no
  // others here.
  const int kind = static_cast<int>(fillMethod_) - static_cast<int>(FillMethod::Radial90);
  // 90, 180 or 360 degrees for kinds 0, 1 and 2; a quarter of a full circle sweeps 90.
  const float whole = static_cast<float>(90 << kind), sweep = whole * fillAmount_;
  if (sweep <= 0) return;
  const auto [center, low] = fans[kind][fillOrigin_];
  // Clockwise fills keep the high end fixed and grow downwards. Radial360 from the bottom, filled
  // by a quarter, runs from 540 to 630 degrees, which is from the left to the bottom.
  const float from = fillsClockwise_ ? low + whole - sweep : low, to = from + sweep;

  const auto edgeAt = [&, center = center](float degrees) {
    const float x = std::cos(degrees * degreesToRadians), y = std::sin(degrees * degreesToRadians);
    const auto reach = [](float start, float direction) {
      // How far a ray goes before it meets the side at 0 or 1. A direction of nearly zero counts
      // as parallel: the sine of 180 degrees is not exactly zero as a float, and would end a ray
      // along the bottom side at its start.
      return std::abs(direction) < 1e-6f ? 1e9f : ((direction > 0 ? 1 : 0) - start) / direction;
    };
    // The nearer side is where the ray leaves the square.
    const float length = std::min(reach(center.x, x), reach(center.y, y));
    return Vector2{center.x + x * length, center.y + y * length};
  };
  std::vector<float> angles{from, to};
  for (const Vector2 corner : {Vector2{0, 0}, {0, 1}, {1, 1}, {1, 0}}) {
    if (corner == center) continue;
    // The arc tangent lies between -180 and 180, so whole turns are added until it is past the
    // start. In the example above the bottom left corner goes from -135 to 585 and falls inside
    // the sweep; without its point the fan would cut the corner off.
    float angle = std::atan2(corner.y - center.y, corner.x - center.x) * radiansToDegrees;
    while (angle <= from) angle += 360;
    if (angle < to) angles.push_back(angle);
  }
  // Neighbouring points form the triangles, so they must go round in order.
  std::ranges::sort(angles);

  const Rect area = PictureArea(), texture = Shown() ? Shown()->TextureArea() : Rect{0, 0, 1, 1};
  const auto add = [&](Vector2 fraction) {
    mesh.vertices.push_back(
        {{area.x + fraction.x * area.width, area.y + fraction.y * area.height},
         {texture.x + fraction.x * texture.width, texture.y + fraction.y * texture.height},
         color});
  };
  // The centre has to be vertex 0, which each triangle below starts from. That holds because
  // Update empties the mesh before building.
  add(center);
  for (const float angle : angles) add(edgeAt(angle));
  // Six points, as in a full circle with its two ends and four corners, make five triangles.
  for (uint32_t i = 1; i < angles.size(); ++i) mesh.indices.insert(mesh.indices.end(), {0, i, i + 1});
}

// ---------------------------------------------------------------- textures and meshes

void TextureImage::SetTexture(Texture* texture) {
  // Counted before the comparison, so setting the same texture again also shows as a newer
  // request.
  ++textureVersion_;
  if (texture_ == texture) return;
  texture_ = texture;
  MarkVertices();
}
void TextureImage::SetTextureArea(const Rect& area) {
  if (textureArea_ == area) return;
  textureArea_ = area;
  MarkVertices();
}
void TextureImage::SetNativeSize() {
  if (!texture_) return;
  GetRect().SetAnchorMax(GetRect().AnchorMin());
  // Half the width of a 256 by 128 texture gives 128 by 128.
  GetRect().SetSizeDelta(texture_->Size() * textureArea_.Size());
}
void TextureImage::BuildMesh(UiMesh& mesh) {
  mesh.AddQuad(GetRect().Area(), textureArea_, PaintColor(GetColor()));
}

void MeshGraphic::SetMesh(UiMesh mesh) {
  // Kept apart from the built mesh: BuildMesh copies it each time, so effects do not pile up on
  // it.
  given_ = std::move(mesh);
  MarkVertices();
}
void MeshGraphic::SetTexture(Texture* texture) {
  texture_ = texture;
  MarkVertices();
}

void Describe(Class<Image>& type) {
  using enum Image::Kind;
  using enum Image::FillMethod;
  type.Base<Graphic>()
      .Scriptable()
      .Enum<Simple, Sliced, Tiled, Filled>()
      .Enum<Horizontal, Vertical, Radial90, Radial180, Radial360>()
      .Field<&Image::GetSprite, &Image::SetSprite>("Sprite")
      .Field<&Image::GetKind, &Image::SetKind>("Kind")
      .Field<&Image::KeepsAspect, &Image::SetKeepsAspect>()
      .Field<&Image::FillsCenter, &Image::SetFillsCenter>()
      .Field<&Image::FillAmount, &Image::SetFillAmount>()
      .Field<&Image::GetFillMethod, &Image::SetFillMethod>("FillMethod")
      .Field<&Image::FillOrigin, &Image::SetFillOrigin>()
      .Field<&Image::FillsClockwise, &Image::SetFillsClockwise>()
      .Method<&Image::SetNativeSize>();
}
void Describe(Class<TextureImage>& type) {
  type.Base<Graphic>()
      .Scriptable()
      .Field<&TextureImage::GetTexture, &TextureImage::SetTexture>("Texture")
      .Field<&TextureImage::TextureArea, &TextureImage::SetTextureArea>()
      .Method<&TextureImage::SetNativeSize>();
}
void Describe(Class<MeshGraphic>& type) {
  type.Base<Graphic>().Scriptable().Field<&MeshGraphic::GetTexture, &MeshGraphic::SetTexture>("Texture");
}

}  // namespace engine
