#include "world/titles/UI_WorldEntryTitleBase.h"

#include "app/GameMain.h"
#include "config/LC_DBHelper.h"
#include "engine/core/Class.h"
#include "engine/ui/Images.h"
#include "engine/ui/text/Text.h"
#include "protocol/World.h"
#include "stores/player/AS_UserInfo.h"
#include "stores/social/AS_League.h"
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

void UI_WorldEntryTitleBase::_onUserDataChange() {
  if (theSimpData) SetData(theSimpData);
}

engine::Color UI_WorldEntryTitleBase::_getTextColor() const {
  const bool isOurs = theSimpData && (theSimpData->uid == Store<AS_UserInfo>()->UserID() ||
                                      Store<AS_League>()->IsInSameLeague(theSimpData->leagueId));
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
