#pragma once

#include "engine/scene/Behaviour.h"
#include "render/ILOD.h"

// Something that stands on the world map, as it is shown.
class LC_WorldEntryBase : public engine::Behaviour, public ILOD {
 public:
  // Selects it. The gesture may be null.
  virtual void OnTap(const engine::Object* /*gesture*/) { m_bIsSelected = true; }
  void SetEnableWithDistance(bool enable) override { m_bEnable = enable; }
  // Puts it on a tile.
  void ResetPosition(int32_t tileID);
  // Its title, which is hidden while its menu is open.
  void ShowUI() { m_bShowUI = true; }
  bool IsUIShown() const { return m_bShowUI; }
  bool IsSelected() const { return m_bIsSelected; }

 private:
  friend void Describe(engine::Class<LC_WorldEntryBase>& type);

  bool m_bEnable = false;  // it is near the view
  bool m_bIsSelected = false;
  bool m_bShowUI = false;
};
