#include "chat/private/UI_SingleChat.h"

#include "chat/public/ChatMarkup.h"
#include "config/LC_DBHelper.h"
#include "engine/animation/Tweens.h"
#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/ui/layout/LayoutPart.h"
#include "net/NW_Request.h"
#include "stores/LC_UserInfoManager.h"
#include "stores/social/AS_Chat.h"
#include "ui/core/UI_Manager.h"
#include "ui/core/UI_TipManager.h"
#include "util/UT_Math.h"

using engine::Bind;
using engine::Value;
using enum Protocol::ChatChannelType;
using Message = Protocol::ST_PrivateChat_Content_PB;

static constexpr const char* screenId = "UI_SYSTEM_SINGLE_CHAT";
static constexpr const char* scrollToNewest = "RestNormalizedPosBottom";  // called a moment later

static LC_SingleChatController& Chats() {
  return *LC_SingleChatController::Instance();
}

static uint64_t IdOf(const Value& value) {
  return value.IsText() ? UT_Math::ParseULong(value.Text()) : value.Unsigned();
}

static std::string TextOf(const Value& value) {
  return engine::FromValue<std::string>(value);
}

// ---------------------------------------------------------------- opening

void UI_SingleChat::OnShow(const Value::List& args) {
  UI_Base::OnShow(args);
  try {
    const Value::List given = args.empty() ? Value::List() : args[0].Items();
    if (given.size() == 1 && given[0].As<std::shared_ptr<engine::ScriptReference>>())
      _readMultiMail(engine::LuaTable(given[0]));
    else
      _readPartner(given);
  } catch (const engine::ValueError& error) {
    engine::Log::Error(error.what());
    engine::Log::Error("The private chat takes a user id that converts to an unsigned 64-bit number");
  }
  const bool isReading = m_eMode == Mode::ReadingMultiMail;
  m_kChatInputNode->SetActive(!isReading);
  m_kReplyMultiMailNode->SetActive(isReading && !chat_ui::IsPlayer(m_iMultiMailSenderID));
  m_kScrollRect->Changed.Add(Bind<&UI_SingleChat::CheckDragState>(this));
  m_kScrollRect->Wheeled.Add(Bind<&UI_SingleChat::_onWheel>(this));
  m_fLastRefreshTime = engine::Clock::Now();
}

void UI_SingleChat::_readPartner(const Value::List& kArguments) {
  if (!kArguments.empty()) SetData(IdOf(kArguments[0]));
  if (kArguments.size() < 2) return;
  m_kTitle->SetContent(markup::Plain(
      chat_ui::NameWithLeague(TextOf(kArguments[1]), kArguments.size() > 2 ? TextOf(kArguments[2]) : "")));
}

void UI_SingleChat::_readMultiMail(const engine::LuaTable& kData) {
  constexpr int32_t textMultiMail = 90000003;
  const std::string type = TextOf(kData.Get("pageType"));
  if (type == "sendMultiMail") {
    m_eMode = Mode::SendingMultiMail;
    for (const auto& [key, id] : kData.Table("idList").Pairs()) m_kReceivers.push_back(IdOf(id));
  } else if (type == "readMultiMail") {
    m_eMode = Mode::ReadingMultiMail;
    const auto mail = std::make_shared<Message>();
    mail->SenderUid = m_iMultiMailSenderID = IdOf(kData.Get("senderId"));
    mail->ID = IdOf(kData.Get("mailID"));
    mail->Time = IdOf(kData.Get("time"));
    mail->Content = TextOf(kData.Get("content"));
    m_kLocalContents = {mail};
    RefreshUI(true);
  } else {
    return;
  }
  m_kTitle->SetContent(LC_DBHelper::GetString(textMultiMail));
}

void UI_SingleChat::OnStarted() {
  using enum LC_SemaphoreManager::SemaphoreTag;
  m_kPrivateChatSemaphore = chat_ui::Watch(ST_PRIVATE_CHAT);
  m_kNewChatSemaphore = chat_ui::Watch(ST_PRIVATE_CHAT_NEW_MESSAGE, m_nTargetUId);
  m_kRecordChatSemaphore = chat_ui::Watch(ST_PRIVATE_CHAT_RECORD_MESSAGE, m_nTargetUId);
  _showAutoTranslate();
  m_fMessagesBottom = m_kScrollRect->GetRect().OffsetMin().y;
  _outgrowView();
  if (m_eMode == Mode::Conversation) _requireFirstPage();
}

