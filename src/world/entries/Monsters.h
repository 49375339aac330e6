#pragma once

#include "world/entries/LC_WorldEntryBase.h"

// What the monsters of the world map share. Their body is the first child of their model, and the lower part
// of their title goes where it goes.
class LC_WorldEntry_MonsterBase : public LC_WorldEntryBase {
 public:
  enum class MeshAnimaState { Idle = 0, Move = 1, Attack = 2, Die = 3 };

  void RefreshSimpleData(const SimpleInfo& kSimple) override;
  void PlayIdle() override;
  void PlayDeath() override;

 protected:
  void UpdateLogic() override;
  void _onMeshLoaded(engine::SceneObject* kMesh) override;
  void _onMeshUnloaded() override { m_kAnimaModel = nullptr; }

  static bool _takesTaps();
  void _openScreen(const std::string& kScreen) const;

  engine::Ref<engine::Transform> m_kAnimaModel;  // the body
  engine::Vector3 TitleOffsetFromModel;          // from the title's lower part to it
  MeshAnimaState curAnimaState = MeshAnimaState::Idle;
};
void Describe(engine::Class<LC_WorldEntry_MonsterBase>& type);

// One that a single player attacks. It wanders about its tile, and fights back.
class LC_WorldEntry_WildMonster : public LC_WorldEntry_MonsterBase {
 public:
  void OnTap(const engine::TapGesture& kGesture) override;
  void GetValidActionTypeList(Actions& kActions) const override;
  void PlayAttack(const engine::Vector3& faceTo) override;

 private:
  static constexpr float m_fIdleUpdateDuration = 3, m_fMoveUpdateDuration = 0.9f;  // in seconds

  void UpdateLogic() override;
  void _onMeshLoaded(engine::SceneObject* kMesh) override;
  void _preMeshUnloaded() override { resetAnima(); }
  void resetAnima();
  void _wander();

  engine::Vector3 BarOffsetFromModel;  // from the title's upper part to the body
  float m_flastUpdateTime = 0;         // how long it has been in its state
};
void Describe(engine::Class<LC_WorldEntry_WildMonster>& type);

// One that an alliance rallies against.
class LC_WorldEntry_WildMonster_Multi : public LC_WorldEntry_MonsterBase {
 public:
  void OnTap(const engine::TapGesture& kGesture) override;
  void GetValidActionTypeList(Actions& kActions) const override;

 private:
  void _onMeshLoaded(engine::SceneObject* kMesh) override;
};
void Describe(engine::Class<LC_WorldEntry_WildMonster_Multi>& type);
