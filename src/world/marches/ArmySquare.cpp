/*
 * Builds the sprites of a march and takes them through its fight. UpdateUnitPos drives this: the
 * sprites run while the tip glides, then walk to their fire places and shoot. MoveToFirePos starts
 * the glide, whose end sets the state for the walk, and the end of the walk sets the state for
 * firing. CreateArmy also fixes the first fire row of each unit id, which the fire places are
 * reckoned from, so it has to run before them.
 */
#include "world/marches/ArmySquare.h"

#include "app/GameMain.h"
#include "engine/animation/Tweens.h"
#include "engine/codecs/Text.h"
#include "engine/core/Clock.h"
#include "engine/core/Random.h"
#include "protocol/WorldEntries.h"
#include "render/units/RD_SpriteManager.h"
#include "stores/social/AS_League.h"
#include "ui/widgets/UI_UnitNum.h"
#include "util/LC_Helper.h"
#include "util/UT_Helper.h"
#include "world/entries/LC_WorldEntryBase.h"
#include "world/marches/LC_GlobalAction_Base.h"
#include "world/marches/RD_WorldLineAttack.h"

using engine::Random;
using engine::Ref;
using engine::Vector3;

static constexpr float fireGap = 0.4f;  // between fire rows, and within them

ArmySquare::ArmySquare(Units kUnits, engine::Transform* kNode, RD_WorldLineAttack* kLine,
                       LC_WorldEntryBase* kMonster)
    : m_kNode(kNode), m_kLine(kLine), m_kUnits(std::move(kUnits)), m_kAttackingMonster(kMonster) {}

// The death flag is cleared here, so SetMonsterDead has to follow in each frame for it to hold.
// The fight ends before the swap, so that the former monster is the one that goes to rest.
void ArmySquare::SetMonster(LC_WorldEntryBase* kMonster) {
  m_bMonsterDead = false;
  if (kMonster != m_kAttackingMonster) _endFight();
  m_kAttackingMonster = kMonster;
}

// One row stays one and four become three; every other count gives two.
int32_t ArmySquare::GetFirePositionRowNum(int32_t iRows) {
  return iRows == 1 ? 1 : iRows == 4 ? 3 : 2;
}

SpriteColor ArmySquare::GetSpriteColor() const {
  const uint64_t owner = m_kLine->m_lUserID;
  return GameMain::Instance()->IsMyID(owner) || Store<AS_League>()->IsMyFriend(owner) ? SpriteColor::blue
                                                                                      : SpriteColor::red;
}

// Rows are set one behind the other, with the block gap in place of the row spacing after the last
// row of a block. Two blocks of two rows, with a spacing of 0.5 and a gap of 1, stand at 0, 0.5,
// 1.5 and 2.
void ArmySquare::CreateArmy() {
  constexpr int32_t blockGapConfig = 97;  // in hundredths
  const float blockGap = static_cast<float>(LC_Helper::GetGameConfigIntValue(blockGapConfig)) / 100;
  m_kGuns.clear();
  float distance = 0, lastRowDistance = 0;
  int32_t row = 0, fireRow = 0, block = 0;
  for (const auto& [type, group] : TroopFigures::GroupByType(m_kUnits.get())) {
    const auto* unit = TroopFigures::RowOf(group.unitID);
    // A unit without a config row gets no rows, and so neither sprites nor a gun.
    const int32_t rows = unit ? UT_Helper::GetUnitDisplayNum(group.unitID, group.count, "MarchNumber") : 0;
    const size_t first = m_kSpriteList.size();
    for (int32_t i = 0; i < rows; ++i) {
      CreateRow(*unit, distance, row++, block, i, rows);
      lastRowDistance = distance;
      distance += i == rows - 1 ? blockGap : unit->WMRowSpacing;
    }
    // The interval is drawn at random for each block, so that blocks do not all shoot at once.
    if (m_kSpriteList.size() > first)
      m_kGuns.push_back({m_kSpriteList[first], Random::Range(unit->FireTimeMin, unit->FireTimeMax)});
    // The extra 1 leaves an empty fire row between blocks: blocks of 4, 1 and 2 rows start at fire
    // rows 0, 4 and 6.
    m_kNewUnitRowMap[group.unitID] = fireRow;
    fireRow += GetFirePositionRowNum(rows) + 1;
    ++block;
  }
  // Placed at the last row. It is kept when only the sprites are cleared and built again.
  if (!m_kGfxDust)
    m_kGfxDust = TroopFigures::TakeDust(*m_kNode, m_kNode->Position() - m_kNode->Forward() * lastRowDistance);
}