void UI_SingleChat::OnClose() {
  UI_Base::OnClose();
  m_kExpressionPanel->UnInit();
  m_kExpressionPanel->Hide();
  OnMaskBtn();
}

void UI_SingleChat::OnBtnBack() {
  UI_Manager::Instance()->UnLoadUISystem(screenId);
}

// ---------------------------------------------------------------- fetching

// Its panel covers the lower end of the screen.
void UI_SingleChat::_makeRoomForFaces() {
  engine::RectTransform& messages = m_kScrollRect->GetRect();
  const bool isOpen = m_kExpressionPanel->Owner()->ActiveSelf();
  const float bottom = isOpen ? m_kExpressionPanel->Owner()->GetRect()->Size().y : m_fMessagesBottom;
  if (messages.OffsetMin().y == bottom) return;
  const bool showsNewest = m_kScrollRect->VerticalPosition() <= 0.01f;
  messages.SetOffsetMin({messages.OffsetMin().x, bottom});
  _outgrowView();
  if (showsNewest) m_kScrollRect->SetVerticalPosition(0);
}

// Only what is higher than its view can be pulled beyond its top, for older messages.
void UI_SingleChat::_outgrowView() {
  const auto size = m_kNodeRoot->Get<engine::LayoutElement>();
  if (!size) return;
  size->SetMinHeight(m_kScrollRect->View().Size().y + 1);
  engine::LayoutNow(*m_kNodeRoot->Owner()->GetRect());
}

void UI_SingleChat::OnStep() {
  if (m_eMode != Mode::Conversation) return;
  _makeRoomForFaces();
  if (m_kScrollRect->IsDragged()) return _stopScrolling();
  const bool isMenuOpen = m_kTitleNode->ActiveSelf();
  if (m_kScrollRect->IsTouched() || isMenuOpen) return;  // nothing may move then
  if (m_kNewChatSemaphore.Check(true)) _takeNewMessages();
  if (m_kRecordChatSemaphore.Check(true)) _takePage();
  if (Chats().IsWaiting()) return;
  if (std::exchange(m_bWaiting, false)) {  // the request was dropped, failed, or found no message
    m_bLooksAgain = true;
    m_bFillsGap = false;
    m_fLastRefreshTime = engine::Clock::Now();
  }
  if (const std::string text = std::exchange(m_kNextText, {}); !text.empty()) {
    if (text == m_kInput->Content()) return OnBtnSend();
    UI_TipManager::Instance()->RegisterTipTask(chat_ui::textTooSoon);
  }
  const AS_Chat& store = *Store<AS_Chat>();
  if (m_bGetFirstChat) {
    if (_mayAskAgain() && store.GetMyPrivateChatMap().Has(m_nTargetUId)) _requireFirstPage();
  } else if (m_kPrivateChatSemaphore.Check(true) || (_mayAskAgain() && std::exchange(m_bLooksAgain, false))) {
    _requireNewMessages();
  }
}

void UI_SingleChat::_requireNewMessages() {
  const AS_Chat& store = *Store<AS_Chat>();
  if (store.HaveNewChat(m_nTargetUId)) {
    m_bWaiting = true;
    Chats().RequireNewChatData(m_nTargetUId);
  } else if (store.GetMaxIndex(m_nTargetUId) > m_nCurMaxIndex) {
    // An answer was lost, and the server counts its messages as read. Nothing after them could be shown.
    m_bFillsGap = true;
    RequireRecordChatData(m_nCurMaxIndex + 1);
  }
}

bool UI_SingleChat::_mayAskAgain() const {
  return engine::Clock::Now() - m_fLastRefreshTime >= m_fMinRefreshTime;
}

