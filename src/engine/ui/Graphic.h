#pragma once

#include "engine/core/Event.h"
#include "engine/graphics/Material.h"
#include "engine/ui/UiMesh.h"
#include "engine/ui/UiPart.h"

namespace engine {

// What a canvas draws. Derived classes build a mesh; the canvas asks for it in the layout pass after a
// change.
class Graphic : public UiPart {
 public:
  const Color& GetColor() const { return color_; }
  void SetColor(const Color& color);
  // Multiplied with the colour when it is drawn; selectable widgets show their state by it.
  const Color& Tint() const { return tint_; }
  void SetTint(const Color& tint);
  // Null means the default material.
  Material* GetMaterial() const { return material_; }
  virtual void SetMaterial(Material* material);
  // Whether it can be hit by the pointer.
  bool IsTarget() const { return isTarget_; }
  void SetIsTarget(bool is) { isTarget_ = is; }

  // Asks for a new mesh. Overrides call the base first.
  virtual void MarkVertices();
  // Asks the groups above to arrange their children anew.
  void MarkLayout();
  // After every mark: a change of content, size or colour, and in the layout pass.
  Event<> VerticesChanged;

  const UiMesh& Mesh() const { return mesh_; }
  virtual Texture* GetTexture() const { return nullptr; }
  // A point in own space that lies in the rectangle; a smaller or other shape may be told here.
  virtual bool Contains(Vector2 point) const;

 protected:
  virtual void BuildMesh(UiMesh& mesh) = 0;
  // True for text and other graphics that must lie on whole pixels to be sharp.
  virtual bool SnapsToPixels() const { return false; }
  void Enter() override;
  void Leave() override;

 private:
  friend class CanvasLayer;
  friend class UiTree;
  friend void Describe(Class<Graphic>& type);

  void Resized() override;
  void Join(UiNode& node) override;
  bool Update();  // builds the mesh if it was asked for

  Color color_ = Color::White(), tint_ = Color::White();
  Held<Material> material_;
  bool isTarget_ = true;
  bool isStale_ = true;    // the mesh must be built
  bool isChanged_ = true;  // the canvas must take it anew
  UiMesh mesh_;
};

// Changes the finished mesh of the graphic on the same object, one after the other.
class MeshEffect : public UiPart {
 public:
  virtual void Change(UiMesh& mesh) = 0;

 protected:
  void MarkVertices();

 private:
  friend void Describe(Class<MeshEffect>& type);
  void Enter() override;
  void Leave() override;
};

class Shadow : public MeshEffect {
 public:
  const Color& GetColor() const { return color_; }
  void SetColor(const Color& color);
  Vector2 Distance() const { return distance_; }
  void SetDistance(Vector2 distance);

  void Change(UiMesh& mesh) override;

 private:
  friend void Describe(Class<Shadow>& type);
  Color color_{0, 0, 0, 0.5f};
  Vector2 distance_{1, -1};
};

// A shadow on all four sides.
class Outline : public Shadow {
 public:
  void Change(UiMesh& mesh) override;

 private:
  friend void Describe(Class<Outline>& type);
};

}  // namespace engine
