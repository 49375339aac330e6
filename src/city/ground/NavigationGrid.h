#pragma once

#include <vector>

#include "engine/scene/Behaviour.h"

// Square cells over the ground, from its object's position along x and z, that know where there is ground to
// walk on. They are surveyed over several frames.
class NavigationGrid : public engine::Behaviour {
 public:
  using Callback = engine::Callback<void(NavigationGrid*)>;

  void Initialize(float millisecondsPerFrame, Callback onInitialized);
  // False outside the grid, and until the cell has been surveyed.
  bool IsWalkable(int32_t column, int32_t row) const;

  int32_t m_iColumns = 0, m_iRows = 0;
  float m_fCellSize = 1;
  bool m_bAutomaticInitialization = false;  // at once, when it starts

 private:
  void OnStarted() override;
  engine::Task _survey(float millisecondsPerFrame, Callback onInitialized);

  std::vector<bool> m_kWalkable;  // row by row
};
void Describe(engine::Class<NavigationGrid>& type);
