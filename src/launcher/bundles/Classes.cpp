#include "launcher/bundles/Classes.h"

#include "engine/core/Class.h"
#include "launcher/bundles/AssetBundleManager.h"

void RegisterBundlesClasses() {
  engine::Register<AssetBundleManager>();
}
