#include "chat/window/UI_Page_Chat_World.h"

#include <algorithm>

#include "chat/window/UI_System_ChatTools.h"
#include "config/LC_DBHelper.h"
#include "config/LC_DBManager.h"
#include "engine/core/Class.h"
#include "render/audio/AD_AudioManager.h"
#include "stores/city/AS_Building.h"
#include "ui/core/UI_Manager.h"
#include "ui/core/UI_TipManager.h"

using engine::Bind;
using engine::SceneObject;
using enum Protocol::ChatChannelType;
using enum Protocol::WorldChannelType;
using Chat = LC_ChatController;
using Page = UI_Page_Chat_World;

static constexpr int32_t pageSize = Chat::MAX_REQUEST_CHAT_COUNT;

void Page::Init() {
  UI_PageBase::Init();
  m_kWorldChannelEditor->Init();
  m_kWorldChannelReply->Init();
  engine::RowList& list = *m_kLoopScrollRect;
  list.SetTemplateName("UIComponent_Chat_World");
  list.Added.Add(Bind<&Page::OnAddComponent>(this));
  list.Bound.Add(Bind<&Page::OnRefreshComponent>(this));
  list.Removed.Add(Bind<&Page::OnRemoveComponent>(this));
  list.DragEnded.Add(Bind<&Page::OnEndDragComponent>(this));

  using enum LC_SemaphoreManager::SemaphoreTag;
  m_kTimer.Init(Chat::REFRESH_CHAT_TIME_STEP);
  m_kChatTitleListSemaphore = chat_ui::Watch(ST_CHAT_CHANNEL_TITLE);
  m_kChatTitleSemaphore = chat_ui::Watch(ST_CHAT_CHANNEL_TITLE, 1);
  m_kNewChatTitleSemaphore = chat_ui::Watch(ST_NEW_CHAT_TITLE);
}

void Page::UnInit() {
  UI_PageBase::UnInit();
  m_kLoopScrollRect->Clear();
  m_kWorldChannelEditor->UnInit();
  m_kWorldChannelReply->UnInit();
}

void Page::Show(const engine::Value::List& args) {
  UI_PageBase::Show(args);
  Chat::Instance()->Setpro_CurChannel(CT_WORLD);
  Chat::Instance()->SetLastChannelType(CT_WORLD);
  _showSubChannel(WCT_NEWEST);
}

// ---------------------------------------------------------------- topics

void Page::OnButtonSubChannel(SceneObject* kButton) {
  const Protocol::WorldChannelType chosen{chat_ui::NumberInName(*kButton)};
  if (chosen != m_eSubChannel) _showSubChannel(chosen);
}

void Page::_showSubChannel(Protocol::WorldChannelType eSubChannel) {
  constexpr int32_t soundOfTabs = 228;
  constexpr float publishBarHeight = 115;
  m_eSubChannel = eSubChannel;
  AD_AudioManager::Instance()->PlaySFX(soundOfTabs);
  chat_ui::ShowPage(m_kSubChannelMarks, {}, int32_t(eSubChannel) - 1);
  m_kPublishNode->SetActive(eSubChannel == WCT_NEWEST);
  m_kLoopScrollRect->GetRect().SetOffsetMin({0, eSubChannel == WCT_NEWEST ? publishBarHeight : 0});
  Chat::Instance()->Setpro_SubChannel(eSubChannel);
  Chat::Instance()->RequestNews(CT_WORLD, eSubChannel);
  m_kLoopScrollRect->Clear();
  _refreshTopics();
}

void Page::_refreshTopics() {
  Chat& chat = *Chat::Instance();
  const int32_t count = chat.GetChatTitleCount(CT_WORLD, m_eSubChannel);
  m_kNoChat->SetActive(count < 1);
  engine::RowList& list = *m_kLoopScrollRect;
  list.SetCount(count);
  // Unless the newest are in view, what is there keeps its place, as it does under a finger.
  list.IsDragged() || !list.ShowsStart() ? list.RefreshMoved(UI_Component_ChatBase::MovedBy(list))
                                         : list.Refresh();
}

void Page::OnStep() {
  if (m_bVisable && !UI_System_ChatTools::HoldMessage(*m_kLoopScrollRect) && m_kTimer.IsExpire()) _takeNews();
}

void Page::_takeNews() {
  if (m_kChatTitleListSemaphore.Check(true) || m_kNewChatTitleSemaphore.Check(true) ||
      m_kChatTitleSemaphore.Check(true))
    _refreshTopics();
}

void Page::OnBeginDrag() {
  UI_System_ChatTools::Close();
  _takeNews();  // the rows must fit their topics again before others come into view
}

