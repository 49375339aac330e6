#include "city/statues/LC_StatueObject.h"

#include "app/device/UT_PerformanceSettings.h"
#include "app/pools/UT_PrefabPoolManager.h"
#include "app/scenes/LC_SceneManager.h"
#include "app/time/UT_TimeManager.h"
#include "city/buildings/ActionRing.h"
#include "city/buildings/BuildingEffects.h"
#include "city/scene/LC_Scene_MainCity.h"
#include "city/statues/UI_StatueTitle.h"
#include "config/LC_DBManager.h"
#include "config/cells/Building.h"
#include "engine/core/Class.h"
#include "engine/graphics/MeshRenderer.h"
#include "engine/physics/Collider.h"
#include "protocol/City.h"
#include "protocol/March.h"
#include "protocol/Times.h"
#include "render/audio/AD_AudioManager.h"
#include "render/effects/RD_Gfx.h"
#include "ui/core/UI_Manager.h"
#include "ui/helpers/UI_Helper.h"
#include "util/LC_Helper.h"
#include "util/UT_Helper.h"

using engine::Bind;
using engine::Ref;
using engine::SceneObject;
using engine::Vector3;
using PrefabType = UT_PrefabPoolManager::PrefabType;

static constexpr int32_t selectedSound = 40;

static void GiveBack(PrefabType kind, Ref<SceneObject>& object) {
  if (object) UT_PrefabPoolManager::Instance()->Dealloc(kind, std::exchange(object, {}));
}

// ---------------------------------------------------------------- its life

void LC_StatueObject::SetData(std::shared_ptr<Protocol::ST_Statue_PB> record) {
  m_kStatuePB = std::move(record);
  if (!m_kStatuePB) return;
  m_kStatueConfig =
      LC_DBManager::Instance()->m_kCSVStatueConfig->GetEntryPtr(static_cast<int32_t>(m_kStatuePB->statueID));
  SetPos(m_bCanDrag ? TilePos : _ownTile());  // what the player has in hand stays where he holds it

  if (!m_kTitleUI) {
    m_kTitleUI = UI_Manager::Instance()->LoadCityStatueTitle();
    m_kUI_BuildingTitle = m_kTitleUI ? m_kTitleUI->Get<UI_StatueTitle>() : nullptr;
    if (m_kUI_BuildingTitle) m_kUI_BuildingTitle->Init(this);
    HideTitle();
    if (!Owner()->ActiveInHierarchy()) DisableAllTitle();  // the city is hidden
  }
  if (m_kStatueConfig) _loadModels();
  kMainCityScene = LC_SceneManager::Instance()->GetMainCity();
  if (kMainCityScene) kMainCityScene->reshowRD.Add(Bind<&LC_StatueObject::ReShowRD>(this));
}

void LC_StatueObject::Reuse() {
  if (const auto title = std::exchange(m_kUI_BuildingTitle, {})) title->UnInit();
  if (const auto title = std::exchange(m_kTitleUI, {}))
    if (UI_Manager::Instance() && UT_PrefabPoolManager::Instance())
      UI_Manager::Instance()->UnLoadUIComponent(title);
  if (const auto city = std::exchange(kMainCityScene, {}))
    city->reshowRD.Remove(Bind<&LC_StatueObject::ReShowRD>(this));
  _showEnhancement(false);
  _resetMoving();
  GiveBack(PrefabType::PT_MODEL, m_kFoundationObject);
  _releaseModel();

  m_kStatuePB = nullptr;
  m_kStatueConfig = nullptr;
  m_kOldHeroResName.clear();
  m_kOldFoundationResName.clear();
  m_bIsSelected = false;
}

void LC_StatueObject::OnDestroyed() {
  // What hangs below it is being destroyed with it, and is of no use to a pool any more.
  m_kMeshObject = m_kFoundationObject = nullptr;
  m_kGroundMark.Forget();
  m_GfxID = 0;
  Reuse();
}

void LC_StatueObject::OnStep() {
  Update();
  if (m_kPlaceRequest.HasFailed()) _undoPlace();
}

// ---------------------------------------------------------------- the models

void LC_StatueObject::_loadModels() {
  const auto take = [this](PrefabType kind, const std::string& name) {
    return UT_PrefabPoolManager::Instance()->Alloc<SceneObject>(kind, name, &GetTransform());
  };
  const Vector3 middle = UT_Helper::CityLogicPosToWorldPos(m_PosRect.Size() / 2);

  const std::string foundation(m_kStatueConfig->BaseResName);
  if (std::exchange(m_kOldFoundationResName, foundation) != foundation && !foundation.empty()) {
    GiveBack(PrefabType::PT_MODEL, m_kFoundationObject);
    m_kFoundationObject = take(PrefabType::PT_MODEL, foundation);
    if (m_kFoundationObject) m_kFoundationObject->GetTransform().SetLocalPosition(middle);
  }

  const std::string figure(m_kStatueConfig->HeroResName);
  if (std::exchange(m_kOldHeroResName, figure) == figure) return;
  _releaseModel();
  m_kMeshObject = take(PrefabType::PT_ART_CITY, figure);
  if (!m_kMeshObject) return;
  m_kMeshObject->GetTransform().SetLocalPosition({middle.x, _foundationHeight(), middle.z});
  if (m_kBuildingEffects) m_kBuildingEffects->SetLocalPosition(middle);
}

