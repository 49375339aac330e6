#include "launcher/bundles/Classes.h"

#include "launcher/bundles/AssetBundleManager.h"

void Describe(engine::Class<AssetBundleManager>& type) {
  type.Base<engine::Behaviour>();
}

void RegisterBundlesClasses() {
  engine::Register<AssetBundleManager>("AssetBundleManager");
}
