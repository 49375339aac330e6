#include "render/effects/FPlayGfxEvent.h"

#include "app/time/UT_TimeManager.h"
#include "engine/core/Class.h"
#include "render/effects/RD_Gfx.h"
#include "ui/helpers/UI_Helper.h"
#include "util/LC_Helper.h"

static double Now() {
  return UT_TimeManager::Instance()->GetProcessTime();
}

void FPlayGfxEvent::OnTriggered() {
  if (_prefabName.empty()) return;
  engine::Transform* parent = Actor() ? &Actor()->GetTransform() : nullptr;
  _gfx = UI_Helper::AllocGFX(_prefabName, parent, 0, true);
  if (!_gfx) return;
  _gfx->GetTransform().SetLocalPosition(_pos);
  _gfx->GetTransform().SetLocalScale(_scale);
  UI_Helper::SetAboveUI(_gfx, parent, _readerQuene);
  LC_Helper::SetGameObjectLayer(_gfx->Owner(), static_cast<int32_t>(LC_Helper::Layer::LY_UI), true);
  _gfx->m_eAttachedGfxMode = RD_Gfx::AttachedGFXMode::AGM_TRANSLATE;
  _gfx->Init();
  _gfx->Active(Now(), 0);
}

// Forwards, the effect manager plays it like any other.
void FPlayGfxEvent::OnUpdated(float) {
  if (_gfx && !(GetSequence()->IsPlaying() && GetSequence()->IsForward()))
    _gfx->Play(Now(), static_cast<float>(_speed));
}

void FPlayGfxEvent::OnPaused() {
  if (_gfx) _gfx->Deactive();
}

void FPlayGfxEvent::OnResumed() {
  if (_gfx && GetSequence()->IsForward()) _gfx->Active(Now(), 0);
}

void FPlayGfxEvent::_release() {
  UI_Helper::DeallocGFX(std::exchange(_gfx, nullptr));
}

void Describe(engine::Class<FPlayGfxEvent>& type) {
  using T = FPlayGfxEvent;
  type.Base<engine::SequenceEvent>()
      .Field<&T::_prefabName>()
      .Field<&T::_speed>()
      .Field<&T::_scale>()
      .Field<&T::_pos>()
      .Field<&T::_readerQuene>();
}
