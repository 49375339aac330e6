#include "city/buildings/LC_Building_Base.h"

#include "app/device/UT_PerformanceSettings.h"
#include "app/pools/UT_PrefabPoolManager.h"
#include "app/scenes/LC_SceneManager.h"
#include "app/time/UT_TimeManager.h"
#include "city/buildings/ActionRing.h"
#include "city/buildings/BuildingEffects.h"
#include "city/buildings/RD_Building_Base.h"
#include "city/scene/LC_Scene_MainCity.h"
#include "config/LC_DBHelper.h"
#include "config/LC_DBManager.h"
#include "config/cells/Building.h"
#include "engine/animation/Animator.h"
#include "engine/codecs/Text.h"
#include "engine/core/Log.h"
#include "engine/ui/text/WorldText.h"
#include "stores/city/AS_LocalAction.h"
#include "util/UT_Helper.h"

using engine::Bind;
using engine::Ref;
using engine::SceneObject;
using engine::Vector2;
using engine::Vector3;
using PrefabType = UT_PrefabPoolManager::PrefabType;

namespace {

constexpr float refreshInterval = 0.5f;

void Attach(SceneObject& object, engine::Transform* parent, const Vector3& scale) {
  engine::Transform& place = object.GetTransform();
  place.SetParent(parent, false);
  place.SetLocalPosition({});
  place.SetLocalRotation({});
  place.SetLocalScale(scale);
}

void CancelLoad(int32_t& taskID) {
  const Ref<UT_PrefabPoolManager> pools = taskID > 0 ? UT_PrefabPoolManager::Instance() : nullptr;
  if (pools) pools->ReleaseAsyncLoadingTask(taskID);
  taskID = 0;
}

}  // namespace

// ---------------------------------------------------------------- its life

void LC_Building_Base::Init(const AS_Building::Entry& entry, bool bColliderEnable) {
  _listenTo(Store<AS_Building>(), Bind<&LC_Building_Base::_onBuildingAssetChange>(this));
  _listenTo(Store<AS_LocalAction>(), Bind<&LC_Building_Base::_onActionAssetChange>(this));
  SetData(entry, bColliderEnable);
  _createTitles();
  _onBuildingAssetChange();
  _onActionAssetChange();
}

void LC_Building_Base::_listenTo(AS_Base* store, const AS_Base::Listener& listener) {
  if (!store) return;
  store->AddNotify(listener);
  m_kSubscriptions.emplace_back(store, listener);
}

void LC_Building_Base::ReUse() {
  for (const auto& [store, listener] : std::exchange(m_kSubscriptions, {}))
    if (store) store->RemoveNotify(listener);
  _resetMoving();
  _resetWorking();
  _resetActions();
  _releaseTitles();
  DestroyModel();

  m_iBuildingID = m_iBuildingTypeID = 0;
  m_PosX = m_PosY = m_iBuildingLevel = -1;
  m_uiHeroID = 0;
  m_bActive = isSelected = false;
  m_kCashAssetPB = nullptr;
  m_kUnitAssetPB = nullptr;
  m_fLastCheckActionTime = 0;
  _clearChanges();
}

void LC_Building_Base::OnDestroyed() {
  // What hangs below it is being destroyed with it, and is of no use to a pool any more.
  m_kMeshObject = m_kTitleNameUI = nullptr;
  m_kBuildingRenderModel = nullptr;
  m_kGroundMark.Forget();
  m_kBuildingBuildEmptyEffect = m_kBuildingUpgradeEffect = nullptr;
  CancelLoad(m_iLevelBadgeTaskID);
  ReUse();
}

void LC_Building_Base::OnStep() {
  if (m_kSubscriptions.empty()) return;  // the wall, until its record comes
  _playAnimation();
  const double now = UT_TimeManager::Instance()->GetProcessTime();
  if (m_fLastCheckActionTime == 0) {
    m_fLastCheckActionTime = now;
  } else if (now - m_fLastCheckActionTime > refreshInterval) {
    m_fLastCheckActionTime = now;
    _onActionAssetChange();
  }
  if (m_kPlaceRequest.HasFailed()) _onPlaceUnanswered();
}

// ---------------------------------------------------------------- the record

