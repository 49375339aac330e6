#pragma once

#include <array>
#include <map>
#include <string>
#include <vector>

#include "ui/widgets/SpriteAsset.h"

class InlineText;

// A picture in a text.
struct SpriteTagInfo {
  int32_t _ID = 0;                      // of its sheet
  std::string _Tag;                     // of its group there
  std::array<engine::Vector3, 4> _Pos;  // its corners in the text's space
  std::array<engine::Vector2, 4> _UV;
};

// Draws the pictures within the texts below it: those of one sheet together, by the SpriteGraphic that stands
// below it, too.
class InlineManager : public engine::Behaviour {
 public:
  // A group of a sheet that has frames, or null.
  const SpriteInforGroup* FindGroup(int32_t id, const std::string& tag) const;

  // The texts tell what they show on a sheet after each layout.
  void UpdateTextInfo(int32_t id, InlineText& text, const std::vector<SpriteTagInfo>& sprites);
  void RemoveTextInfo(int32_t id, const InlineText& text);
  void DrawSprites(int32_t id);
  // Forgets the pictures of all texts.
  void ClearAllSprites();

  bool _IsStatic = false;     // nothing moves
  float _AnimationSpeed = 5;  // in frames a second

 private:
  friend void Describe(engine::Class<InlineManager>& type);

  // What one text shows on one sheet.
  struct MeshInfo {
    engine::Ref<InlineText> text;
    std::vector<std::string> _Tag;
    std::vector<engine::Vector3> _Vertices;  // four for each, in the graphic's space
    std::vector<engine::Vector2> _UV;
    bool Equals(const MeshInfo& other) const;
  };
  struct SpriteGraphicInfo {
    engine::Ref<SpriteGraphic> _SpriteGraphic;
    bool _IsStatic = false;
    std::map<std::string, SpriteInforGroup> groups;
    std::vector<MeshInfo> texts;
  };

  void OnEnabled() override;
  void OnStep() override;
  void Draw(const SpriteGraphicInfo& sheet) const;

  std::map<int32_t, SpriteGraphicInfo> _IndexSpriteGraphic;
  float _animationTime = 0;
  size_t _AnimationIndex = 0;
};
