#include "render/units/RD_Sprite.h"

#include "app/GameMain.h"
#include "app/pools/UT_PrefabPoolManager.h"
#include "config/LC_DBManager.h"
#include "engine/animation/Tweens.h"
#include "engine/codecs/Text.h"
#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/core/Random.h"
#include "render/camera/CA_GameCamera.h"
#include "render/units/RD_SpriteManager.h"
#include "ui/core/UI_SpriteManager.h"

using engine::Concat;

void RD_Sprite::Init(int32_t unitID, SpriteColor color, SpriteAnimation anim, int32_t unit_angle, float scale,
                     float height) {
  const auto* unit = LC_DBManager::Instance()->m_kCSVUnitConfig->GetEntryPtr(unitID);
  if (!unit) return;
  m_iUnitID = unitID;
  m_kResName = unit->BattleResName;
  m_iColor = color;
  m_fScale = scale;
  m_fHeight = height;
  m_kSpriteRenderer = Get<engine::SpriteRenderer>();
  GetTransform().SetLocalScale(engine::Vector3::One() * m_fScale);
  PlayForce(unit_angle, anim, WrapMode::Loop);
  m_kSpriteRenderer->SetSprite(m_kAnimList[m_iAnimIndex]);
}

void RD_Sprite::Init(int32_t unitID, SpriteColor color, SpriteAnimation anim, int32_t unit_angle, float scale,
                     float height, int32_t row, int32_t line, int32_t squareIndex, int32_t squareRowIndex,
                     int32_t squareTotalRow) {
  if (LC_DBManager::Instance()->m_kCSVUnitConfig->GetEntryPtr(unitID)) m_iRow = row;
  Rts_AnimationBase::Init(unitID, color, anim, unit_angle, scale, height, row, line, squareIndex,
                          squareRowIndex, squareTotalRow);
}

void RD_Sprite::FaceCamera() {
  const auto cameras = GameMain::Instance()->m_kMainCamera;
  if (const auto camera = cameras ? cameras->GetCurCamera() : nullptr)
    GetTransform().SetRotation(camera->GetTransform().Rotation());
}

void RD_Sprite::Play(int32_t angle, SpriteAnimation anim, WrapMode mode, float) {
  if (angle != m_iFaceAngle || anim != m_kAction) PlayForce(angle, anim, mode);
}

void RD_Sprite::PlayForce(int32_t angle, SpriteAnimation anim, WrapMode, const engine::Callback<void()>&) {
  m_iFaceAngle = angle;
  m_kAction = anim;
  FaceCamera();
  bool isMirrored = false;
  GetAnimState(isMirrored);
  m_kSpriteRenderer->SetFlipX(isMirrored);
}

std::string RD_Sprite::GetDisplayAngleStr(int32_t angle, bool& isMirrored) {
  const int32_t direction = GetDisplayAngle(angle);
  isMirrored = direction > 180;
  std::string text = engine::ToText(isMirrored ? 360 - direction : direction);
  if (text.size() < 3) text.insert(0, 3 - text.size(), '0');
  return text;
}

void RD_Sprite::GetAnimState(bool& isMirrored) {
  // The two vehicles that march without a troop have an atlas of their own, in both colours.
  constexpr int32_t animatedExtra = 3401001, stillExtra = 3401002;
  const bool isExtra = m_iUnitID == animatedExtra || m_iUnitID == stillExtra;
  m_fAtlasName = isExtra ? "ALLSprite0" : m_iColor == SpriteColor::red ? "Red_ALLSprite" : "ALLSprite";
  m_iAnimMax = m_iUnitID == stillExtra ? 1 : 10;

  const std::string stem = Concat(RD_SpriteManager::GetColorName(m_iColor), "_", m_kResName, "_",
                                  RD_SpriteManager::GetAnimationName(m_kAction), "_Angle",
                                  GetDisplayAngleStr(m_iFaceAngle, isMirrored), "_");
  const auto sprites = UI_SpriteManager::Instance();
  m_kAnimList.assign(m_iAnimMax, nullptr);
  m_iAnimIndex = engine::Random::Range(0, m_iAnimMax);
  for (int32_t i = 0; i < m_iAnimMax; ++i)
    m_kAnimList[i] = sprites->LoadAtlasSprite(m_fAtlasName, Concat(stem, i));
}

void RD_Sprite::OnStep() {
  m_fUpdateTime += engine::Clock::Delta();
  if (m_fUpdateTime <= m_fTickTime || m_kAnimList.empty() || !m_kSpriteRenderer) return;
  m_fUpdateTime = 0;
  m_kSpriteRenderer->SetSprite(m_kAnimList[m_iAnimIndex]);
  m_iAnimIndex = (m_iAnimIndex + 1) % m_iAnimMax;
}

void RD_Sprite::SetColor(SpriteColor color) {
  if (engine::Material* material = Get<engine::SpriteRenderer>()->OwnMaterial())
    material->SetNumber("_SwapColor", color == SpriteColor::blue ? 1 : 0);
}

void RD_Sprite::RemoveFromScene() {
  if (!IsAlive()) return;
  engine::Tweens::Kill(&GetTransform());  // or its next owner's figure would walk on
  GetTransform().SetParent(nullptr);
  UT_PrefabPoolManager::Instance()->Dealloc(UT_PrefabPoolManager::PrefabType::PT_SPRITE, Owner());
}

void Describe(engine::Class<RD_Sprite>& type) {
  type.Base<Rts_AnimationBase>();
}
