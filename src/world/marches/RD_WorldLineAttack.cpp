#include "world/marches/RD_WorldLineAttack.h"

#include "app/GameMain.h"
#include "engine/animation/Tweens.h"
#include "engine/core/Class.h"
#include "protocol/Groups.h"
#include "protocol/Marches.h"
#include "protocol/WorldEntries.h"
#include "stores/player/AS_UserInfo.h"
#include "stores/social/AS_League.h"
#include "ui/widgets/UI_ZireraIcon.h"
#include "world/data/LC_WorldManager.h"
#include "world/entries/LC_WorldEntryBase.h"
#include "world/marches/LC_GlobalAction_Base.h"

using enum Protocol::ActionType;
using enum Protocol::MapStageType;

static int32_t EntryTypeOf(const LC_WorldEntryBase* kView) {
  return kView && kView->m_kWorldEntryConfig ? kView->m_kWorldEntryConfig->EntryType : 0;
}

static bool IsMonster(const LC_WorldEntryBase* kView) {
  return Protocol::IsMonster(EntryTypeOf(kView));
}

bool RD_WorldLineAttack::IsAttackType(Protocol::ActionType eType) {
  return eType == AT_WORLDMAP_ATTCK || eType == AT_WORLDMAP_MASS;
}

bool RD_WorldLineAttack::IsAttacking(const Action& kAction) {
  return Protocol::IsAttacking(*kAction.m_kPB);
}

bool RD_WorldLineAttack::IsAttacking() const {
  return eStage == MST_WORKING && IsAttackType(m_eActionType);
}

LC_WorldEntryBase* RD_WorldLineAttack::GetAttackingMonster(const Action& kAction) {
  LC_WorldEntryBase* view =
      LC_WorldManager::Instance()->GetWorldEntryDataByTileID(kAction.m_iWorldTileID_End);
  return IsMonster(view) ? view : nullptr;
}

bool RD_WorldLineAttack::IsMonsterDead(const Action& kAction) {
  const auto entry = LC_WorldManager::Instance()->GetWorldEntryData(kAction.m_ullTargetWorldEntryID);
  return entry && IsMonster(entry->m_kVisibleData) && entry->m_kSimpleDataInfo &&
         Has(*entry->m_kSimpleDataInfo, Protocol::WorldDataStatus::WDS_Delete);
}

bool RD_WorldLineAttack::ShowZireraIcon(const Action& kAction) {
  const int32_t type =
      EntryTypeOf(LC_WorldManager::Instance()->GetWorldEntryDataByTileID(kAction.m_iWorldTileID_End));
  if (kAction.m_eActionType != AT_WORLDMAP_ATTCK || (type != 100 && (type < 401 || type > 404))) return false;
  return GameMain::Instance()->IsMyID(kAction.m_ullUserID) ||
         Store<AS_League>()->IsMyFriend(kAction.m_ullUserID) ||
         Store<AS_UserInfo>()->IsAttackMyCity(kAction.m_iWorldTileID_End);
}

void RD_WorldLineAttack::SetLinePos(int32_t iStartTile, int32_t iEndTile, int32_t iStartScope,
                                    int32_t iEndScope, Units kUnits) {
  m_bZireraBegin = false;
  RD_WorldLineBase::SetLinePos(iStartTile, iEndTile, iStartScope, iEndScope, std::move(kUnits));
}

