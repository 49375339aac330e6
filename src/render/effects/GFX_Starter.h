#pragma once

#include <vector>

#include "engine/scene/Behaviour.h"

class RD_Gfx;

// Starts effects from their beginning whenever its object is shown.
class GFX_Starter : public engine::Behaviour {
 public:
  // Takes all effects on and below its object.
  void RecordSceneGfx();

 private:
  friend void Describe(engine::Class<GFX_Starter>& type);

  void OnEnabled() override;

  std::vector<engine::Ref<RD_Gfx>> m_kSceneGfxSet;
};
