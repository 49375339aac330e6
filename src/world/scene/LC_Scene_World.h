#pragma once

#include "app/scenes/LC_SceneBase.h"
#include "world/data/LC_WorldManager.h"

class LC_WorldEntryBase;

// The map that all players share.
class LC_Scene_World : public LC_SceneBase {
 public:
  void OnInit() override;
  void ShowScene() override;
  void HideScene() override;
  void ShowSmallMap() override;
  void HideSmallMap() override;

  // The view follows a march, or stops that.
  void SetFollowID(uint64_t id) { m_ulFollowID = id; }
  void ClearFollowID() { m_ulFollowID = 0; }
  // Closes the panel of what can be done with a tile.
  void CloseMapAction();

  // Whether the player chooses a new place for the city.
  bool MoveCityState() const { return m_bMoveCityState; }
  void SetMoveCityState(bool state) { m_bMoveCityState = state; }

  int32_t m_iGotoWorldTileID = 0;  // is marked once its data are there
  uint64_t m_ulFollowID = 0;
  // What is shown for each entry.
  engine::OrderedMap<std::shared_ptr<LC_WorldManager::WorldEntryData>, engine::Ref<LC_WorldEntryBase>>
      m_kEntryModelMap;

 private:
  friend void Describe(engine::Class<LC_Scene_World>& type);

  bool m_bMoveCityState = false;
};
