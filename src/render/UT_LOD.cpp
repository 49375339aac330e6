/*
 * Switches a target on or off by its distance from the camera's look-at point. OnCreated picks the
 * target, OnStep counts down to the next _check, and _check passes its result on each time,
 * changed or not. StopLODAndSetEnableTrue suspends this and StartLODAndResetEnable resumes it.
 */
#include "render/UT_LOD.h"

#include "app/GameMain.h"
#include "app/log/GS_GameLog.h"
#include "config/LC_DBManager.h"
#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "render/camera/CA_Controller_Base.h"
#include "world/entries/LC_WorldDeco.h"
#include "world/entries/LC_WorldEntryBase.h"

float UT_LOD::LODRange() {
  constexpr int32_t rangeRow = 106;
  constexpr float defaultRange = 25;
  const auto* row = LC_DBManager::Instance()->m_kCSVGameConfig->GetEntryPtr(rangeRow);
  return row ? row->ValueInt : defaultRange;
}

void UT_LOD::OnCreated() {
  // The serialized references go first; an ILOD on the same object is the last resort.
  m_kInterface = m_kWorldEntry.Get();
  if (!m_kInterface) m_kInterface = m_kWorldDeco.Get();
  if (!m_kInterface) m_kInterface = Get<ILOD>();
  if (!m_kInterface)
    GS_GameLog::LogError("Can not found 'WorldEntry' or 'WorldDeco' serialized.object name:" +
                         Owner()->Name());
}

void UT_LOD::OnStep() {
  if (m_fCheckTimer > 0)
    m_fCheckTimer -= engine::Clock::Delta();
  else
    _check();
}

void UT_LOD::_check() {
  // Asked each time: entries are also made while the city is shown.
  const auto game = GameMain::Instance();
  const engine::Ref<CA_Controller_Base> camera = game ? game->GetMainCameraCtrl() : nullptr;
  // Leaves the timer run down, so the next step tries again instead of waiting a whole period.
  if (!m_kInterface || !camera) return;
  m_fCheckTimer = checkPeriod;
  const engine::Vector3 offset = GetTransform().Position() - camera->GetRecordLookAtPoint();
  // The larger of the two offsets decides, which makes the area a square. With a range of 25, (24,
  // 24) is near and (25, 0) is not.
  m_bEnable = std::max(std::abs(offset.x), std::abs(offset.z)) < LODRange();
  m_kInterface->SetEnableWithDistance(m_bEnable);
}

void UT_LOD::StopLODAndSetEnableTrue() {
  if (!m_kInterface) return;
  SetEnabled(false);
  // Before the first check m_bEnable is false, so the target is switched on then too.
  if (!m_bEnable) m_kInterface->SetEnableWithDistance(true);
}

void UT_LOD::StartLODAndResetEnable() {
  SetEnabled(true);
  _check();
}

void Describe(engine::Class<UT_LOD>& type) {
  type.Base<engine::Behaviour>().Field<&UT_LOD::m_kWorldEntry>().Field<&UT_LOD::m_kWorldDeco>();
}