void ArmySquare::CreateRow(const CF_UnitConfig::DataEntry& kUnit, float fDistance, int32_t iRow,
                           int32_t iSquareIndex, int32_t iSquareRowIndex, int32_t iSquareTotalRow) {
  const Vector3 middle = m_kNode->Position() - m_kNode->Forward() * fDistance;
  for (int32_t line = 0; line < kUnit.LineMarchNumber; ++line) {
    // Centres the row on the line of march: five sprites get the columns 2, 1, 0, -1 and -2, four
    // get 1.5, 0.5, -0.5 and -1.5.
    const float column = static_cast<float>(kUnit.LineMarchNumber - 1) / 2 - static_cast<float>(line);
    const Ref<Rts_AnimationBase> sprite = RD_SpriteManager::Instance()->CreateSprite(
        kUnit.ID, SpriteAnimation::run, GetSpriteColor(), TroopFigures::AngleOf(*m_kNode),
        middle + m_kNode->Right() * (column * kUnit.WMColumnSpacing), SceneType::ST_WORLD, iRow, line,
        iSquareIndex, iSquareRowIndex, iSquareTotalRow);
    // The rest of the row is given up; the caller makes a gun only if the block has got a sprite.
    if (!sprite) return;
    sprite->GetTransform().SetParent(m_kNode, true);
    sprite->SetRotation();
    m_kSpriteList.push_back(sprite);
  }
}

// Entry types 200 to 299 are mines, and uid 0 means that nobody holds one. Without an entry or its
// config row a target is assumed.
bool ArmySquare::m_HasAttackTarget() const {
  const auto* row = m_kAttackingMonster ? m_kAttackingMonster->m_kWorldEntryConfig : nullptr;
  const bool isMine = row && row->EntryType / 100 == 2;
  return !isMine || m_kAttackingMonster->GetSimpleData()->uid != 0;
}

void ArmySquare::MoveToFirePos(const LC_GlobalAction_Base& kAction, const Vector3& kLineEnd,
                               const Vector3& kLineDir) {
  const bool hasTarget = m_HasAttackTarget();
  const bool isLate = RD_WorldLineAttack::IsAttacking(kAction);
  const bool attacks = hasTarget && (isLate || RD_WorldLineAttack::IsAttackType(kAction.m_eActionType));
  // An attack halts 3 short of the line's end, other marches with a target go right up to it, and
  // one to a free mine stops 1 short.
  const float shortOf = attacks ? attackRange : hasTarget ? 0 : 1;
  engine::Tween& move =
      TroopFigures::Glide(*m_kNode, kLineEnd - kLineDir * shortOf, isLate ? 1 : kAction.GetActionLeftTime());
  // The state is checked again on arrival, as SetState may have changed it during the glide; only
  // a march goes on to the walk.
  if (attacks)
    move.OnCompleted({this, [this] {
                        if (m_ArmyState == ArmyState::March) m_ArmyState = ArmyState::MoveToPostion;
                      }});
}

void ArmySquare::UpdateUnitPos(const LC_GlobalAction_Base& kAction) {
  if (m_kSpriteList.empty()) CreateArmy();
  // The state counts only after the tip has arrived. Until then, and whenever there is no fight,
  // the troops run and the monster is let go.
  if (!RD_WorldLineAttack::IsAttacking(kAction) || !m_HasAttackTarget() ||
      TroopFigures::SecondsToGo(*m_kNode) > 0) {
    _endFight();
    TroopFigures::Play(m_kSpriteList, *m_kNode, SpriteAnimation::run);
  } else if (m_ArmyState == ArmyState::MoveToPostion) {
    MoveForward();
  } else {
    FireAll();
  }
}

// In each frame, since the monster rests as soon as any others end their fight with it.
void ArmySquare::_fightMonster() {
  if (!m_kAttackingMonster) return;
  m_bFights = true;
  m_kAttackingMonster->PlayAttack(-m_kNode->Forward());
}

// A dead monster falls instead of going to rest. The exchange makes the rest play once for each
// fight; repeated in every frame, it would break off the attack that other troops keep up.
void ArmySquare::_endFight() {
  if (m_kAttackingMonster && m_bMonsterDead) return m_kAttackingMonster->PlayDeath();
  if (std::exchange(m_bFights, false) && m_kAttackingMonster) m_kAttackingMonster->PlayIdle();
}

