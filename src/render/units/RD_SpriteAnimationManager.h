#pragma once

#include <map>

#include "engine/graphics/Sprite.h"
#include "engine/scene/Scene.h"

// The atlases among the built-in resources, and the frames of units' actions in them.
class RD_SpriteAnimationManager : public engine::Behaviour {
 public:
  static engine::Ref<RD_SpriteAnimationManager> Instance() {
    return engine::Single<RD_SpriteAnimationManager>();
  }

  void Init() { m_kAtlasMap.clear(); }
  void LoadAtlas(const std::string& atlasName);
  void UnLoadAtlas(const std::string& atlasName) { m_kAtlasMap.erase(atlasName); }
  // Null, with an error in the log, when there is none.
  engine::Ref<engine::Sprite> LoadAtlasSprite(const std::string& atlasName, const std::string& spriteName);

  // The names that begin with "<type>_<name>_Lv<level>_<action>_<direction>", in either case, sorted.
  std::vector<std::string> GetAnimation(const std::string& atlasName, const std::string& type,
                                        const std::string& name, int32_t level, const std::string& actionName,
                                        int32_t angle);
  static int32_t GetShowAngle(int32_t angle);

 private:
  friend void Describe(engine::Class<RD_SpriteAnimationManager>& type);

  using Atlas = std::map<std::string, engine::Held<engine::Sprite>>;
  const Atlas* _findOrLoad(const std::string& atlasName);

  std::string m_kAtlasPath = "Atlas/";
  std::map<std::string, Atlas> m_kAtlasMap;
};
