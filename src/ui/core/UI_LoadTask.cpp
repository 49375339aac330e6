#include "ui/core/UI_LoadTask.h"

#include "engine/core/Class.h"
#include "launcher/bundles/AssetBundleManager.h"
#include "ui/core/UI_Manager.h"

using engine::Ref;
using engine::SceneObject;

static constexpr auto PT_UI = UT_PrefabPoolManager::PrefabType::PT_UI;

static Ref<SceneObject> FindTemplate(const std::string& name) {
  const Ref<AssetBundleManager> bundles = AssetBundleManager::Instance();
  const engine::ClassInfo* type = engine::classOf<SceneObject>;
  if (bundles->HaveHotUpdateBundle(PT_UI))
    if (const auto newer = bundles->TryLoadAssetFromHotUpdate(PT_UI, name, type))
      return engine::FromValue<Ref<SceneObject>>(newer);
  return bundles->LoadAsset<SceneObject>(PT_UI, name);
}

void UI_LoadTask::StartTask(const std::string& resName, const std::string& uiType, int32_t uiCanvasLayer,
                            LoadCallBack kCallBack) {
  const engine::Held<SceneObject> original = FindTemplate(UI_Manager::TemplateName(resName));
  if (!original) return;
  const Ref<UI_Manager> screens = UI_Manager::Instance();
  SceneObject& root = SceneObject::Copy(*original, screens->GetUIRoot(uiType, uiCanvasLayer));
  screens->KeepBroadcastOnTop(uiType);
  kCallBack(uiType, &root);
}

void Describe(engine::Class<UI_LoadTask>& type) {
  type.Base<engine::Behaviour>();
}
