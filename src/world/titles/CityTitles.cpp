/*
 * Fills the title over a city with its level, owner, signature, icons and skin. SetData takes the
 * new data, lets _takeOwner renew what is remembered of the owner, writes the name line, and
 * passes one skin to _refreshSkin and _refreshSkinPos, which the canvas class overrides. The
 * alliance's tag comes later through _onLeagueInfo, which writes the name line again. A title is
 * reused for other cities, so CityOwnerParts compares ids to decide what it may keep.
 */
#include "world/titles/CityTitles.h"

#include "config/LC_DBHelper.h"
#include "config/cells/Building.h"
#include "engine/codecs/Text.h"
#include "engine/core/Class.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/scene/RectTransform.h"
#include "protocol/Alliance.h"
#include "protocol/Player.h"
#include "protocol/WorldEntries.h"
#include "stores/city/AS_MainCitySkin.h"
#include "stores/world/AS_MiracleWar.h"
#include "ui/core/LayoutHelpers.h"
#include "ui/widgets/WorldTitles.h"

using engine::Vector2;
using namespace title;

// ---------------------------------------------------------------- the owner

void CityOwnerParts::_forgetOwner() {
  m_ulOwnerID = 0;
  UserName.clear();
  Signature.clear();
  LeagueShortName.reset();
  m_iTitleID = 0;
  Show(KingWarTitleIcon, false);
}

void CityOwnerParts::_takeOwner() {
  const Protocol::ST_WorldDataSimpleInfo_PB& city = *title_.theSimpData;
  // Both comparisons need the ids of the last data, so they stand before the assignments. The same
  // owner in another alliance keeps his name and loses only the tag.
  if (city.uid != m_ulOwnerID) _forgetOwner();
  if (city.leagueId != m_ulLeagueID) LeagueShortName.reset();
  m_ulOwnerID = city.uid;
  m_ulLeagueID = city.leagueId;

  if (const auto& owner = title_.m_kSimpleInfo) {
    UserName = owner->userName;
    Signature = owner->signature;
    m_iTitleID = owner->titleID;
  }
  _refreshKingWarIcon();
  Show(SignatureNode, !Signature.empty());
  SetText(SigntureText, Signature);
  Show(m_kPrisonIcon, city.prisonCount != 0);
}

void CityOwnerParts::_refreshKingWarIcon() const {
  const bool isCity = Protocol::WorldEntryType(title_.m_kWorldEntryConfig->EntryType) ==
                      Protocol::WorldEntryType::WET_MAINCITY;
  // A zero title id means none. Any condition that fails leaves row null, which hides the icon, so
  // one left from earlier data can't stay.
  const auto* row = isCity && m_iTitleID != 0 && Store<AS_MiracleWar>()->IsCanShowKingWarIcon()
                        ? LC_DBHelper::Instance()->GetMircleTitleConfig(m_iTitleID)
                        : nullptr;
  Show(KingWarTitleIcon, row);
  if (row) SetSprite(KingWarTitleIcon, std::string(row->TitleiconType), std::string(row->TitleIcon));
}

void CityOwnerParts::_placeAroundSignature() const {
  Place(KingWarTitleIcon, {0, Signature.empty() ? 20.0f : 80.0f, 0});
  // Reads whether the signature node is active, so _takeOwner must have run for this data: the
  // height is 64 with a signature and 5 without.
  if (title_.FunctionNode)
    SetLocalY(title_.FunctionNode->Owner(), SignatureNode && SignatureNode->ActiveSelf() ? 64 : 5);
}

std::string CityOwnerParts::_ownerLine() const {
  if (title_._isMine()) return LC_DBHelper::GetString(11000274);
  return LeagueShortName ? Tagged(*LeagueShortName, UserName) : UserName;
}

std::optional<CityOwnerParts::Skin> CityOwnerParts::_findSkin() const {
  const auto skins = Store<AS_MainCitySkin>();
  const bool isMine = title_._isMine();
  const AS_MainCitySkin::Row* row = nullptr;
  // The store sets row through its argument, so row may be read only after this call. A row
  // without an icon name counts as no skin.
  const bool isWorn =
      isMine ? skins->ShouldShowMySkin(row) : skins->ShouldShowOtherSkin(title_.theSimpData->skinId, row);
  if (!isWorn || !row) return {};
  const cells::Sprite icon = cells::TitleIcon(isMine ? row->MyWorldTitleIcon : row->OtherWorldTitleIcon);
  if (icon.name.empty()) return {};
  return Skin{std::string(icon.atlas), std::string(icon.name)};
}

