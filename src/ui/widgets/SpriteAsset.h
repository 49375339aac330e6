#pragma once

#include <string>
#include <vector>

#include "engine/graphics/Sprite.h"
#include "engine/ui/Images.h"

// A frame of a picture. Only its corners in the texture are drawn from: upper left, upper right, lower right,
// lower left.
struct SpriteInfor {
  int32_t ID = 0;
  std::string name;
  engine::Vector2 pivot;
  engine::Rect rect;
  engine::Held<engine::Sprite> sprite;
  std::string tag;
  std::vector<engine::Vector2> uv;
};
void Describe(engine::Class<SpriteInfor>& type);

// A picture that texts show by its tag. It moves if it has several frames.
struct SpriteInforGroup {
  std::string tag;
  std::vector<SpriteInfor> listSpriteInfor;
  float width = 1, height = 1;  // as fractions of the size
  float size = 36;
};
void Describe(engine::Class<SpriteInforGroup>& type);

// A sheet of pictures for texts.
class SpriteAsset : public engine::Asset {
 public:
  int32_t ID = 0;          // by which texts name it
  bool _IsStatic = false;  // nothing on it moves
  engine::Held<engine::Texture> texSource;
  std::vector<SpriteInforGroup> listSpriteGroup;

 private:
  friend void Describe(engine::Class<SpriteAsset>& type);
};

// Shows the pictures of one sheet, for all texts below an InlineManager.
class SpriteGraphic : public engine::MeshGraphic {
 public:
  engine::Held<SpriteAsset> m_spriteAsset;

  engine::Texture* GetTexture() const override {
    return m_spriteAsset ? m_spriteAsset->texSource.Get() : nullptr;
  }

 private:
  friend void Describe(engine::Class<SpriteGraphic>& type);
};
