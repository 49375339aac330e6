/*
 * Fills the marks over a mine. SetData stores the data and writes the level, then calls the
 * virtual _showMarks, through which the world and canvas classes pass their own atlas and choice
 * of places to the shared _refreshMineIcon. That method asks Gatherers whose icon to show.
 */
#include "world/titles/MineTitles.h"

#include "app/GameMain.h"
#include "config/cells/Map.h"
#include "engine/codecs/Text.h"
#include "engine/core/Class.h"
#include "protocol/Groups.h"
#include "protocol/WorldEntries.h"
#include "stores/social/AS_League.h"
#include "stores/world/AS_GlobalAction.h"
#include "ui/widgets/WorldTitles.h"

using namespace title;
using ColorType = UI_WorldEntryTitleBase::ColorType;

// Of a mine at which somebody gathers.
static ColorType Gatherers(const Protocol::ST_WorldDataSimpleInfo_PB& mine, int32_t places) {
  // A mine with one place is judged by its uid, any other by its list of actions and its leagueId.
  const auto league = Store<AS_League>();
  if (places == 1) {
    // NoOne makes the caller leave the icon's sprite as it is.
    if (mine.uid == 0) return ColorType::NoOne;
    if (league->IsMyFriend(mine.uid)) return ColorType::Alliance;
    return GameMain::Instance()->IsMyID(mine.uid) ? ColorType::Mine : ColorType::Other;
  }
  if (std::ranges::find_first_of(mine.gActionList, Store<AS_GlobalAction>()->GetGlobalActionIDList()) !=
      mine.gActionList.end())
    return ColorType::Mine;
  return league->IsInSameLeague(mine.leagueId) ? ColorType::Alliance : ColorType::Other;
}

void MineMarks::_refreshMineIcon(const Protocol::ST_WorldDataSimpleInfo_PB& kMine,
                                 const CF_WorldEntryConfig::DataEntry& kRow, const char* kAtlas,
                                 bool bShowPlaces) const {
  const auto [stars, places] = cells::MineOf(&kRow);
  Show(StarsGrid, stars > 0);
  // With 3 stars, children 0 to 2 are shown and the rest hidden. The grid is tested here because
  // the loop, unlike Show, would dereference a missing one.
  for (int i = 0; StarsGrid && i < StarsGrid->GetTransform().ChildCount(); ++i)
    Show(StarsGrid->GetTransform().ChildAt(i)->Owner(), i < stars);

  const auto gatherers = std::ssize(kMine.gActionList);
  Show(IconBG, gatherers > 0);
  if (gatherers == 0) return;
  if (const ColorType who = Gatherers(kMine, places); who != ColorType::NoOne)
    SetSprite(CollectBG, kAtlas,
              who == ColorType::Other ? "UI_collection_local_icon" : "UI_collection_we_icon");

  const TitlePart slots[] = {Slot1, Slot2, Slot3};
  const TitlePart counters[3][3] = {
      {Collect1_1}, {Collect2_1, Collect2_2}, {Collect3_1, Collect3_2, Collect3_3}};
  // With 3 places and 2 gatherers only Slot3 and Collect3_2 are shown. Every other slot and
  // counter is hidden, so nothing stays from an earlier state.
  for (int count = 1; count <= 3; ++count) {
    const bool isShown = bShowPlaces && count == places;
    Show(slots[count - 1], isShown);
    for (int taken = 1; taken <= count; ++taken)
      Show(counters[count - 1][taken - 1], isShown && taken == gatherers);
  }
}

void UI_WorldEntryMineTitle_3D::SetData(SimpleInfo kData) {
  if (!_takeData(std::move(kData))) return;
  SetText(WorldEntryLevel, engine::ToText(EntryLevel(*theSimpData)));
  if (Protocol::IsMine(m_kWorldEntryConfig->EntryType)) _showMarks();
  // The stars are arranged one frame before the bottom row.
  MarkDirty(StarsLayout, 1);
  MarkDirty(BottomLayout, 2);
}

void Describe(engine::Class<UI_WorldEntryMineTitle_3D>& type) {
  using T = UI_WorldEntryMineTitle_3D;
  DescribeMineMarks(type);
  type.Base<UI_WorldEntryTitleBase>()
      .Field<&T::WorldEntryLevel>()
      .Field<&T::BottomLayout>()
      .Field<&T::StarsLayout>();
}

void Describe(engine::Class<UI_WorldEntryMineTitle>& type) {
  type.Base<UI_WorldEntryMineTitle_3D>();
}