void LC_Building_Base::SetData(const AS_Building::Entry& entry, bool bColliderEnable) {
  if (!entry) return;
  if (IsBuildNew()) m_kPlaceRequest.GiveUp();  // this tells of its place
  // They add up while rows are missing, so that the first complete record shows all changes.
  m_bBuildingTypeChange |= entry->m_iBuildingTypeID != m_iBuildingTypeID;
  m_bBuildingLevelChange |= entry->m_iBuildingLevel != m_iBuildingLevel;
  m_bActiveChange |= entry->m_activated != m_bActive;
  if (!_takeEntry(*entry, bColliderEnable))
    return engine::Log::Error(engine::Concat("Building Config Error,Building Type ID:", m_iBuildingTypeID,
                                             "|Level:", m_iBuildingLevel));

  m_bResNameChanged = m_kLevelUpConfig->ModelResource != m_kBuildResName;
  m_kBuildResName = m_kLevelUpConfig->ModelResource;
  _placeNodes();
  if (m_bBuildingLevelChange) _refreshLevelBadge();
  if (_checkNeedChangeModel()) LoadModel();

  // What the player has in hand stays where he holds it.
  const Ref<LC_Scene_MainCity> city = LC_SceneManager::Instance()->GetMainCity();
  if (city && city->CurMovingCityObject() != this && !city->CheckSelectInMoveList(this))
    SetPos(m_kPlaceRequest.Tile().value_or(Vector2{float(m_PosX), float(m_PosY)}));
  _clearChanges();
}

bool LC_Building_Base::_takeEntry(const AS_Building::DataEntry& entry, bool bColliderEnable) {
  m_bColliderEnable = bColliderEnable;
  m_iBuildingID = entry.m_iBuildingID;
  m_PosX = entry.m_PosX;
  m_PosY = entry.m_PosY;
  m_iBuildingTypeID = entry.m_iBuildingTypeID;
  m_iBuildingLevel = entry.m_iBuildingLevel;
  m_uiHeroID = entry.m_uiHeroID;
  m_bActive = entry.m_activated;
  m_kCashAssetPB = entry.m_kCashAssetPB;
  m_kUnitAssetPB = entry.m_kUnitAssetPB;
  m_kBuildingConfig = LC_DBManager::Instance()->m_kCSVBuildingConfig->GetEntryPtr(m_iBuildingTypeID);
  m_kLevelUpConfig = LC_DBHelper::Instance()->GetBuildingLevelUpEntry(m_iBuildingTypeID, m_iBuildingLevel);
  return m_kBuildingConfig && m_kLevelUpConfig;
}

void LC_Building_Base::_clearChanges() {
  m_bBuildingTypeChange = m_bBuildingLevelChange = m_bActiveChange = false;
  m_bResNameChanged = m_bBuildingVisibleDataChange = false;
}

// The building's origin is the corner of its footprint.
void LC_Building_Base::_placeNodes() {
  const Vector3 middle(float(BuildintWidth()) / 2, 0, float(BuildingHeight()) / 2);
  if (m_kModelNode) m_kModelNode->GetTransform().SetLocalPosition(middle);
  if (m_kEffectNode) m_kEffectNode->SetLocalPosition(middle);
  if (m_kLevelNode) m_kLevelNode->SetLocalPosition({middle.x, 0.2f, 0.25f});
}

// ---------------------------------------------------------------- the badge with its level

void LC_Building_Base::_refreshLevelBadge() {
  if (!m_kLevelNode) return;
  if (m_kBuildingLevelUI) {
    const bool isShown = m_iBuildingLevel >= 1 && m_kBuildingConfig && m_kBuildingConfig->Levelshow >= 1;
    m_kBuildingLevelUI->GetTransform().Parent()->Owner()->SetActive(isShown);
    m_kBuildingLevelUI->SetContent(engine::ToText(m_iBuildingLevel));
  } else if (m_iLevelBadgeTaskID == 0) {
    m_iLevelBadgeTaskID = UT_PrefabPoolManager::Instance()->CreateAsyncLoadingTask(
        PrefabType::PT_UI, "Level_BG", Bind<&LC_Building_Base::_onLevelBadgeLoaded>(this));
  }
}

void LC_Building_Base::_onLevelBadgeLoaded(engine::Object* object) {
  try {
    SceneObject& badge = *Ref(dynamic_cast<SceneObject*>(object));
    Attach(badge, m_kLevelNode, Vector3::One());
    m_kBuildingLevelUI = badge.GetTransform().Child("Level_Text")->Get<engine::WorldText>();
    m_kBuildingLevelUI->SetSortingOrder(1);
    m_iLevelBadgeTaskID = 0;
    _refreshLevelBadge();
  } catch (const std::exception& error) {
    engine::Log::Error(engine::Concat("refreshLevelBGUI failed!\r\n", error.what()));
  }
}