void LC_StatueObject::_releaseModel() {
  if (m_kMeshObject) SeparateModel();
  GiveBack(PrefabType::PT_ART_CITY, m_kMeshObject);
}

// Of its top in the middle of the footprint, above the statue's origin.
float LC_StatueObject::_foundationHeight() const {
  if (!m_kFoundationObject) return 0;
  const engine::Ray down{UT_Helper::CityLogicPosToWorldPos(m_PosRect.Center()) + Vector3(0, 500, 0),
                         -Vector3::Up()};
  float height = 0;
  for (const auto& part : m_kFoundationObject->GetAllBelow<engine::MeshRenderer>(true)) {
    Ref<engine::MeshCollider> collider = part->Get<engine::MeshCollider>();
    if (!collider) {
      collider = &part->Owner()->Add<engine::MeshCollider>();
      collider->SetMesh(part->GetMesh());
    }
    if (const auto hit = collider->Cast(down, 1000))
      height = std::max(height, down.At(hit->distance).y - GetTransform().Position().y);
  }
  return height;
}

// ---------------------------------------------------------------- effects

Ref<RD_Gfx> LC_StatueObject::_playEffect(std::string_view name, float playTime) {
  if (UT_PerformanceSettings::Instance()->CurrentQuality() == UT_Helper::LOW_QUALITY) return {};
  const std::string_view known = BuildingEffects::ResourceOf(name);
  const std::string_view scales = m_kStatueConfig ? m_kStatueConfig->SpecialEffectsName : "";
  return BuildingEffects::Play(std::string(known.empty() ? name : known), m_kBuildingEffects,
                               cells::EffectScale(scales, name).value_or(1), playTime);
}

void LC_StatueObject::Update() {
  _showEnhancement(m_kStatuePB &&
                   Protocol::Later(m_kStatuePB->EnhanceStartTime, m_kStatuePB->EnhanceRemainTime) >
                       UT_TimeManager::Instance()->GetServerTime());
}

void LC_StatueObject::_showEnhancement(bool show) {
  if (show && m_GfxID == 0)
    m_GfxID = UI_Helper::AttachGfx("FX_UI_DiaoXiangZhiZao_03", m_kBuildingEffects, {}, Vector3::One(), {},
                                   false, 0, static_cast<int32_t>(LC_Helper::Layer::LY_DEFAULT), 1);
  else if (!show && m_GfxID != 0)
    UI_Helper::UnAttachGfx(std::exchange(m_GfxID, 0));
}

// ---------------------------------------------------------------- the title and the selection

void LC_StatueObject::EnableAllTitle() {
  if (m_kUI_BuildingTitle) m_kUI_BuildingTitle->Enable();
}

void LC_StatueObject::DisableAllTitle() {
  if (m_kUI_BuildingTitle) m_kUI_BuildingTitle->Disable();
}

void LC_StatueObject::ShowTitle() {
  if (m_kUI_BuildingTitle) m_kUI_BuildingTitle->ShowTitle();
}

void LC_StatueObject::HideTitle() {
  if (m_kUI_BuildingTitle) m_kUI_BuildingTitle->HideTitle();
}

void LC_StatueObject::SetIsSelected(bool value) {
  const bool wasSelected = std::exchange(m_bIsSelected, value);
  if (value) {
    UT_Helper::DoShake(m_kMeshObject);
    AD_AudioManager::Instance()->PlaySFX(selectedSound);
    if (!IsBuildNew()) ActionRing::Open(&GetTransform());
  } else if (wasSelected) {
    ActionRing::Close();
  }
}

void LC_StatueObject::GetValidActionTypeList(std::vector<Protocol::ActionType>& list) const {
  list.push_back(Protocol::ActionType::AT_BUILD_EMPTY);
}

void Describe(engine::Class<LC_StatueObject>& type) {
  using T = LC_StatueObject;
  type.Base<IMovableCityObject>()
      .Scriptable()
      .Field<&T::m_kBuildingEffects>()
      .Field<&T::m_kBuildingPlane>()
      .Field<&T::m_kPanelRender>()
      .Field<&T::m_kTitleUI>()
      .Field<&T::m_kUI_BuildingTitle>()
      .Property<&T::Data, &T::SetData>()
      .AllowNil()
      .Property<&T::StatueConfig>()
      .Method<&T::GetValidActionTypeList>()
      .Method<&T::Reuse>()
      .Method<&T::ChangeShaderToSelect>()
      .Method<&T::ChangeShaderToNormal>()
      .Method<&T::DisableAllTitle>()
      .Method<&T::EnableAllTitle>()
      .Method<&T::ShowTitle>()
      .Method<&T::HideTitle>()
      .Method<&T::ReShowRD>()
      .Method<&T::Update>();
}
