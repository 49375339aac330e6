#include "app/GameMain.h"
#include "app/pools/UT_PrefabPoolManager.h"
#include "app/scenes/LC_SceneManager.h"
#include "ui/core/UI_Manager.h"

using engine::Transform;
using engine::Vector3;
using PrefabType = UT_PrefabPoolManager::PrefabType;

namespace {

void Place(Transform& transform, const Vector3& position, const Vector3& angles) {
  transform.SetLocalPosition(position);
  transform.SetLocalAngles(angles);
  transform.SetLocalScale(Vector3::One());
}

}  // namespace

void LC_SceneManager::LoadDrawCard() {
  if (!m_Model)
    m_AsyncTaskID = UT_PrefabPoolManager::Instance()->CreateAsyncLoadingTask(
        PrefabType::PT_MODEL, "DrawCard", engine::Bind<&LC_SceneManager::OnCreateModelAsyncCallback>(this));
  const engine::Ref<UI_Manager> screens = UI_Manager::Instance();
  screens->LoadUISystem("UI_SYSTEM_NEWDRAWCARD");
  screens->HideSystemUI("UI_SYSTEM_MAINCITYUI");
}

void LC_SceneManager::OnCreateModelAsyncCallback(engine::Object* model) {
  // It may have been asked for twice.
  if (m_Model) UT_PrefabPoolManager::Instance()->Dealloc(PrefabType::PT_MODEL, m_Model);
  m_Model = dynamic_cast<engine::SceneObject*>(model);
  if (!m_Model) return;
  m_Model->GetTransform().SetParent(m_LoadRoot, false);
  Place(m_Model->GetTransform(), {0, 10, 0}, {});
  GameMain::Instance()->SetUI3DRenderLight(true);
  if (m_RenderLight) Place(m_RenderLight->GetTransform(), {}, {50, 140, -15});
}

void LC_SceneManager::ClearModel() {
  const engine::Ref<UT_PrefabPoolManager> pools = UT_PrefabPoolManager::Instance();
  if (m_AsyncTaskID > 0) pools->ReleaseAsyncLoadingTask(m_AsyncTaskID);
  m_AsyncTaskID = 0;
  if (m_Model) pools->Dealloc(PrefabType::PT_MODEL, m_Model);
  m_Model = nullptr;
}