void UI_SingleChat::_requireFirstPage() {
  m_nCurMinIndex = m_nCurMaxIndex = Store<AS_Chat>()->GetMaxIndex(m_nTargetUId);
  RequireRecordChatData(m_nCurMinIndex);
}

void UI_SingleChat::RequireRecordChatData(uint32_t startIndex) {
  if (!std::exchange(m_bWaiting, true)) Chats().RequireChatRecordData(m_nTargetUId, startIndex);
}

void UI_SingleChat::CheckDragState(engine::Vector2 kPosition) {
  if (!m_kContents.empty() && kPosition.y > 1 + 1 / float(m_kContents.size())) _requireOlderPage();
}

void UI_SingleChat::_onWheel(engine::Vector2 kPosition) {
  _stopScrolling();
  if (kPosition.y > 1) _requireOlderPage();
}

void UI_SingleChat::_requireOlderPage() {
  if (!m_kContents.empty() && m_nCurMinIndex != 0 && _mayAskAgain())
    RequireRecordChatData(m_nCurMinIndex - 1);
}

void UI_SingleChat::_takePage() {
  m_bWaiting = false;
  m_fLastRefreshTime = engine::Clock::Now();
  if (std::exchange(m_bFillsGap, false)) {
    m_bLooksAgain = true;  // more may be missing
    return _takeNewMessages();
  }
  const auto page = Chats().GetRecordChatData(m_nTargetUId, m_nCurMinIndex - (m_bGetFirstChat ? 0 : 1));
  if (page.empty()) return;
  m_bGetFirstChat = false;
  m_kLocalContents.insert(m_kLocalContents.end(), page.begin(), page.end());
  m_nCurMinIndex = static_cast<uint32_t>(page.back()->ID);
  RefreshUI(false);
}

void UI_SingleChat::_takeNewMessages() {
  m_bWaiting = false;
  const auto news = Chats().GetNewChatData(m_nTargetUId, m_nCurMaxIndex + (m_bGetFirstChat ? 0 : 1));
  if (news.empty()) return;  // the partner may have written first; OnStep fetches the first page then
  m_bGetFirstChat = false;
  m_kLocalContents.insert(m_kLocalContents.begin(), news.begin(), news.end());
  m_nCurMaxIndex = static_cast<uint32_t>(m_kLocalContents.front()->ID);
  m_nCurMinIndex = static_cast<uint32_t>(m_kLocalContents.back()->ID);
  RefreshUI(true);
}

// ---------------------------------------------------------------- rows

void UI_SingleChat::RefreshUI(bool bNew) {
  const size_t held = m_kLocalContents.size();
  m_nLastContentCount = m_kContents.size();
  // Whoever reads older messages goes on reading, unless he has written himself.
  bool showsNewest = std::exchange(m_bFirstIn, false) || (bNew && _showsNewest());
  for (size_t i = m_nLastContentCount; i < held; ++i) {
    const Message& message = *m_kLocalContents[bNew ? held - 1 - i : i];
    showsNewest |= bNew && chat_ui::IsPlayer(message.SenderUid);
    CreateNode(message, bNew);
  }
  if (bNew && !showsNewest) return;
  if (showsNewest) RestNormalizedPosBottom();  // at once, or the rows would slip away from a finger
  const char* scroll = showsNewest ? scrollToNewest : "RestNormalizedPosTop";
  CancelCalls(scroll);
  CallLater(scroll, 0.1f);
}

bool UI_SingleChat::_showsNewest() const {
  const float below = m_kScrollRect->VerticalPosition() *
                      (m_kScrollRect->Content()->Size().y - m_kScrollRect->View().Size().y);
  return below <= 1 || IsCallPending(scrollToNewest);
}

// The player scrolls by himself.
void UI_SingleChat::_stopScrolling() {
  CancelCalls();
  engine::Tweens::Kill(m_kScrollRect);
}

