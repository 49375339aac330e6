#include "chat/window/UI_Page_Chat_World_Reply.h"

#include <algorithm>
#include <cmath>

#include "chat/window/UI_System_ChatTools.h"
#include "config/LC_DBHelper.h"
#include "engine/codecs/Unicode.h"
#include "engine/core/Class.h"
#include "render/audio/AD_AudioManager.h"
#include "stores/LC_UserInfoManager.h"
#include "ui/core/UI_Manager.h"
#include "ui/core/UI_TipManager.h"

using engine::Bind;
using engine::SceneObject;
using enum Protocol::ChatChannelType;
using Chat = LC_ChatController;
using Page = UI_Page_Chat_World_Reply;
using Row = UI_Component_Chat_World_Reply;

static constexpr auto openTools = [](auto... press) { UI_System_ChatTools::Open(press...); };

void Page::Init() {
  UI_PageBase::Init();
  _dropTopicItem();
  m_kMainTitleComponent =
      UI_Manager::Instance()->LoadUIComponent<UI_Component_Chat_World>("UI_COMPONENT_CHAT_WORLD");
  if (!m_kMainTitleComponent) return;
  m_kMainTitleComponent->ReUse();
  m_kMainTitleComponent->GetTransform().SetParent(m_kMainTitleNode, false);
  m_kMainTitleComponent->GetTransform().SetLocalPosition({});
  m_kDefaultPos = m_kBottomInputNode->AnchoredPosition();
  m_kExpressionPanel->Init();
  engine::RowList& list = *m_kLoopScrollRect;
  list.SetTemplateName("UIComponent_Chat_World_Reply");
  list.Added.Add(Bind<&Page::OnAddChatComponentHandler>(this));
  list.Bound.Add(Bind<&Page::OnRefreshChatComponentHandler>(this));
  list.Removed.Add(Bind<&Page::OnRemoveChatComponentHandler>(this));
  list.DragEnded.Add(Bind<&Page::OnEndDragHandler>(this));

  using enum LC_SemaphoreManager::SemaphoreTag;
  m_kTimer.Init(Chat::REFRESH_CHAT_TIME_STEP);
  m_kReceiveReplayList = chat_ui::Watch(ST_CHAT_CHANNEL_ENTRY);
  m_kAddReplayCallback = chat_ui::Watch(ST_CHAT_CHANNEL_ENTRY, 1);
  m_kPariseSemaphore = chat_ui::Watch(ST_CHAT_CHANNEL_VERSION, 1);
}

void Page::_dropTopicItem() {
  if (!m_kMainTitleComponent) return;
  m_kMainTitleComponent->ReUse();
  UI_Manager::Instance()->UnLoadUIComponent(std::exchange(m_kMainTitleComponent, nullptr)->Owner());
}

void Page::UnInit() {
  UI_PageBase::UnInit();
  _dropTopicItem();
  m_kLoopScrollRect->Clear();
  m_kExpressionPanel->UnInit();
}

void Page::Show(const engine::Value::List& args) {
  constexpr int32_t textNoReplies = 11000404, textTitle = 20000948;
  UI_PageBase::Show(args);
  m_kInput->SetContent({});
  m_bShowsOwn = false;
  m_eSubChannel = Protocol::WorldChannelType{static_cast<int32_t>(args.at(0).Integer())};
  m_ulMainChatTitleID = args.at(1).Unsigned();
  m_iChatTitleDataIndex = static_cast<int32_t>(args.at(2).Integer());
  m_kNoReplyText->SetContent(LC_DBHelper::GetString(textNoReplies));
  chat_ui::ShowAutoTranslate(m_kTopTranslateIcon);
  m_kTopic = Chat::Instance()->FindChatTitle(CT_WORLD, m_eSubChannel, m_ulMainChatTitleID);
  m_kMainTitleComponent->ReUse();
  if (!m_kTopic) return;

  m_kMainTitleComponent->SetChatData(m_iChatTitleDataIndex, m_kTopic, false);
  if (engine::ScrollView* view = _topicView()) view->SetVerticalPosition(1);
  m_kMainTitleComponent->m_kClickCallback = {this, [this](auto...) { m_kInput->Focus(); }};
  m_kMainTitleComponent->m_kLongPressCallback = openTools;
  Chat::Instance()->Setpro_CurChatTitleID(m_ulMainChatTitleID);
  const auto onSender = [this](const LC_UserInfoManager::Info& sender) {
    if (sender) m_kTopTitle->SetContent(LC_DBHelper::GetString(textTitle));
  };
  LC_UserInfoManager::Instance()->RequestUserInfo(m_kTopic->m_ulSenderID, false, {this, onSender}, {});
  Chat::Instance()->RequestMoreReplies(m_ulMainChatTitleID);
  if (m_kTopic->m_uiReplyCount == 0 || _replyCount() > 0) _refreshReply();
}

