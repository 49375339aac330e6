/*
 * Lends out live pictures of units and counts their users. The first PlayAction for a unit, action
 * and rounded angle sets up a rig and a texture; later ones only raise the count. The StopAction
 * that brings the count to zero destroys the rig and drops the entry. Both round the angle alike,
 * so a stop matches any angle in the same step.
 */
#include "render/units/RD_SpriteRenderManager.h"

#include "app/pools/UT_PrefabPoolManager.h"
#include "config/LC_DBManager.h"
#include "engine/core/Class.h"
#include "render/units/RD_SpriteRender.h"
#include "render/units/Rts_AnimationBase.h"

using engine::Ref;

void RD_SpriteRenderManager::Init() {
  // The map is emptied before the rigs go, so none of them can be found in it meanwhile. The
  // counts go too: a late StopAction finds no entry and does nothing, unless the picture has been
  // played anew.
  for (const auto& [key, shared] : std::exchange(m_kSpriteRenderMap, {}))
    if (shared.rig) engine::Destroy(shared.rig->Owner());
}

int32_t RD_SpriteRenderManager::GetDisplayAngle(int32_t angle) {
  // Half a step is 7 in whole numbers: 7 becomes 0, 8 becomes 15, and 353 wraps round to 0.
  return QuantizeAngle(angle, 15);
}

Ref<engine::RenderTexture> RD_SpriteRenderManager::PlayAction(int32_t unitId, AnimationName action,
                                                              int32_t angle) {
  // Unit 12 at 90 degrees with an action of value 3 gives 120,900,003. Keys stay distinct as long
  // as action values lie from 0 to 9999.
  const int64_t key = getKey(unitId, action, GetDisplayAngle(angle));
  if (!m_kSpriteRenderMap.contains(key)) {
    const Ref<RD_SpriteRender> rig = loadSpriteRender(unitId);
    if (!rig) return nullptr;
    const int32_t side = std::max(rig->Width(), 1);
    const auto texture = engine::MakeAsset<engine::RenderTexture>(side, side);
    texture->SetName("RD_SpriteRenderManager.PlayAction");
    // The entry starts with no users; the count is raised below, for new and shared pictures
    // alike.
    m_kSpriteRenderMap[key] = {rig, texture};
    rig->Init(texture, unitId, action, angle);
  }
  Shared& shared = m_kSpriteRenderMap[key];
  ++shared.users;
  return shared.texture.Reference();
}

void RD_SpriteRenderManager::StopAction(int32_t unitId, AnimationName action, int32_t angle) {
  const auto found = m_kSpriteRenderMap.find(getKey(unitId, action, GetDisplayAngle(angle)));
  if (found == m_kSpriteRenderMap.end() || --found->second.users > 0) return;
  if (found->second.rig) engine::DestroyNow(found->second.rig->Owner());  // its place is free from now on
  m_kSpriteRenderMap.erase(found);
}

Ref<RD_SpriteRender> RD_SpriteRenderManager::loadSpriteRender(int32_t unitId) const {
  const auto* unit = LC_DBManager::Instance()->m_kCSVUnitConfig->GetEntryPtr(unitId);
  if (!unit) return nullptr;
  const auto object = UT_PrefabPoolManager::Instance()->Alloc<engine::SceneObject>(
      UT_PrefabPoolManager::PrefabType::PT_MODEL, std::string(unit->SpriteRender));
  if (!object) return nullptr;
  const engine::Vector3 position = object->GetTransform().Position();
  // This rig isn't in the map yet, so it can't block a place for itself.
  object->GetTransform().SetPosition({position.x, _freeHeight(), position.z});
  return object->Get<RD_SpriteRender>();
}

// Takes the first free multiple of 1000 downwards: with rigs at -1000 and -3000 the answer is
// -2000. Whole thousands are exact in a float, and the comparison with == relies on that.
float RD_SpriteRenderManager::_freeHeight() const {
  constexpr float spacing = 1000;
  float height = -spacing;
  const auto standsThere = [&](const auto& entry) {
    return entry.second.rig && entry.second.rig->GetTransform().Position().y == height;
  };
  while (std::ranges::any_of(m_kSpriteRenderMap, standsThere)) height -= spacing;
  return height;
}

void Describe(engine::Class<RD_SpriteRenderManager>& type) {
  type.Base<engine::Behaviour>();
}