void Page::OnEndDragComponent(float /*fPosition*/) {
  Chat& chat = *Chat::Instance();
  const int32_t count = chat.GetChatTitleCount(CT_WORLD, m_eSubChannel);
  if (m_kLoopScrollRect->ShowsStart())
    chat.ResetChatChannelVersion(int32_t(CT_WORLD), int32_t(m_eSubChannel), Chat::TYPE_NEWS);
  if (m_kLoopScrollRect->ShowsEnd() && count >= pageSize)
    chat.RequestChatTitleList(CT_WORLD, m_eSubChannel, static_cast<uint64_t>(count), pageSize,
                              chat.GetNewVersion(int32_t(CT_WORLD), 0), Chat::TYPE_PAGE);
  UI_System_ChatTools::Close();
}

void Page::OnAutoTranstate() {
  for (const auto& item : m_kComponentList) item->OnButtonTranslate(true);
}

// ---------------------------------------------------------------- rows

void Page::OnAddComponent(SceneObject* kRow) {
  const auto item = kRow->Get<UI_Component_Chat_World>();
  if (!item) return;
  item->OnShow({});  // the list takes it straight from the pool
  m_kComponentList.push_back(item);
}

void Page::OnRemoveComponent(SceneObject* kRow) {
  if (const auto item = kRow->Get<UI_Component_Chat_World>()) {
    item->ReUse();
    std::erase(m_kComponentList, item);
  }
  UI_Manager::Instance()->UnLoadUIComponent(kRow);
}

void Page::OnRefreshComponent(SceneObject* kRow, int32_t iDataIndex) {
  const auto item = kRow->Get<UI_Component_Chat_World>();
  const Chat::Title topic = Chat::Instance()->GetChatTitle(CT_WORLD, m_eSubChannel, iDataIndex);
  if (!item || !topic) return;
  const auto onClick = [this](UI_Component_ChatBase* clicked, Chat::Title title, Chat::Reply) {
    _replyCallback(clicked->pro_DataIndex(), std::move(title), nullptr);
    m_kWorldChannelReply->m_kHideCallback = Bind<&Page::_hideCallback>(this);
  };
  const auto onLongPress = [this](auto... press) {
    UI_System_ChatTools::Open(press..., Bind<&Page::_replyCallback>(this));
  };
  item->ReUse();
  item->SetChatData(iDataIndex, topic, true);
  item->m_kClickCallback = {this, onClick};
  item->m_kLongPressCallback = {this, onLongPress};
}

void Page::_replyCallback(int32_t iDataIndex, Chat::Title kTopic, Chat::Reply) {
  m_kWorldChannelReply->Show({m_eSubChannel, kTopic->m_ulTitleID, iDataIndex});
}

// On its own page the topic may have been praised, answered or translated.
void Page::_hideCallback(int32_t /*iDataIndex*/, uint64_t ulTitleID) {
  const Chat::Title topic = Chat::Instance()->FindChatTitle(CT_WORLD, m_eSubChannel, ulTitleID);
  const auto item =
      std::ranges::find(m_kComponentList, ulTitleID, [](auto& each) { return each->pro_TitileID(); });
  if (!topic || item == m_kComponentList.end()) return;
  if ((*item)->pro_Translate() != topic->pro_TranslateState()) {
    (*item)->Setpro_Translate(topic->pro_TranslateState());
    (*item)->RefreshContent();
  }
  (*item)->ReplaceChatTitleData();
}

// ---------------------------------------------------------------- publishing

void Page::OnButtonPublish() {
  constexpr int32_t levelToPublish = 49, textNeedsLevel = 11000041;
  const auto* level = LC_DBManager::Instance()->m_kCSVGameConfig->GetEntryPtr(levelToPublish);
  if (!level) return;
  if (Store<AS_Building>()->GetMainCityLevel() < level->ValueInt)
    return UI_TipManager::Instance()->RegisterTipTask(
        LC_DBHelper::GetString(textNeedsLevel, {std::to_string(level->ValueInt)}));
  m_kWorldChannelEditor->Show({m_eSubChannel});
}

void Page::ShowDefaultText(const std::string& kText) {
  OnButtonPublish();
  m_kWorldChannelEditor->SetDefaultText(kText);
}

void Describe(engine::Class<UI_Page_Chat_World>& type) {
  type.Base<UI_PageBase>()
      .Field<&Page::m_kWorldChannelEditor>()
      .Field<&Page::m_kWorldChannelReply>()
      .Field<&Page::m_kLoopScrollRect>()
      .Field<&Page::m_kPublishNode>()
      .Field<&Page::m_kNoChat>()
      .Field<&Page::m_kSubChannelMarks>()
      .Method<&Page::OnButtonSubChannel>()
      .Method<&Page::OnButtonPublish>()
      .Method<&Page::OnBeginDrag>();
}
