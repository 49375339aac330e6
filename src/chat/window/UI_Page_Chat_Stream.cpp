#include "chat/window/UI_Page_Chat_Stream.h"

#include <algorithm>

#include "app/time/UT_TimeManager.h"
#include "chat/window/UI_Component_Chat_TimeLine_Gap.h"
#include "chat/window/UI_System_ChatTools.h"
#include "config/LC_DBManager.h"
#include "engine/codecs/Text.h"
#include "engine/codecs/Unicode.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "engine/input/Input.h"
#include "engine/platform/Preferences.h"
#include "net/NW_Request.h"
#include "stores/social/AS_League.h"
#include "ui/core/UI_Manager.h"
#include "ui/core/UI_TipManager.h"
#include "ui/helpers/UI_Helper.h"
#include "util/UT_Math.h"

using engine::Bind;
using engine::SceneObject;
using enum Protocol::ChatChannelType;
using Chat = LC_ChatController;
using Page = UI_Page_Chat_Stream;
using Message = UI_Component_Chat_InlieTextBase;

static constexpr int32_t pageSize = Chat::MAX_REQUEST_CHAT_COUNT;

UI_Page_Chat_League::UI_Page_Chat_League()
    : UI_Page_Chat_Stream({.channel = CT_ALLIANCE,
                           .intervalRow = 61,
                           .sendTimeKey = Chat::LEAGUE_MESSAGE_INTERVAL_TIME,
                           .needsLeague = true,
                           .keepsRows = false}) {}

UI_Page_Chat_World_WeiXin::UI_Page_Chat_World_WeiXin()
    : UI_Page_Chat_Stream({.channel = CT_WORLD_WX,
                           .intervalRow = 202,
                           .sendTimeKey = Chat::WORLD_WX_MESSAGE_INTERVAL_TIME,
                           .needsLeague = false,
                           .keepsRows = true}) {}

void Page::Init() {
  UI_PageBase::Init();
  engine::RowList& list = *m_kLoopScrollRect;
  list.SetCreator(Bind<&Page::_createComponentCallback>(this));
  list.SetMinimumRows(18);
  list.Added.Add(Bind<&Page::OnAddComponent>(this));
  list.Bound.Add(Bind<&Page::OnRefreshComponent>(this));
  list.Removed.Add(Bind<&Page::OnRemoveComponent>(this));
  list.DragBegan.Add(Bind<&Page::_onDragBegan>(this));
  list.DragEnded.Add(Bind<&Page::OnEndDragComponent>(this));
  if (const auto* row = LC_DBManager::Instance()->m_kCSVGameConfig->GetEntryPtr(m_kKind.intervalRow))
    m_ulIntervalTime = static_cast<uint64_t>(row->ValueInt);

  using enum LC_SemaphoreManager::SemaphoreTag;
  m_kTimer.Init(Chat::REFRESH_CHAT_TIME_STEP);
  m_kChatTitleListSemaphore = chat_ui::Watch(ST_CHAT_CHANNEL_TITLE);
  m_kChatTitleSemaphore = chat_ui::Watch(ST_CHAT_CHANNEL_TITLE, 1);
  m_kNewChatTitleSemaphore = chat_ui::Watch(ST_NEW_CHAT_TITLE);
}

void Page::UnInit() {
  UI_PageBase::UnInit();
  m_bVisable = false;  // it is stepped until the frame ends, but can make no more rows
  m_kLoopScrollRect->SetCreator({});
}

bool Page::_isOpenToPlayer() const {
  return !m_kKind.needsLeague || Store<AS_League>()->InLeague();
}

void Page::Show(const engine::Value::List& args) {
  UI_PageBase::Show(args);
  UI_Helper::SetActive(m_kNoLeague, !_isOpenToPlayer());
  m_kBottomInputNode->Owner()->SetActive(_isOpenToPlayer());
  if (!_isOpenToPlayer()) return;
  Chat::Instance()->Setpro_CurChannel(m_kKind.channel);
  Chat::Instance()->SetLastChannelType(m_kKind.channel);
  m_kDefaultPosition = m_kBottomInputNode->AnchoredPosition();
  m_fListBottom = m_kLoopScrollRect->GetRect().OffsetMin().y;
  m_kLoopScrollRect->Clear();
  m_kLoopScrollRect->SetCount(0);
  m_ulOldest = 0;
  Chat::Instance()->RequestNews(m_kKind.channel);
  _receiveMessage(false);
}

void Page::Hide() {
  UI_PageBase::Hide();
  OnTouchLoopScrollRect();  // which also brings the input bar back down
  m_kExpressionNode->Hide();
  m_kLoopScrollRect->Clear();
}

// ---------------------------------------------------------------- messages