void UI_SingleChat::CreateNode(const Message& content, bool bNew) {
  const auto row = UI_Manager::Instance()->LoadUIComponent(chat_ui::IsPlayer(content.SenderUid)
                                                               ? "UI_COMPONENT_SINGLE_CHAT_CONTENT_OWN"
                                                               : "UI_COMPONENT_SINGLE_CHAT_CONTENT");
  const auto item = row ? row->Get<Item>() : nullptr;
  if (!item) return engine::Log::Error("failed to get component : UI_Component_SingleChat_Content");
  row->GetTransform().SetParent(m_kNodeRoot, false);
  if (!bNew) row->GetTransform().MakeFirst();
  m_kContents.push_back(item);
  _fill(*item, content);
}

void UI_SingleChat::_fill(Item& kItem, const Message& kContent) {
  kItem.SetMultiMailFlag(m_eMode == Mode::ReadingMultiMail);
  kItem.SetChatData(kContent.Content, kContent.SenderUid, kContent.Time, kContent.ID, m_bAutoTranslate);
  kItem.m_kLongPressCallBack = Bind<&UI_SingleChat::OnComponentLongPressCallBack>(this);
}

void UI_SingleChat::RestNormalizedPosBottom() {
  if (m_kScrollRect->IsTouched()) return CallLater(scrollToNewest, 0.1f);
  engine::LayoutNow(*m_kNodeRoot->Owner()->GetRect());
  m_kScrollRect->SetVerticalPosition(0);
}

// To about where the older messages meet those that were there.
void UI_SingleChat::RestNormalizedPosTop() {
  using View = engine::ScrollView;
  const auto count = float(m_kContents.size()), before = float(m_nLastContentCount);
  if (before != 0)
    engine::Tweens::Property<&View::VerticalPosition, &View::SetVerticalPosition>(
        m_kScrollRect.Get(), (count * 0.125f + before - 6) / count, 0.5f);
}

void UI_SingleChat::OnAddChatComponentHandler(engine::SceneObject* kRow) {
  if (const auto item = kRow->Get<Item>()) m_kContents.push_back(item);
}

void UI_SingleChat::OnRefreshChatComponentHandler(engine::SceneObject* kRow, int32_t iDataIndex) {
  const auto item = kRow->Get<Item>();
  if (!item || iDataIndex < 0 || iDataIndex >= m_nMaxMessageCount) return;
  item->ReUse();
  if (iDataIndex < std::ssize(m_kLocalContents))
    _fill(*item, *m_kLocalContents[static_cast<size_t>(iDataIndex)]);
}

void UI_SingleChat::OnRemoveChatComponentHandler(engine::SceneObject* kRow) {
  if (const auto item = kRow->Get<Item>()) {
    item->ReUse();
    std::erase(m_kContents, item);
  }
  UI_Manager::Instance()->UnLoadUIComponent(kRow);
}

// ---------------------------------------------------------------- writing

// The panel of faces has a field of its own, and closes.
bool UI_SingleChat::_sendChatMessage(std::string inputStr) {
  m_kInput->SetContent(inputStr);
  if (m_kSentText.MustWait()) return true;
  if (!LC_SingleChatController::CheckInput(inputStr)) return false;
  if (m_eMode == Mode::SendingMultiMail)
    _sendMultiMail(inputStr);
  else if (Chats().IsWaiting())
    m_kNextText = inputStr;
  else
    Chats().SendChatMessage(m_nTargetUId, inputStr, m_kSentText.Send(m_kInput, {CT_USER, m_nTargetUId}));
  return true;
}

void UI_SingleChat::_sendMultiMail(const std::string& kText) {
  const auto onAnswer = [close = m_kSentText.Send(m_kInput, {CT_MULTI_MAIL, 0},
                                                  Bind<&UI_SingleChat::OnBtnBack>(this))](NW_Task* task) {
    constexpr int32_t textSent = 11100097;
    if (NW_Request::IsAccepted(*task)) UI_TipManager::Instance()->RegisterTipTask(textSent);
    return close(task);
  };
  NW_Request::Send("sendLeagueGroupMail",
                   {NW_Param::Numbers("touidlist", m_kReceivers), NW_Param::String("content", kText)},
                   onAnswer);
}

