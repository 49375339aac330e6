#pragma once

#include <string>
#include <vector>

#include "engine/graphics/Sprite.h"
#include "engine/scene/Scene.h"

// The sprites of the screens by atlas and name. Each atlas has a bundle of its own, which must be open.
class UI_SpriteManager : public engine::Behaviour {
 public:
  static inline std::string BASE_NAME = "pt_atlas";  // of the bundles that hold the atlases

  static engine::Ref<UI_SpriteManager> Instance() { return engine::Single<UI_SpriteManager>(); }

  void Init();
  // Starts to load all atlases.
  void InitAtlasSprite();
  // None, with an error in the log, when there is no such sprite.
  engine::Ref<engine::Sprite> LoadAtlasSprite(const std::string& kSpriteAtlasPath,
                                              const std::string& kSpriteName);
  void LoadAtlas(const std::string& kAtlasName);
  void LoadAtlasAsync(const std::string& kAtlasName);
  // Forgets it; the next request loads it again.
  void UnLoadAtlas(const std::string& kAtlasName);
  void UnLoadAllAtlas();
  const std::string& m_sUI3AtlasPath() const { return _ui3AtlasPath; }

 private:
  friend void Describe(engine::Class<UI_SpriteManager>& type);

  static std::string _bundleName(const std::string& kAtlasName);
  void _onFinish(const std::string& kAtlasName, std::vector<engine::Ref<engine::Object>> kSprites);

  using Sprites = engine::OrderedMap<std::string, engine::Held<engine::Sprite>>;
  engine::OrderedMap<std::string, Sprites> m_kAtlasMap;
  std::vector<std::string> m_kAllAtlasName;  // of their bundles
  std::string _ui3AtlasPath = "UI3Atlas";
};