void Page::Hide() {
  UI_PageBase::Hide();
  if (m_kExpressionPanel->pro_Visable()) _lowerInput();
  m_kExitExpreButton->SetActive(false);
  m_kExpressionPanel->Hide();
  m_kReplyTransform->Owner()->SetActive(false);
  UI_System_ChatTools::Close();
  m_kLoopScrollRect->Clear();
  m_kTopic = nullptr;
  Chat::Instance()->Setpro_CurChatTitleID(0);
  m_kHideCallback(m_iChatTitleDataIndex, m_ulMainChatTitleID);
}

// ---------------------------------------------------------------- replies

int32_t Page::_replyCount() const {
  return Chat::Instance()->GetChatReplayCount(m_ulMainChatTitleID);
}

void Page::OnStep() {
  if (!m_kTopic || UI_System_ChatTools::HoldMessage(*m_kLoopScrollRect) || !m_kTimer.IsExpire()) return;
  const bool isAdded = m_kAddReplayCallback.Check(true), isMerged = m_kReceiveReplayList.Check(true);
  if (isAdded || isMerged) _refreshReply();
  if (m_kPariseSemaphore.Check(true)) m_kMainTitleComponent->ReplaceChatTitleData();
  _placeReplies();  // a translation may be longer
  if (m_bShowsOwn) m_kLoopScrollRect->SetListPosition(1);
}

float Page::_room() const {
  return Owner()->GetRect()->Size().y - std::abs(m_kReplyTransform->AnchoredPosition().y) -
         m_kBottomInputNode->Size().y - (m_kBottomInputNode->AnchoredPosition().y - m_kDefaultPos.y);
}

engine::ScrollView* Page::_topicView() const {
  return m_kMainTitleNode->Owner()->GetAbove<engine::ScrollView>();
}

// A long topic leaves up to half of the room to its replies.
float Page::_topicHeight() const {
  const float height = m_kMainTitleComponent->m_kLayoutElement->PreferredHeight(), room = _room();
  return _topicView() ? std::min(height, std::max(room / 2, room - _repliesHeight())) : height;
}

float Page::_repliesHeight() const {
  constexpr float none = 150, margin = 15;
  const int32_t count = _replyCount();
  return count < 1 ? none
                   : float(count) * (Row::BACKGROUND_HEIGHT + m_kContentGridLayout->Spacing()) + margin;
}

void Page::_placeReplies() {
  const float topic = _topicHeight();
  m_kLoopScrollRect->GetRect().SetOffsetMax({-4, -topic});
  if (engine::ScrollView* view = _topicView()) view->GetRect().SetHeight(topic);
}

void Page::_refreshReply() {
  const int32_t count = _replyCount();
  m_kNoReplyText->Owner()->SetActive(count < 1);
  m_kMainTitleComponent->ReplaceChatTitleData();
  _setReplyHeight(_topicHeight() + _repliesHeight());
  m_kReplyTransform->Owner()->SetActive(true);
  _placeReplies();
  m_kLoopScrollRect->SetCount(count);
  m_kLoopScrollRect->Refresh();
}

void Page::_setReplyHeight(float fHeight) {
  m_kReplyTransform->SetHeight(std::min(_room(), fHeight));
}

void Page::OnBeginDrag() {
  m_bShowsOwn = false;
  UI_System_ChatTools::Close();
}

void Page::OnEndDragHandler(float /*fPosition*/) {
  Chat& chat = *Chat::Instance();
  if (m_kTopic && m_kLoopScrollRect->ShowsEnd() && chat.MayHaveMoreReplies(m_ulMainChatTitleID))
    chat.RequestMoreReplies(m_ulMainChatTitleID);
  UI_System_ChatTools::Close();
}

// ---------------------------------------------------------------- rows

void Page::OnAddChatComponentHandler(SceneObject* kRow) {
  const auto item = kRow->Get<Row>();
  if (!item) return;
  item->OnShow({});  // the list takes it straight from the pool
  m_kComponentList.push_back(item);
}