void RD_WorldLineAttack::OnBeginUpdate(Action& kAction) {
  if (m_kMyArmySqure) {  // first, or a monster that has just come after a slain one would fall in its place
    m_kMyArmySqure->SetMonster(GetAttackingMonster(kAction));
    if (IsMonsterDead(kAction)) m_kMyArmySqure->SetMonsterDead();
  }
  if (m_bZireraBegin || (kAction.m_eActionStage == MST_WORKING && !IsAttacking(kAction))) return;
  const bool hasArrivedUnseen = !m_kMyArmySqure || eStage == Protocol::MapStageType();
  if (hasArrivedUnseen && kAction.m_eActionStage == MST_WORKING) {
    engine::Tweens::Kill(m_kTip);
    m_kTip->SetPosition(m_kLinePos_End - m_kLineDir * ArmySquare::attackRange);
  }
  if (!_isTipInView()) return _dropSquare();
  if (!m_kMyArmySqure) {
    m_kMyArmySqure = engine::Make<ArmySquare>(m_kUnitAsset, m_kTip, this, GetAttackingMonster(kAction));
    m_kMarchIsDirty = true;  // or troops that come into view on their way would march onto their target
  }
  m_kMyArmySqure->UpdateUnitPos(kAction);
}

void RD_WorldLineAttack::OnUpdateMarch(Action& kAction) {
  if (!m_kMyArmySqure) return RD_WorldLineBase::OnUpdateMarch(kAction);
  const bool hasNewTime = _takeRemainTime(kAction);
  // Attackers who come into view late would walk back to where they halt.
  if (m_kMarchIsDirty && IsAttackType(kAction.m_eActionType) &&
      Distance(m_kTip->Position(), m_kLinePos_End) < ArmySquare::attackRange)
    m_kTip->SetPosition(m_kLinePos_End - m_kLineDir * ArmySquare::attackRange);
  const bool hasTarget = m_kMyArmySqure->m_HasAttackTarget();
  const bool hasChanged = std::exchange(m_kMyArmySqure->m_LastHasAttackTarget, hasTarget) != hasTarget;
  if (std::exchange(m_kMarchIsDirty, false) || hasChanged || hasNewTime)
    m_kMyArmySqure->MoveToFirePos(kAction, m_kLinePos_End, m_kLineDir);
}

void RD_WorldLineAttack::OnEnterWorking(Action& kAction) {
  if (IsAttacking(kAction) && (!m_kMyArmySqure || m_kMyArmySqure->m_HasAttackTarget())) {
    if (m_kMyArmySqure && TroopFigures::SecondsToGo(*m_kTip) > 1)  // as after a speed-up
      m_kMyArmySqure->MoveToFirePos(kAction, m_kLinePos_End, m_kLineDir);
    return;
  }
  _show(false);
  if (m_kMyArmySqure) m_kMyArmySqure->ClearSprites();
}

void RD_WorldLineAttack::OnUpdateWorking(Action& kAction) {
  if (m_kMyArmySqure) m_kMyArmySqure->CloseDust();
  if (kAction.m_eActionType == AT_WORLDMAP_COLLECT) kAction.HideAction();
}

void RD_WorldLineAttack::OnEnterBack(Action& kAction) {
  RD_WorldLineBase::OnEnterBack(kAction);
  m_kUnitAsset = kAction.m_kAS_Unit;  // those who are left
  _dropSquare();
}

void RD_WorldLineAttack::OnUpdateBack(Action& kAction) {
  RD_WorldLineBase::OnUpdateBack(kAction);
  HideZirera();
}

void RD_WorldLineAttack::OnUpdate(Action&) {
  if (m_kMyArmySqure) m_kMyArmySqure->UpdateEffect();
}

void RD_WorldLineAttack::OnZireraBegin(int32_t iTileID) {
  if (iTileID != m_iEndTile) return;
  _dropSquare();
  m_bZireraBegin = true;
}

void RD_WorldLineAttack::DeleteWorldLine() {
  _dropSquare();
  HideZirera();
  RD_WorldLineBase::DeleteWorldLine();
}

void RD_WorldLineAttack::_dropSquare() {
  if (const engine::Owned<ArmySquare> square = std::move(m_kMyArmySqure)) square->ClearAll();
}

void RD_WorldLineAttack::HideZirera() {
  if (const engine::Ref<UI_ZireraIcon> icon = std::exchange(m_kZireraIcon, nullptr)) icon->OnZireraFinish();
}

void Describe(engine::Class<RD_WorldLineAttack>& type) {
  type.Base<RD_WorldLineBase>();
}
