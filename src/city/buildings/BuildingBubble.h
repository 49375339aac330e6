#pragma once

#include <functional>
#include <string>

#include "engine/core/Object.h"

namespace engine {
class SceneObject;
}
class LC_Building_Base;

// A small button that floats over a building while there is a reason for it. It is a member of the building's
// kind; the building switches it on and off with its titles, and gives it back with them.
//
//   BuildingBubble m_kUI_HelpAll{this};
//   m_kUI_HelpAll.Offer(hasHelper, "UI_BuildingHelpAll");
class BuildingBubble {
 public:
  enum class Offset { None, OfTemplate };

  explicit BuildingBubble(LC_Building_Base* building, Offset offset = Offset::None);
  BuildingBubble(const BuildingBubble&) = delete;

  // Shows or hides it. An object that was taken from the pool just now is filled in.
  using FillIn = std::function<void(engine::SceneObject& made)>;
  void Offer(bool isOffered, const std::string& templateName, const FillIn& fillIn = {});
  void Hide();
  void SetActive(bool active) const;
  // Null while it is hidden.
  engine::Ref<engine::SceneObject> Object() const { return m_kObject; }

 private:
  LC_Building_Base* m_kBuilding;
  Offset m_eOffset;
  engine::Ref<engine::SceneObject> m_kObject;
};
