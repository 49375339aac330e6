#pragma once

#include <functional>
#include <string_view>

#include "engine/core/Object.h"

class RD_Gfx;

// The mark on the ground under what the player moves: green, or red while the place is taken.
class GroundMark {
 public:
  // Gives one of the BuildingEffects, or null.
  using Play = std::function<engine::Ref<RD_Gfx>(std::string_view name)>;

  void Show(const Play& play);
  void SetFree(bool isFree) const;
  void Hide();
  // Its effects are being destroyed.
  void Forget() { m_kFree = m_kTaken = nullptr; }

 private:
  engine::Ref<RD_Gfx> m_kFree, m_kTaken;
};
