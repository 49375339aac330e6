#pragma once

#include <memory>

#include "city/scene/IMovableCityObject.h"
#include "config/Tables.h"

namespace Protocol {
struct ST_Statue_PB;
}

// A statue that the player has put up in the city.
class LC_StatueObject : public IMovableCityObject {
 public:
  const std::shared_ptr<Protocol::ST_Statue_PB>& Data() const { return m_kStatuePB; }
  void SetData(std::shared_ptr<Protocol::ST_Statue_PB> record);
  const CF_Statue::DataEntry* StatueConfig();
  // Lets go of its record, title and models, for its pool.
  void Reuse();
  void EnableAllTitle();
  void DisableAllTitle();
  void ShowTitle();
  void HideTitle();

 private:
  friend void Describe(engine::Class<LC_StatueObject>& type);

  std::shared_ptr<Protocol::ST_Statue_PB> m_kStatuePB;
};
