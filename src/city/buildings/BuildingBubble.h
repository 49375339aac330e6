#pragma once

#include <string>

#include "engine/core/Object.h"

namespace engine {
class SceneObject;
}
class LC_Building_Base;

// A small button that floats over a building while there is a reason for it. It is a member of the building's
// kind; the building switches it on and off with its titles, and gives it back with them.
//
//   BuildingBubble m_kUI_Active{this};
//   if (const auto made = m_kUI_Active.Show("UI_BuildingActive")) made->Get<UI_BuildingActive>()->...
class BuildingBubble {
 public:
  explicit BuildingBubble(LC_Building_Base* building);
  BuildingBubble(const BuildingBubble&) = delete;

  // The object if it was taken from the pool just now, to be filled in; else null.
  engine::Ref<engine::SceneObject> Show(const std::string& templateName, bool keepOffset = false);
  void Hide();
  void SetActive(bool active) const;
  // Null while it is hidden.
  engine::Ref<engine::SceneObject> Object() const { return m_kObject; }

 private:
  LC_Building_Base* m_kBuilding;
  engine::Ref<engine::SceneObject> m_kObject;
};
