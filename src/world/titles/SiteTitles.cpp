/*
 * Shows who holds a city or has troops stationed at it. OccupationView asks two questions, one for
 * the alliance and one for the city's state, and fills its parts as the answers arrive, while the
 * flag is loaded at once. The station title chooses between the player's own plate and the one for
 * others. Answers about an alliance reach both titles through _onLeagueInfo.
 */
#include "world/titles/SiteTitles.h"

#include "app/lua/LC_LuaManager.h"
#include "config/LC_DBHelper.h"
#include "config/LC_DBManager.h"
#include "engine/codecs/Text.h"
#include "engine/core/Class.h"
#include "engine/ui/widgets/Slider.h"
#include "net/NW_Request.h"
#include "protocol/Alliance.h"
#include "protocol/WorldEntries.h"
#include "stores/social/AS_League.h"
#include "ui/core/UI_Manager.h"
#include "ui/lua/ScreenScript.h"
#include "util/LC_Helper.h"

using namespace title;

// ---------------------------------------------------------------- who holds a city

void OccupationView::_refreshOccupy() {
  using enum Protocol::WorldEntryType;
  if (!title_.m_kWorldEntryConfig || !title_.theSimpData) return;
  const auto type = static_cast<Protocol::WorldEntryType>(title_.m_kWorldEntryConfig->EntryType);
  // Relies on the order of the enum: the types of cities that can be held lie between these two.
  if (type < WET_CITY || type > WET_SMALL_MIRACLE) return;

  const uint64_t league = title_.theSimpData->leagueId;
  Show(m_kCityOccupiedNode, league != 0);
  if (league == 0) {
    // The member is emptied as the flag is unloaded, so that _loadFlag loads a new one when the
    // city is held again.
    if (leagueFlag) UI_Manager::Instance()->UnLoadUIComponent(std::exchange(leagueFlag, nullptr));
    return;
  }

  title_._askLeague(league);
  const int32_t city = EntryID(*title_.theSimpData);
  // The city's id is captured because the title may have moved on to another city by the time the
  // answer comes.
  const auto onAnswer = [this, city](NW_Task* task) {
    _onCityData(*task, city);
    return false;
  };
  // Must come before Ask, or it would end the new question as well.
  title_.EndTasks();  // the former question
  NW_Request::Ask(title_, "getcityworlddata", {NW_Param::UInt("cityId", city)}, {&title_, onAnswer});
  if (m_kLeagueFlagNode) _loadFlag(league);
}

void OccupationView::_showHolder(const Protocol::ST_League_Simple_Info& kLeague) const {
  SetText(m_kLeagueName, Tagged(kLeague.shortName, kLeague.name));
}

// The flag is loaded once and kept while the city is held; a change of holder only gives it a new
// look. After a failed load leagueFlag stays null, so the next call tries again.
void OccupationView::_loadFlag(uint64_t ulLeagueID) {
  if (!leagueFlag) {
    leagueFlag = UI_Manager::Instance()->LoadUIComponent("UI_COMPONENT_LEAGUE_FLAG");
    if (!leagueFlag) return;
    engine::Transform& flag = leagueFlag->GetTransform();
    flag.SetParent(&m_kLeagueFlagNode->GetTransform(), false);
    flag.SetLocalScale(engine::Vector3::One());
    flag.SetLocalPosition(engine::Vector3::One());
  }
  const engine::Value look = LC_LuaManager::Instance()->GetFunction("GetLuaLeagueFlagTable")(ulLeagueID);
  ScreenScript::Call(*leagueFlag, "OnCreate", leagueFlag, look);
}

