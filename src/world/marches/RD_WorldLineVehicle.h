#pragma once

#include "world/marches/RD_WorldLineBase.h"
#include "world/marches/TroopFigures.h"

// A line with one vehicle on its tip, while that is on its way within the polled window.
class RD_WorldLineVehicle : public RD_WorldLineBase {
 public:
  void DeleteWorldLine() override;

 protected:
  RD_WorldLineVehicle(int32_t iUnitID, bool bRaisesDust) : m_iUnitID(iUnitID), m_bRaisesDust(bRaisesDust) {}

 private:
  void OnEnterWorking(Action&) override;
  void OnUpdate(Action& kAction) override;

  void _createVehicle();
  void ClearSprite();

  const int32_t m_iUnitID;
  const bool m_bRaisesDust;
  TroopFigures::Figures m_UnitSpriteList;
  engine::Ref<engine::SceneObject> m_kGfxDust;
};

// A cart, for gathering and transports.
class RD_WorldLineGather : public RD_WorldLineVehicle {
 public:
  RD_WorldLineGather() : RD_WorldLineVehicle(3401001, true) {}
};
void Describe(engine::Class<RD_WorldLineGather>& type);

// A plane.
class RD_WorldLineSpy : public RD_WorldLineVehicle {
 public:
  RD_WorldLineSpy() : RD_WorldLineVehicle(3401002, false) {}
};
void Describe(engine::Class<RD_WorldLineSpy>& type);
