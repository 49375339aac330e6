#pragma once

#include "engine/scene/Scene.h"

// Copies of object templates that are used again and again.
class UT_PrefabPoolManager : public engine::Behaviour {
 public:
  enum class PrefabType {
    PT_LOGIC = 0,
    PT_GFX = 1,
    PT_MODEL = 2,
    PT_UI = 3,
    PT_AUDIO = 4,
    PT_TEXTURE = 5,
    PT_TERRAIN = 6,
    PT_SPRITE = 7,
    PT_DECO = 8,
    PT_ART_WORLD = 9,
    PT_ART_CHARACTER_ARMS = 10,
    PT_ART_CHARACTER_SPLICE = 11,
    PT_AI = 12,
    PT_CUT_SCENE = 13,
    PT_MATERIAL = 14,
    PT_ART_CITY = 15,
    PT_GFX_WORLD = 16,
    PT_GFX_RTS = 17,
    PT_GUIDE_RTS = 18,
    PT_SETTING_BATTLE = 19,
    PT_RES_BATTLE = 20
  };

  static engine::Ref<UT_PrefabPoolManager> Instance() { return engine::Single<UT_PrefabPoolManager>(); }

  // Nothing happens for a kind that has no pools.
  void ReleaseMemory(PrefabType, bool /*bUnloadPrefab*/, bool /*bUnloadActiveObj*/) {}

 private:
  friend void Describe(engine::Class<UT_PrefabPoolManager>& type);
};
