#include "ui/core/UI_SpriteManager.h"

#include <filesystem>

#include "engine/codecs/Text.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "launcher/bundles/AB_BundleHelper.h"
#include "launcher/bundles/AssetBundleManager.h"

using engine::Concat;
using engine::Log;
using engine::Ref;
using engine::Sprite;

void UI_SpriteManager::Init() {
  m_kAtlasMap.Clear();
  m_kAllAtlasName.clear();
  InitAtlasSprite();
}

void UI_SpriteManager::InitAtlasSprite() {
  AB_BundleHelper::Instance()->GetBreakingBundleNameList(BASE_NAME, m_kAllAtlasName);
  for (const std::string& bundle : m_kAllAtlasName) LoadAtlasAsync(std::filesystem::path(bundle).stem());
}

// Of the hot update's copy, if that is open.
std::string UI_SpriteManager::_bundleName(const std::string& kAtlasName) {
  std::string name = Concat(engine::LowerCase(kAtlasName), AssetBundleManager::m_kBundleExtension);
  return AssetBundleManager::Instance()->HaveHotUpdateBundle(name)
             ? AssetBundleManager::GetHotUpdateBundleName(name)
             : name;
}

// As the bundle spells it; who asks may use letters of another case.
static std::string AssetName(const std::string& kBundleName, const std::string& kAtlasName) {
  const LoadedAssetBundle* loaded = AssetBundleManager::Instance()->GetLoadedAssetBundle(kBundleName);
  if (loaded && loaded->m_AssetBundle && !loaded->m_AssetBundle->Has(kAtlasName))
    for (const std::string& name : loaded->m_AssetBundle->AssetNames())
      if (engine::LowerCase(name) == engine::LowerCase(kAtlasName)) return name;
  return kAtlasName;
}

void UI_SpriteManager::LoadAtlas(const std::string& kAtlasName) {
  const std::string bundle = _bundleName(kAtlasName);
  _onFinish(kAtlasName, AssetBundleManager::Instance()->LoadAssetWithSubAssets(
                            bundle, AssetName(bundle, kAtlasName), engine::classOf<Sprite>));
}

void UI_SpriteManager::LoadAtlasAsync(const std::string& kAtlasName) {
  const std::string bundle = _bundleName(kAtlasName);
  AssetBundleManager::Instance()->LoadSubAssetsAsync(bundle, AssetName(bundle, kAtlasName),
                                                     engine::classOf<Sprite>,
                                                     engine::Bind<&UI_SpriteManager::_onFinish>(this));
}

void UI_SpriteManager::_onFinish(const std::string& kAtlasName, std::vector<Ref<engine::Object>> kSprites) {
  if (kSprites.empty()) return Log::Error(Concat("Atlas Load Error ", kAtlasName));
  Sprites sprites;
  for (const Ref<engine::Object>& each : kSprites)
    if (const Ref<Sprite> sprite = dynamic_cast<Sprite*>(each.Get())) sprites.Add(sprite->Label(), sprite);
  m_kAtlasMap.Set(kAtlasName, std::move(sprites));
}

Ref<Sprite> UI_SpriteManager::LoadAtlasSprite(const std::string& kSpriteAtlasPath,
                                              const std::string& kSpriteName) {
  if (!m_kAtlasMap.Has(kSpriteAtlasPath)) LoadAtlas(kSpriteAtlasPath);
  const Sprites* sprites = m_kAtlasMap.Find(kSpriteAtlasPath);
  if (!sprites) {
    Log::Error(Concat("Can't Find Atlas ", kSpriteAtlasPath));
    return {};
  }
  if (const engine::Held<Sprite>* sprite = sprites->Find(kSpriteName)) return sprite->Reference();
  Log::Error(Concat("Can't Find Atlas's Sprite ", kSpriteAtlasPath, "/", kSpriteName));
  return {};
}

void UI_SpriteManager::UnLoadAtlas(const std::string& kAtlasName) {
  m_kAtlasMap.Remove(kAtlasName);
}
void UI_SpriteManager::UnLoadAllAtlas() {
  m_kAtlasMap.Clear();
}

void Describe(engine::Class<UI_SpriteManager>& type) {
  using T = UI_SpriteManager;
  type.Base<engine::Behaviour>()
      .Scriptable()
      .StaticProperty<&T::Instance>()
      .Static<&T::BASE_NAME>()
      .Property<&T::m_sUI3AtlasPath>()
      .Method<&T::Init>()
      .Method<&T::InitAtlasSprite>()
      .Method<&T::LoadAtlasSprite>()
      .Method<&T::LoadAtlasAsync>()
      .Method<&T::LoadAtlas>()
      .Method<&T::UnLoadAtlas>();
}
