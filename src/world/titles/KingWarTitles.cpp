/*
 * Fills the lines over a war site with its state, time, alliance and king. _updateKingWarData
 * chooses by the stage, writes what it knows and asks for an alliance; m_eQuestion holds what the
 * answer is for, and _showKingWarLeague goes on from there. An occupation that has run its time
 * leads to a second question, about the alliance that holds the site. The 3D title has its own
 * _showLines and _showTime, which also hide lines and count the time down.
 */
#include "world/titles/KingWarTitles.h"

#include "app/time/UT_TimeManager.h"
#include "config/LC_DBHelper.h"
#include "engine/core/Class.h"
#include "protocol/Alliance.h"
#include "protocol/Times.h"
#include "protocol/War.h"
#include "protocol/World.h"
#include "stores/LC_UserInfoManager.h"
#include "ui/helpers/UI_Helper.h"
#include "ui/widgets/WorldTitles.h"

using namespace title;

// Ids of texts.
namespace text {
constexpr int32_t notOpen = 20001143, protectedStage = 20001144, beingOccupied = 20001145,
                  contested = 20001152;
constexpr int32_t opensIn = 20001148, protectedFor = 20001149, occupiedIn = 20001151;
constexpr int32_t noKing = 20001333;
}  // namespace text

static uint64_t SecondsUntil(uint64_t serverTime) {
  return Protocol::SecondsUntil(serverTime, UT_TimeManager::Instance()->GetServerTime());
}

// ---------------------------------------------------------------- the lines

void KingWarLines::_clearKingWarLines() {
  for (const TitlePart& line : {KingWarState, KingWarTime, KingWarLeague, KingWarKingName}) {
    SetText(line, "");
    Show(line, false);
  }
  m_isRequestInfo = false;
}

void KingWarLines::_updateKingWarData() {
  using enum Protocol::MiracleWarStage;
  const auto* row = title_.m_kWorldEntryConfig;
  if (!row || Protocol::WorldEntryType(row->EntryType) != Protocol::WorldEntryType::WET_BIG_MIRACLE) return;
  const Protocol::ST_WorldDataSimpleInfo_PB& site = *title_.theSimpData;
  const auto stage = static_cast<Protocol::MiracleWarStage>(site.miracleStage);
  if (stage < MWS_UnOpenStage || stage > MWS_FightStage) return;

  const bool isProtected = stage == MWS_ProtectStage;
  if (!isProtected) m_isRequestInfo = false;
  // Nothing is written yet: whether the site is being occupied or already protected depends on the
  // time, which _showOccupier looks at when the answer comes.
  if (stage == MWS_FightStage && site.occupyInfo) return _ask(Question::Occupier, site.occupyInfo->lid);

  SetText(KingWarState, LC_DBHelper::GetString(stage == MWS_FightStage ? text::contested
                                               : isProtected           ? text::protectedStage
                                                                       : text::notOpen));
  if (stage == MWS_UnOpenStage || stage == MWS_FightStage) return _showLines(State);

  _showLines(State | Time | League | (isProtected ? King : 0));
  if (site.leagueId == 0) return;
  _showTime(isProtected ? text::protectedFor : text::opensIn, SecondsUntil(site.stageEndTime));
  _ask(isProtected ? Question::HolderAndKing : Question::Holder, site.leagueId);
}

void KingWarLines::_ask(Question question, uint64_t ulLeagueID) {
  // Stored before the call, so that an answer which comes at once finds its question. A new
  // question replaces the last one.
  m_eQuestion = question;
  title_._askLeague(ulLeagueID);
}

void KingWarLines::_showKingWarLeague(const Protocol::ST_League_Simple_Info& kLeague) {
  if (m_eQuestion == Question::Occupier) return _showOccupier(kLeague);
  SetText(KingWarLeague, Tagged(kLeague.shortName, kLeague.name));
  if (m_eQuestion == Question::HolderAndKing) return _requestKing();
  SetText(KingWarKingName, kLeague.ownerName);
  if (m_eQuestion == Question::HolderAfterOccupation)
    _showLines(State | Time | League | (_namesKingAfterOccupation() ? King : 0));
}

