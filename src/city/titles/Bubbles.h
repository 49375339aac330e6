#pragma once

#include <string>

#include "engine/core/Callback.h"
#include "ui/core/UI_Base.h"

namespace engine {
class Image;
}

// The small buttons that float over some kinds of buildings; see BuildingBubble.

// Offers to activate its building.
class UI_BuildingActive : public engine::Behaviour {
 public:
  void SetBuildingID(int32_t id) { BuildingID = id; }
  void ClickHandler();

  int32_t BuildingID = 0;
};
void Describe(engine::Class<UI_BuildingActive>& type);

// Collects what other players have sent.
class UI_BuildingMarketReceive : public engine::Behaviour {
 public:
  static void ReceiveAll();

  void SetBuildingID(int32_t id) { BuildingID = id; }
  void ClickHandler();

  int32_t BuildingID = 0;
};
void Describe(engine::Class<UI_BuildingMarketReceive>& type);

// Helps all members of the alliance at once.
class UI_BuildingHelpAll : public engine::Behaviour {
 public:
  void ClickHandler();
};
void Describe(engine::Class<UI_BuildingHelpAll>& type);

// Tells of new offers. It hides while the world's map screen is open.
class UI_BuildingBlackMarket : public engine::Behaviour {
 public:
  void ClickHandle() { OnClick(); }

  engine::Ref<engine::Transform> m_kMainNode;
  engine::Callback<void()> OnClick;

 private:
  void OnStep() override;

  bool m_bInWorldMapModel = false;
};
void Describe(engine::Class<UI_BuildingBlackMarket>& type);

// The same for a box of the alliance.
class UI_BuildingLeagueBox : public UI_BuildingBlackMarket {};
void Describe(engine::Class<UI_BuildingLeagueBox>& type);

// Any icon, with any action.
class UI_Building_CommonTitle : public UI_Base {
 public:
  void SetData(const std::string& kAtlasName, const std::string& kIconName, engine::Callback<void()> onClick);
  void OnBtnClick() { m_kOnClickFunction(); }

  engine::Ref<engine::Image> m_kIcon;

 private:
  engine::Callback<void()> m_kOnClickFunction;
};
void Describe(engine::Class<UI_Building_CommonTitle>& type);
