/*
 * Fills one canvas template that serves cities, mines, miracles and other entries. SetData writes
 * the shared names and levels, shows the nodes that fit the type, then goes on to _refreshCity or
 * _refreshSite. What depends on an alliance comes later through _onLeagueInfo, which sends the
 * answer to the part that needs it. OnStep rolls a long signature and keeps the lines of the war
 * up to date.
 */
#include "world/titles/UI_WorldEntryTitle.h"

#include "engine/codecs/Text.h"
#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/ui/Images.h"
#include "engine/ui/layout/LayoutGroups.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/Slider.h"
#include "protocol/Alliance.h"
#include "protocol/Groups.h"
#include "protocol/WorldEntries.h"
#include "ui/helpers/UI_Helper.h"

using enum Protocol::WorldEntryType;
using namespace title;

// Needs m_kWorldEntryConfig, so it may be called only once data has been taken.
Protocol::WorldEntryType UI_WorldEntryTitle::_type() const {
  return static_cast<Protocol::WorldEntryType>(m_kWorldEntryConfig->EntryType);
}

void UI_WorldEntryTitle::OnDealloc() {
  UI_WorldEntryTitleBase::OnDealloc();
  HideKingWarIcon();
}

void UI_WorldEntryTitle::SetData(SimpleInfo kData) {
  const TitlePart names[] = {WorldEntryName1, WorldEntryName2, WorldEntryName3, WorldEntryNameMySkin,
                             WorldEntryNameOtherSkin};
  const TitlePart levels[] = {WorldEntryLevel1, WorldEntryLevel2, WorldEntryLevel3, WorldEntryLevelMySkin,
                              WorldEntryLevelOtherSkin};
  const auto isMissing = [](const TitlePart& part) { return !part; };
  HideKingWarIcon();
  // A template that lacks any of these ten parts isn't filled at all, and the data isn't taken.
  if (std::ranges::any_of(names, isMissing) || std::ranges::any_of(levels, isMissing)) return;
  if (!_takeData(std::move(kData))) {
    for (const TitlePart& name : names) SetText(name, "");
    return;
  }

  // All five variants get the level; _setUIPartVisible and _refreshSkin decide which nodes are
  // seen.
  for (const TitlePart& level : levels) SetText(level, engine::ToText(EntryLevel(*theSimpData)));
  if (const auto plate = _refreshLevelNameBG(false))
    for (const TitlePart& part : {WorldEntryLevelBG1, WorldEntryLevelBG3}) SetSprite(part, plate);
  for (const TitlePart& name : names) SetTextColor(name, _getTextColor());
  _refreshSkin();
  // The lines are cleared first because _updateKingWarData may have none to show for the new
  // entry.
  _clearKingWarLines();
  _updateKingWarData();
  _setUIPartVisible();
  _takeOwner();
  _type() == WET_MAINCITY ? _refreshCity() : _refreshSite();
  _placeAroundSignature();
}

void UI_WorldEntryTitle::_setUIPartVisible() const {
  // Relies on the order of the enum. The big miracle is the upper end, so it shows both NameNode
  // and its own BigMiracle node.
  const bool isSite = _type() >= WET_CITY && _type() <= WET_BIG_MIRACLE;
  Show(NameNode, isSite);
  Show(NameLevelNode, _type() == WET_MAINCITY);
  Show(LevelNode, !isSite && _type() != WET_MAINCITY && _type() != WET_UNDERGROUNDPALACE);
  Show(BigMiracle, _type() == WET_BIG_MIRACLE);
  if (_type() == WET_BIG_MIRACLE && BigMiracleGrid)
    UI_Helper::ResetGridSize(BigMiracleGrid->Get<engine::GridGroup>(), false);
}

// Shows exactly one of four nodes, by whose entry it is and whether a skin was found. Another
// player's city with a skin shows only OtherCitySkinNode.
void UI_WorldEntryTitle::_refreshSkin() const {
  const std::optional<Skin> skin = _findSkin();
  const bool isMine = _isMine();
  if (skin) SetSprite(isMine ? m_kMyCitySkinIcon : m_kOtherCitySkinIcon, skin->atlas, skin->name);
  Show(MyCityNode, isMine && !skin);
  Show(MyCitySkinNode, isMine && skin);
  Show(OtherCityNode, !isMine && !skin);
  Show(OtherCitySkinNode, !isMine && skin);
}

void UI_WorldEntryTitle::_refreshCity() {
  // Writes the owner's line with what is known now. For another player's city _onLeagueInfo writes
  // it again once the alliance's tag has come.
  _refreshView();
  Show(IconBG, false);
  if (_isMine()) return;
  SetSprite(WorldEntryNameBG3, _refreshLevelNameBG(true));
  _askLeague(theSimpData->leagueId);
}

