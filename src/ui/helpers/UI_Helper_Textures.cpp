// Textures out of their pool, and players' pictures.
#include <filesystem>

#include "app/pools/UT_PrefabPoolManager.h"
#include "config/LC_DBHelper.h"
#include "engine/core/Log.h"
#include "engine/graphics/Material.h"
#include "engine/ui/Images.h"
#include "engine/ui/text/Text.h"
#include "launcher/bundles/AssetBundleManager.h"
#include "net/transfer/UT_CustomFileDownloadManager.h"
#include "protocol/Player.h"
#include "ui/helpers/UI_Helper.h"

using engine::Ref;
using engine::Texture;
using engine::TextureImage;
static constexpr auto PT_TEXTURE = UT_PrefabPoolManager::PrefabType::PT_TEXTURE;

Ref<Texture> UI_Helper::AllocTexture(const std::string& kName) {
  if (kName.empty()) return {};
  return UT_PrefabPoolManager::Instance()->Alloc<Texture>(PT_TEXTURE, kName);
}

void UI_Helper::DeallocTexture(Texture* kTexture) {
  if (kTexture && kTexture->Name().ends_with('|'))  // it came from the pool
    UT_PrefabPoolManager::Instance()->Dealloc(PT_TEXTURE, kTexture);
}

void UI_Helper::SetTexture(TextureImage* tar, const std::string& kName, bool isForce) {
  if (!tar) return;
  Texture* shown = tar->GetTexture();
  if (!isForce && shown && shown->Name() == kName + "|") return tar->SetTexture(shown);  // counts as set anew
  DeallocTexture(shown);
  tar->SetTexture(AllocTexture(kName));
}

void UI_Helper::DownLoadPlayerHeadTexture(TextureImage* kTexture, const std::string& kHeadURL) {
  if (kHeadURL.empty()) return engine::Log::Error("Player Head URL is Null or Empty.");
  if (kTexture) UT_CustomFileDownloadManager::Instance()->DownLoadTextureForHead(kTexture, kHeadURL);
}

void UI_Helper::SetPlayerInfo(const Protocol::ST_CharSimpleInfo* playerData, engine::Text* nameText,
                              TextureImage* headIcon, TextureImage* headBox) {
  constexpr std::string_view defaultHero = "icon_hero_Basics", defaultBox = "default_headbox";
  if (!playerData) return;
  const LC_DBHelper& tables = *LC_DBHelper::Instance();
  if (nameText) nameText->SetContent(playerData->charName);
  if (headIcon) {
    const auto* hero = tables.GetHeroEntry(static_cast<int32_t>(playerData->commanderID));
    headIcon->SetTexture(AllocTexture(std::string(hero ? hero->HeroIcon : defaultHero)));
    if (!playerData->avatar.empty()) DownLoadPlayerHeadTexture(headIcon, playerData->avatar);
  }
  if (headBox) {
    const auto* box = tables.GetHeadBoxData(static_cast<int32_t>(playerData->avatarBoxID));
    headBox->SetTexture(AllocTexture(std::string(box ? box->TextureName : defaultBox)));
  }
}

// ---------------------------------------------------------------- of the city

template <class T>
static Ref<T> LoadCityAsset(const std::string& name) {
  constexpr const char* bundle = "pt_common_normal.bd";
  AssetBundleManager& bundles = *AssetBundleManager::Instance();
  const auto assets = bundles.LoadAssetWithSubAssets(
      bundles.HaveHotUpdateBundle(bundle) ? bundles.GetHotUpdateBundleName(bundle) : bundle, name,
      engine::Bundle::Wanted<T>());
  return assets.empty() ? nullptr : dynamic_cast<T*>(assets.front().Get());
}

Ref<Texture> UI_Helper::LoadCityTex(const std::string& kTexName) {
  return LoadCityAsset<Texture>(std::filesystem::path(kTexName).stem());
}
Ref<engine::Material> UI_Helper::LoadCityMat(const std::string& kMatName) {
  return LoadCityAsset<engine::Material>(kMatName);
}
