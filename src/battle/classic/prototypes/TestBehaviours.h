#pragma once

#include "engine/ecs/EntityWorld.h"
#include "engine/graphics/Material.h"
#include "engine/graphics/Mesh.h"
#include "engine/scene/Behaviour.h"
#include "engine/scene/SceneObject.h"

class LC_Unit_Base;
namespace engine {
class BakedClipPlayer;
class MeshRenderer;
}  // namespace engine

// Developers' trials. Each runs by itself where a scene has it.

// A high frame rate for as long as any of these lives.
class TrialFrameRate {
 public:
  TrialFrameRate();
  ~TrialFrameRate();
  TrialFrameRate(const TrialFrameRate&) = delete;
  TrialFrameRate& operator=(const TrialFrameRate&) = delete;
};

// All vehicles that are there at its start aim at one target, and drive to where the right button is pressed.
class Scene_UnitTest : public engine::Behaviour {
 public:
  engine::Ref<engine::Transform> m_kAimTarget;

 private:
  void OnStarted() override;
  void OnStep() override;

  std::vector<engine::Ref<LC_Unit_Base>> m_kUnitList;
};
void Describe(engine::Class<Scene_UnitTest>& type);

// Each press of the space key makes 2,000 entities that look like meshCom.
class SpawnTest : public engine::Behaviour {
 public:
  engine::EntityStore& entityManager() const { return m_kWorld->Entities(); }

  engine::Ref<engine::MeshRenderer> meshCom;

 private:
  void OnStarted() override;
  void OnStep() override;
  void OnDestroyed() override { m_kWorld.reset(); }

  engine::Owned<engine::EntityWorld> m_kWorld;
  std::optional<TrialFrameRate> m_kFrameRate;
};
void Describe(engine::Class<SpawnTest>& type);

// A figure that attacks its target again and again. The name of its object tells which unit it is.
class LC_BattleUnitTest : public engine::Behaviour {
 public:
  engine::Ref<engine::Transform> target;
  float beginFireDelay = 0;
  float fireGapTime = 3;

 private:
  void OnStarted() override;
  engine::Task Fire();
};
void Describe(engine::Class<LC_BattleUnitTest>& type);

// Makes such figures of its children, and gives them random targets in the scene's other group.
class LC_BattleUnitGroup : public engine::Behaviour {
 public:
  bool changeEnemy = true;
  float changeEnemyInteval = 5;

 private:
  void OnCreated() override;
  void OnStarted() override;
  void OnStep() override;
  void _chooseTargets();

  std::vector<engine::Ref<LC_BattleUnitTest>> m_kAllUnits;
  engine::Ref<LC_BattleUnitGroup> otherGroup;
  float timei = 0;  // since the last choice
};
void Describe(engine::Class<LC_BattleUnitGroup>& type);

// Draws a block of figures without objects, one unit apart from the world's origin on.
class InsTest : public engine::Behaviour {
 public:
  engine::Held<engine::Material> material;
  engine::Held<engine::Mesh> mesh;
  int32_t width = 10, height = 10;  // along z and x
  // With a player, the frames of its clip of that index take the place of the mesh, and its material serves
  // where none is set.
  engine::Ref<engine::BakedClipPlayer> clips;
  float animIndex = 0;

 private:
  // One column.
  struct Prop {
    std::vector<engine::Matrix4> matrix4X4s;
    std::vector<engine::Vector4> array;  // for each figure: x its clip, z its place in that at time 0
  };

  void OnStarted() override;
  void OnStep() override;
  engine::Mesh* _meshOf(const engine::Vector4& figure) const;

  std::vector<Prop> props;
  std::optional<TrialFrameRate> m_kFrameRate;
};
void Describe(engine::Class<InsTest>& type);

// Moves a plane back and forth between two points, in an arc to either side in turn.
class PlaneFlyNavTest : public engine::Behaviour {
 public:
  static constexpr float TOTAL_TIME = 5;  // of one way

  engine::Ref<engine::Transform> plane, beginPosTransform, endPosTranform;
  float xFix = 0.4f, zFix = 0.2f;  // how far the arc's control point lies aside, as fractions of the way

 private:
  void OnStep() override;

  bool isToEnd = true;
  float time = 0;
};
void Describe(engine::Class<PlaneFlyNavTest>& type);
