#pragma once

#include "battle/classic/skills/LC_BattleSkill_Base.h"

// The kinds of hero skills, named by their numbers. Their object stays where the pool has put it, unless
// told.

class LC_BattleSkill_10001 : public LC_BattleSkill_Base {};
class LC_BattleSkill_1005001 : public LC_BattleSkill_Base {};
class LC_BattleSkill_Continuous : public LC_BattleSkill_Base {};

// Flies from the launch point to its position, and grows on the way.
class LC_BattleSkill_1002001 : public LC_BattleSkill_Base {
 private:
  void _start() override;
};

// A volley from high behind the launch point. It ends some time after the first shot has landed.
class LC_BattleSkill_1003001 : public LC_BattleSkill_Base {
 public:
  void UpdateRound(double currentTime) override;
  void AllocGfx(const Vector3& target);  // one shot
  void DoPath(engine::SceneObject* shot, const Vector3& target);
  // Points near t that differ from it in x and y.
  static Vector3 RandomRange(const Vector3& t, float r);
  static Vector3 RandomCircle(const Vector3& t, float r);

  int32_t m_kPathNumber = 3;  // the points between a shot's start and its target

 private:
  void _start() override;
  bool _isOver() const override { return false; }
  void _release() override;
  void _land(engine::Transform& shot, const Vector3& target);

  engine::Ref<engine::Transform> m_kSkillBeginTransform;
  Vector3 m_kStartPos;
  Objects m_kGfxList, m_kHitGfxList;
  std::optional<double> m_kSecondStartTime;  // when the first shot landed
};

// Appears at its position.
class LC_BattleSkill_1004001 : public LC_BattleSkill_Base {
 private:
  void _start() override;
};

// Covers the ground with a grid of effects.
class LC_BattleSkill_1006001 : public LC_BattleSkill_Base {
 public:
  // iGfxNum is the columns times 1000 plus the rows. Its own object is the first of them.
  void CreateSquareEffect(int32_t iGfxNum, const std::string& effectName, const Quaternion& rotation);

 private:
  void _release() override { _dealloc(m_kGfxList); }

  Objects m_kGfxList;  // the others
};

// Its hits are heard at once and seen within four seconds.
class LC_BattleSkill_FullScreen : public LC_BattleSkill_Base {
 public:
  void OnHit(LC_BattleUnitBase* unit) override;
};

// Bullets that jump to the sky above the enemies. It ends two seconds after the last has arrived.
class LC_BattleSkill_1008001 : public LC_BattleSkill_FullScreen {
 public:
  void OnHit(LC_BattleUnitBase* /*unit*/) override { _playHitSound(); }
  // Bullet 0 aims at their middle, the others to either side of it in turn.
  void FireBullet(engine::Transform* t, int32_t i);

  float m_kJumpPower = 45;
  int32_t m_kNumJunms = 1;
  float m_kTargetHeightStart = 5, m_kTargetHeightEnd = 25;

 private:
  void _start() override { m_kSecondStartTime.reset(); }
  bool _isOver() const override;
  void _release() override { _dealloc(effects); }
  void OnEndFirstStep(engine::Transform& bullet, const Vector3& point);

  Objects effects;
  std::optional<double> m_kSecondStartTime;  // when the last bullet arrived
};

// Scatters hits below itself until something has moved it to its position.
class LC_BattleSkill_Scatter : public LC_BattleSkill_Base {
 public:
  void OnHit(LC_BattleUnitBase* unit) override;  // seen after the time of a flight to it

 protected:
  void _start() override;

 private:
  void OnStep() override;
  bool _isOver() const override;

  std::optional<Vector3> targetPos;
  float HitEffectTime = 0;  // since the last scatter
};

// Begins at its position.
class LC_BattleSkill_1011001 : public LC_BattleSkill_Scatter {
 private:
  void _start() override;
};

class LC_BattleSkill_1013001 : public LC_BattleSkill_Scatter {
 public:
  void OnHit(LC_BattleUnitBase* unit) override;

  std::vector<engine::Ref<LC_BattleUnitBase>> mTargetList;  // those that it has hit

 private:
  void _release() override { mTargetList.clear(); }
};

// Its hits are heard at once and seen within a second.
class LC_BattleSkill_1012001 : public LC_BattleSkill_Base {
 public:
  void OnHit(LC_BattleUnitBase* unit) override;
};

// Appears at its position, and gives further effects back with its own.
class LC_BattleSkill_1015001 : public LC_BattleSkill_1004001 {
 public:
  Objects mOtherEffects;

 private:
  void _release() override { _dealloc(mOtherEffects); }
};

// Those without settings of their own.
template <std::derived_from<LC_BattleSkill_Base> T>
void Describe(engine::Class<T>& type) {
  type.template Base<LC_BattleSkill_Base>();
}
void Describe(engine::Class<LC_BattleSkill_1003001>& type);
void Describe(engine::Class<LC_BattleSkill_1008001>& type);
