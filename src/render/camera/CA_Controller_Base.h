#pragma once

#include "engine/scene/Behaviour.h"

// Moves a camera as the player drags and pinches.
class CA_Controller_Base : public engine::Behaviour {
 public:
  bool CanMove() const { return m_bCanMove; }
  void EnableMove() { m_bCanMove = true; }
  void DisableMove() { m_bCanMove = false; }

  virtual void LookAt(const engine::Vector3& /*kLookPosition*/, bool /*bFast*/) {}
  virtual void StartZoom() {}

 protected:
  // To where the point is seen from that distance.
  void GlideTo(const engine::Vector3& kLookPosition, float fLookDistance, float fSeconds);

 private:
  friend void Describe(engine::Class<CA_Controller_Base>& type);

  bool m_bCanMove = true;
};
