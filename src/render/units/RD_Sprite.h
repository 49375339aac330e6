#pragma once

#include "engine/graphics/SpriteRenderer.h"
#include "render/units/Rts_AnimationBase.h"

// A flat figure that faces the camera and shows its unit from one of eight directions. Five are drawn, as
// "Blue_Tank_run_Angle045_0" and so on; the other three are their mirror images.
class RD_Sprite : public Rts_AnimationBase {
 public:
  void Init(int32_t unitID, SpriteColor color, SpriteAnimation anim, int32_t unit_angle, float scale,
            float height) override;
  void Init(int32_t unitID, SpriteColor color, SpriteAnimation anim, int32_t unit_angle, float scale,
            float height, int32_t row, int32_t line, int32_t squareIndex, int32_t squareRowIndex,
            int32_t squareTotalRow) override;

  // It keeps its own height.
  void SetPos(const engine::Vector3& pos) override { GetTransform().SetPosition({pos.x, m_fHeight, pos.z}); }
  engine::Tween& DoMovePos(const engine::Vector3& pos) override {
    return Rts_AnimationBase::DoMovePos({pos.x, m_fHeight, pos.z});
  }
  // Init and the plays do this; a later turn of the camera isn't followed.
  void FaceCamera();

  // It always loops, from a random frame on. The new frames show from the next tick on.
  void Play(int32_t angle, SpriteAnimation anim, WrapMode mode, float transitionDuration = 0) override;
  void PlayForce(int32_t angle, SpriteAnimation anim, WrapMode mode,
                 const engine::Callback<void()>& action = {}) override;
  void RemoveFromScene() override;

  // For frames that are painted red, on a material that can swap that for blue.
  void SetColor(SpriteColor color);

  static int32_t GetDisplayAngle(int32_t angle) { return QuantizeAngle(angle, 45); }
  // From "000" to "180".
  static std::string GetDisplayAngleStr(int32_t angle, bool& isMirrored);

 private:
  friend void Describe(engine::Class<RD_Sprite>& type);

  void OnStep() override;
  void GetAnimState(bool& isMirrored);

  static constexpr float m_fTickTime = 0.1f;

  engine::Ref<engine::SpriteRenderer> m_kSpriteRenderer;
  int32_t m_iFaceAngle = 0;  // as it was asked for
  SpriteColor m_iColor = SpriteColor::blue;
  float m_fScale = 1;
  float m_fHeight = 0;
  SpriteAnimation m_kAction = SpriteAnimation::run;
  int32_t m_iRow = 0;

  float m_fUpdateTime = 0;                                // since the last tick
  std::vector<engine::Held<engine::Sprite>> m_kAnimList;  // null where the atlas lacks a frame
  int32_t m_iAnimIndex = 0;                               // the next to show
  int32_t m_iAnimMax = 0;
  std::string m_fAtlasName;
};
