#pragma once

#include "engine/graphics/RenderTexture.h"
#include "engine/scene/Scene.h"
#include "render/animation/AnimationName.h"

class RD_SpriteRender;

// Live pictures of units. All who show the same unit, action and direction share one rig and one texture.
class RD_SpriteRenderManager : public engine::Behaviour {
 public:
  static engine::Ref<RD_SpriteRenderManager> Instance() { return engine::Single<RD_SpriteRenderManager>(); }

  void Init();
  // Each call wants a StopAction. Null for a unit without a rig.
  engine::Ref<engine::RenderTexture> PlayAction(int32_t unitId, AnimationName action, int32_t angle);
  void StopAction(int32_t unitId, AnimationName action, int32_t angle);

  static int32_t GetDisplayAngle(int32_t angle);
  static int64_t getKey(int32_t unitId, AnimationName action, int32_t angle) {
    return int64_t{unitId} * 10'000'000 + int64_t{angle} * 10'000 + static_cast<int32_t>(action);
  }
  // Far below the scene, where no other rig stands.
  engine::Ref<RD_SpriteRender> loadSpriteRender(int32_t unitId) const;

 private:
  struct Shared {
    engine::Ref<RD_SpriteRender> rig;
    engine::Held<engine::RenderTexture> texture;
    int32_t users = 0;
  };
  float _freeHeight() const;

  std::unordered_map<int64_t, Shared> m_kSpriteRenderMap;
};
void Describe(engine::Class<RD_SpriteRenderManager>& type);
