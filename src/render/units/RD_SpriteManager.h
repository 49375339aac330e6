#pragma once

#include "app/scenes/SceneType.h"
#include "engine/core/Singletons.h"
#include "render/units/Rts_AnimationBase.h"

// Makes the figures of troops; they go back through their RemoveFromScene. A result is null for a unit id
// that the table lacks, and when the pool has no such template.
class RD_SpriteManager {
 public:
  static RD_SpriteManager* Instance() { return engine::PerGame<RD_SpriteManager>(); }

  static std::string_view GetColorName(SpriteColor color) {
    return color == SpriteColor::blue ? "Blue" : "Red";
  }
  static std::string_view GetAnimationName(SpriteAnimation action);

  // Not yet initialised: the model "<HighBattleResName>_Blue", or the sprite "Blue_<BattleResName>".
  engine::Ref<Rts_AnimationBase> CreateSprite(int32_t unitId, SpriteColor color, bool forceModel) const;
  // One of a square: a model in the city, elsewhere a sprite on the world map that can be tapped.
  engine::Ref<Rts_AnimationBase> CreateSprite(int32_t unitId, SpriteAnimation action, SpriteColor color,
                                              int32_t angle, const engine::Vector3& position,
                                              SceneType sceneType, int32_t row, int32_t line,
                                              int32_t squareIndex, int32_t squareRowIndex,
                                              int32_t squareTotalRow) const;
  // A sprite without a parent.
  engine::Ref<Rts_AnimationBase> CreateSprite(int32_t unitId, SpriteAnimation action, SpriteColor color,
                                              int32_t angle, const engine::Vector3& position) const;
};
