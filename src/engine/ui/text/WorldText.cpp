#include "engine/ui/text/WorldText.h"

#include "engine/codecs/Unicode.h"
#include "engine/core/Class.h"
#include "engine/graphics/Camera.h"
#include "engine/scene/SceneObject.h"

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
    TextGenerator generator;
    generator.Generate(ToUtf16(content_), settings);

    vertices_.clear();
    indices_.clear();
    bounds_ = {};
    const std::vector<PaintVertex>& all = generator.Vertices();
    for (size_t i = 0; i + 4 < all.size(); i += 4) {
      if (all[i].uv == all[i + 2].uv) continue;
      const auto first = static_cast<uint32_t>(vertices_.size());
      for (size_t corner = i; corner < i + 4; ++corner) {
        PaintVertex vertex = all[corner];
        vertex.position *= size_ / pixels;
        if (vertices_.empty()) bounds_.center = vertex.position;
        bounds_.Include(vertex.position);
        vertices_.push_back(vertex);
      }
      for (const uint32_t corner : {0, 1, 2, 0, 2, 3}) indices_.push_back(first + corner);
    }
  }
}

Bounds WorldText::LocalBounds() const {
  Build();
  return bounds_;
}
Bounds WorldText::WorldBounds() const {
  return Transformed(GetTransform().ToWorld(), LocalBounds());
}

float WorldText::Depth(const Camera& camera) const {
  return Dot(GetTransform().Position() - camera.GetTransform().Position(), camera.GetTransform().Forward());
}

void WorldText::Paint(Painter& painter, const Camera* camera) {
  if (!camera || !(camera->Layers() >> Owner()->Layer() & 1) || !painter.Sees(WorldBounds())) return;
  const Matrix4& toWorld = GetTransform().ToWorld();
  std::vector<PaintVertex> vertices = vertices_;
  for (PaintVertex& vertex : vertices) vertex.position = toWorld.Point(vertex.position);
  painter.Draw(camera->ToClip(), vertices, indices_, Font::Default().Atlas(), SharedMaterial());
}

void Describe(Class<WorldText>& type) {
  type.Base<Renderer>()
      .Field<&WorldText::Content, &WorldText::SetContent>("Content")
      .Field<&WorldText::GetColor, &WorldText::SetColor>("Color")
      .Field<&WorldText::Size, &WorldText::SetSize>("Size")
      .Field<&WorldText::GetAnchor, &WorldText::SetAnchor>("Anchor")
      .Field<&WorldText::Style, &WorldText::SetStyle>("Style");
}

}  // namespace engine
