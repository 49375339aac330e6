/*
 * Reads and keeps the lists that say into which bundles a large one was split.
 * GetBreakingBundleName starts a task that fetches the text file, stores its names under the base
 * name and calls back; the other queries work from that stored map.
 */
#include "launcher/bundles/AB_BundleHelper.h"

#include <algorithm>

#include "app/scenes/UT_CoroutineManager.h"
#include "engine/codecs/Text.h"
#include "engine/core/Log.h"
#include "engine/net/HttpRequest.h"
#include "engine/platform/Folders.h"
#include "launcher/bundles/AssetBundleManager.h"

std::string AB_BundleHelper::GetPackageAssetPath() {
  return engine::Concat("jar:file://", engine::Folders::Current().package, "!/assets");
}

void AB_BundleHelper::GetBreakingBundleName(const std::string& kBaseName, RequestCallback kCallback) {
  m_kRequestCallback = std::move(kCallback);
  // Until the new list has been read, IsBreakingBundleLoaded returns false for this name.
  m_kBundleNameMap.Remove(kBaseName);
  UT_CoroutineManager::Instance()->StartCast(Read(kBaseName));
}

engine::Task AB_BundleHelper::Read(std::string kBaseName) {
  const std::string path = engine::Concat(GetPackageAssetPath(), "/", kBaseName, ".txt");
  const std::shared_ptr<engine::HttpRequest> request = engine::StartWebRequest(path);
  co_await request;
  // After a failure or an empty body nothing is stored and the callback isn't called.
  if (!request->Succeeded()) {
    engine::Log::Error(
        engine::Concat("Read breaking bundle config txt[", path, "] error:", request->ErrorText()));
    co_return;
  }
  const std::string& text = request->Response()->body;
  if (text.empty()) co_return;
  NameList names;
  for (const std::string_view line : engine::Split(text, '\n')) {
    const std::string_view name = engine::Trim(line);
    // Blank lines and repeats are dropped: "a.bd", "", "a.bd", "b.bd" give two names, in file
    // order.
    if (!name.empty() && std::ranges::find(names, name) == names.end()) names.emplace_back(name);
  }
  // Stored before the callback, which can therefore already query the list.
  m_kBundleNameMap.Set(kBaseName, names);
  m_kRequestCallback(names);
}

void AB_BundleHelper::GetBreakingBundleNameList(const std::string& kBaseName, NameList& kResult) const {
  if (const NameList* names = m_kBundleNameMap.Find(kBaseName))
    kResult.insert(kResult.end(), names->begin(), names->end());
}

bool AB_BundleHelper::IsBreakingBundleLoaded(const std::string& kBaseName) const {
  const NameList* names = m_kBundleNameMap.Find(kBaseName);
  // An unknown list gives false, an empty one true. World sprite bundles count as loaded, because
  // they aren't opened here.
  return names && std::ranges::all_of(*names, [](const std::string& name) {
           const std::string bundle = engine::LowerCase(name);
           return IsWorldSpriteBundle(bundle) || AssetBundleManager::Instance()->GetLoadedAssetBundle(bundle);
         });
}

bool AB_BundleHelper::IsWorldSpriteBundle(std::string_view kName) {
  return kName == "allsprite.bd" || kName == "red_allsprite.bd" || kName == "allsprite0.bd";
}
