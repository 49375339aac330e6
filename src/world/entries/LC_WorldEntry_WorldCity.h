#pragma once

#include "world/data/StaticObjectEntryData.h"
#include "world/entries/LC_WorldEntryBase.h"

// A city, a capital or a small wonder: what alliances fight over.
class LC_WorldEntry_WorldCity : public LC_WorldEntryBase, public MapFileSite {
 public:
  void OnTap(const engine::TapGesture& kGesture) override;
  void RefreshSimpleData(const SimpleInfo& kSimple) override;
  void UnInit() override;

  bool pro_InProtect() const;

  // Its menus, by who holds it.
  void _noOneCheck() const;
  void _myLeagueCheck() const;
  void _otherLeagueCheck() const { _noOneCheck(); }

 private:
  void _showEffect(int32_t& iGfxID, bool bShow, const char* kName, float fHeight, float fScale) const;

  int32_t m_iBurningGfxID = 0, m_iProtectiveCoverGfxID = 0;
  engine::Ref<engine::SceneObject> m_kCityWarPlane;  // marks the ground that is fought over
};
void Describe(engine::Class<LC_WorldEntry_WorldCity>& type);
