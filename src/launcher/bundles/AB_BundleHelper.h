#pragma once

#include <string>
#include <vector>

#include "engine/core/Callback.h"
#include "engine/core/OrderedMap.h"
#include "engine/core/Singletons.h"
#include "engine/core/Task.h"

// Large bundles are split into many; "<base name>.txt" in the package lists them.
class AB_BundleHelper : public engine::Object {
 public:
  using NameList = std::vector<std::string>;
  using RequestCallback = engine::Callback<void(const NameList&)>;

  static AB_BundleHelper* Instance() { return engine::PerGame<AB_BundleHelper>(); }

  // Reads the list; the callback gets it in a later frame. A new request takes the place of the last
  // callback.
  void GetBreakingBundleName(const std::string& kBaseName, RequestCallback kCallback);
  // Appends what was read.
  void GetBreakingBundleNameList(const std::string& kBaseName, NameList& kResult) const;
  // Whether all that are to be loaded at the start are open.
  bool IsBreakingBundleLoaded(const std::string& kBaseName) const;
  // The world map opens these itself. The name is in lower case.
  static bool IsWorldSpriteBundle(std::string_view kName);

  static std::string GetPackageAssetPath();

 private:
  engine::Task Read(std::string kBaseName);

  engine::OrderedMap<std::string, NameList> m_kBundleNameMap;
  RequestCallback m_kRequestCallback;
};
