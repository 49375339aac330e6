#include "world/alliance/UI_LeagueBoxTitle.h"

#include "app/GameMain.h"
#include "app/time/UT_TimeManager.h"
#include "engine/codecs/Text.h"
#include "engine/core/Class.h"
#include "engine/ui/Images.h"
#include "engine/ui/events/TapMeaning.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/Button.h"
#include "protocol/Alliance.h"
#include "protocol/Times.h"
#include "ui/core/UI_Manager.h"
#include "ui/core/UI_SpriteManager.h"
#include "ui/helpers/UI_Helper.h"
#include "ui/widgets/UI_Utility_FollowTransform.h"
#include "world/alliance/LC_LeagueBoxManager.h"

using enum LeagueBoxState;

static LeagueBoxState StateOf(const LC_LeagueBoxManager::Box& box) {
  if (!box || !GameMain::Instance()->IsMyID(box->uid)) return End;
  if (box->endTime == 0) return Unstart;
  if (!box->isHelped) return WaitingHelp;
  return UT_TimeManager::Instance()->GetServerTime() < box->endTime ? Excuting : CanReward;
}

void UI_LeagueBoxTitle::OnCreated() {
  BtnActive->Clicked.Add(engine::Bind<&UI_LeagueBoxTitle::_onOpen>(this));
  BtnSeekHelp->Clicked.Add(engine::Bind<&UI_LeagueBoxTitle::_onSeekHelp>(this));
  BtnGetReward->Clicked.Add(engine::Bind<&UI_LeagueBoxTitle::_onClaim>(this));
  BtnDetail->Clicked.Add(engine::Bind<&UI_LeagueBoxTitle::_onDetail>(this));
}

void UI_LeagueBoxTitle::SetBoxId(uint64_t boxId) {
  _boxId = boxId;
  BoxObject->SetBoxState(StateOf(LC_LeagueBoxManager::Instance()->GetLeagueBox(boxId)));
}

void UI_LeagueBoxTitle::SetState(LeagueBoxState state) {
  const LC_LeagueBoxManager& boxes = *LC_LeagueBoxManager::Instance();
  const int64_t cost = boxes.GetOpenBoxCost(_boxId);
  const bool isSelected = BoxObject->IsSelected(), hasAsked = boxes.IsBoxSeekedHelp(_boxId);
  const bool isRunning = state == WaitingHelp || state == Excuting;
  _curState = state;
  engine::TapMeaning::Set(*BtnActive->Owner(), engine::Concat("open for ", cost));
  m_kLastRefreshTime = engine::Clock::Now() - 1;  // the time is written in the next step

  ResourceNum->SetColor(UI_Helper::StringToColor("#8FCF3D"));
  ResourceNum->SetContent(engine::ToText(cost));
  ResourceAffordNode->SetActive(state == Unstart && isSelected && cost != 0);
  BtnActive->Owner()->SetActive(state == Unstart && isSelected);
  BtnSeekHelp->Owner()->SetActive(state == WaitingHelp && !hasAsked);
  BtnGetReward->Owner()->SetActive(state == CanReward);
  TimeTextNode->SetActive(isRunning);
  m_kDetailUI->SetActive(isRunning && isSelected && hasAsked);
  EventTypeIcon->SetSprite(
      UI_SpriteManager::Instance()->LoadAtlasSprite("UI3_1Atlas", "icon_base_actionlist_StatusMake"));
}

void UI_LeagueBoxTitle::OnStep() {
  if (m_kAsked.HasFailed()) {
    m_kAsked.End();
    SetBoxId(_boxId);
  }
  if (_curState != WaitingHelp && _curState != Excuting) return;
  if (engine::Clock::Now() - m_kLastRefreshTime < 1) return;
  m_kLastRefreshTime = engine::Clock::Now();
  RefreshTime();
}

void UI_LeagueBoxTitle::RefreshTime() {
  const LC_LeagueBoxManager& boxes = *LC_LeagueBoxManager::Instance();
  const uint64_t end = boxes.GetBoxEndTime(_boxId), now = UT_TimeManager::Instance()->GetServerTime();
  if (end == 0) return;
  SetTime(Protocol::SecondsUntil(end, now));
  if (now >= end) BoxObject->SetBoxState(boxes.IsBoxHelped(_boxId) ? CanReward : LeagueBoxState::End);
}

void UI_LeagueBoxTitle::SetTime(uint64_t seconds) const {
  const std::string text = UI_Helper::GetTimeString(static_cast<float>(seconds));
  TimeText->SetContent(text);
  TimeCountDown->SetContent(text);
}

void UI_LeagueBoxTitle::_onOpen() {
  m_kAsked.Begin();
  LC_LeagueBoxManager::Instance()->ActiveLeagueBox(_boxId);
  BtnActive->Owner()->SetActive(false);
  ResourceAffordNode->SetActive(false);
}

void UI_LeagueBoxTitle::_onSeekHelp() {
  m_kAsked.Begin();
  LC_LeagueBoxManager::Instance()->SeekHelp(_boxId);
  BtnSeekHelp->Owner()->SetActive(false);
  m_kDetailUI->SetActive(true);
}

void UI_LeagueBoxTitle::_onClaim() {
  m_kAsked.Begin();
  LC_LeagueBoxManager::Instance()->GetBoxReward(_boxId);
  BtnGetReward->Owner()->SetActive(false);
}

void UI_LeagueBoxTitle::_onDetail() {
  m_kDetailUI->SetActive(false);
  UI_Manager::Instance()->LoadUISystemLua("UI_SYSTEM_LEAGUE_TREASURE_BOX", engine::LuaTable());
}

void Describe(engine::Class<UI_LeagueBoxTitle>& type) {
  using T = UI_LeagueBoxTitle;
  type.Base<engine::Behaviour>()
      .Field<&T::m_kMainNode>()
      .Field<&T::TopUIFollower>()
      .Field<&T::BottomUIFollower>()
      .Field<&T::BtnActive>()
      .Field<&T::BtnSeekHelp>()
      .Field<&T::BtnDetail>()
      .Field<&T::BtnGetReward>()
      .Field<&T::m_kDetailUI>()
      .Field<&T::TimeTextNode>()
      .Field<&T::ResourceAffordNode>()
      .Field<&T::TimeText>()
      .Field<&T::TimeCountDown>()
      .Field<&T::ResourceNum>()
      .Field<&T::EventTypeIcon>();
}
