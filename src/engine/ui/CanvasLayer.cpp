/*
 * Batches the graphics of a canvas into few draw calls. Begin empties the lists; each Add places
 * one mesh in pixels, appends its vertices to one shared array and gives its indices to a call;
 * End joins the index lists into the buffer. Paint finds each call's range by summing index counts
 * in the same order, so it needs End to have run after the last Add.
 */
#include "engine/ui/CanvasLayer.h"

#include <algorithm>
#include <cmath>

#include "engine/ui/Graphic.h"

namespace engine {

void CanvasLayer::Begin(const Matrix4& toPixels, float scale) {
  toPixels_ = toPixels;
  scale_ = scale;
  count_ = 0;
  vertices_.clear();
  calls_.clear();
}

static bool Overlap(const Rect& a, const Rect& b) {
  // The comparisons are strict, so areas that merely share an edge do not overlap.
  return a.Left() < b.Right() && b.Left() < a.Right() && a.Bottom() < b.Top() && b.Bottom() < a.Top();
}

static Rect Around(const Rect& a, const Rect& b) {
  const float left = std::min(a.Left(), b.Left()), bottom = std::min(a.Bottom(), b.Bottom());
  return {left, bottom, std::max(a.Right(), b.Right()) - left, std::max(a.Top(), b.Top()) - bottom};
}

bool CanvasLayer::Call::Touches(const Rect& area) const {
  for (size_t i = 0; i < groups.size(); ++i) {
    if (!Overlap(groups[i], area)) continue;
    // The last group may be short: with 20 areas, group 1 covers 16 to 19.
    const size_t end = std::min(areas.size(), (i + 1) * 16);
    for (size_t each = i * 16; each < end; ++each)
      if (Overlap(areas[each], area)) return true;
  }
  return false;
}

void CanvasLayer::Call::Cover(const Rect& area) {
  // Sizes 0, 16, 32 and so on open a new group, which keeps group i in step with the areas from i
  // * 16 that Touches reads.
  if (areas.size() % 16 == 0)
    groups.push_back(area);
  else
    groups.back() = Around(groups.back(), area);
  areas.push_back(area);
}

// A graphic may join an earlier call as long as nothing that was drawn since lies under it.
CanvasLayer::Call& CanvasLayer::CallFor(const Graphic& graphic, const Rect* clip, const Rect& area) {
  constexpr int furthest = 12;
  Texture* texture = graphic.GetTexture();
  Material* material = graphic.GetMaterial();
  // Goes from the newest call back: with 20 calls it looks at 19 down to 7. With none, i is -1 and
  // the loop does not run.
  for (int i = static_cast<int>(calls_.size()) - 1, end = std::max(0, i - furthest); i >= end; --i) {
    Call& call = calls_[i];
    if (call.texture == texture && call.material == material && call.isClipped == bool(clip) &&
        (!clip || call.clip == *clip))
      return call;
    // Tested after the match, since joining a call still draws above what it holds. Going further
    // back than a different call that is touched would put the graphic under it.
    if (call.Touches(area)) break;
  }
  return calls_.emplace_back(Call{texture, material, bool(clip), clip ? *clip : Rect{}});
}

static uint32_t Multiply(uint32_t color, const uint32_t (&by)[4]) {
  uint32_t product = 0;
  // Each byte is scaled on its own and rounded down: 128 by 128 gives 64.
  for (int i = 0; i < 4; ++i) product |= ((color >> (i * 8) & 0xFF) * by[i] / 255) << (i * 8);
  return product;
}

void CanvasLayer::Add(const Graphic& graphic, float alpha, const Rect* clip) {
  ++count_;
  const UiMesh& mesh = graphic.Mesh();
  if (mesh.indices.empty() || alpha <= 0) return;

  Matrix4 place = toPixels_ * graphic.GetTransform().ToWorld();
  // A turned or otherwise scaled graphic fails this and keeps its exact place.
  const bool isUpright =
      std::abs(place.At(0, 0) - scale_) < 0.001f && std::abs(place.At(1, 1) - scale_) < 0.001f;
  if (graphic.SnapsToPixels() && isUpright) {
    place.At(0, 3) = std::round(place.At(0, 3));
    place.At(1, 3) = std::round(place.At(1, 3));
  }
  const Color& tint = graphic.Tint();
  const float parts[] = {tint.r, tint.g, tint.b, tint.a * alpha};
  uint32_t factors[4];
  for (int i = 0; i < 4; ++i) factors[i] = static_cast<uint32_t>(std::lround(Clamp01(parts[i]) * 255));
  const bool isTinted = std::ranges::any_of(factors, [](uint32_t factor) { return factor != 255; });

  const size_t first = vertices_.size();
  Vector2 low{INFINITY, INFINITY}, high{-INFINITY, -INFINITY};
  for (PaintVertex vertex : mesh.vertices) {
    vertex.position = place.Point(vertex.position);
    if (isTinted) vertex.color = Multiply(vertex.color, factors);
    low = {std::min(low.x, vertex.position.x), std::min(low.y, vertex.position.y)};
    high = {std::max(high.x, vertex.position.x), std::max(high.y, vertex.position.y)};
    vertices_.push_back(vertex);
  }
  const Rect area{low.x, low.y, high.x - low.x, high.y - low.y};
  // Out of sight, so its vertices are taken back before any call is made or joined.
  if (clip && !Overlap(*clip, area)) {
    vertices_.resize(first);
    return;
  }
  // One that lies inside needs no clipping, and can be drawn with others.
  if (clip && area.Left() >= clip->Left() && area.Right() <= clip->Right() &&
      area.Bottom() >= clip->Bottom() && area.Top() <= clip->Top())
    clip = nullptr;
  Call& call = CallFor(graphic, clip, area);
  call.Cover(area);
  // Mesh indices count from zero: with 8 vertices already there, index 2 becomes 10.
  for (const uint32_t index : mesh.indices) call.indices.push_back(static_cast<uint32_t>(first) + index);
}

void CanvasLayer::End() {
  std::vector<uint32_t> indices;
  for (const Call& call : calls_) indices.insert(indices.end(), call.indices.begin(), call.indices.end());
  buffer_.Swap(vertices_, indices);
}

void CanvasLayer::Paint(Painter& painter, const Matrix4& toClip, Vector2 origin) const {
  size_t first = 0;
  for (const Call& call : calls_) {
    // Clips are stored relative to the canvas, so the origin is added for each painting.
    const Rect clip{call.clip.x + origin.x, call.clip.y + origin.y, call.clip.width, call.clip.height};
    painter.Draw(toClip, buffer_, call.texture, call.material, call.isClipped ? &clip : nullptr, first,
                 call.indices.size());
    first += call.indices.size();
  }
}

}  // namespace engine
