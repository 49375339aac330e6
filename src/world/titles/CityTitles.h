#pragma once

#include <optional>

#include "world/titles/TitlePart.h"
#include "world/titles/UI_WorldEntryTitleBase.h"

class UI_AdjustParentSizeByChild;
class UT_3DUILayout;
class UT_RendererRoller;
class UT_SpriteRendererAdapter;

// What a title tells of a city's owner, and the parts that show his signature, his rank and his prisoners.
class CityOwnerParts {
 public:
  TitlePart SignatureNode, SigntureText, KingWarTitleIcon, m_kPrisonIcon;

 protected:
  struct Skin {
    std::string atlas, name;
  };

  explicit CityOwnerParts(UI_WorldEntryTitleBase& title) : title_(title) {}

  void _forgetOwner();
  // From the title's data. An owner who isn't known keeps what was shown of him, but not what was of another.
  void _takeOwner();
  // For a canvas: the icon, and what the player can tap, make way for a signature.
  void _placeAroundSignature() const;
  // His name with the alliance's tag, or what stands over the player's own city.
  std::string _ownerLine() const;
  // None for the usual look.
  std::optional<Skin> _findSkin() const;

  std::optional<std::string> LeagueShortName;
  std::string UserName, Signature;

 private:
  void _refreshKingWarIcon() const;

  UI_WorldEntryTitleBase& title_;
  uint64_t m_ulOwnerID = 0, m_ulLeagueID = 0;
  int32_t m_iTitleID = 0;  // his title in the war for the miracle
};

template <class T>
void DescribeCityOwnerParts(engine::Class<T>& type) {
  type.template Field<&T::SignatureNode>()
      .template Field<&T::SigntureText>()
      .template Field<&T::KingWarTitleIcon>()
      .template Field<&T::m_kPrisonIcon>();
}

// Over a player's city: its level, its owner, and the look of its skin.
class UI_WorldEntryCityTitle_3D : public UI_WorldEntryTitleBase, public CityOwnerParts {
 public:
  UI_WorldEntryCityTitle_3D() : CityOwnerParts(static_cast<UI_WorldEntryTitleBase&>(*this)) {}

  void Reuse() override { _forgetOwner(); }
  void SetData(SimpleInfo kData) override;

  TitlePart WorldEntryName, WorldEntryNameBG, WorldEntryLevel, WorldEntryLevelBG, m_kCitySkinIcon;
  engine::Ref<UT_3DUILayout> NameLayout;
  engine::Ref<UT_3DUILayout> HorizontalContentOnTheTopLayou, VerticalContentOnTheTopLayout;  // above the name
  engine::Ref<UT_SpriteRendererAdapter> NameAdapter;
  engine::Ref<UT_RendererRoller> SignatureRoller;

 protected:
  // Its plates have other measures than all others.
  bool _isEgyptian(const std::optional<Skin>& skin) const;

 private:
  friend void Describe(engine::Class<UI_WorldEntryCityTitle_3D>& type);

  void _onLeagueInfo(const Protocol::ST_League_Simple_Info& kLeague) override;
  void _refreshView();
  virtual void _refreshSkin(const std::optional<Skin>& skin);
  virtual void _refreshSkinPos(const std::optional<Skin>& skin);
};

// The same on a canvas.
class UI_WorldEntryCityTitle : public UI_WorldEntryCityTitle_3D {
 public:
  engine::Ref<engine::RectTransform> MyCityNode;
  engine::Ref<UI_AdjustParentSizeByChild> uI_AdjustParentSizeByChild;
  engine::Vector2 NoSkin_PosOffset, NoSkin_WidthAndHeight, NoSkin_ParentAdjustWidth;
  engine::Vector2 Skin_PosOffset, Skin_WidthAndHeight, Skin_ParentAdjustWidth;
  TitlePart m_kOldLevelNode, m_kNewOtherPlayerLevel;  // one of them shows the level of another player's city

 private:
  friend void Describe(engine::Class<UI_WorldEntryCityTitle>& type);

  void _refreshSkin(const std::optional<Skin>& skin) override;
  void _refreshSkinPos(const std::optional<Skin>& skin) override;
};

// On a canvas, and shows nothing but what its template has.
class UI_WorldEntryOtherCityTitle : public UI_WorldEntryTitleBase {
  friend void Describe(engine::Class<UI_WorldEntryOtherCityTitle>& type);
};
