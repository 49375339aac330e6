#pragma once

#include "engine/scene/Behaviour.h"
#include "engine/scene/SceneObject.h"

class LC_BattleUnitBase;
class RD_Gfx;

// How a hero's skill looks and sounds; it deals no damage. It sits on an effect of the pool PT_GFX_RTS, and
// each use is InitSkill, UpdateRound in each frame until IsEnd, and OnEndFire. Times are process times.
class LC_BattleSkill_Base : public engine::Behaviour {
 public:
  using Vector3 = engine::Vector3;
  using Quaternion = engine::Quaternion;
  using Objects = std::vector<engine::Ref<engine::SceneObject>>;

  void InitSkill(int32_t skillID, const Vector3& position, const Quaternion& rotation, bool isDefender);
  virtual void UpdateRound(double currentTime);
  bool IsEnd() const { return m_bReturned || _isOver(); }
  // Gives back its object and all that it has taken; a second call does nothing.
  void OnEndFire();

  bool CanFire(const Vector3& aim, double currentTime) const;
  void Fire() { --m_LastRound; }
  void OnFire();  // has the battle watch over its object
  engine::Task Hit(std::vector<engine::Ref<LC_BattleUnitBase>> units);
  virtual void OnHit(LC_BattleUnitBase* unit);

  int32_t SkillID() const { return m_SkillID; }
  int32_t ID() const { return m_ID; }  // its running number
  void SetID(int32_t id) { m_ID = id; }
  Vector3 SkillPosition() const { return m_StartPos + m_Rotation * m_OffsetPos; }
  const Quaternion& SkillRotation() const { return m_Rotation; }

  // Each is drawn anew.
  Vector3 GetEffectRandomScale() const;  // the same on all axes
  Vector3 GetHitEffectRandomScale() const;
  float GetSkillSpeed() const;

  void PlayFireSound() const;
  // An effect with the hit's sound, after the delay. The task doesn't need the skill any more.
  engine::Task PlayHitGfx(const std::string& name, const Vector3& scale, engine::Transform* target,
                          float delay) const;
  engine::Task PlayHitGfx(const std::string& name, const Vector3& scale, const Vector3& position,
                          const std::optional<Quaternion>& rotation, float delay) const;
  engine::Task PlayHitGfx(const std::string& name, const Vector3& scale, const Vector3& position,
                          float delay) const;

  // ---- Set in the template
  Vector3 m_SkillSpeed;  // x the lowest, y the highest
  Vector3 m_OffsetPos;
  std::vector<Vector3> m_EffectScale, m_HitEffectScale;  // one scale, or the two ends of a range
  float m_fSkillCD = 0;
  std::string fireEffectName, fireSoundName, hitEffectName, hitSoundName;
  float fireSoundVolume = 1, hitSoundVolume = 1;

  int32_t m_LastRound = 0;  // the rounds that are left
  double m_fLastSkillStartTime = 0;

 protected:
  static double _processTime();
  static engine::Ref<engine::SceneObject> _alloc(const std::string& name,
                                                 engine::Transform* parent = nullptr);
  static void _dealloc(Objects& effects);  // and empties the list
  // Of its side; null outside of a battle.
  engine::Ref<engine::Transform> _launchPoint() const;
  void _playHitSound() const;
  void _showHit(const LC_BattleUnitBase& unit, float delay) const;

  bool m_IsDefender = false;
  Vector3 m_StartPos;
  Quaternion m_Rotation;
  bool m_bReturned = false;  // its object may be somebody else's by now

 private:
  friend void Describe(engine::Class<LC_BattleSkill_Base>& type);

  // What the kinds add.
  virtual void _start() {}
  virtual bool _isOver() const;  // unless they say otherwise, when the own effect is
  virtual void _release() {}

  int32_t m_ID = 0, m_SkillID = 0;
  double m_fCreateTime = 0;
  engine::Ref<RD_Gfx> m_kGfx;
};