void Page::OnRemoveChatComponentHandler(SceneObject* kRow) {
  if (const auto item = kRow->Get<Row>()) {
    item->ReUse();
    std::erase(m_kComponentList, item);
  }
  UI_Manager::Instance()->UnLoadUIComponent(kRow);
}

void Page::OnRefreshChatComponentHandler(SceneObject* kRow, int32_t iDataIndex) {
  const auto item = kRow->Get<Row>();
  const Chat::Reply reply = Chat::Instance()->GetChatReplay(m_ulMainChatTitleID, iDataIndex);
  if (!item || !reply) return;
  const auto mention = [this](UI_Component_ChatBase*, const Chat::Title&, const Chat::Reply& clicked) {
    if (!chat_ui::IsPlayer(clicked->m_ulSenderID)) m_kInput->SetContent("@" + clicked->m_kPlayerName);
  };
  item->ReUse();
  item->SetChatData(iDataIndex, reply);
  item->SetLineEnable(iDataIndex < _replyCount() - 1);
  item->m_kClickCallback = {this, mention};
  item->m_kLongPressCallback = openTools;
  if (item->GetHeightOffset() > 0) _setReplyHeight(m_kReplyTransform->Size().y + item->GetHeightOffset());
}

// ---------------------------------------------------------------- buttons

void Page::OnButtonSendReply() {
  if (engine::IsBlank(m_kInput->Content()))
    return UI_TipManager::Instance()->RegisterTipTask(chat_ui::textNothingTyped);
  if (m_kSentText.MustWait()) return;
  const engine::Callback<void()> onAccepted{this, [this] { m_bShowsOwn = !m_kLoopScrollRect->IsDragged(); }};
  Chat::Instance()->SendChatReplyMessage(
      CT_WORLD, m_eSubChannel, Protocol::ChatContentType::CCT_CONTEXT, m_ulMainChatTitleID,
      m_kInput->Content(), m_kSentText.Send(m_kInput, {CT_WORLD, m_ulMainChatTitleID}, onAccepted));
}

void Page::OnButtonTranslate() {
  constexpr int32_t soundOfSwitch = 390;
  AD_AudioManager::Instance()->PlaySFX(soundOfSwitch);
  Chat::Instance()->Setpro_AutoTranslate(!Chat::Instance()->pro_AutoTranslate());
  chat_ui::ShowAutoTranslate(m_kTopTranslateIcon);
  m_kMainTitleComponent->OnButtonTranslate(true);
  for (const auto& item : m_kComponentList)
    if (!chat_ui::IsPlayer(item->GetSenderUID())) item->OnButtonTranslate(true);
}

void Page::OnButtonExpression() {
  const auto append = [this](const std::string& tag) { m_kInput->SetContent(m_kInput->Content() + tag); };
  m_kExpressionPanel->Show({});
  m_kExpressionPanel->SetExpression({this, append}, Bind<&Page::_lowerInput>(this));
  m_kBottomInputNode->SetAnchoredPosition(m_kDefaultPos +
                                          engine::Vector2{0, m_kExpressionPanel->pro_Height()});
  m_kExitExpreButton->SetActive(true);
  if (m_kTopic) _refreshReply();
}

void Page::_lowerInput() {
  m_kBottomInputNode->SetAnchoredPosition(m_kDefaultPos);
  m_kExitExpreButton->SetActive(false);
  if (m_kTopic) _refreshReply();
}

void Describe(engine::Class<UI_Page_Chat_World_Reply>& type) {
  type.Base<UI_PageBase>()
      .Field<&Page::m_kTopTitle>()
      .Field<&Page::m_kNoReplyText>()
      .Field<&Page::m_kTopTranslateIcon>()
      .Field<&Page::m_kMainTitleNode>()
      .Field<&Page::m_kReplyTransform>()
      .Field<&Page::m_kLoopScrollRect>()
      .Field<&Page::m_kContentGridLayout>()
      .Field<&Page::m_kBottomInputNode>()
      .Field<&Page::m_kInput>()
      .Field<&Page::m_kExpressionPanel>()
      .Field<&Page::m_kExitExpreButton>()
      .Method<&Page::OnButtonExit>()
      .Method<&Page::OnButtonTranslate>()
      .Method<&Page::OnButtonExpression>()
      .Method<&Page::OnButtonSendReply>()
      .Method<&Page::OnBeginDrag>();
}
