#include "ui/core/UI_LoadTask.h"

#include "engine/core/Class.h"
#include "launcher/bundles/AssetBundleManager.h"
#include "ui/core/UI_Manager.h"

using engine::Ref;
using engine::SceneObject;

void UI_LoadTask::StartTask(const std::string& resName, const std::string& uiType, int32_t uiCanvasLayer,
                            LoadCallBack kCallBack) {
  const engine::Held<SceneObject> original = AssetBundleManager::Instance()->LoadNewestAsset<SceneObject>(
      UT_PrefabPoolManager::PrefabType::PT_UI, UI_Manager::TemplateName(resName));
  if (!original) return;
  const Ref<UI_Manager> screens = UI_Manager::Instance();
  SceneObject& root = SceneObject::Copy(*original, screens->GetUIRoot(uiType, uiCanvasLayer));
  screens->KeepBroadcastOnTop(uiType);
  kCallBack(uiType, &root);
}

void Describe(engine::Class<UI_LoadTask>& type) {
  type.Base<engine::Behaviour>();
}
