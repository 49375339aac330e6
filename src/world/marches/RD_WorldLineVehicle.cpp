#include "world/marches/RD_WorldLineVehicle.h"

#include "engine/core/Class.h"
#include "render/units/RD_SpriteManager.h"
#include "world/marches/LC_GlobalAction_Base.h"

void RD_WorldLineVehicle::OnEnterWorking(Action&) {
  _show(false);
  ClearSprite();
}

void RD_WorldLineVehicle::OnUpdate(Action& kAction) {
  if (kAction.m_eActionStage == Protocol::MapStageType::MST_WORKING) return;
  if (!_isTipInView()) return ClearSprite();
  if (m_UnitSpriteList.empty()) _createVehicle();
  for (const engine::Ref<Rts_AnimationBase>& sprite : m_UnitSpriteList)
    sprite->SetRotation();  // the tip may turn
  TroopFigures::Play(m_UnitSpriteList, *m_kTip, SpriteAnimation::run);
}

void RD_WorldLineVehicle::_createVehicle() {
  const engine::Ref<Rts_AnimationBase> sprite = RD_SpriteManager::Instance()->CreateSprite(
      m_iUnitID, SpriteAnimation::run, SpriteColor::blue, GetUnitAngle(), m_kTip->Position(),
      SceneType::ST_WORLD, 0, 0, 0, 0, 0);
  if (!sprite) return;
  sprite->GetTransform().SetParent(m_kTip, true);
  m_UnitSpriteList.push_back(sprite);
  if (m_bRaisesDust) m_kGfxDust = TroopFigures::TakeDust(*m_kTip, m_kTip->Position());
}

void RD_WorldLineVehicle::ClearSprite() {
  TroopFigures::Remove(m_UnitSpriteList);
  TroopFigures::ReturnDust(m_kGfxDust);
}

void RD_WorldLineVehicle::DeleteWorldLine() {
  ClearSprite();  // first: a full pool destroys the line with all that is below it
  RD_WorldLineBase::DeleteWorldLine();
}

void Describe(engine::Class<RD_WorldLineGather>& type) {
  type.Base<RD_WorldLineBase>();
}

void Describe(engine::Class<RD_WorldLineSpy>& type) {
  type.Base<RD_WorldLineBase>();
}
