// Cities take off and land, and monsters die, in place of jumping and vanishing.
#include "app/scenes/UT_CoroutineManager.h"
#include "protocol/WorldEntries.h"
#include "render/UT_LOD.h"
#include "render/animation/RD_Visible_Animator.h"
#include "world/data/LC_WorldManager.h"
#include "world/entries/LC_WorldEntryBase.h"

using engine::Ref;
using engine::Seconds;
using engine::Task;

static std::optional<float> LengthOf(const LC_WorldEntryBase& kView, AnimationName eName) {
  const Ref<RD_Visible_Animator> animator = kView.Owner()->GetBelow<RD_Visible_Animator>();
  if (!animator) return std::nullopt;
  const auto animation = animator->GetAnimation(eName);
  return animation ? std::optional(animation->m_fAnimationLength) : std::nullopt;
}

void LC_WorldManager::PlayMoveCity(const Entry& kEntry, int32_t iFromTileID, int32_t iToTileID) {
  if (!kEntry || !kEntry->m_kVisibleData || (iFromTileID == -1 && iToTileID == -1)) return;
  kEntry->m_iMovedTo = iToTileID;
  const Ref<UT_LOD> lod = kEntry->m_kVisibleData->Get<UT_LOD>();
  if (lod) lod->StopLODAndSetEnableTrue();
  UT_CoroutineManager::Instance()->StartCast(_moveCity(kEntry, iFromTileID, iToTileID, lod));
}

Task LC_WorldManager::_moveCity(Entry kEntry, int32_t iFromTileID, int32_t iToTileID, Ref<UT_LOD> kLOD) {
  const Ref<LC_WorldEntryBase>& view = kEntry->m_kVisibleData;  // it may go or be replaced during a wait
  m_fPreTime = LengthOf(*view, AnimationName::WALK_1).value_or(m_fPreTime);
  m_fPreTime2 = LengthOf(*view, AnimationName::WALK_2).value_or(m_fPreTime2);
  const bool isLeaving = iToTileID == -1;

  if (iFromTileID != -1) {
    view->ResetPosition(iFromTileID);
    view->m_bPositionLock = true;
    view->PlayAnimation(AnimationName::WALK_1, true, false);
    if (isLeaving && kLOD) kLOD->StartLODAndResetEnable();
    co_await Seconds(m_fPreTime);
  }

  if (isLeaving) {
    kEntry->DestoryVisibleData();
  } else if (view) {
    view->m_bPositionLock = false;
    view->ResetPosition(iToTileID);
    view->PlayAnimation(AnimationName::WALK_2, true, false);
  }
  co_await Seconds(m_fPreTime2);

  // Also when the view has gone back to its pool, or its next user would never be hidden by distance.
  if (!isLeaving && kLOD) kLOD->StartLODAndResetEnable();
  if (!view) co_return;
  view->PlayAnimation(AnimationName::IDLE_1, true, false);
  if (isLeaving && kEntry->m_kSimpleDataInfo) {
    view->m_bPositionLock = false;
    view->ResetPosition(kEntry->m_kSimpleDataInfo->tileId);
  }
}

static Task Die(LC_WorldManager::Entry kEntry) {
  if (const std::optional<float> length = LengthOf(*kEntry->m_kVisibleData, AnimationName::DEAD_1)) {
    kEntry->m_kVisibleData->PlayDeath();
    co_await Seconds(*length);
  }
  kEntry->DestoryVisibleData();
}

void LC_WorldManager::PlayMonsterDead(const Entry& kEntry) {
  if (kEntry && kEntry->m_kVisibleData) UT_CoroutineManager::Instance()->StartCast(Die(kEntry));
}
