/*
 * Shows one effect at a time, made on first use and kept by name in m_kEffectDic. Show hides the
 * last effect before it starts the next, and Hide stops the effect without giving it back to the
 * pool.
 */
#include "world/scene/RD_WorldTileGrid.h"

#include "app/pools/UT_PrefabPoolManager.h"
#include "engine/core/Class.h"
#include "render/effects/RD_Gfx.h"
#include "util/LC_Helper.h"

void RD_WorldTileGrid::Show(std::string chooseEffectName) {
  constexpr int32_t usualEffectRow = 117;
  if (chooseEffectName.empty()) chooseEffectName = LC_Helper::GetGameConfigStringValue(usualEffectRow);
  if (chooseEffectName == m_kLastEffectPrefabName) return;
  Hide();

  // A failed Alloc leaves an empty entry, so that name isn't asked of the pool again.
  const auto [effect, isNew] = m_kEffectDic.try_emplace(chooseEffectName);
  if (isNew)
    effect->second = UT_PrefabPoolManager::Instance()->Alloc<engine::SceneObject>(
        UT_PrefabPoolManager::PrefabType::PT_GFX, chooseEffectName, &GetTransform());
  m_kLastEffectPrefabName = chooseEffectName;
  m_kLastEffectGO = effect->second;
  if (!m_kLastEffectGO) return;
  m_kLastEffectGO->SetActive(true);
  LC_Helper::StartGfxEffect(m_kLastEffectGO->Get<RD_Gfx>());
}

void RD_WorldTileGrid::Hide() {
  // Without this, Show would take the same name for one still on display.
  m_kLastEffectPrefabName.clear();
  if (const auto effect = std::exchange(m_kLastEffectGO, nullptr)) {
    LC_Helper::StopGfxEffect(effect->Get<RD_Gfx>());
    effect->SetActive(false);
  }
}

void Describe(engine::Class<RD_WorldTileGrid>& type) {
  type.Base<engine::Component>();
}