void ArmySquare::MoveForward() {
  TroopFigures::Play(m_kSpriteList, *m_kNode, SpriteAnimation::run);
  // The first sprite stands for all. While it still walks no new walk is started, since
  // GetFirePositon draws random offsets and would give another place in each frame.
  if (m_kSpriteList.empty() || !engine::Tweens::Of(&m_kSpriteList.front()->GetTransform()).empty()) return;
  for (const Ref<Rts_AnimationBase>& sprite : m_kSpriteList) {
    engine::Tween& walk = sprite->DoMovePos(GetFirePositon(*sprite));
    if (sprite == m_kSpriteList.front()) walk.OnCompleted({this, [this] { m_ArmyState = ArmyState::Fire; }});
  }
}

// Example: 4 rows of 5 sprites share 3 fire rows, so perRow is 20 / 3 + 1 = 7. Index 9 falls in
// row 9 / 7 = 1 at 9 % 7 = 2, which is -1 from the middle. For the first block the row becomes 1 +
// 0 - 2 = -1, one row ahead of the tip.
std::pair<int32_t, int32_t> ArmySquare::_fireSlot(const Rts_AnimationBase& kSprite) const {
  const int32_t rows = kSprite.m_iSquareTotalRow;
  // The added 1 makes up for the integer division; without it the last sprites would spill into a
  // further row.
  const int32_t perRow =
      rows * TroopFigures::RowOf(kSprite.m_iUnitID)->LineMarchNumber / GetFirePositionRowNum(rows) + 1;
  const int32_t index = kSprite.GetNumIndex();
  return {index / perRow + m_kNewUnitRowMap.at(kSprite.m_iUnitID) - 2,
          GetDistanceFromCenter(index % perRow, perRow)};
}

// The outer ones of a row step a little forward, and every other row is shifted aside.
Vector3 ArmySquare::GetFirePositon(const Rts_AnimationBase& kSprite) const {
  const auto [row, place] = _fireSlot(kSprite);
  const auto outward = static_cast<float>(std::abs(place));
  // A sprite at place 3 of row -2 stands 0.8 ahead for its row and another 0.2 to 0.3 for its
  // place.
  const float ahead = Random::Range(outward / 15, outward / 10) - static_cast<float>(row) * fireGap;
  const float aside =
      static_cast<float>(place) * fireGap + Random::Range(0.1f, 0.2f) * (row % 2 == 0 ? 1.0f : -1.0f);
  return m_kNode->Position() + m_kNode->Forward() * ahead + m_kNode->Right() * aside;
}

// Each gun keeps its own time, counted only while the troops fire, so the first shot comes after a
// full interval.
void ArmySquare::FireAll() {
  _fightMonster();
  for (Gun& gun : m_kGuns) {
    gun.elapsed += engine::Clock::Delta();
    if (gun.elapsed <= gun.interval || !gun.sprite) continue;
    gun.elapsed = 0;
    LineFire(*gun.sprite);
  }
  TroopFigures::Play(m_kSpriteList, *m_kNode, SpriteAnimation::attack);
}

// The volley starts on the middle line at the fire row of the block's first sprite, not at the
// sprite itself.
void ArmySquare::LineFire(const Rts_AnimationBase& kSprite) {
  const Vector3 from =
      m_kNode->Position() - m_kNode->Forward() * (static_cast<float>(_fireSlot(kSprite).first) * fireGap);
  // Blocks count from 0 but effect names from 1, so the first block uses the one that ends in
  // "_1".
  const std::string effect =
      engine::Concat(TroopFigures::RowOf(kSprite.m_iUnitID)->Bullet, "_", kSprite.m_iSquareIndex + 1);
  m_kFire.Volley(kSprite.m_iUnitID, effect, from, m_kNode->Forward(), m_kLine->GetLinePos_End());
}

void ArmySquare::Fire(int32_t iUnitID, const engine::SceneObject& kOrigin, const Vector3& kTarget) {
  m_kFire.Fire(iUnitID, kOrigin.GetTransform().Position(), kTarget);
}

void ArmySquare::DisplayDamage(const Vector3& kPosition, int32_t iAmount) const {
  if (Random::Range(1, 7) == 1) TroopFigures::ShowNumber("FX_ui_AddUnitNumber", kPosition, iAmount);
}

void ArmySquare::AddTitle(engine::Transform& kNode) const {
  if (const Ref<UI_UnitNum> label = TroopFigures::TakeLabel(kNode)) label->SetUnitNum(1000, {0, 0, 1, 1});
}

// The fight ends first, or the monster would go on attacking troops that are gone.
void ArmySquare::ClearAll() {
  _endFight();
  ClearSprites();
  m_kFire.Clear();
  CloseDust();
}