// ---------------------------------------------------------------- in the world

void UI_WorldEntryCityTitle_3D::SetData(SimpleInfo kData) {
  if (!_takeData(std::move(kData))) return SetText(WorldEntryName, "");
  SetText(WorldEntryLevel, engine::ToText(EntryLevel(*theSimpData)));
  SetTextColor(WorldEntryName, _getTextColor());
  // Has to come before _refreshView, whose _ownerLine reads the name and tag that this call
  // renews.
  _takeOwner();
  if (const auto icon = KingWarTitleIcon ? KingWarTitleIcon->Get<engine::SpriteRenderer>() : nullptr)
    icon->SetSize({0.8f, 0.8f});
  MarkDirty(HorizontalContentOnTheTopLayou, 1);
  MarkDirty(SignatureRoller, 1);
  MarkDirty(VerticalContentOnTheTopLayout, 2);

  _refreshView();
  // The player's own city needs no alliance, because _ownerLine gives it a fixed text.
  if (!_isMine()) {
    SetSprite(WorldEntryNameBG, _refreshLevelNameBG(true));
    _askLeague(theSimpData->leagueId);
  }
  const std::optional<Skin> skin = _findSkin();
  _refreshSkin(skin);
  _refreshSkinPos(skin);
}

void UI_WorldEntryCityTitle_3D::_onLeagueInfo(const Protocol::ST_League_Simple_Info& kLeague) {
  LeagueShortName = kLeague.shortName;
  _refreshView();
}

void UI_WorldEntryCityTitle_3D::_refreshView() {
  SetText(WorldEntryName, _ownerLine());
  MarkDirty(NameAdapter, 1);
  MarkDirty(NameLayout, 2);
}

void UI_WorldEntryCityTitle_3D::_refreshSkin(const std::optional<Skin>& skin) {
  if (!skin && !_isMine()) {
    // The title may have worn another player's skin before.
    SetSprite(m_kCitySkinIcon, nullptr);
    if (!m_kWorldEntryConfig->LevelBG.empty()) SetSprite(WorldEntryLevelBG, _refreshLevelNameBG(false));
    return;
  }
  // The usual look of the player's own city gives the sprites bigmap_mycity_1 for the icon and
  // bigmap_mycity_2 behind the level.
  const Skin look = skin.value_or(Skin{"UI3Atlas", "bigmap_mycity"});
  SetSprite(m_kCitySkinIcon, look.atlas, look.name + "_1");
  SetSprite(WorldEntryLevelBG, look.atlas, look.name + "_2");
}

// Compares the plain name from the config, before _refreshSkin adds _1 or _2. The player's own
// city and those of others have different names to match.
bool UI_WorldEntryCityTitle_3D::_isEgyptian(const std::optional<Skin>& skin) const {
  return skin && skin->name == (_isMine() ? "MainCitySkin_MapUI_My_Egypt" : "MainCitySkin_MapUI_Other_Egypt");
}

void UI_WorldEntryCityTitle_3D::_refreshSkinPos(const std::optional<Skin>& skin) {
  struct Measures {
    float namePadding, spacing, plateHeight;
    Vector2 name;
    float levelPlateY;
    Vector2 level;
  };
  static constexpr Measures mine{0.73f, -0.5f, 0.5f, {0.167f, 0}, 0.112f, {0, -0.049f}},
      mineEgyptian{0.5f, -0.2f, 0.75f, {-0.012f, -0.131f}, -0.081f, {-0.008f, -0.024f}},
      others{0.4f, -0.2f, 0.38f, {0.06f, 0}, 0, {}},
      othersEgyptian{0.6f, -0.22f, 0.75f, {0.01f, -0.16f}, -0.15f, {}};
  // Any other skin shares the measures of the usual look: another player's city in such a skin
  // gets a plate 0.38 high and its name at (0.06, 0). All the values are set each time, since the
  // title may have had another set before.
  const Measures& measures =
      _isEgyptian(skin) ? (_isMine() ? mineEgyptian : othersEgyptian) : (_isMine() ? mine : others);

  NameAdapter->Spacing = measures.namePadding;
  NameLayout->Spacing = measures.spacing;
  const auto plate = WorldEntryNameBG->Get<engine::SpriteRenderer>();
  plate->SetSize({plate->Size().x, measures.plateHeight});
  Place(WorldEntryName, measures.name);
  SetLocalY(WorldEntryLevelBG, measures.levelPlateY);
  Place(WorldEntryLevel, measures.level);
}

