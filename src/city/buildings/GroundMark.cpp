#include "city/buildings/GroundMark.h"

#include "city/buildings/BuildingEffects.h"
#include "render/effects/RD_Gfx.h"
#include "util/LC_Helper.h"

using engine::Ref;

void GroundMark::Show(const Play& play) {
  const auto show = [&](Ref<RD_Gfx>& effect, std::string_view name) {
    if (effect)
      LC_Helper::StartGfxEffect(effect);
    else
      effect = play(name);
  };
  show(m_kFree, "MoveEffect");
  show(m_kTaken, "CantFangZhiFX");
}

void GroundMark::SetFree(bool isFree) const {
  if (m_kFree) m_kFree->Owner()->SetActive(isFree);
  if (m_kTaken) m_kTaken->Owner()->SetActive(!isFree);
}

void GroundMark::Hide() {
  BuildingEffects::Release(m_kFree);
  BuildingEffects::Release(m_kTaken);
}
