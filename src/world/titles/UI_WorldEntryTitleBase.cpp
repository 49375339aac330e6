#include "world/titles/UI_WorldEntryTitleBase.h"

#include "app/GameMain.h"
#include "config/LC_DBHelper.h"
#include "engine/codecs/Text.h"
#include "engine/core/Class.h"
#include "engine/ui/Images.h"
#include "engine/ui/text/Text.h"
#include "protocol/Alliance.h"
#include "protocol/WorldEntries.h"
#include "stores/LC_UserInfoManager.h"
#include "stores/player/AS_UserInfo.h"
#include "stores/social/AS_League.h"
#include "stores/world/AS_MiracleWar.h"
#include "ui/core/UI_SpriteManager.h"
#include "ui/widgets/UI_Utility_FollowTransform.h"
#include "world/data/LC_WorldManager.h"

std::string UI_WorldEntryTitleBase::TemplateFor(const Protocol::ST_WorldDataSimpleInfo_PB& kData,
                                                int32_t iEntryType) {
  using enum Protocol::WorldEntryType;
  const auto type = static_cast<Protocol::WorldEntryType>(iEntryType);
  if ((type >= WET_MINE_START && type <= WET_MINE_GEM) || type == WET_MINE_END)
    return "UI_WorldEntryMineTitle_3D";
  switch (type) {
    case WET_MAINCITY:
      return GameMain::Instance()->IsMyID(kData.uid) ? "UI_WorldEntryCityTitle_3D"
                                                     : "UI_WorldEntryOtherPlayerCityTitle_3D";
    case WET_WILDMONSTER:
      return "UI_WorldEntrySingleMonsterTitle_lite_3D";
    case WET_BESTATIONED:
      if (LC_WorldManager::Instance()->IsCityWarArea(kData.tileId)) return "UI_WorldEntryStationTitle_3D";
      [[fallthrough]];
    case WET_MUTIWILDMONSTER:
    case WET_SUPPLEBOX:
      return "UI_WorldEntryLevelTitle_lite_3D";
    case WET_FORT:
    case WET_CITY:
    case WET_CAPITAL_CITY:
    case WET_SMALL_MIRACLE:
    case WET_UNDERGROUNDPALACE:
      return "UI_WorldEntryCapitalCityTitle_3D";
    case WET_BIG_MIRACLE:
      return "UI_WorldEntryKingWarTitle_3D";
    default:
      return "";
  }
}

void UI_WorldEntryTitleBase::Init() {
  const auto refresh = engine::Bind<&UI_WorldEntryTitleBase::_onUserDataChange>(this);
  Store<AS_UserInfo>()->OnDataChange.Add(refresh);
  Store<AS_MiracleWar>()->OnDataChange.Add(refresh);
  Store<AS_League>()->AddNotify(refresh);
}

void UI_WorldEntryTitleBase::OnDealloc() {
  m_bIsPageClosed = true;
  theSimpData = nullptr;
  if (!Store<AS_League>()) return;  // the game has ended
  const auto refresh = engine::Bind<&UI_WorldEntryTitleBase::_onUserDataChange>(this);
  Store<AS_UserInfo>()->OnDataChange.Remove(refresh);
  Store<AS_MiracleWar>()->OnDataChange.Remove(refresh);
  Store<AS_League>()->RemoveNotify(refresh);
}

bool UI_WorldEntryTitleBase::_takeData(SimpleInfo kData) {
  theSimpData = std::move(kData);
  m_bIsPageClosed = false;
  m_ulAskedLeagueID = 0;
  if (!LC_UserInfoManager::Instance()->GetSimpleUserInfo(theSimpData->uid, m_kSimpleInfo))
    m_kSimpleInfo = nullptr;
  m_kWorldEntryConfig = LC_DBHelper::Instance()->GetWorldEntryLevelUpEntryBySimpleData(*theSimpData);
  if (!m_kWorldEntryConfig)
    engine::Log::Error(engine::Concat("Can't find world entry config,id=", EntryID(*theSimpData),
                                      "|level=", EntryLevel(*theSimpData)));
  return m_kWorldEntryConfig;
}

std::string UI_WorldEntryTitleBase::_siteName() const {
  return m_kWorldEntryConfig && m_kWorldEntryConfig->Name >= 1
             ? LC_DBHelper::GetString(m_kWorldEntryConfig->Name)
             : "";
}

bool UI_WorldEntryTitleBase::_isMine() const {
  return theSimpData->uid == Store<AS_UserInfo>()->UserID();
}

void UI_WorldEntryTitleBase::_askLeague(uint64_t ulLeagueID) {
  m_ulAskedLeagueID = ulLeagueID;
  if (ulLeagueID != 0)
    LC_LeagueInfoManager::Instance()->GetLeagueSimpleInfoDataEntry(
        ulLeagueID, false, engine::Bind<&UI_WorldEntryTitleBase::_receiveLeague>(this));
}

void UI_WorldEntryTitleBase::_receiveLeague(LC_LeagueInfoManager::Entry kEntry) {
  if (!m_bIsPageClosed && kEntry->PB && kEntry->PB->leagueID == m_ulAskedLeagueID) _onLeagueInfo(*kEntry->PB);
}

void UI_WorldEntryTitleBase::_onUserDataChange() {
  if (theSimpData) SetData(theSimpData);
}

engine::Color UI_WorldEntryTitleBase::_getTextColor() const {
  const bool isOurs = theSimpData && (_isMine() || Store<AS_League>()->IsInSameLeague(theSimpData->leagueId));
  return isOurs ? kTextColor1 : kTextColor2;
}

engine::Ref<engine::Sprite> UI_WorldEntryTitleBase::_refreshLevelNameBG(bool bShowName) const {
  const auto* row =
      theSimpData ? LC_DBHelper::Instance()->GetWorldEntryLevelUpEntryBySimpleData(*theSimpData) : nullptr;
  if (!row) return {};
  return UI_SpriteManager::Instance()->LoadAtlasSprite(
      std::string(bShowName ? row->NameBGArt : row->LevelBGArt),
      std::string(bShowName ? row->NameBG : row->LevelBG));
}

void UI_WorldEntryTitleBase::_refreshWidth(const engine::Text* kText, engine::Image* kImage, float fPadding) {
  engine::RectTransform& plate = *kImage->Owner()->GetRect();
  plate.SetSizeDelta({kText->PreferredWidth() + fPadding, plate.SizeDelta().y});
}

void Describe(engine::Class<UI_WorldEntryTitleBase>& type) {
  using T = UI_WorldEntryTitleBase;
  type.Base<engine::Behaviour>()
      .Field<&T::TopFollow>()
      .Field<&T::BottomFollow>()
      .Field<&T::TopTransform>()
      .Field<&T::BottomTransform>()
      .Field<&T::FunctionNode>()
      .Field<&T::FuncNode>();
}
