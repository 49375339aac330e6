#include "city/buildings/BuildingBubble.h"

#include "app/GameMain.h"
#include "app/pools/UT_PrefabPoolManager.h"
#include "city/buildings/LC_Building_Base.h"
#include "render/camera/CA_GameCamera.h"
#include "ui/core/UI_Manager.h"
#include "ui/widgets/UI_Utility_FollowTransform.h"

using engine::Ref;
using engine::SceneObject;
static constexpr auto PT_UI = UT_PrefabPoolManager::PrefabType::PT_UI;

BuildingBubble::BuildingBubble(LC_Building_Base* building, Offset offset)
    : m_kBuilding(building), m_eOffset(offset) {
  building->m_kBubbles.push_back(this);
}

void BuildingBubble::Offer(bool isOffered, const std::string& templateName, const FillIn& fillIn) {
  if (!isOffered) return Hide();
  if (m_kObject) return;
  m_kObject = UT_PrefabPoolManager::Instance()->Alloc<SceneObject>(
      PT_UI, templateName, UI_Manager::Instance()->m_kLowScreenUIRoot);
  if (!m_kObject) return;
  m_kObject->GetTransform().SetLocalPosition({});
  // The stores go on changing while the city is hidden. The scene switches it on with its next show.
  const Ref<SceneObject> title = m_kBuilding->GetTitleUI();
  m_kObject->SetActive(!title || title->ActiveSelf());

  if (const auto follower = m_kObject->Get<UI_Utility_FollowTransform>()) {
    const Ref<SceneObject> anchor = m_kBuilding->m_kUITransform;
    follower->followCamera = GameMain::Instance()->m_kMainCamera->GetCityCamera();
    if (m_eOffset == Offset::None) follower->m_kRelativeOffset = {};
    follower->SetTargetTransform(anchor ? &anchor->GetTransform() : &m_kBuilding->GetTransform());
  }
  if (fillIn) fillIn(*m_kObject);
}

void BuildingBubble::Hide() {
  SceneObject* object = std::exchange(m_kObject, {});
  if (!object) return;
  if (const auto pools = UT_PrefabPoolManager::Instance()) pools->Dealloc(PT_UI, object);
}

void BuildingBubble::SetActive(bool active) const {
  if (m_kObject) m_kObject->SetActive(active);
}
