#include "ui/screens/UI_Component_HeadItem.h"

#include "app/lua/LC_LuaManager.h"
#include "app/time/UT_TimeManager.h"
#include "config/LC_DBHelper.h"
#include "config/LC_DBManager.h"
#include "engine/core/Class.h"
#include "protocol/Times.h"
#include "stores/player/AS_CommanderFashion.h"
#include "ui/helpers/UI_Helper.h"

static AS_CommanderFashion& Heads() {
  return *Store<AS_CommanderFashion>();
}

void UI_Component_HeadItem::Init() {
  m_kInUseSign->SetActive(false);
}

void UI_Component_HeadItem::SetIsSelect(bool bSelect) {
  m_bIsSelect = bSelect;
  m_kSelectIcon->SetActive(bSelect);
}

void UI_Component_HeadItem::RefreshUI(int32_t id) {
  m_iCurID = id;
  m_kCurHeadData = LC_DBManager::Instance()->m_kCSVCommanderHead->GetEntryPtr(id);
  if (!m_kCurHeadData) return;
  m_kHeadTexture->SetTexture(UI_Helper::AllocTexture(std::string(m_kCurHeadData->ResourceName)));
  m_kInUseSign->SetActive(id == Heads().GetInUseHeadID());

  const bool isOwned = Heads().IsHeadFashionUnlock(id);
  m_fEndTime = isOwned ? Heads().GetEndTime(id) : -1;
  m_bHaveCountDown = m_fEndTime != -1;
  m_fLastCheckTime = -1;  // the text may be that of another portrait
  m_kCountDownNode->SetActive(m_bHaveCountDown);
  if (isOwned)
    UI_Helper::SetColorFul(m_kHeadTexture->Owner());
  else
    UI_Helper::SetGrey(m_kHeadTexture->Owner());
}

void UI_Component_HeadItem::OnStep() {
  if (!m_bHaveCountDown || m_fEndTime <= 0) return;
  const double now = UT_TimeManager::Instance()->GetProcessTime();
  if (m_fLastCheckTime >= 0 && now - m_fLastCheckTime <= 1) return;
  m_fLastCheckTime = now;
  const uint64_t left =
      Protocol::SecondsUntil(static_cast<uint64_t>(m_fEndTime), UT_TimeManager::Instance()->GetServerTime());
  m_kCountDownTxt->SetContent(left > 0 ? UT_TimeManager::ParseTimeOffset(left)
                                       : LC_DBHelper::GetString(20000981));
}

void UI_Component_HeadItem::OnClickSelect() {
  if (!m_bIsSelect) return m_kSelectCallBack(m_iCurID);
  if (!m_kCurHeadData) return;
  const auto show = LC_LuaManager::Instance()->GetFunction("lua_ui_helper.ShowItemTipsWithTime");
  const std::string name = LC_DBHelper::GetString(m_kCurHeadData->NameID);
  const std::string origin =
      LC_DBHelper::GetString(20001830) + ": " + LC_DBHelper::GetString(m_kCurHeadData->ObtainDescID);
  if (Heads().IsHeadFashionUnlock(m_iCurID))
    show(Owner(), name, origin, LC_DBHelper::GetString(71101), m_fEndTime);
  else
    show(Owner(), name, origin);
}

void Describe(engine::Class<UI_Component_HeadItem>& type) {
  using T = UI_Component_HeadItem;
  type.Base<engine::Behaviour>()
      .Field<&T::m_kHeadTexture>()
      .Field<&T::m_kHeadBoxTexture>()
      .Field<&T::m_kSelectIcon>()
      .Field<&T::m_kInUseSign>()
      .Field<&T::m_kCountDownNode>()
      .Field<&T::m_kCountDownTxt>()
      .Property<&T::ID>()
      .Property<&T::IsSelect, &T::SetIsSelect>()
      .Method<&T::OnClickSelect>();
}
