#pragma once

#include "engine/graphics/Material.h"
#include "world/entries/LC_WorldEntryBase.h"

namespace engine {
class MeshRenderer;
}

// The ghost of the player's city while he chooses a new place for it. It needs only a row.
class LC_MoveCityProxy : public LC_WorldEntryBase {
 public:
  void SetSimpleData(SimpleInfo kSimple) { m_kSimpleData = std::move(kSimple); }
  void ProxyLoadMesh();
  void ProxyUnloadMesh() { _unloadMesh(); }

  // Its panel is green or red.
  bool CanDrop() const { return canDrop; }
  void SetCanDrop(bool bCanDrop);
  // Shows or hides the panel.
  void SetMovingState(bool bMoving);

 private:
  friend void Describe(engine::Class<LC_MoveCityProxy>& type);

  engine::Ref<engine::Transform> m_kPanel;  // on the ground
  engine::Ref<engine::MeshRenderer> m_kPanelRender;
  engine::Held<engine::Material> m_OriginalPlaneMat;
  bool canDrop = false;
};