void Page::OnStep() {
  const engine::RowList& list = *m_kLoopScrollRect;
  if (!m_bVisable || !_isOpenToPlayer() || UI_System_ChatTools::HoldMessage(list)) return;
  if (m_fStartResize > 0) _resieLoopScrollRect(UT_TimeManager::Instance()->GetProcessTime());
  if (!m_kTimer.IsExpire()) return;
  _takeNews();
  for (int32_t i = std::max(1, list.FirstIndex()); i < list.FirstIndex() + std::ssize(list.Rows()); ++i)
    Chat::Instance()->RequestMissing(m_kKind.channel, i);
}

void Page::_takeNews() {
  const bool isOwn = m_kChatTitleSemaphore.Check(true), isPage = m_kChatTitleListSemaphore.Check(true),
             hasNews = m_kNewChatTitleSemaphore.Check(true);
  if (isOwn || isPage || hasNews) _receiveMessage(isOwn);
}

// The view stays with the newest message, goes to the player's own and to older ones that a finger has pulled
// for, and otherwise keeps its place, as it does under a finger.
void Page::_receiveMessage(bool bOwn) {
  const Chat& chat = *Chat::Instance();
  engine::RowList& list = *m_kLoopScrollRect;
  const int32_t count = chat.GetChatTitleCount(m_kKind.channel),
                older = chat.FindChatTitleIndex(m_kKind.channel, {}, m_ulOldest);
  const bool showsNewest =
      bOwn || list.Count() == 0 || (m_fStartResize > 0 ? m_fHeldPosition == 1 : list.ShowsEnd());
  // With less than a page there, the newest page has come: the main screen asks only for two messages.
  const bool isPulled = older > 0 && list.Count() >= pageSize;
  m_ulOldest = chat.GetLocalMinChatTitleVersion(m_kKind.channel);
  list.SetCount(count);
  if (list.IsDragged() || (isPulled && m_bPulledByWheel) || (older <= 0 && !showsNewest))
    return list.RefreshMoved(Message::MovedBy(list));
  if (older > 0 && !m_kKind.keepsRows) list.Clear();
  list.Refresh();
  m_fHeldPosition = !isPulled || count <= pageSize ? 1 : m_kKind.keepsRows && older < pageSize ? 0.5f : 0.01f;
  const double now = UT_TimeManager::Instance()->GetProcessTime();
  m_fStartResize = now + 0.25f;
  _resieLoopScrollRect(now);
}

void Page::_resieLoopScrollRect(double fNow) {
  if (fNow > m_fStartResize + 0.5f) {
    m_fStartResize = 0;
    return _onViewReleased();
  }
  m_kLoopScrollRect->SetListPosition(m_fHeldPosition);
}

// The rows must fit their messages again before others come into view.
void Page::_onDragBegan(float /*fPosition*/) {
  if (_isOpenToPlayer()) _takeNews();
  if (std::exchange(m_fStartResize, 0) > 0) _onViewReleased();
}

void Page::OnEndDragComponent(float /*fPosition*/) {
  Chat& chat = *Chat::Instance();
  m_bPulledByWheel = engine::Input::Current().Touches().empty();
  if (m_kLoopScrollRect->ShowsStart())
    chat.RequestChatTitleList(m_kKind.channel, {},
                              static_cast<uint64_t>(chat.GetChatTitleCount(m_kKind.channel)), pageSize,
                              chat.GetLocalMinChatTitleVersion(m_kKind.channel), Chat::TYPE_PAGE);
  UI_System_ChatTools::Close();
}

void Page::OnAutoTranstate() {
  for (const auto& item : m_kComponentList) item->OnButtonTranslate(true);
}

// ---------------------------------------------------------------- rows

static constexpr const char* othersKind = "UI_COMPONENT_CHAT_LEAGUE";

static const char* KindOf(const LC_ChatTitle& message) {
  if (message.IsTimeLineGap()) return "UI_COMPONENT_CHAT_TIMELINE_GAP";
  if (message.m_ulSenderID == 0) return "UI_COMPONENT_CHAT_LEAGUE_SYSTEM";
  return chat_ui::IsPlayer(message.m_ulSenderID) ? "UI_COMPONENT_CHAT_LEAGUE_OWN" : othersKind;
}

static SceneObject* LoadRow(const std::string& kind) {
  SceneObject* row = UI_Manager::Instance()->LoadUIComponent(kind);
  if (const auto item = row ? row->Get<Message>() : nullptr) item->m_sCurPrefabName = kind;
  return row;
}

SceneObject* Page::_createComponentCallback(int32_t iDataIndex) {
  const Chat::Title message = Chat::Instance()->GetChatTitle(m_kKind.channel, iDataIndex);
  if (!message)
    engine::Log::Error(
        engine::Concat("Can't find chat title in 'LC_ChatController',current data index=", iDataIndex));
  return LoadRow(message ? KindOf(*message) : othersKind);
}

void Page::OnAddComponent(SceneObject* kRow) {
  if (const auto item = kRow->Get<Message>()) m_kComponentList.push_back(item);
}

