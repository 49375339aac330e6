#pragma once

#include "world/titles/TitlePart.h"
#include "world/titles/UI_WorldEntryTitleBase.h"

class NW_Task;
namespace engine {
class Slider;
}

// Who holds a city that is fought over, and how much of its defence stands. A template may go without it.
class OccupationView {
 public:
  TitlePart m_kCityOccupiedNode;  // all of it
  TitlePart m_kOccupiedState;     // a text; its parent is shown or hidden
  TitlePart m_kDamageSliderValue, m_kLeagueFlagNode, m_kLeagueName;
  engine::Ref<engine::Slider> m_kDamageSlider;  // on a canvas only

 protected:
  explicit OccupationView(UI_WorldEntryTitleBase& title) : title_(title) {}

  void _refreshOccupy();
  void _showHolder(const Protocol::ST_League_Simple_Info& kLeague) const;

 private:
  void _loadFlag(uint64_t ulLeagueID);
  void _onCityData(const NW_Task& task, int32_t iCityID) const;

  UI_WorldEntryTitleBase& title_;
  engine::Ref<engine::SceneObject> leagueFlag;
};

template <class T>
void DescribeOccupationView(engine::Class<T>& type) {
  type.template Field<&T::m_kCityOccupiedNode>()
      .template Field<&T::m_kOccupiedState>()
      .template Field<&T::m_kDamageSliderValue>()
      .template Field<&T::m_kLeagueFlagNode>()
      .template Field<&T::m_kLeagueName>()
      .template Field<&T::m_kDamageSlider>();
}

// Over forts, cities, small miracles and the underground palace: the site's name.
class UI_WorldEntryCapitalCityTitle_3D : public UI_WorldEntryTitleBase, public OccupationView {
 public:
  UI_WorldEntryCapitalCityTitle_3D() : OccupationView(static_cast<UI_WorldEntryTitleBase&>(*this)) {}

  void SetData(SimpleInfo kData) override;
  // Not a step of SetData, as it asks the server each time.
  using OccupationView::_refreshOccupy;

  TitlePart WorldEntryName;

 private:
  friend void Describe(engine::Class<UI_WorldEntryCapitalCityTitle_3D>& type);

  void _onLeagueInfo(const Protocol::ST_League_Simple_Info& kLeague) override { _showHolder(kLeague); }
};

// The same on a canvas.
class UI_WorldEntryCapitalCityTitle : public UI_WorldEntryCapitalCityTitle_3D {
  friend void Describe(engine::Class<UI_WorldEntryCapitalCityTitle>& type);
};

// Over troops that are stationed at a city that is fought over: the tag of their alliance.
class UI_WorldEntryStationTitle_3D : public UI_WorldEntryTitleBase {
 public:
  void Init() override {}
  void Reuse() override { _refreshView(""); }
  void SetData(SimpleInfo kData) override;

  TitlePart m_kMyNode, m_kMyLeagueShortName;  // the plate of the player's own
  TitlePart m_kOtherNode, m_kOtherLeagueShortName;

 private:
  friend void Describe(engine::Class<UI_WorldEntryStationTitle_3D>& type);

  void _onLeagueInfo(const Protocol::ST_League_Simple_Info& kLeague) override;
  void _refreshView(const std::string& kTag);
};

// The same on a canvas.
class UI_WorldEntryStationTitle : public UI_WorldEntryStationTitle_3D {
  friend void Describe(engine::Class<UI_WorldEntryStationTitle>& type);
};
