/*
 * Finds out which cells have ground by casting a ray down through the middle of each. The survey
 * is a coroutine that appends its results row by row and waits for the next frame when its time is
 * used up. IsWalkable can be asked at any point meanwhile, as it treats cells without a result as
 * not walkable.
 */
#include "city/ground/NavigationGrid.h"

#include <chrono>
#include <limits>

#include "engine/core/Class.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Transform.h"
#include "util/LC_Helper.h"

using engine::Vector3;

// The height of the point is ignored: the ray runs from 500 down to -500.
static bool HasGround(const Vector3& point) {
  const engine::Ray down{{point.x, 500, point.z}, -Vector3::Up()};
  return engine::Physics::Cast(down, 1000, 1u << int(LC_Helper::Layer::LY_TERRAIN)).has_value();
}

void NavigationGrid::OnStarted() {
  // No elapsed time reaches an infinite budget, so this survey finishes without waiting for a
  // frame.
  if (m_bAutomaticInitialization) Initialize(std::numeric_limits<float>::infinity(), {});
}

void NavigationGrid::Initialize(float millisecondsPerFrame, Callback onInitialized) {
  // A survey that is still running must end first, or it would go on appending to the new list.
  EndTasks();
  m_kWalkable.clear();
  RunTask(_survey(millisecondsPerFrame, std::move(onInitialized)));
}

engine::Task NavigationGrid::_survey(float millisecondsPerFrame, Callback onInitialized) {
  using Clock = std::chrono::steady_clock;
  const std::chrono::duration<float, std::milli> budget(millisecondsPerFrame);
  Clock::time_point frameStart = Clock::now();
  for (int32_t row = 0; row < m_iRows; ++row) {
    for (int32_t column = 0; column < m_iColumns; ++column) {
      const Vector3 middle(float(column) + 0.5f, 0, float(row) + 0.5f);
      m_kWalkable.push_back(HasGround(GetTransform().Position() + middle * m_fCellSize));
    }
    // The time is checked after whole rows, so a frame may overrun its budget by part of a row,
    // but gets at least one row done.
    if (Clock::now() - frameStart < budget) continue;
    co_await engine::NextFrame();
    frameStart = Clock::now();
  }
  onInitialized(this);
}

bool NavigationGrid::IsWalkable(int32_t column, int32_t row) const {
  // A column that is too large would land in the next row, so it is tested here. A row that is too
  // large gives an index past the end, which the size test below catches.
  if (column < 0 || row < 0 || column >= m_iColumns) return false;
  const size_t cell = size_t(row) * size_t(m_iColumns) + size_t(column);
  return cell < m_kWalkable.size() && m_kWalkable[cell];
}

void Describe(engine::Class<NavigationGrid>& type) {
  using T = NavigationGrid;
  type.Base<engine::Behaviour>()
      .Field<&T::m_iColumns>()
      .Field<&T::m_iRows>()
      .Field<&T::m_fCellSize>()
      .Field<&T::m_bAutomaticInitialization>()
      .Method<&T::IsWalkable>();
}