void Page::OnRemoveComponent(SceneObject* kRow) {
  if (const auto item = kRow->Get<Message>()) {
    item->ReUse();
    std::erase(m_kComponentList, item);
  }
  UI_Manager::Instance()->UnLoadUIComponent(kRow);
}

SceneObject* Page::ReplaceWithNewChatComp(SceneObject* kRow, const std::string& kKind) {
  SceneObject* other = LoadRow(kKind);
  if (!other) return nullptr;
  other->GetTransform().SetParent(kRow->GetTransform().Parent(), false);
  other->GetTransform().SetSiblingIndex(kRow->GetTransform().SiblingIndex());
  OnRemoveComponent(kRow);
  OnAddComponent(other);
  return other;
}

void Page::OnRefreshComponent(SceneObject* kRow, int32_t iDataIndex) {
  const Chat::Title message = Chat::Instance()->GetChatTitle(m_kKind.channel, iDataIndex);
  if (!message) return;
  const auto former = kRow->Get<Message>();
  const bool fits = former ? former->m_sCurPrefabName == KindOf(*message) : message->IsTimeLineGap();
  if (!fits) kRow = ReplaceWithNewChatComp(kRow, KindOf(*message));
  if (!kRow) return;
  if (message->IsTimeLineGap())
    return kRow->Get<UI_Component_Chat_TimeLine_Gap>()->SetChatData(iDataIndex, message);

  const auto item = kRow->Get<Message>();
  item->ReUse();
  item->SetChatData(iDataIndex, message, true);
  item->m_kLongPressCallback = [](auto... press) { UI_System_ChatTools::Open(press...); };
}

// ---------------------------------------------------------------- writing

// Whether the player's last message is too recent.
bool Page::_isTooSoon() const {
  const uint64_t now = UT_TimeManager::Instance()->GetServerTime();
  const uint64_t last = UT_Math::ParseULong(engine::Preferences::Shared().GetText(m_kKind.sendTimeKey));
  return last != 0 && last <= now && now - last < m_ulIntervalTime;
}

void Page::OnButtonSend() {
  const std::string text = m_kInputField->Content();
  if (engine::IsBlank(text)) return UI_TipManager::Instance()->RegisterTipTask(chat_ui::textNothingTyped);
  if (_isTooSoon()) return UI_TipManager::Instance()->RegisterTipTask(chat_ui::textTooSoon);
  if (m_kSentText.MustWait()) return;
  engine::Preferences::Shared().SetText(m_kKind.sendTimeKey,
                                        std::to_string(UT_TimeManager::Instance()->GetServerTime()));
  Chat::Instance()->SendChatTitleMessage(m_kKind.channel, {}, Protocol::ChatContentType::CCT_CONTEXT, text,
                                         m_kSentText.Send(m_kInputField, {m_kKind.channel, 0}));
}

void Page::OnButtonExpressionOpen() {
  const auto append = [this](const std::string& tag) {
    chat_ui::ContinueTyping(m_kInputField, m_kInputField->Content() + tag);
  };
  m_kExpressionNode->Show({});
  m_kExpressionNode->SetExpression({this, append}, Bind<&Page::OnButtonTextInput>(this));
  _raiseInput(m_kExpressionNode->pro_Height());
}

// The messages end above it.
void Page::_raiseInput(float fHeight) {
  engine::RowList& list = *m_kLoopScrollRect;
  const bool showsNewest = list.ShowsEnd();
  m_kBottomInputNode->SetAnchoredPosition(m_kDefaultPosition + engine::Vector2{0, fHeight});
  list.GetRect().SetOffsetMin({list.GetRect().OffsetMin().x, m_fListBottom + fHeight});
  if (showsNewest) list.SetListPosition(1);
}

void Page::OnTouchLoopScrollRect() {
  if (m_kExpressionNode->pro_Visable()) m_kExpressionNode->EndEditor();
  UI_System_ChatTools::Close();
}

void Describe(engine::Class<UI_Page_Chat_Stream>& type) {
  type.Base<UI_PageBase>()
      .Field<&Page::m_kLoopScrollRect>()
      .Field<&Page::m_kBottomInputNode>()
      .Field<&Page::m_kInputField>()
      .Field<&Page::m_kExpressionNode>()
      .Field<&Page::m_kNoLeague>()
      .Method<&Page::OnButtonSend>()
      .Method<&Page::OnButtonExpressionOpen>()
      .Method<&Page::OnButtonExpressionChange>()
      .Method<&Page::OnButtonTextInput>()
      .Method<&Page::OnTouchLoopScrollRect>();
}
void Describe(engine::Class<UI_Page_Chat_League>& type) {
  type.Base<UI_Page_Chat_Stream>();
}
void Describe(engine::Class<UI_Page_Chat_World_WeiXin>& type) {
  type.Base<UI_Page_Chat_Stream>();
}
