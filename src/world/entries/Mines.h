#pragma once

#include "world/entries/LC_WorldEntryBase.h"

// A mine of the world map that one player at a time gathers from. Those of other servers are put away.
class LC_WorldEntry_Mine : public LC_WorldEntryBase {
 public:
  void OnTap(const engine::TapGesture& kGesture) override;
  void GetValidActionTypeList(Actions& kActions) const override;
  void RefreshSimpleData(const SimpleInfo& kSimple) override;
  bool IsPutAway() const override;
};
void Describe(engine::Class<LC_WorldEntry_Mine>& type);

// One that the members of an alliance gather from together.
class LC_WorldEntry_MultiMine : public LC_WorldEntryBase {
 public:
  void OnTap(const engine::TapGesture& kGesture) override;
};
void Describe(engine::Class<LC_WorldEntry_MultiMine>& type);
