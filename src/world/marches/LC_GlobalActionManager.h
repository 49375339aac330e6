#pragma once

#include "engine/core/OrderedMap.h"
#include "engine/core/Singletons.h"
#include "stores/AS_Base.h"
#include "world/marches/LC_GlobalAction_Base.h"

// The marches that the client knows of, anybody's.
class LC_GlobalActionManager : public AS_Base {
 public:
  static LC_GlobalActionManager* Instance() { return engine::PerGame<LC_GlobalActionManager>(); }

  void Init() { m_kGlobalActionMap.Clear(); }
  void UpdateLogic() {}

  // The answer to a request for marches: those that were asked for and aren't told of have ended.
  bool ParseResponData(const NW_DataForm& form) override;
  // The same for the player's own marches, which any answer may tell of.
  bool ParseMyActionResponData(const NW_DataForm& form);

  engine::Ref<LC_GlobalAction_Base> FindAction(uint64_t ullActionID) const;
  std::vector<engine::Ref<LC_GlobalAction_Base>> GetAllActionList() const;

 private:
  void UpdateData(const std::vector<uint64_t>& ids, const Protocol::ST_GlobalActionList_PB& entries);

  engine::OrderedMap<uint64_t, engine::Owned<LC_GlobalAction_Base>> m_kGlobalActionMap;
};
