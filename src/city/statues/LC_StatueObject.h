#pragma once

#include <memory>

#include "city/scene/IMovableCityObject.h"

namespace Protocol {
struct ST_Statue_PB;
}

// A statue that the player has put up in the city.
class LC_StatueObject : public IMovableCityObject {
 public:
  const std::shared_ptr<Protocol::ST_Statue_PB>& Data() const { return m_kStatuePB; }
  void EnableAllTitle();
  void DisableAllTitle();
  void ShowTitle();
  void HideTitle();

 private:
  friend void Describe(engine::Class<LC_StatueObject>& type);

  std::shared_ptr<Protocol::ST_Statue_PB> m_kStatuePB;
};
