#pragma once

#include "engine/graphics/Sprite.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/layout/LayoutPart.h"

namespace engine {

// Shows a sprite; without one a plain rectangle.
class Image : public Graphic, public LayoutPart {
 public:
  enum class Kind { Simple, Sliced, Tiled, Filled };
  enum class FillMethod { Horizontal, Vertical, Radial90, Radial180, Radial360 };

  Sprite* GetSprite() const { return sprite_; }
  void SetSprite(Sprite* sprite);
  // Shown instead of the sprite; selectable widgets show their state by it.
  void SetOverrideSprite(Sprite* sprite);
  Kind GetKind() const { return kind_; }
  void SetKind(Kind kind);
  bool KeepsAspect() const { return keepsAspect_; }
  void SetKeepsAspect(bool keeps);
  // Whether the middle of a sliced sprite is drawn.
  bool FillsCenter() const { return fillsCenter_; }
  void SetFillsCenter(bool fills);

  // How much of a filled one shows, 0 to 1.
  float FillAmount() const { return fillAmount_; }
  void SetFillAmount(float amount);
  FillMethod GetFillMethod() const { return fillMethod_; }
  void SetFillMethod(FillMethod method);
  // Left, bottom; for radial ones bottom, right, top, left or the corner bottom left, top left, and so on.
  int FillOrigin() const { return fillOrigin_; }
  void SetFillOrigin(int origin);
  bool FillsClockwise() const { return fillsClockwise_; }
  void SetFillsClockwise(bool clockwise);

  // Takes the sprite's size.
  void SetNativeSize();

  Texture* GetTexture() const override;
  LayoutSizes SizesAlong(Axis axis) const override;

 protected:
  void BuildMesh(UiMesh& mesh) override;

 private:
  friend void Describe(Class<Image>& type);

  template <class T>
  void Set(T& part, const T& value);
  float UnitsPerPixel() const;  // of the sprite
  Rect PictureArea() const;
  void BuildCells(UiMesh& mesh, uint32_t color) const;
  void BuildRadial(UiMesh& mesh, uint32_t color) const;

  Sprite* Shown() const { return overrideSprite_ ? overrideSprite_ : sprite_; }

  Held<Sprite> sprite_, overrideSprite_;
  Kind kind_ = Kind::Simple;
  bool keepsAspect_ = false;
  bool fillsCenter_ = true;
  float fillAmount_ = 1;
  FillMethod fillMethod_ = FillMethod::Radial360;
  int fillOrigin_ = 0;
  bool fillsClockwise_ = true;
};

// Shows a texture, or an area of it that may reach beyond its edges where the texture repeats.
class TextureImage : public Graphic {
 public:
  Texture* GetTexture() const override { return texture_; }
  void SetTexture(Texture* texture);
  // Rises with every SetTexture, so that a download can tell whether another texture was set meanwhile.
  unsigned TextureVersion() const { return textureVersion_; }
  // As a fraction of the texture.
  const Rect& TextureArea() const { return textureArea_; }
  void SetTextureArea(const Rect& area);
  void SetNativeSize();

 protected:
  void BuildMesh(UiMesh& mesh) override;

 private:
  friend void Describe(Class<TextureImage>& type);
  Held<Texture> texture_;
  unsigned textureVersion_ = 0;
  Rect textureArea_{0, 0, 1, 1};
};

// Draws nothing but the mesh that it is given, in the space of its rectangle.
class MeshGraphic : public Graphic {
 public:
  void SetMesh(UiMesh mesh);
  Texture* GetTexture() const override { return texture_; }
  void SetTexture(Texture* texture);

 protected:
  void BuildMesh(UiMesh& mesh) override { mesh = given_; }

 private:
  friend void Describe(Class<MeshGraphic>& type);
  UiMesh given_;
  Held<Texture> texture_;
};

}  // namespace engine
