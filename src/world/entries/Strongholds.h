#pragma once

#include "world/data/StaticObjectEntryData.h"
#include "world/entries/LC_WorldEntryBase.h"

// Entries of the world map that are held or fought over, beside the cities.

// The wonder that the war for the crown is about. It glows while nobody fights.
class LC_WorldEntry_BigMiracle : public LC_WorldEntryBase, public MapFileSite {
 public:
  void OnTap(const engine::TapGesture& kGesture) override;
  void RefreshSimpleData(const SimpleInfo& kSimple) override;
  void RefreshEffect();

 private:
  void UpdateLogic() override;
  void _onMeshLoaded(engine::SceneObject* kMesh) override;
  void _onMeshUnloaded() override { tEffect = nullptr; }

  engine::Ref<engine::Transform> tEffect;  // in the model
};
void Describe(engine::Class<LC_WorldEntry_BigMiracle>& type);

class LC_WorldEntry_Fortress : public LC_WorldEntryBase {
 public:
  void OnTap(const engine::TapGesture& kGesture) override;
  void GetValidActionTypeList(Actions& kActions) const override;

 private:
  bool _isMine(uint64_t ulOccupier) const;  // or shared with the player
};
void Describe(engine::Class<LC_WorldEntry_Fortress>& type);

class LC_WorldEntry_UndergroundPalace : public LC_WorldEntryBase, public MapFileSite {
 public:
  void OnTap(const engine::TapGesture& kGesture) override;
};
void Describe(engine::Class<LC_WorldEntry_UndergroundPalace>& type);

// It has no title and loads no model: its template holds one.
class LC_WorldEntry_LeagueManor : public LC_WorldEntryBase {
 public:
  void OnTap(const engine::TapGesture& kGesture) override;
  void GetValidActionTypeList(Actions& kActions) const override;
};
void Describe(engine::Class<LC_WorldEntry_LeagueManor>& type);

// Troops that camp on a tile.
class LC_WorldEntry_Stationed : public LC_WorldEntryBase {
 public:
  void OnTap(const engine::TapGesture& kGesture) override;
  void Init() override;
  void UnInit() override;

 private:
  void _onLeagueChange() { RefreshSimpleData(m_kSimpleData); }
};
void Describe(engine::Class<LC_WorldEntry_Stationed>& type);
