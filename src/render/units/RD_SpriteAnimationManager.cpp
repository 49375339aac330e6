/*
 * Keeps sprite atlases in memory by name and answers two questions about them: which sprite has a
 * given name, and which frames belong to a unit's action in one direction. Both go through
 * _findOrLoad, which loads an atlas on first use. One that yields no sprites isn't stored, so the
 * next request tries the load again.
 */
#include "render/units/RD_SpriteAnimationManager.h"

#include "engine/assets/Resources.h"
#include "engine/codecs/Text.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "render/units/Rts_AnimationBase.h"

using engine::Log;

// Loading a name that is already there replaces its whole atlas. Of two sprites with the same
// name, the later one stays.
void RD_SpriteAnimationManager::LoadAtlas(const std::string& atlasName) {
  Atlas atlas;
  for (const auto& sprite : engine::Resources::LoadAll<engine::Sprite>(m_kAtlasPath + atlasName))
    atlas[sprite->Name()] = sprite;
  if (atlas.empty()) return Log::Error("Atlas Load Error " + atlasName);
  m_kAtlasMap[atlasName] = std::move(atlas);
}

// The pointer leads into m_kAtlasMap. Loading other atlases leaves it valid, since a std::map
// doesn't move its entries; UnLoadAtlas of this one, or Init, ends it.
const RD_SpriteAnimationManager::Atlas* RD_SpriteAnimationManager::_findOrLoad(const std::string& atlasName) {
  if (!m_kAtlasMap.contains(atlasName)) LoadAtlas(atlasName);
  if (const auto found = m_kAtlasMap.find(atlasName); found != m_kAtlasMap.end()) return &found->second;
  Log::Error("Can't Find Atlas " + atlasName);
  return nullptr;
}

engine::Ref<engine::Sprite> RD_SpriteAnimationManager::LoadAtlasSprite(const std::string& atlasName,
                                                                       const std::string& spriteName) {
  const Atlas* atlas = _findOrLoad(atlasName);
  if (!atlas) return nullptr;
  if (const auto found = atlas->find(spriteName); found != atlas->end()) return found->second.Reference();
  Log::Error("Can't Find Atlas's Sprite " + atlasName + "/" + spriteName);
  return nullptr;
}

std::vector<std::string> RD_SpriteAnimationManager::GetAnimation(const std::string& atlasName,
                                                                 const std::string& type,
                                                                 const std::string& name, int32_t level,
                                                                 const std::string& actionName,
                                                                 int32_t angle) {
  // With type "A", name "B", level 2, action "run" and angle 50 this is "a_b_lv2_run_60".
  const std::string prefix = engine::LowerCase(
      engine::Concat(type, "_", name, "_Lv", level, "_", actionName, "_", GetShowAngle(angle)));
  std::vector<std::string> frames;
  // The names go out in the atlas's own spelling, because LoadAtlasSprite compares exactly. An
  // atlas that can't be loaded gives an empty list.
  if (const Atlas* atlas = _findOrLoad(atlasName))
    for (const auto& [frame, sprite] : *atlas)
      if (engine::LowerCase(frame).starts_with(prefix)) frames.push_back(frame);
  return frames;
}

int32_t RD_SpriteAnimationManager::GetShowAngle(int32_t angle) {
  // 44 becomes 30, 45 becomes 60, and 350 wraps round to 0.
  return QuantizeAngle(angle, 30);
}

void Describe(engine::Class<RD_SpriteAnimationManager>& type) {
  type.Base<engine::Behaviour>().Field<&RD_SpriteAnimationManager::m_kAtlasPath>();
}
