/*
 * Keeps the mesh of a graphic up to date and lets effects on the same object rework it. Setters
 * only leave marks: isStale_ asks for a new mesh, isChanged_ tells the canvas to take the graphic
 * again. Update later clears the first, sets the second, builds the mesh and passes it through the
 * enabled effects in component order. Effects mark the graphic when they change, enter or leave.
 */
#include "engine/ui/Graphic.h"

#include "engine/core/Class.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/UiTree.h"
#include "engine/ui/layout/LayoutPart.h"

namespace engine {

void Graphic::SetColor(const Color& color) {
  if (color_ == color) return;
  color_ = color;
  MarkVertices();
}

void Graphic::SetTint(const Color& tint) {
  if (tint_ == tint) return;
  // No new mesh is needed, because CanvasLayer::Add multiplies the tint into its own copies of the
  // vertices.
  tint_ = tint;
  isChanged_ = true;
}

void Graphic::SetMaterial(Material* material) {
  material_ = material;
  isChanged_ = true;
}

void Graphic::MarkVertices() {
  isStale_ = true;
  VerticesChanged.Raise();
}

void Graphic::MarkLayout() {
  if (Owner() && IsActiveAndEnabled()) MarkForLayout(GetRect());
}

bool Graphic::Contains(Vector2 point) const {
  return GetRect().Area().Contains(point);
}

void Graphic::Enter() {
  UiPart::Enter();
  MarkLayout();
}

void Graphic::Leave() {
  // Must come before the base leaves. The layout is marked just when the object itself stays
  // active, as when this component alone is switched off.
  if (Owner()->ActiveInHierarchy()) MarkForLayout(GetRect());
  UiPart::Leave();
}

void Graphic::Resized() {
  MarkVertices();
  OnResized();
}

void Graphic::Join(UiNode& node) {
  node.graphic = this;
}

bool Graphic::Update() {
  if (!isStale_) return false;
  // Cleared before building, so that a mark made during the build survives and leads to another
  // one at the next Update.
  isStale_ = false;
  isChanged_ = true;
  mesh_.Clear();
  Guarded(*this, [this] {
    BuildMesh(mesh_);
    // Each effect gets the result of the one before: a quad with a Shadow and then an Outline
    // grows from 4 to 8 to 40 vertices.
    for (Component* component : Owner()->Components())
      if (auto* effect = dynamic_cast<MeshEffect*>(component); effect && effect->Enabled())
        effect->Change(mesh_);
  });
  return true;
}

// ---------------------------------------------------------------- effects

void MeshEffect::MarkVertices() {
  if (const Ref<Graphic> graphic = Owner() ? Get<Graphic>() : nullptr) graphic->MarkVertices();
}
void MeshEffect::Enter() {
  UiPart::Enter();
  MarkVertices();
}
void MeshEffect::Leave() {
  MarkVertices();
  UiPart::Leave();
}

void Shadow::SetColor(const Color& color) {
  color_ = color;
  MarkVertices();
}
void Shadow::SetDistance(Vector2 distance) {
  distance_ = distance;
  MarkVertices();
}

// Puts copies of the mesh, moved and of one colour, under it.
static void AddBelow(UiMesh& mesh, const Color& color, std::initializer_list<Vector2> distances) {
  // The mesh is taken out and filled again from the start, because indices that come first are
  // drawn first and the copies must lie below.
  const UiMesh original = std::move(mesh);
  mesh = {};
  mesh.vertices.reserve(original.vertices.size() * (distances.size() + 1));
  mesh.indices.reserve(original.indices.size() * (distances.size() + 1));
  const auto add = [&](auto change) {
    const auto first = static_cast<uint32_t>(mesh.vertices.size());
    // Taken by value, so the original stays as it was for the next copy.
    for (PaintVertex vertex : original.vertices) {
      change(vertex);
      mesh.vertices.push_back(vertex);
    }
    for (const uint32_t index : original.indices) mesh.indices.push_back(first + index);
  };
  for (const Vector2 distance : distances)
    add([&](PaintVertex& vertex) {
      vertex.position += distance;
      // The top byte is the alpha. A vertex at half opacity under a colour of alpha 0.5 gives a
      // copy of about 0.25, so soft edges stay soft.
      const float opacity = float(vertex.color >> 24) / 255;
      vertex.color = PaintColor({color.r, color.g, color.b, color.a * opacity});
    });
  // The unchanged original goes last and so on top.
  add([](PaintVertex&) {});
}

void Shadow::Change(UiMesh& mesh) {
  AddBelow(mesh, GetColor(), {Distance()});
}

void Outline::Change(UiMesh& mesh) {
  const Vector2 by = Distance();
  // Four copies, one towards each diagonal: a quad ends with 20 vertices.
  AddBelow(mesh, GetColor(), {{by.x, by.y}, {by.x, -by.y}, {-by.x, by.y}, {-by.x, -by.y}});
}

void Describe(Class<Graphic>& type) {
  type.Base<UiPart>()
      .Scriptable()
      .Field<&Graphic::GetColor, &Graphic::SetColor>("Color")
      .Field<&Graphic::GetMaterial, &Graphic::SetMaterial>("Material")
      .Field<&Graphic::IsTarget, &Graphic::SetIsTarget>()
      .Event<&Graphic::VerticesChanged>()
      .Method<&Graphic::MarkVertices>()
      .Method<&Graphic::MarkLayout>();
}

void Describe(Class<MeshEffect>& type) {
  type.Base<UiPart>().Scriptable();
}
void Describe(Class<Shadow>& type) {
  type.Base<MeshEffect>()
      .Scriptable()
      .Field<&Shadow::GetColor, &Shadow::SetColor>("Color")
      .Field<&Shadow::Distance, &Shadow::SetDistance>();
}
// Colour and distance come from Shadow; just Change differs.
void Describe(Class<Outline>& type) {
  type.Base<Shadow>();
}

}  // namespace engine
