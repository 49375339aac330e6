#include "city/buildings/BuildingEffects.h"

#include "render/effects/RD_Gfx.h"
#include "render/effects/RD_GfxLayer_Particle.h"
#include "ui/helpers/UI_Helper.h"

using engine::Ref;

std::string_view BuildingEffects::ResourceOf(std::string_view name) {
  static constexpr std::pair<std::string_view, std::string_view> resources[] = {
      {"MoveEffect", "FX_JianZhuXuanZe_1X1"},      {"CantFangZhiFX", "FX_JianZhuXuanZe_1X1_red"},
      {"UpGreadDoneFX", "FX_JianZaoWanCheng_2x2"}, {"FangZhiFX", "FX_JianZhuFangZhi_2X2"},
      {"BuildingFX", "FX_JianZaoKaiShi_2X2"},      {"UpGreadingFX", "FX_JianZaoKaiShi_2X2"}};
  for (const auto& [known, resource] : resources)
    if (known == name) return resource;
  return {};
}

Ref<RD_Gfx> BuildingEffects::Play(const std::string& resource, engine::Transform* node, float scale,
                                  float playTime) {
  const Ref<RD_Gfx> effect = UI_Helper::AllocGFX(resource, node, playTime, true);
  if (!effect) return {};
  effect->GetTransform().SetLocalScale({scale, 1, scale});
  for (const auto& particles : effect->Owner()->GetAllBelow<RD_GfxLayer_Particle>(true))
    particles->SetPlayOnAwake(false);
  return effect;
}

void BuildingEffects::Release(Ref<RD_Gfx>& effect) {
  UI_Helper::DeallocGFX(std::exchange(effect, {}));
}
