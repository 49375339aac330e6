#pragma once

#include "world/titles/CityTitles.h"
#include "world/titles/KingWarTitles.h"
#include "world/titles/MineTitles.h"
#include "world/titles/SiteTitles.h"

namespace Protocol {
enum class WorldEntryType : int32_t;
}

// One title on a canvas for all kinds of entry: it has the parts of every kind, and shows those that fit.
class UI_WorldEntryTitle : public UI_WorldEntryTitleBase,
                           public CityOwnerParts,
                           public KingWarLines,
                           public MineMarks,
                           public OccupationView {
 public:
  UI_WorldEntryTitle() : CityOwnerParts(_base()), KingWarLines(_base()), OccupationView(_base()) {}

  void Reuse() override { _forgetOwner(); }
  void OnDealloc() override;
  void SetData(SimpleInfo kData) override;
  void HideKingWarIcon() const { title::Show(KingWarTitleIcon, false); }

  TitlePart NameNode, LevelNode, NameLevelNode, BigMiracle, BigMiracleGrid;  // by the kind of entry
  TitlePart MyCityNode, MyCitySkinNode, OtherCityNode, OtherCitySkinNode;    // by the city's look
  TitlePart m_kMyCitySkinIcon, m_kOtherCitySkinIcon;
  // 1 is for sites, 2 for the player's city, 3 for those of others.
  TitlePart WorldEntryName1, WorldEntryName2, WorldEntryName3, WorldEntryNameMySkin, WorldEntryNameOtherSkin;
  TitlePart WorldEntryLevel1, WorldEntryLevel2, WorldEntryLevel3, WorldEntryLevelMySkin,
      WorldEntryLevelOtherSkin;
  TitlePart WorldEntryNameBG1, WorldEntryNameBG3, WorldEntryLevelBG1, WorldEntryLevelBG3;
  TitlePart SigntureTextNode;  // a signature that is wider rolls through it
  float RollSpeed = 20;
  float BasicNameWidth1 = 20;  // the plate is so much wider than a site's name

 private:
  friend void Describe(engine::Class<UI_WorldEntryTitle>& type);

  UI_WorldEntryTitleBase& _base() { return *this; }

  void OnStep() override;
  void _onLeagueInfo(const Protocol::ST_League_Simple_Info& kLeague) override;

  Protocol::WorldEntryType _type() const;
  void _setUIPartVisible() const;
  void _refreshSkin() const;
  void _refreshCity();
  void _refreshSite();
  void _refreshView() const;
  void _rollSignature() const;
};
