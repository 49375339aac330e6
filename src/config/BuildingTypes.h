#pragma once

#include <cstdint>

// The types of buildings that the client treats in a way of their own: ids of the table BuildingConfig. The
// rows of BuildingLevelUp have the level added.
struct BuildingTypes {
  static constexpr int32_t MainBase = 1010000;
  static constexpr int32_t InfantryCamp = 1020000;
  static constexpr int32_t MechaWorks = 1030000;
  static constexpr int32_t Airfield = 1040000;
  static constexpr int32_t TankFactory = 1050000;
  static constexpr int32_t CureCenter = 1060000;
  static constexpr int32_t Laboratory = 1070000;
  static constexpr int32_t Wall = 1080000;
  static constexpr int32_t ObservationTower = 1110000;
  static constexpr int32_t LeagueCenter = 1120000;
  static constexpr int32_t Market = 1140000;
  static constexpr int32_t GemMine = 1240000;
  static constexpr int32_t AirPlane = 1250000;
  static constexpr int32_t EquipFactory = 1290000;
  static constexpr int32_t DrawCard = 1350000;
};
