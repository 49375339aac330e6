#include "app/scenes/LC_SceneManager.h"
#include "app/time/UT_TimeManager.h"
#include "city/buildings/LC_Building_Base.h"
#include "city/scene/LC_Scene_MainCity.h"
#include "city/troops/RegroupManager.h"
#include "config/BuildingTypes.h"
#include "config/LC_DBManager.h"
#include "engine/assets/Resources.h"
#include "engine/codecs/Text.h"
#include "engine/core/Log.h"
#include "engine/graphics/Material.h"
#include "protocol/Unit.h"
#include "render/RD_RigidRotation.h"
#include "render/animation/RD_Visible_Animator.h"
#include "render/audio/AD_AudioManager.h"
#include "render/effects/RD_Gfx.h"
#include "render/effects/RD_GfxManager.h"
#include "util/LC_Helper.h"
#include "util/UT_Math.h"

using engine::Material;
using engine::Ref;
using engine::SceneObject;

namespace {

template <class T>
std::vector<Ref<T>> Collect(const SceneObject& object, bool includeChildren) {
  return includeChildren ? object.GetAllBelow<T>() : object.GetAll<T>();
}

// 0 for kinds that no building trains.
int32_t TrainingBuildingOf(int32_t unitType) {
  switch (static_cast<Protocol::UnitType>(unitType)) {
    case Protocol::UnitType::UT_NORMAL_TANK:
      return BuildingTypes::TankFactory;
    case Protocol::UnitType::UT_NORMAL_BUBING:
      return BuildingTypes::InfantryCamp;
    case Protocol::UnitType::UT_NORMAL_JIJIA:
      return BuildingTypes::MechaWorks;
    case Protocol::UnitType::UT_NORMAL_FEIJI:
      return BuildingTypes::Airfield;
    default:
      return 0;
  }
}

}  // namespace

void LC_Helper::StartAllEffect(SceneObject* tarGO, bool includeChildren) {
  if (!tarGO) return;
  StartAllEffect(Collect<RD_Gfx>(*tarGO, includeChildren), Collect<RD_RigidRotation>(*tarGO, includeChildren),
                 Collect<RD_Visible_Animator>(*tarGO, includeChildren));
}

void LC_Helper::StartAllEffect(const std::vector<Ref<RD_Gfx>>& gfxArr,
                               const std::vector<Ref<RD_RigidRotation>>& rotateCompArr,
                               const std::vector<Ref<RD_Visible_Animator>>& RD_AnimatorArr) {
  for (const Ref<RD_Gfx>& gfx : gfxArr) StartGfxEffect(gfx);
  for (const Ref<RD_RigidRotation>& wheel : rotateCompArr) {
    wheel->SetEnabled(true);
    wheel->m_kSpeedRpm = wheel->fastSpeed;
  }
  for (const Ref<RD_Visible_Animator>& animator : RD_AnimatorArr) {
    animator->Init();
    animator->PlayAnimation(AnimationName::Building_Work, true);
  }
}

void LC_Helper::StopAllEffect(SceneObject* tarGO, bool includeChildren) {
  if (!tarGO) return;
  StopAllEffect(Collect<RD_Gfx>(*tarGO, includeChildren), Collect<RD_RigidRotation>(*tarGO, includeChildren),
                Collect<RD_Visible_Animator>(*tarGO, includeChildren));
}

void LC_Helper::StopAllEffect(const std::vector<Ref<RD_Gfx>>& gfxArr,
                              const std::vector<Ref<RD_RigidRotation>>& rotateCompArr,
                              const std::vector<Ref<RD_Visible_Animator>>& RD_AnimatorArr) {
  for (const Ref<RD_Gfx>& gfx : gfxArr) StopGfxEffect(gfx);
  for (const Ref<RD_RigidRotation>& wheel : rotateCompArr) {
    wheel->SetEnabled(true);
    wheel->m_kSpeedRpm = wheel->slowSpeed;
  }
  for (const Ref<RD_Visible_Animator>& animator : RD_AnimatorArr)
    animator->PlayAnimation(AnimationName::Building_Idle, true);
}

void LC_Helper::StartGfxEffect(RD_Gfx* kGfx) {
  if (!kGfx) return;
  if (kGfx->m_iGfxHandler == -1)
    kGfx->m_iGfxHandler = RD_GfxManager::Instance()->RegisterActiveGfx(kGfx, false, 0, 1, true,
                                                                       RD_GfxManager::PrefabType::PT_GFX);
  StopGfxEffect(kGfx);
  kGfx->Init();
  kGfx->Active(UT_TimeManager::Instance()->GetProcessTime(), 0);
}

void LC_Helper::StopGfxEffect(RD_Gfx* gfx) {
  if (gfx && gfx->IsGfxPlaying()) gfx->Deactive();
}

void LC_Helper::PlayBuildingUpgreadEffect(int32_t buildingID) {
  const Ref<LC_Scene_MainCity> city = LC_SceneManager::Instance()->GetMainCity();
  const Ref<LC_Building_Base> building = city ? city->GetBuildingBase(buildingID) : nullptr;
  if (building)
    building->PlayUpgradNow();
  else
    engine::Log::Error(engine::Concat("Cant find building: ", buildingID));
}

void LC_Helper::ReceiveUnitMove(std::string_view func) {
  const auto sides = engine::Split(func, '=');
  if (sides.size() < 2) return;
  const auto parts = engine::Split(sides[1], ' ');
  if (parts.size() < 2) return;
  const auto unit = std::make_shared<Protocol::ST_Unit_PB>();
  unit->unitid = UT_Math::ParseUInt(parts[0]);
  unit->unitnum = UT_Math::ParseULong(parts[1]);
  const auto* row =
      LC_DBManager::Instance()->m_kCSVUnitConfig->GetEntryPtr(static_cast<int32_t>(unit->unitid));
  if (!row) return;

  const int32_t slot = Store<AS_Building>()->GetSlotIDByBuildTypeID(TrainingBuildingOf(row->Type));
  const auto city = LC_SceneManager::Instance()->GetScene<LC_Scene_MainCity>(SceneType::ST_MAIN_CITY);
  const Ref<LC_Building_Base> building = city && slot != -1 ? city->GetBuildingBase(slot) : nullptr;
  if (!building) return;
  const Ref<engine::Transform> door = building->GetTransform().Child("Dummy_UnitMoveStart");

  const auto troops = std::make_shared<Protocol::ST_UnitAsset_PB>();
  troops->units.push_back(unit);
  RegroupManager::Instance()->PlayMoveSolider((door ? *door : building->GetTransform()).Position(), troops);
  AD_AudioManager::Instance()->PlaySFX(row->GetSound);
}

Ref<Material> LC_Helper::GetBuildingPlaneMat(int32_t lineNum, bool isGreen) {
  static engine::Held<Material> green, red;
  engine::Held<Material>& plate = isGreen ? green : red;
  if (!plate)
    plate = engine::Resources::Load<Material>(isGreen ? "Material\\BuildingGrandGreen"
                                                      : "Material\\BuildingGrandRed");
  if (!plate) return {};

  float scale = 2.1f, offset = -0.04f;
  if (lineNum == 3) scale = 3.2f, offset = -0.1f;
  if (lineNum == 4) scale = 4.2f, offset = -0.1f;
  if (lineNum == 5) scale = 5.3f, offset = -0.15f;
  plate->SetTextureArea({scale, scale}, {offset, offset});
  return plate.Reference();
}