// ---------------------------------------------------------------- on a canvas

void UI_WorldEntryCityTitle::_refreshSkin(const std::optional<Skin>& skin) {
  if (skin)
    SetSprite(m_kCitySkinIcon, skin->atlas, skin->name);
  else if (_isMine())
    SetSprite(m_kCitySkinIcon, "UI3Atlas", "bigmap_mycity");
}

// From that fraction of the parent's upper edge.
static void Hang(const TitlePart& part, float anchor, Vector2 position) {
  engine::RectTransform* rect = part ? part->GetRect() : nullptr;
  if (!rect) return;
  // Both anchors at one point tie the part to it whatever the parent's size: 0.13 on a parent 200
  // wide lies 26 from the left, and a y of -29 hangs the part 29 below the upper edge.
  rect->SetAnchorMin({anchor, 1});
  rect->SetAnchorMax({anchor, 1});
  rect->SetAnchoredPosition(position);
}

void UI_WorldEntryCityTitle::_refreshSkinPos(const std::optional<Skin>& skin) {
  _placeAroundSignature();
  MyCityNode->SetLocalPosition(skin ? Skin_PosOffset : NoSkin_PosOffset);
  MyCityNode->SetSizeDelta(skin ? Skin_WidthAndHeight : NoSkin_WidthAndHeight);
  const Vector2 space = skin ? Skin_ParentAdjustWidth : NoSkin_ParentAdjustWidth;
  uI_AdjustParentSizeByChild->WidthSpace = space.x;
  uI_AdjustParentSizeByChild->HeightSpace = space.y;
  // Past this line a skin can only be the Egyptian one, so each choice by skin below is between
  // that and the usual look.
  if (skin && !_isEgyptian(skin)) return;

  if (_isMine()) {
    Hang(WorldEntryLevel, 0.13f, {0, skin ? -50.0f : -29.0f});
    Hang(WorldEntryName, 0.58f, {0, skin ? -52.0f : -32.5f});
    return;
  }
  Hang(WorldEntryName, 0.58f, {-10, skin ? -52.0f : -16.0f});
  Hang(m_kNewOtherPlayerLevel, 0.13f, {-6, -50});
  SetText(m_kNewOtherPlayerLevel, engine::ToText(EntryLevel(*theSimpData)));
  // One of the two level parts is shown: the new one with the Egyptian skin, the old node without
  // a skin.
  Show(m_kNewOtherPlayerLevel, skin.has_value());
  Show(m_kOldLevelNode, !skin);
}

void Describe(engine::Class<UI_WorldEntryCityTitle_3D>& type) {
  using T = UI_WorldEntryCityTitle_3D;
  // CityOwnerParts is a second base that Base doesn't name, so its fields are added to this class
  // directly.
  DescribeCityOwnerParts(type);
  type.Base<UI_WorldEntryTitleBase>()
      .Field<&T::WorldEntryName>()
      .Field<&T::WorldEntryNameBG>()
      .Field<&T::WorldEntryLevel>()
      .Field<&T::WorldEntryLevelBG>()
      .Field<&T::m_kCitySkinIcon>()
      .Field<&T::NameLayout>()
      .Field<&T::HorizontalContentOnTheTopLayou>()
      .Field<&T::VerticalContentOnTheTopLayout>()
      .Field<&T::NameAdapter>()
      .Field<&T::SignatureRoller>();
}

void Describe(engine::Class<UI_WorldEntryCityTitle>& type) {
  using T = UI_WorldEntryCityTitle;
  type.Base<UI_WorldEntryCityTitle_3D>()
      .Field<&T::MyCityNode>()
      .Field<&T::uI_AdjustParentSizeByChild>()
      .Field<&T::NoSkin_PosOffset>()
      .Field<&T::NoSkin_WidthAndHeight>()
      .Field<&T::NoSkin_ParentAdjustWidth>()
      .Field<&T::Skin_PosOffset>()
      .Field<&T::Skin_WidthAndHeight>()
      .Field<&T::Skin_ParentAdjustWidth>()
      .Field<&T::m_kOldLevelNode>()
      .Field<&T::m_kNewOtherPlayerLevel>();
}

void Describe(engine::Class<UI_WorldEntryOtherCityTitle>& type) {
  type.Base<UI_WorldEntryTitleBase>();
}
