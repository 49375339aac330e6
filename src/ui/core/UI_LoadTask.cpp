#include "ui/core/UI_LoadTask.h"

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
  _load({resName, uiType, uiCanvasLayer, std::move(kCallBack)});
}

void UI_LoadTask::_load(const UI_TaskEntry& kEntry) {
  struct Loading {
    explicit Loading(bool& flag) : flag(flag) { flag = true; }
    ~Loading() { flag = false; }
    bool& flag;
  };
  const Loading loading(m_bIsLoading);

  const engine::Held<SceneObject> original = FindTemplate(UI_Manager::TemplateName(kEntry.m_kResName));
  if (!original) return;
  const Ref<UI_Manager> screens = UI_Manager::Instance();
  SceneObject& root =
      SceneObject::Copy(*original, screens->GetUIRoot(kEntry.m_eUIType, kEntry.m_kUiCanvasLayer));
  screens->KeepBroadcastOnTop(kEntry.m_eUIType);
  kEntry.m_kLoadCallBack(kEntry.m_eUIType, &root);
}

void UI_LoadTask::Clear() {
  m_kTaskQueen = {};
  m_bIsLoading = false;
}

void Describe(engine::Class<UI_LoadTask>& type) {
  type.Base<engine::Behaviour>();
}
