#pragma once

#include "engine/scene/SceneObject.h"
#include "render/animation/WrapMode.h"
#include "ui/widgets/IGestureTap.h"

namespace engine {
class Tween;
}
class LC_Unit_EffectNode;
class RD_WorldLineBase;
class Rts_SkillData;
struct RtsSkill;

enum class SpriteAnimation { run = 0, attack = 1, idle = 2, die = 3 };
enum class SpriteColor { blue = 0, red = 1 };

// The nearest multiple of the step, from 0 up to 360 degrees.
constexpr int32_t QuantizeAngle(int32_t angle, int32_t step) {
  const int32_t shifted = angle + step / 2;
  return (shifted < 0 ? shifted + 360 : shifted) / step * step % 360;
}

// One small figure of a troop, be it a sprite or a model; RD_SpriteManager makes them. Angles are degrees.
class Rts_AnimationBase : public engine::Behaviour, public IGestureTap {
 public:
  // Shared by all figures; none until somebody sets it.
  static engine::Held<Rts_SkillData>& m_kSkillData();

  // On a march: the camera follows it, and its menu opens.
  void OnTap(const engine::TapGesture& ges) override;

  // For a unit id that the table lacks, these three leave the figure as it is.
  virtual void Init(int32_t unitID, SpriteColor color, SpriteAnimation anim, int32_t unit_angle, float scale,
                    float height);
  // With its place in a square.
  virtual void Init(int32_t unitID, SpriteColor color, SpriteAnimation anim, int32_t unit_angle, float scale,
                    float height, int32_t row, int32_t line, int32_t squareIndex, int32_t squareRowIndex,
                    int32_t squareTotalRow);
  // With a real shadow, or else with its painted one, the child "Shadow".
  virtual void InitRtsData(int32_t unitID, SpriteColor color, SpriteAnimation anim, int32_t unit_angle,
                           float scale, float height, bool realTimeShadow);

  virtual void SetPos(const engine::Vector3& /*pos*/) {}
  virtual void SetRotation() {}
  // Walks there, in 1.5 seconds.
  virtual engine::Tween& DoMovePos(const engine::Vector3& pos);
  // Its number in its square, counted row by row.
  virtual int32_t GetNumIndex() const;

  // What plays already goes on; PlayForce starts it anew.
  virtual void Play(int32_t angle, SpriteAnimation anim, WrapMode mode, float transitionDuration = 0);
  virtual void PlayForce(int32_t angle, SpriteAnimation anim, WrapMode mode,
                         const engine::Callback<void()>& action = {});
  // Back into its pool.
  virtual void RemoveFromScene() {}

  int32_t m_iUnitID = 0;
  int32_t m_iSquareIndex = 0;
  int32_t m_iSquareRowIndex = 0;
  int32_t m_iSquareTotalRow = 0;
  int32_t m_iLine = 0;  // its place in its row
  std::string m_kResName;
  engine::Ref<RD_WorldLineBase> m_kWorldLine;  // found at a tap
  engine::Ref<LC_Unit_EffectNode> m_kEffectNode;
  engine::Ref<engine::Transform> m_kTargetTrans;  // what it attacks
  std::shared_ptr<RtsSkill> m_kRtsSkill;

 private:
  friend void Describe(engine::Class<Rts_AnimationBase>& type);
};
