#pragma once

#include "engine/assets/BundleWriter.h"
#include "engine/ui/Ui.h"
#include "launcher/bundles/AssetBundleManager.h"
#include "ui/core/UI_Manager.h"

// The canvases of the screens and their manager, as the first scene has them. It wants an AssetBundleManager.
struct ScreenStage {
  ScreenStage() {
    manager.m_kLowScreenUIRoot = &low.GetTransform();
    manager.m_kOverlayScreenUIRoot = &overlay.GetTransform();
    for (int i = 0; i < 4; ++i)
      manager.m_kScreenUIRootList.push_back(&NewCanvas("screens " + std::to_string(i), 10 * (i + 1)));
    manager.m_kTutorialUIRootList.push_back(&NewCanvas("tutorials", 100));
    manager.m_kLoadTask = &root.Add<UI_LoadTask>();
  }

  static engine::Canvas& NewCanvas(const std::string& name, int order) {
    auto& canvas = engine::SceneObject::NewRect(name).Add<engine::Canvas>();
    canvas.SetSortingOrder(order);
    return canvas;
  }

  using Templates = std::map<std::string, std::string>;
  static void OpenTemplates(const std::string& folder, const Templates& templates,
                            const std::string& bundle = "pt_ui.bd") {
    engine::BundleWriter writer(bundle);
    for (const auto& [name, json] : templates) writer.Add(name, "template", json);
    const std::string file = folder + "/" + bundle;
    writer.Save(file);
    AssetBundleManager::Instance()->OnBundleLoaded(true, engine::Bundle::Open(file), bundle);
  }

  // The canvas on which a screen lies; empty while it isn't open.
  std::string PlaceOf(const std::string& id) const {
    const auto screen = manager.GetUISystem(id);
    return screen ? screen->GetTransform().Parent()->Owner()->Name() : std::string();
  }

  engine::SceneObject& root = engine::SceneObject::NewRect("UI");
  UI_Manager& manager = root.Add<UI_Manager>();
  engine::Canvas& low = NewCanvas("low", 0);
  engine::Canvas& overlay = NewCanvas("overlay", 200);
};