void KingWarLines::_showOccupier(const Protocol::ST_League_Simple_Info& kLeague) {
  const Protocol::ST_WorldDataSimpleInfo_PB& site = *title_.theSimpData;
  const uint64_t end = Protocol::Later(site.occupyInfo->startTime, site.occupyInfo->needOccupyTime);
  // The stage still says fight here. With 60 seconds left the site shows as being occupied; at 0
  // it shows as protected until stageEndTime, and the holder's alliance is asked for next.
  if (const uint64_t left = SecondsUntil(end)) {
    _showTime(text::occupiedIn, left);
    SetText(KingWarState, LC_DBHelper::GetString(text::beingOccupied));
    SetText(KingWarLeague, Tagged(kLeague.shortName, kLeague.name));
    return _showLines(State | Time | League);
  }
  _showTime(text::protectedFor, SecondsUntil(site.stageEndTime));
  SetText(KingWarState, LC_DBHelper::GetString(text::protectedStage));
  _showLines(State);
  _ask(Question::HolderAfterOccupation, site.leagueId);
}

void KingWarLines::_requestKing() {
  const uint64_t king = title_.theSimpData->uid;
  if (king == 0) return SetText(KingWarKingName, LC_DBHelper::GetString(text::noKing));
  // The flag allows one request until _clearKingWarLines or a stage other than protection resets
  // it.
  if (std::exchange(m_isRequestInfo, true)) return;
  const auto show = [this, king](LC_UserInfoManager::Info info) {
    // The answer may come late, when the title is closed or shows a site with another king, so the
    // uid is compared with the one asked for.
    if (info && !title_.m_bIsPageClosed && title_.theSimpData->uid == king)
      SetText(KingWarKingName, info->charName);
  };
  LC_UserInfoManager::Instance()->RequestUserInfo(king, false, {&title_, show}, {});
}

void KingWarLines::_showTime(int32_t iTextID, uint64_t ulSeconds) {
  SetText(KingWarTime,
          LC_DBHelper::GetString(iTextID, {UI_Helper::GetTimeString(static_cast<float>(ulSeconds))}));
}

void KingWarLines::_showLines(int lines) {
  if (lines & State) Show(KingWarState, true);
  if (lines & Time) Show(KingWarTime, true);
  if (lines & League) Show(KingWarLeague, true);
  if (lines & King) Show(KingWarKingName, true);
}

// ---------------------------------------------------------------- the titles

void UI_WorldEntryKingWarTitle::SetData(SimpleInfo kData) {
  _takeData(std::move(kData));
  SetText(WorldEntryName, _siteName());
  SetTextColor(WorldEntryName, _getTextColor());
  _updateKingWarData();
}

void UI_WorldEntryKingWarTitle_3D::OnDealloc() {
  UI_WorldEntryKingWarTitle::OnDealloc();
  // Without this the timer would go on for a title that is back in the pool.
  CancelCalls();
}

void UI_WorldEntryKingWarTitle_3D::_showLines(int lines) {
  Show(KingWarState, lines & State);
  Show(KingWarTime, lines & Time);
  Show(KingWarLeague, lines & League);
  Show(KingWarKingName, lines & King);
  MarkDirty(InfoLayout, 1);
}

void UI_WorldEntryKingWarTitle_3D::_showTime(int32_t iTextID, uint64_t ulSeconds) {
  m_iTimeDescID = iTextID;
  m_ulCountDown = ulSeconds;
  m_ulEndTime = Protocol::Later(UT_TimeManager::Instance()->GetServerTime(), ulSeconds);
  // A running timer is ended first, so that two never count together. A time of 60 seconds is
  // first written as 59, since UpdateTime takes one off before it writes.
  CancelCalls();
  UpdateTime();
  CallLater("UpdateTime", 1, 1);
}

void UI_WorldEntryKingWarTitle_3D::UpdateTime() {
  // The test keeps the unsigned count from wrapping below 0. The lesser of the count and the real
  // time left then wins: a count of 500 with 120 seconds left becomes 120.
  if (m_ulCountDown > 0) --m_ulCountDown;
  m_ulCountDown = std::min(m_ulCountDown, SecondsUntil(m_ulEndTime));  // after the device has slept
  // The base version only writes the text. This class's own _showTime would cancel the timer and
  // call UpdateTime again without end.
  KingWarLines::_showTime(m_iTimeDescID, m_ulCountDown);
  MarkDirty(InfoLayout, 1);  // for the lines that have got their texts meanwhile
}

void Describe(engine::Class<UI_WorldEntryKingWarTitle>& type) {
  using T = UI_WorldEntryKingWarTitle;
  DescribeKingWarLines(type);
  type.Base<UI_WorldEntryTitleBase>().Field<&T::WorldEntryName>().Field<&T::KingWarTitleIcon>();
}

void Describe(engine::Class<UI_WorldEntryKingWarTitle_3D>& type) {
  using T = UI_WorldEntryKingWarTitle_3D;
  // CallLater is given UpdateTime by its name as text, so the method is described here along with
  // the field.
  type.Base<UI_WorldEntryKingWarTitle>().Field<&T::InfoLayout>().Method<&T::UpdateTime>();
}
