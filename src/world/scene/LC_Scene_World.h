#pragma once

#include "app/scenes/LC_SceneBase.h"
#include "world/data/LC_WorldManager.h"

namespace engine {
class Material;
}
class LC_LineMat;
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

  engine::Material* GetLineMat(int32_t speedLevel) const;  // 1, 2, 4 or 8; else null
  // Notes where the marker of the chosen tile belongs, and its effect; no name means the usual one.
  void SetTileGridPos(const engine::Vector3& pos, const std::string& chooseEffectName);

  engine::Ref<engine::SceneObject> m_kLayer2, m_kLayer3;
  engine::Ref<LC_LineMat> m_kLineMat;
  int32_t m_iGotoWorldTileID = 0;  // is marked once its data are there
  uint64_t m_ulFollowID = 0;
  // What is shown for each entry.
  engine::OrderedMap<std::shared_ptr<LC_WorldManager::WorldEntryData>, engine::Ref<LC_WorldEntryBase>>
      m_kEntryModelMap;

 private:
  friend void Describe(engine::Class<LC_Scene_World>& type);

  bool m_bMoveCityState = false;
  engine::Vector3 m_kTileGridPos;
  std::string m_kTileGridEffect;
};