void UI_SingleChat::OnOpenExpressionHandler() {
  if (m_kExpressionPanel->Owner()->ActiveSelf()) return m_kExpressionPanel->Hide();
  if (m_kSentText.MustWait()) return;  // the panel's own field would keep the text
  m_kExpressionPanel->Show(
      {this, [this](const std::string& text) { chat_ui::ContinueTyping(m_kInput, text); }},
      Bind<&UI_SingleChat::_sendChatMessage>(this), {}, m_kInput->Content());
  m_kInput->SetContent({});  // the text is in the panel's field now, and may be deleted there
}

void UI_SingleChat::_onEndEditor() {
  if (m_kExpressionPanel->Owner()->ActiveSelf()) m_kExpressionPanel->Hide();
}

// An open screen would keep what it shows, so it closes first.
void UI_SingleChat::OnBtnReply() {
  const auto open = [this, sender = m_iMultiMailSenderID](const LC_UserInfoManager::Info& info) {
    OnBtnBack();
    UI_Manager::Instance()->LoadUISystem(screenId, UI_Manager::LoadCallback(),
                                         engine::Rest{sender, info->charName, info->leagueName});
  };
  LC_UserInfoManager::Instance()->RequestUserInfo(m_iMultiMailSenderID, false, {this, open}, {});
}

// ---------------------------------------------------------------- translating, and the menu of a message

void UI_SingleChat::_showAutoTranslate() {
  m_kAutoTranslateIcon->SetColor(m_bAutoTranslate ? engine::Color::White()
                                                  : engine::Color{0.5f, 0.5f, 0.5f, 1});
}

void UI_SingleChat::OnBtnAutoTranslate() {
  m_bAutoTranslate = !m_bAutoTranslate;
  _showAutoTranslate();
  for (size_t i = m_kContents.size(); i-- > 0;) m_kContents[i]->TranslateHandler(m_bAutoTranslate, true);
}

void UI_SingleChat::OnComponentLongPressCallBack(Item* kComponent) {
  m_kLongPressComponent = kComponent;
  m_kReportButton->SetActive(!chat_ui::IsPlayer(kComponent->GetSenderUid()));
  m_kTitleNode->SetActive(true);
  engine::Vector3 place = m_kTitleNode->GetTransform().Position();
  place.y = chat_ui::HeightOfPointer();
  m_kTitleNode->GetTransform().SetPosition(place);
}

void UI_SingleChat::OnBtnCopy() {
  if (m_kLongPressComponent) m_kLongPressComponent->CopyHandler();
  OnMaskBtn();
}

void UI_SingleChat::OnBtnReport() {
  if (m_kLongPressComponent)
    chat_ui::OpenReport(m_kLongPressComponent->GetSenderUid(), m_kLongPressComponent->pro_SourceContent());
  OnMaskBtn();
}

void UI_SingleChat::OnMaskBtn() {
  m_kTitleNode->SetActive(false);
  m_kLongPressComponent = nullptr;
}

void Describe(engine::Class<UI_SingleChat>& type) {
  using T = UI_SingleChat;
  type.Base<UI_Base>()
      .Field<&T::m_kScrollRect>()
      .Field<&T::m_kNodeRoot>()
      .Field<&T::m_kTitle>()
      .Field<&T::m_kAutoTranslateIcon>()
      .Field<&T::m_kExpressionPanel>()
      .Field<&T::m_kInput>()
      .Field<&T::m_kChatInputNode>()
      .Field<&T::m_kReplyMultiMailNode>()
      .Field<&T::m_kTitleNode>()
      .Field<&T::m_kReportButton>()
      .Method<&T::OnBtnBack>()
      .Method<&T::OnBtnAutoTranslate>()
      .Method<&T::OnBtnSend>()
      .Method<&T::OnOpenExpressionHandler>()
      .Method<&T::OnBtnReply>()
      .Method<&T::OnBtnCopy>()
      .Method<&T::OnBtnReport>()
      .Method<&T::OnMaskBtn>()
      .Method<&T::_onEndEditor>()
      .Method<&T::OnAddChatComponentHandler>()
      .Method<&T::OnRefreshChatComponentHandler>()
      .Method<&T::OnRemoveChatComponentHandler>()
      .Method<&T::RestNormalizedPosTop>()
      .Method<&T::RestNormalizedPosBottom>();
}