void OccupationView::_onCityData(const NW_Task& task, int32_t iCityID) const {
  const NW_DataForm& answer = *task.m_kResponseData;
  // Drops an answer that comes after closing, belongs to another city or has a status other than
  // 1.
  if (title_.m_bIsPageClosed || EntryID(*title_.theSimpData) != iCityID || answer.GetInt32("status") != 1)
    return;
  const auto snapshot = answer.GetProtocolBuff<Protocol::ST_WorldDataEntry_PB>("datasnap");
  const auto city = snapshot && snapshot->detailEntry ? snapshot->detailEntry->detail_City : nullptr;
  const auto* row = LC_DBManager::Instance()->m_kCSVLeagueCityConfig->GetEntryPtr(iCityID);
  // Durabl has to be above zero, as it is the divisor below.
  if (!city || !city->defense || !row || row->Durabl <= 0) return;

  // With 3000 of 4000 left this is 0.75, and the text reads "3000/4000".
  const float standing = static_cast<float>(city->defense->durable) / static_cast<float>(row->Durabl);
  if (m_kDamageSlider) m_kDamageSlider->SetValue(standing);
  SetText(m_kDamageSliderValue, engine::Concat(city->defense->durable, "/", row->Durabl));

  constexpr int32_t breachThreshold = 67;  // a row of GameConfig, in ten-thousandths
  // A configured value of 2500 would mean a breach at a quarter of the defence or less. When the
  // city is both breached and occupied, the text for the breach wins.
  const bool isBreached =
      standing <= static_cast<float>(LC_Helper::GetGameConfigIntValue(breachThreshold)) / 10000;
  const bool isOccupied = snapshot->simpleEntry && snapshot->simpleEntry->status == 4;
  if (!m_kOccupiedState) return;
  m_kOccupiedState->GetTransform().Parent()->Owner()->SetActive(isBreached || isOccupied);
  if (isBreached || isOccupied)
    SetText(m_kOccupiedState, LC_DBHelper::GetString(isBreached ? 20001089 : 20001088));
}

// ---------------------------------------------------------------- the titles

void UI_WorldEntryCapitalCityTitle_3D::SetData(SimpleInfo kData) {
  _takeData(std::move(kData));
  SetText(WorldEntryName, _siteName());
  SetTextColor(WorldEntryName, _getTextColor());
}

void UI_WorldEntryStationTitle_3D::SetData(SimpleInfo kData) {
  // Compared before kData is moved away. A new owner clears both plates, so that the former tag
  // doesn't stay while the alliance is being asked for.
  if (theSimpData && theSimpData->uid != kData->uid) Reuse();
  _takeData(std::move(kData));
  if (!m_kSimpleInfo) return;
  // For the player's own troops the store's alliance is used, not the one in the entry's data.
  const uint64_t league = _isMine() ? Store<AS_League>()->GetLeagueID() : theSimpData->leagueId;
  if (league == 0) _refreshView("");
  _askLeague(league);
}

void UI_WorldEntryStationTitle_3D::_onLeagueInfo(const Protocol::ST_League_Simple_Info& kLeague) {
  _refreshView(kLeague.shortName);
}

// An empty tag hides both plates. It is tested first, so _isMine isn't called then and Reuse can
// clear the view without data. Otherwise at most one plate is shown, and the player's own also
// needs a current alliance.
void UI_WorldEntryStationTitle_3D::_refreshView(const std::string& kTag) {
  Show(m_kMyNode, !kTag.empty() && _isMine() && Store<AS_League>()->GetLeagueID() != 0);
  Show(m_kOtherNode, !kTag.empty() && !_isMine());
  if (kTag.empty()) return;
  const TitlePart& text = _isMine() ? m_kMyLeagueShortName : m_kOtherLeagueShortName;
  SetTextColor(text, _getTextColor());
  // An empty name leaves only the brackets: "ABC" becomes "[ABC]".
  SetText(text, Tagged(kTag, ""));
}

void Describe(engine::Class<UI_WorldEntryCapitalCityTitle_3D>& type) {
  DescribeOccupationView(type);
  type.Base<UI_WorldEntryTitleBase>().Field<&UI_WorldEntryCapitalCityTitle_3D::WorldEntryName>();
}

void Describe(engine::Class<UI_WorldEntryCapitalCityTitle>& type) {
  type.Base<UI_WorldEntryCapitalCityTitle_3D>();
}

void Describe(engine::Class<UI_WorldEntryStationTitle_3D>& type) {
  using T = UI_WorldEntryStationTitle_3D;
  type.Base<UI_WorldEntryTitleBase>()
      .Field<&T::m_kMyNode>()
      .Field<&T::m_kMyLeagueShortName>()
      .Field<&T::m_kOtherNode>()
      .Field<&T::m_kOtherLeagueShortName>();
}

void Describe(engine::Class<UI_WorldEntryStationTitle>& type) {
  type.Base<UI_WorldEntryStationTitle_3D>();
}