// WorldEntryName1 is left out, as it belongs to sites and is written by _refreshSite.
void UI_WorldEntryTitle::_refreshView() const {
  for (const TitlePart& name :
       {WorldEntryName2, WorldEntryName3, WorldEntryNameMySkin, WorldEntryNameOtherSkin})
    SetText(name, _ownerLine());
}

void UI_WorldEntryTitle::_refreshSite() {
  // The name has to be in place before _refreshWidth gets the text to fit its background.
  SetText(WorldEntryName1, _siteName());
  if (WorldEntryNameBG1)
    _refreshWidth(&*WorldEntryName1->Get<engine::Text>(), &*WorldEntryNameBG1->Get<engine::Image>(),
                  BasicNameWidth1);
  SetSprite(WorldEntryNameBG1, _refreshLevelNameBG(true));
  if (Protocol::IsMine(m_kWorldEntryConfig->EntryType)) {
    _refreshMineIcon(*theSimpData, *m_kWorldEntryConfig, "UI3Atlas", true);
  } else {
    // Hidden explicitly, as the same title may have stood over a mine before.
    Show(IconBG, false);
    Show(StarsGrid, false);
  }
  // Called for every site, as it returns by itself for types that can't be held.
  _refreshOccupy();
  Show(SignatureNode, false);
}

void UI_WorldEntryTitle::_onLeagueInfo(const Protocol::ST_League_Simple_Info& kLeague) {
  // The order matters: the big miracle isn't a main city either, so the next test would take it
  // for an ordinary held site.
  if (_type() == WET_BIG_MIRACLE) return _showKingWarLeague(kLeague);
  if (_type() != WET_MAINCITY) return _showHolder(kLeague);
  LeagueShortName = kLeague.shortName;
  _refreshView();
}

void UI_WorldEntryTitle::OnStep() {
  if (!theSimpData) return;
  _rollSignature();
  // Neither this call nor the one in SetData looks at the type, so _updateKingWarData has to cope
  // with entries that have no war.
  _updateKingWarData();
}

void UI_WorldEntryTitle::_rollSignature() const {
  if (Signature.empty() || !SigntureText || !SigntureTextNode) return;
  const float width = SigntureText->GetRect()->Size().x, room = SigntureTextNode->GetRect()->Size().x;
  // A signature that fits stays where it is.
  if (width <= room) return;
  // Moves left at RollSpeed units per second, whatever the frame rate, until the whole width has
  // passed, then starts again. With a width of 300 and a room of 120 it runs to -300 and jumps
  // back to -40.
  const float x = SigntureText->GetTransform().LocalPosition().x;
  Place(SigntureText, {x > -width ? x - RollSpeed * engine::Clock::Delta() : -room / 3, 0, 0});
}

// The parts inherited from the four helper classes are registered by their own functions, so a
// part added to one of those belongs there and only this class's own fields are listed here.
void Describe(engine::Class<UI_WorldEntryTitle>& type) {
  using T = UI_WorldEntryTitle;
  DescribeCityOwnerParts(type);
  DescribeKingWarLines(type);
  DescribeMineMarks(type);
  DescribeOccupationView(type);
  type.Base<UI_WorldEntryTitleBase>()
      .Field<&T::NameNode>()
      .Field<&T::LevelNode>()
      .Field<&T::NameLevelNode>()
      .Field<&T::BigMiracle>()
      .Field<&T::BigMiracleGrid>()
      .Field<&T::MyCityNode>()
      .Field<&T::MyCitySkinNode>()
      .Field<&T::OtherCityNode>()
      .Field<&T::OtherCitySkinNode>()
      .Field<&T::m_kMyCitySkinIcon>()
      .Field<&T::m_kOtherCitySkinIcon>()
      .Field<&T::WorldEntryName1>()
      .Field<&T::WorldEntryName2>()
      .Field<&T::WorldEntryName3>()
      .Field<&T::WorldEntryNameMySkin>()
      .Field<&T::WorldEntryNameOtherSkin>()
      .Field<&T::WorldEntryLevel1>()
      .Field<&T::WorldEntryLevel2>()
      .Field<&T::WorldEntryLevel3>()
      .Field<&T::WorldEntryLevelMySkin>()
      .Field<&T::WorldEntryLevelOtherSkin>()
      .Field<&T::WorldEntryNameBG1>()
      .Field<&T::WorldEntryNameBG3>()
      .Field<&T::WorldEntryLevelBG1>()
      .Field<&T::WorldEntryLevelBG3>()
      .Field<&T::SigntureTextNode>()
      .Field<&T::RollSpeed>()
      .Field<&T::BasicNameWidth1>();
}
