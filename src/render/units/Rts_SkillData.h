/*
 * Defines the record that says how a unit fires, what flies, how it moves and what is shown on a
 * hit, and the asset that holds these records. The effects appear twice, as names and as
 * references to objects. Callers get a record from the asset by id or by model name and share it
 * with the list.
 */
#pragma once

#include "engine/animation/Curve.h"
#include "engine/animation/Ease.h"
#include "engine/core/Asset.h"

namespace engine {
// Declared only, since the skill holds these through engine::Ref; code that uses the objects needs
// their own headers.
class SceneObject;
}
class LC_Unit_EffectNode;
class Rts_AnimationBase;
class Rts_EffectBase;

// The numbers are written out, so an enumerator put in between doesn't shift the others.
enum class Rts_UnitType { Arms = 0, Monsters = 1 };
enum class Rts_MoveType { Line = 0, Parabola = 1, Custom = 2 };
enum class Rts_DataType { Const = 0, Random = 1 };
enum class Rts_BulletType { Single = 0, Multiple = 1 };

// How a unit's attack looks and sounds. Pairs of numbers are ranges.
struct RtsSkill {
  int32_t Id = 0;
  std::string prefabName;  // of the unit's model

  std::string fireGfxName;
  std::string fireSoundName;
  float fireSoundVolume = 1;

  std::string bulletGfxName;
  Rts_BulletType bulletNumType = Rts_BulletType::Single;
  bool singleUseBulletDelay = false;
  float singleBulletDelay = 0;
  // Both ends are 1 by default, which leaves a single bullet.
  engine::Vector2 bulletNum{1, 1};

  std::string hitGfxName;
  Rts_DataType hitScaleDataType = Rts_DataType::Const;
  engine::Vector2 hitScale{1, 1};
  std::string hitSoundName;
  float hitSoundVolume = 1;

  bool useSubHitGfx = false;
  std::string subHitGfxName;
  float subHitGfxRadius = 1;
  engine::Vector2 subHitNumRange;
  int32_t subHitPlayPercent = 100;
  engine::Vector2 subHitDelayRange;

  Rts_MoveType m_eMoveType = Rts_MoveType::Line;
  Rts_DataType m_eDurationType = Rts_DataType::Const;
  engine::Vector2 speedRange{1, 1};
  float parabolaHeightScale = 1;
  bool updateRotation = false;
  engine::Ease ease = engine::Ease::Linear;
  engine::Vector2 customPathXRange, customPathYRange, customPathZRange;
  // Holds nothing until a curve is set, so test it before reading, even when the move type is
  // Custom.
  std::optional<engine::Curve> customCurve;
  bool useTargetRange = false;
  float targetRange = 2;

  Rts_UnitType unitType = Rts_UnitType::Arms;
  engine::Ref<Rts_AnimationBase> rtsMeshAnim;
  engine::Ref<engine::SceneObject> fireGfx, bulletGfx, hitGfx, subHitGfx;
  std::vector<engine::Ref<Rts_EffectBase>> rtsEffect;
  engine::Ref<LC_Unit_EffectNode> prefabEffectNode;
};
void Describe(engine::Class<RtsSkill>& type);

// The skills of all units: an asset of the kind "data".
class Rts_SkillData : public engine::Asset {
 public:
  // Does the whole search of GetSkill. Whoever needs the skill as well should call GetSkill once
  // and test for null.
  bool Contain(int32_t id) const { return GetSkill(id) != nullptr; }
  // The first that fits, or null.
  std::shared_ptr<RtsSkill> GetSkill(int32_t id) const;
  // The result is the list's own entry, not a copy: a change made through it is seen by all who
  // hold it.
  std::shared_ptr<RtsSkill> GetSkill(const std::string& resName) const;

  // May contain null entries; the lookups skip them, and other loops over it must do so too.
  std::vector<std::shared_ptr<RtsSkill>> allSkills;
};
void Describe(engine::Class<Rts_SkillData>& type);
