#include "engine/ui/text/WorldText.h"

#include "engine/codecs/Unicode.h"
#include "engine/core/Class.h"
#include "engine/scene/Transform.h"

namespace engine {

void WorldText::Build() const {
  // Drawing a glyph may lay out the atlas anew, and then the places of the former ones are wrong.
  for (int attempt = 0; attempt < 3 && (isStale_ || builds_ != Font::Rebuilds()); ++attempt) {
    isStale_ = false;
    builds_ = Font::Rebuilds();
    constexpr float pixels = 48;  // enough for titles that come near
    TextSettings settings;
    settings.size = pixels;
    settings.style = style_;
    settings.color = color_;
    settings.anchor = anchor_;
    settings.isRich = false;
    TextGenerator generator;
    generator.Generate(ToUtf16(content_), settings);

    vertices_.clear();
    bounds_ = {};
    const std::vector<PaintVertex>& all = generator.Vertices();
    for (size_t i = 0; i + 4 < all.size(); i += 4) {
      if (all[i].uv == all[i + 2].uv) continue;
      for (size_t corner = i; corner < i + 4; ++corner) {
        PaintVertex vertex = all[corner];
        vertex.position *= size_ / pixels;
        if (vertices_.empty()) bounds_.center = vertex.position;
        bounds_.Include(vertex.position);
        vertices_.push_back(vertex);
      }
    }
  }
}

Bounds WorldText::LocalBounds() const {
  Build();
  return bounds_;
}

void WorldText::Paint(Painter& painter, const Camera&) {
  Build();
  const Matrix4& toWorld = GetTransform().ToWorld();
  auto next = painter.AddQuads(vertices_.size() / 4, Font::Default().Atlas(), SharedMaterial()).begin();
  if (!clipArea) {
    for (const PaintVertex& vertex : vertices_)
      *next++ = {toWorld.Point(vertex.position), vertex.uv, vertex.color};
    return;
  }
  const Bounds area =
      Transformed(toWorld.Inverse() * clipArea->GetTransform().ToWorld(), clipArea->LocalBounds());
  for (size_t i = 0; i < vertices_.size(); ++i) {
    // Each corner slides towards the letter's other side, where the opposite corner is.
    PaintVertex vertex = vertices_[i];
    const PaintVertex& opposite = vertices_[i ^ 2];
    const float x =
        std::clamp(vertex.position.x, area.center.x - area.extents.x, area.center.x + area.extents.x);
    vertex.uv.x =
        Lerp(vertex.uv.x, opposite.uv.x, (x - vertex.position.x) / (opposite.position.x - vertex.position.x));
    vertex.position.x = x;
    *next++ = {toWorld.Point(vertex.position), vertex.uv, vertex.color};
  }
}

void Describe(Class<WorldText>& type) {
  type.Base<Renderer>()
      .Field<&WorldText::Content, &WorldText::SetContent>()
      .Field<&WorldText::GetColor, &WorldText::SetColor>("Color")
      .Field<&WorldText::Size, &WorldText::SetSize>()
      .Field<&WorldText::GetAnchor, &WorldText::SetAnchor>("Anchor")
      .Field<&WorldText::Style, &WorldText::SetStyle>()
      .Field<&WorldText::clipArea>("ClipArea");
}

}  // namespace engine
