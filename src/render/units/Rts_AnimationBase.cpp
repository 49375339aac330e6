/*
 * Holds what all figures share: the answer to a tap, the place in a square, the plain shadow
 * setting and a default walk. The longer Init stores the place and hands the rest to the shorter
 * one, which a derived class overrides. Bodies left empty here are for derived classes to fill.
 * The skill data is kept once per game, not in each figure.
 */
#include "render/units/Rts_AnimationBase.h"

#include "app/GameMain.h"
#include "app/lua/LC_LuaHelper.h"
#include "app/scenes/LC_SceneManager.h"
#include "config/LC_DBManager.h"
#include "engine/animation/Tweens.h"
#include "engine/core/Class.h"
#include "engine/graphics/MeshRenderer.h"
#include "render/units/Rts_SkillData.h"
#include "world/marches/LC_GlobalActionManager.h"
#include "world/marches/MarchMenu.h"
#include "world/marches/RD_WorldLineBase.h"
#include "world/scene/LC_Scene_World.h"

namespace {

// A type known only here gives the skill data a PerGame entry of its own.
struct SharedSkillData {
  engine::Held<Rts_SkillData> data;
};

}  // namespace

engine::Held<Rts_SkillData>& Rts_AnimationBase::m_kSkillData() {
  return engine::PerGame<SharedSkillData>()->data;
}

void Rts_AnimationBase::OnTap(const engine::TapGesture&) {
  const engine::Transform* tip = GetTransform().Parent();
  // The line sits two levels up: the figure's parent is the tip, and the tip's parent carries the
  // line. The result is stored at each tap, even when it is null, so no line from an earlier tap
  // remains.
  m_kWorldLine = tip && tip->Parent() ? tip->Parent()->Get<RD_WorldLineBase>() : nullptr;
  if (!m_kWorldLine) return;
  const uint64_t id = m_kWorldLine->GetTargetActionID();
  // The camera is told to follow before the march is looked up, so this happens even when no march
  // has that id.
  if (const auto world = LC_SceneManager::Instance()->GetWorldScene()) world->SetFollowID(id);

  const auto march = LC_GlobalActionManager::Instance()->FindAction(id);
  if (!march) return;
  const bool isMine = GameMain::Instance()->IsMyID(march->m_kPB->uid);
  // For somebody else's march the call is still made, but with an empty list of actions.
  LC_LuaHelper::CallMoveMapAction(m_kWorldLine->m_kTip->Owner(), id,
                                  isMine ? ActionsAtTroops(*march) : std::vector<int32_t>());
}

void Rts_AnimationBase::Init(int32_t, SpriteColor, SpriteAnimation, int32_t, float, float) {}

void Rts_AnimationBase::Init(int32_t unitID, SpriteColor color, SpriteAnimation anim, int32_t unit_angle,
                             float scale, float height, int32_t /*row*/, int32_t line, int32_t squareIndex,
                             int32_t squareRowIndex, int32_t squareTotalRow) {
  if (!LC_DBManager::Instance()->m_kCSVUnitConfig->GetEntryPtr(unitID)) return;
  m_iLine = line;
  m_iSquareIndex = squareIndex;
  m_iSquareRowIndex = squareRowIndex;
  m_iSquareTotalRow = squareTotalRow;
  // A virtual call, so a derived class runs its own Init from here. The place is stored first so
  // that it can be read there.
  Init(unitID, color, anim, unit_angle, scale, height);
}

void Rts_AnimationBase::InitRtsData(int32_t, SpriteColor, SpriteAnimation, int32_t, float, float,
                                    bool realTimeShadow) {
  // Only one kind of shadow is meant to show. With a real one the painted child is hidden and the
  // renderers keep their settings; otherwise the renderers neither cast nor receive shadows.
  if (realTimeShadow) {
    if (const auto painted = GetTransform().Child("Shadow")) painted->Owner()->SetActive(false);
    return;
  }
  for (const auto& renderer : Owner()->GetAllBelow<engine::MeshRenderer>(true)) {
    renderer->SetCastsShadows(false);
    renderer->SetReceivesShadows(false);
  }
}

engine::Tween& Rts_AnimationBase::DoMovePos(const engine::Vector3& pos) {
  return engine::Tweens::Move(&GetTransform(), pos, 1.5f);
}

int32_t Rts_AnimationBase::GetNumIndex() const {
  const auto* unit = LC_DBManager::Instance()->m_kCSVUnitConfig->GetEntryPtr(m_iUnitID);
  // With 4 figures to a row, row 2 and place 3 give 3 + 2 * 4 = 11. Without a table entry only the
  // place in the row counts. The Inits of this class don't set m_iUnitID, so a derived class has
  // to.
  return m_iLine + (unit ? m_iSquareRowIndex * unit->LineMarchNumber : 0);
}

// A class that overrides neither of these ignores the request, and the action passed to PlayForce
// isn't called.
void Rts_AnimationBase::Play(int32_t, SpriteAnimation, WrapMode, float) {}
void Rts_AnimationBase::PlayForce(int32_t, SpriteAnimation, WrapMode, const engine::Callback<void()>&) {}

void Describe(engine::Class<Rts_AnimationBase>& type) {
  type.Base<engine::Behaviour>();
}
