#pragma once

#include "world/entries/LC_WorldEntryBase.h"

class RD_Gfx;

// A player's city, in its skin, and shielded, burning or blacked out.
class LC_WorldEntry_MainCity : public LC_WorldEntryBase {
 public:
  // The skin's model if it has one, or else the row's.
  static std::string ModelOf(const CF_WorldEntryConfig::DataEntry& kRow, uint32_t uiSkinID);

  void OnTap(const engine::TapGesture& kGesture) override;
  void GetValidActionTypeList(Actions& kActions) const override;
  void RefreshSimpleData(const SimpleInfo& kSimple) override;

  void RefreshEffect();
  void HideEffect();

  // Its ground plane is green or red.
  bool CanDrop() const { return canDrop; }
  void SetCanDrop(bool bCanDrop);

 private:
  friend void Describe(engine::Class<LC_WorldEntry_MainCity>& type);

  void _refreshMesh() override;
  void _onMeshUnloaded() override { HideEffect(); }
  void _showEffect(engine::Ref<RD_Gfx>& kGfx, bool bShow, const char* kName, bool bLiesFlat) const;

  engine::Ref<engine::Transform> m_kPanel;  // on the ground
  engine::Ref<RD_Gfx> bootcapGfx, burningGfx, blackOutGfx;
  bool canDrop = false;
};
