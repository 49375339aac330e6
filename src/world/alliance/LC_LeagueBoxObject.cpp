#include "world/alliance/LC_LeagueBoxObject.h"

#include "app/GameMain.h"
#include "app/pools/UT_PrefabPoolManager.h"
#include "city/scene/CA_Controller_MainCity.h"
#include "engine/core/Class.h"
#include "engine/scene/RectTransform.h"
#include "protocol/Alliance.h"
#include "render/audio/AD_AudioManager.h"
#include "stores/social/AS_League.h"
#include "ui/core/UI_Manager.h"
#include "ui/widgets/UI_Utility_FollowTransform.h"
#include "util/UT_Helper.h"
#include "world/alliance/LC_LeagueBoxManager.h"
#include "world/alliance/UI_LeagueBoxTitle.h"

static constexpr auto titlePool = UT_PrefabPoolManager::PrefabType::PT_UI;

void LC_LeagueBoxObject::Init(uint64_t boxId) {
  m_nBoxId = boxId;
  if (const auto box = LC_LeagueBoxManager::Instance()->GetLeagueBox(boxId)) {
    m_nPoxX = box->posX;
    m_nPoxY = box->posY;
  }
  _loadTitle();
  if (m_kBoxTitleUI) m_kBoxTitleUI->SetBoxId(boxId);
}

void LC_LeagueBoxObject::_loadTitle() {
  if (m_kBoxTitleUI) return;
  const auto title =
      UT_PrefabPoolManager::Instance()->Alloc<engine::SceneObject>(titlePool, "LeagueBoxUITitle");
  m_kBoxTitleUI = title ? title->Get<UI_LeagueBoxTitle>() : nullptr;
  if (!m_kBoxTitleUI) return;
  title->GetTransform().SetParent(UI_Manager::Instance()->m_kLowScreenUIRoot, false);
  title->SetActive(Owner()->ActiveInHierarchy());  // the city may be hidden
  m_kBoxTitleUI->BoxObject = this;
  m_kBoxTitleUI->m_kMainNode->SetAnchoredPosition({});
  m_kBoxTitleUI->TopUIFollower->SetTargetTransform(m_kDummyPoint);
  m_kBoxTitleUI->BottomUIFollower->SetTargetTransform(m_kDummyPoint2);
}

void LC_LeagueBoxObject::ShowUITitle(bool show) const {
  if (m_kBoxTitleUI) m_kBoxTitleUI->Owner()->SetActive(show);
}

void LC_LeagueBoxObject::RemoveTitleUI() {
  if (const auto title = std::exchange(m_kBoxTitleUI, nullptr))
    UT_PrefabPoolManager::Instance()->Dealloc(titlePool, title->Owner());
}

void LC_LeagueBoxObject::SetBoxState(LeagueBoxState state) {
  if (m_kBoxTitleUI) m_kBoxTitleUI->SetState(state);
  if (state == LeagueBoxState::End) LC_LeagueBoxManager::Instance()->RemoveLeagueBox(m_nBoxId);
}

void LC_LeagueBoxObject::SetIsSelected(bool value) {
  const bool wasSelected = std::exchange(isSelected, value);
  if (value && !Store<AS_League>()->InLeague())
    return UI_Manager::Instance()->LoadUISystemLua("UI_SYSTEM_LEAGUE_LIST", engine::LuaTable());
  if (value) _loadTitle();
  ShowUITitle(Owner()->ActiveInHierarchy());
  if (m_kBoxTitleUI) m_kBoxTitleUI->SetBoxId(m_nBoxId);
  if (!value) return;

  AD_AudioManager::Instance()->PlaySFX(253);
  if (wasSelected) return;
  UT_Helper::DoShake(Owner());
  if (const auto camera = CA_Controller_MainCity::OfGame())
    camera->MoveCloseToPostion(GetTransform().Position(), 1, 1);
}

void Describe(engine::Class<LC_LeagueBoxObject>& type) {
  using T = LC_LeagueBoxObject;
  type.Base<ISelectableCityObject>().Field<&T::m_kDummyPoint>().Field<&T::m_kDummyPoint2>();
}
