#pragma once

#include "launcher/bundles/AssetBundleManager.h"
#include "support/BuildPaths.h"

// Opens bundles of the sandbox's package, such as "pt_ui.bd". It wants an AssetBundleManager.
inline void OpenSandboxBundles(std::initializer_list<std::string> names) {
  for (const std::string& name : names) {
    const auto bundle = engine::Bundle::Open(BuildPaths::Package() + "/Android/" + name);
    AssetBundleManager::Instance()->OnBundleLoaded(bool(bundle), bundle, name);
  }
}