// ---------------------------------------------------------------- the model

std::string LC_Building_Base::_getBuildingModelName(int32_t /*level*/) const {
  return m_kLevelUpConfig ? std::string(m_kLevelUpConfig->ModelResource) : std::string();
}

bool LC_Building_Base::_checkNeedChangeModel() const {
  return m_bBuildingTypeChange || m_bResNameChanged || m_bBuildingVisibleDataChange;
}

void LC_Building_Base::LoadModel() {
  m_bHasOldMeshPendingFlag = DestroyModel() && m_bActiveChange;
  m_iAsyncTaskID = UT_PrefabPoolManager::Instance()->CreateAsyncLoadingTask(
      PrefabType::PT_ART_CITY, _getBuildingModelName(m_iBuildingLevel),
      Bind<&LC_Building_Base::_loadModelCallback>(this));
  m_bBuildingVisibleDataChange = false;  // a kind may load another model between two records
}

bool LC_Building_Base::DestroyModel() {
  if (const auto render = std::exchange(m_kBuildingRenderModel, {})) render->UnInit();
  CancelLoad(m_iAsyncTaskID);
  m_bBuildingVisibleDataChange = true;
  if (!m_kMeshObject) return false;
  SeparateModel();
  UT_PrefabPoolManager::Instance()->Dealloc(PrefabType::PT_ART_CITY, std::exchange(m_kMeshObject, {}));
  return true;
}

void LC_Building_Base::_loadModelCallback(engine::Object* object) {
  m_kMeshObject = dynamic_cast<SceneObject*>(object);
  if (!m_kMeshObject) return;
  m_iAsyncTaskID = 0;
  Attach(*m_kMeshObject, m_kModelNode ? &m_kModelNode->GetTransform() : &GetTransform(),
         cells::ModelScale(m_kLevelUpConfig));

  // At low quality buildings neither move nor smoke.
  const bool isAnimated = UT_PerformanceSettings::Instance()->CurrentQuality() > UT_Helper::LOW_QUALITY;
  m_kBuildingRenderModel = m_kMeshObject->Get<RD_Building_Base>();
  if (const auto animator = m_kMeshObject->Get<engine::Animator>()) animator->SetEnabled(isAnimated);
  if (m_kBuildingRenderModel) {
    m_kBuildingRenderModel->SetEnabled(isAnimated);
    isAnimated ? m_kBuildingRenderModel->Init() : m_kBuildingRenderModel->UnInit();
  }
  SetDynamicObstacleEnable(false);

  if (std::exchange(m_bHasOldMeshPendingFlag, false))
    _playEffect(m_bActive ? "UpGreadDoneFX" : "FangZhiFX", 10);
  hasWorkGfxInit = false;
  _checkWorkingState();
  SetIsInWorking(isInWorking);
  if (!m_bMoving) MergeModel();
}

void LC_Building_Base::SetDynamicObstacleEnable(bool /*enable*/) {
  if (!m_kBuildingRenderModel) return;
  m_kBuildingRenderModel->SetColliderEnable(false);
  m_kBuildingRenderModel->SetObstacleEnable(false);
}

Ref<RD_Gfx> LC_Building_Base::_playEffect(std::string_view name, float playTime) {
  const std::string resource(BuildingEffects::ResourceOf(name));
  if (resource.empty() || !m_kBuildingConfig) return {};
  const float scale = cells::EffectScale(m_kBuildingConfig->SpecialEffectsName, name).value_or(0);
  return BuildingEffects::Play(resource, m_kEffectNode ? m_kEffectNode.Get() : &GetTransform(), scale,
                               playTime);
}

// ---------------------------------------------------------------- the selection

void LC_Building_Base::SetIsSelected(bool value) {
  const bool wasSelected = std::exchange(isSelected, value);
  if (value) {
    UT_Helper::DoShake(m_kMeshObject);
    ChangeShaderToSelect();
    if (!IsBuildNew() && _hasActionRing())
      ActionRing::Open(m_kDummyPoint2 ? m_kDummyPoint2.Get() : &GetTransform());
  } else if (wasSelected) {
    ActionRing::Close();
    ChangeShaderToNormal();
  }
}

void LC_Building_Base::OnSelectBuilding() {
  if (const auto city = LC_SceneManager::Instance()->GetMainCity()) city->SetCurSelectCityObject(this);
}
