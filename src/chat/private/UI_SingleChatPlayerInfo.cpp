#include "chat/private/UI_SingleChatPlayerInfo.h"

#include <algorithm>

#include "chat/ChatWidgets.h"
#include "config/LC_DBHelper.h"
#include "engine/codecs/Text.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "engine/ui/widgets/ScrollView.h"
#include "net/NW_Request.h"
#include "stores/LC_UserInfoManager.h"
#include "stores/social/AS_Chat.h"
#include "ui/core/UI_Manager.h"
#include "ui/core/UI_TipManager.h"

using List = UI_SingleChatPlayerInfo;
using Summary = Protocol::ST_PrivateChat_PB;

static bool Has(const std::vector<uint64_t>& ids, uint64_t id) {
  return std::ranges::find(ids, id) != ids.end();
}

void List::OnStarted() {
  constexpr int32_t textTitle = 90000001;
  m_kTitle->SetContent(LC_DBHelper::GetString(textTitle));
  m_kPrivateChatMailSemaphore = chat_ui::Watch(LC_SemaphoreManager::ST_PRIVATE_CHAT_MAIL);
  LC_UserInfoManager::Instance()->Changed.Add({this, [this](auto&&) { RefreshNodes(); }});
  RefreshUI();
}

void List::OnStep() {
  const auto view = m_kNodeRoot->Owner()->GetAbove<engine::ScrollView>();
  if (!(view && view->IsTouched()) && m_kPrivateChatMailSemaphore.Check(true)) RefreshUI();
  for (const auto& each : m_kPbList) LC_UserInfoManager::Instance()->KeepFresh(each->Uid);
}

void List::_onQuit() {
  UI_Manager::Instance()->UnLoadUISystem("UI_SYSTEM_SINGLE_CHAT_PLAYER_INFO");
}

void List::RefreshUI() {
  m_kPbList.clear();
  for (const auto& [partner, summary] : Store<AS_Chat>()->GetMyPrivateChatMap()) m_kPbList.push_back(summary);
  std::ranges::stable_sort(m_kPbList, std::greater(), &Summary::FTime);
  std::erase_if(m_kSelectList,
                [](uint64_t each) { return !Store<AS_Chat>()->GetMyPrivateChatMap().Has(each); });
  if (m_kSelectList.empty()) m_bAllSelected = false;
  RefreshNodes();
}

void List::RefreshNodes() {
  m_kEmptyNotice->SetActive(m_kPbList.empty());
  m_kBtnReadAll->SetActive(_hasUnread());
  while (m_kPlayerList.size() < m_kPbList.size()) {
    const auto row =
        UI_Manager::Instance()->LoadUIComponent<Item>("UI_COMPONENT_SINGLE_CHAT_PLAYER_INFO_ITEM");
    if (!row) break;
    row->GetTransform().SetParent(m_kNodeRoot, false);
    m_kPlayerList.push_back(row);
  }
  for (size_t i = 0; i < m_kPlayerList.size(); ++i) {
    m_kPlayerList[i]->Owner()->SetActive(i < m_kPbList.size());
    if (i < m_kPbList.size())
      m_kPlayerList[i]->SetData(*m_kPbList[i], engine::Bind<&List::_onSelectItem>(this), m_bInEditMode,
                                Has(m_kSelectList, m_kPbList[i]->Uid), false);
  }
}

bool List::_hasUnread() const {
  return std::ranges::any_of(m_kPbList, [](const auto& each) { return each->NewCount != 0; });
}

// ---------------------------------------------------------------- selecting

void List::_setEditMode(bool bEdit) {
  m_bInEditMode = bEdit;
  m_bAllSelected = false;
  m_kSelectList.clear();
  m_kPanelRead->SetActive(!bEdit);
  m_kPanelManage->SetActive(bEdit);
  for (const auto& row : m_kPlayerList) {
    row->SetSelected(false);
    row->SetEditMode(bEdit);
  }
}

void List::_onBtnSelectAll() {
  m_bAllSelected = !m_bAllSelected;
  for (size_t i = std::min(m_kPlayerList.size(), m_kPbList.size()); i-- > 0;)
    m_kPlayerList[i]->SetSelected(m_bAllSelected);
}

void List::_onSelectItem(Item* item, bool isOn) {
  if (!isOn)
    std::erase(m_kSelectList, item->GetUid());
  else if (!Has(m_kSelectList, item->GetUid()))
    m_kSelectList.push_back(item->GetUid());
}

// ---------------------------------------------------------------- requests

void List::_onBtnReadAll() {
  if (m_bWaiting) return;
  if (!_hasUnread())
    return UI_TipManager::Instance()->RegisterTipTask(" you don't have any unread private chat message");
  const auto onAnswer = [this, pending = m_bWaiting.Watch()](NW_Task* task) {
    if (NW_Request::IsAccepted(*task)) {
      for (const auto& row : m_kPlayerList) row->HideNewCountFlag();
      m_kBtnReadAll->SetActive(false);
    } else {
      engine::Log::Error(
          engine::Concat("read all error, status = ", task->m_kResponseData->GetInt32("status")));
    }
    return true;
  };
  NW_Request::Send("readAllPrivateChat", {}, {this, onAnswer});
}

void List::_onBtnDelete() {
  constexpr int32_t textNothingSelected = 11000437;
  if (m_kSelectList.empty()) return UI_TipManager::Instance()->RegisterTipTask(textNothingSelected);
  RemovePrivateChat(m_kSelectList);
}

void List::RemovePrivateChat(const std::vector<uint64_t>& selectUidList) {
  if (selectUidList.empty() || m_bWaiting) return;
  // The store hears of it with the same answer, or with a later one when this is lost.
  const auto onAnswer = [pending = m_bWaiting.Watch()](NW_Task* task) {
    if (!NW_Request::IsAccepted(*task)) engine::Log::Error("remove private chat error");
    return true;
  };
  NW_Request::Send("removePrivateChat", {NW_Param::Numbers("uidlist", selectUidList)}, onAnswer);
}

void Describe(engine::Class<UI_SingleChatPlayerInfo>& type) {
  type.Base<UI_Base>()
      .Field<&List::m_kTitle>()
      .Field<&List::m_kNodeRoot>()
      .Field<&List::m_kPanelRead>()
      .Field<&List::m_kPanelManage>()
      .Field<&List::m_kBtnReadAll>()
      .Field<&List::m_kEmptyNotice>()
      .Method<&List::_onQuit>()
      .Method<&List::_onBtnReadAll>()
      .Method<&List::_onBtnSetting>()
      .Method<&List::_onBtnCancel>()
      .Method<&List::_onBtnRead>()
      .Method<&List::_onBtnDelete>()
      .Method<&List::_onBtnSelectAll>();
}
