#include "world/entries/LC_WorldEntryBase.h"

#include "app/GameMain.h"
#include "app/lua/LC_LuaHelper.h"
#include "app/pools/UT_PrefabPoolManager.h"
#include "app/scenes/LC_SceneManager.h"
#include "config/LC_DBHelper.h"
#include "engine/animation/Tweens.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "engine/graphics/MeshRenderer.h"
#include "engine/physics/Collider.h"
#include "protocol/WorldEntries.h"
#include "render/animation/RD_Visible_Animator.h"
#include "render/audio/AD_AudioManager.h"
#include "render/camera/CA_GameCamera.h"
#include "stores/world/AS_GlobalAction.h"
#include "tutorial/story/LC_CutSceneManager.h"
#include "ui/core/UI_Manager.h"
#include "ui/widgets/UI_Utility_FollowTransform.h"
#include "util/LC_Helper.h"
#include "util/UT_Helper.h"
#include "world/scene/LC_Scene_World.h"
#include "world/titles/UI_WorldEntryTitleBase.h"

using engine::Ref;
using engine::SceneObject;
using engine::Transform;
using engine::Vector3;
using enum UT_PrefabPoolManager::PrefabType;

void LC_WorldEntryBase::Init() {
  if (m_kModelNode) m_kOldPos = m_kModelNode->LocalPosition();
  m_bInit = true;
}

void LC_WorldEntryBase::UnInit() {
  if (m_bInit && m_kModelNode) m_kModelNode->SetLocalPosition(m_kOldPos);
  m_bInit = false;
}

void LC_WorldEntryBase::PreDealloc() {
  PlayAnimation(AnimationName::IDLE_1, true, false);
  _unloadMesh();
  if (const Ref<UI_WorldEntryTitleBase> title = std::exchange(m_kUI_WorldEntryBaseTitle, nullptr)) {
    title->OnDealloc();
    UT_PrefabPoolManager::Instance()->Dealloc(PT_UI, title->Owner());
  }
  cachedAnimaToPlay.reset();
  m_kLastLoadingResName.reset();
  m_bPositionLock = false;
}

void LC_WorldEntryBase::RefreshSimpleData(const SimpleInfo& kSimple) {
  LC_SceneManager& scenes = *LC_SceneManager::Instance();
  if (scenes.GetCurrentShowSceneType() == SceneType::ST_NONE || !kSimple || !m_kModelNode) return;
  m_kSimpleData = kSimple;
  m_kWorldEntryConfig = LC_DBHelper::Instance()->GetWorldEntryLevelUpEntryBySimpleData(*kSimple);
  if (!m_kWorldEntryConfig) return;

  if (!m_kUI_WorldEntryBaseTitle) {
    const std::string title = UI_WorldEntryTitleBase::TemplateFor(*kSimple, m_kWorldEntryConfig->EntryType);
    if (title.empty()) return ResetPosition(kSimple->tileId);  // its template holds all that is shown of it
    _allocTitle(title);
  }
  if (m_kUI_WorldEntryBaseTitle) m_kUI_WorldEntryBaseTitle->SetData(kSimple);
  _refreshMesh();

  const Ref<LC_Scene_World> world = scenes.GetWorldScene();
  const bool isBeingMoved = world && world->MoveCityState() && Protocol::IsMainCity(*kSimple) &&
                            GameMain::Instance()->IsMyID(kSimple->uid);
  if (!isBeingMoved) ResetPosition(kSimple->tileId);
}

// ---------------------------------------------------------------- the title

void LC_WorldEntryBase::_allocTitle(const std::string& kTemplate) {
  UT_PrefabPoolManager& pools = *UT_PrefabPoolManager::Instance();
  const auto object = pools.Alloc<SceneObject>(PT_UI, kTemplate, &GetTransform());
  if (!object) return;
  const Ref<UI_WorldEntryTitleBase> title = m_kUI_WorldEntryBaseTitle = object->Get<UI_WorldEntryTitleBase>();
  if (!title) return pools.Dealloc(PT_UI, object);

  LC_Helper::SetGameObjectLayer(object, Owner()->Layer(), true);
  const Ref<engine::Camera> camera = GameMain::Instance()->m_kMainCamera->GetWorldCamera();
  const auto place = [&](Transform* part, UI_Utility_FollowTransform* partOnCanvas, Transform* point) {
    if (part && point) part->SetPosition(point->Position());
    if (part && camera) part->SetRotation(camera->GetTransform().Rotation());
    if (!partOnCanvas) return;
    partOnCanvas->Clear();
    partOnCanvas->SetTargetTransform(point);
  };
  place(title->TopTransform, title->TopFollow, GetDummyPointTop());
  place(title->BottomTransform, title->BottomFollow, GetDummyPointBottom());
  title->Init();
  title->Reuse();
}

void LC_WorldEntryBase::HideUI() {
  if (m_kUI_WorldEntryBaseTitle) m_kUI_WorldEntryBaseTitle->Owner()->SetActive(false);
}

void LC_WorldEntryBase::ShowUI() {
  if (!m_bEnable || !m_kUI_WorldEntryBaseTitle) return;
  m_kUI_WorldEntryBaseTitle->Owner()->SetActive(true);
  if (m_kSimpleData) m_kUI_WorldEntryBaseTitle->SetData(m_kSimpleData);
}

// ---------------------------------------------------------------- the model

void LC_WorldEntryBase::_refreshMesh() {
  _useMesh(std::string(m_kWorldEntryConfig->ResName));
}

void LC_WorldEntryBase::_useMesh(const std::string& kResName) {
  if (kResName == m_kLastLoadingResName) return;
  _unloadMesh();
  _loadNewMesh(kResName);
}

void LC_WorldEntryBase::_loadNewMesh(const std::string& kResName) {
  const auto onLoaded = [this](engine::Object* mesh) {
    m_kLoadingTaskID = -1;
    _onMeshLoaded(dynamic_cast<SceneObject*>(mesh));
  };
  m_kLastLoadingResName = kResName;
  m_kLoadingTaskID =
      UT_PrefabPoolManager::Instance()->CreateAsyncLoadingTask(PT_ART_WORLD, kResName, {this, onLoaded});
}

void LC_WorldEntryBase::_unloadMesh() {
  _preMeshUnloaded();
  if (m_kLoadingTaskID != -1)
    UT_PrefabPoolManager::Instance()->ReleaseAsyncLoadingTask(std::exchange(m_kLoadingTaskID, -1));
  if (const Ref<SceneObject> mesh = std::exchange(m_kMesh, nullptr)) {
    // Or its effects would stay where the entry was.
    for (const Ref<RD_Visible_Animator>& animator : m_kAnimaArr)
      if (animator) animator->UnInit();
    engine::Tweens::Kill(&mesh->GetTransform());  // a shake would end on this entry's scale
    UT_PrefabPoolManager::Instance()->Dealloc(PT_ART_WORLD, mesh);
  }
  m_kAnimaArr.clear();
  _onMeshUnloaded();
}

void LC_WorldEntryBase::_onMeshLoaded(SceneObject* kMesh) {
  if (!kMesh) return engine::Log::Error("onMeshLoaded Error, mesh is null!");
  if (!m_kModelNode) return;
  m_kMesh = kMesh;
  kMesh->SetLayer("StaticObstacles");
  m_kAnimaArr = kMesh->GetAllBelow<RD_Visible_Animator>();  // now, since the map may be inactive

  const CF_WorldEntryConfig::DataEntry& row = *m_kWorldEntryConfig;
  m_kModelNode->SetLocalPosition({});
  Transform& place = kMesh->GetTransform();
  place.SetParent(m_kModelNode, false);
  place.SetLocalPosition({});
  place.SetLocalAngles({0, static_cast<float>(row.ModelRotate), 0});
  place.SetLocalScale(Vector3::One() * (static_cast<float>(row.ModelZoom) / 10000));
  if (const auto box = kMesh->Get<engine::BoxCollider>())
    box->SetSize({static_cast<float>(row.Width), 0.01f, static_cast<float>(row.Height)});
  for (const auto& part : kMesh->GetAllBelow<engine::MeshRenderer>(true)) {  // what rises above the footprint
    if (part->Get<engine::MeshCollider>()) continue;
    part->Owner()->SetLayer(kMesh->Layer());
    part->Owner()->Add<engine::MeshCollider>().SetMesh(part->GetMesh());
  }

  for (const Ref<RD_Visible_Animator>& animator : m_kAnimaArr) animator->Init();
  if (const auto waiting = std::exchange(cachedAnimaToPlay, std::nullopt))
    PlayAnimation(waiting->name, waiting->isForced, waiting->loops);
}

void LC_WorldEntryBase::PlayAnimation(AnimationName eName, bool bForce, bool bLoop) {
  if (!m_kMesh) cachedAnimaToPlay = AnimationRequest{eName, bForce, bLoop};
  for (const Ref<RD_Visible_Animator>& animator : m_kAnimaArr) animator->PlayAnimation(eName, bForce, bLoop);
}

void LC_WorldEntryBase::OnStep() {
  if (!m_bEnable) return;
  UpdateLogic();
  _updateAnimation();
}

void LC_WorldEntryBase::_updateAnimation() {
  for (const Ref<RD_Visible_Animator>& animator : m_kAnimaArr)
    if (const AnimationName current = animator->GetCurrentAnimaionName(); IsAnimation(current))
      animator->PlayAnimation(current, false, false);
}

// ---------------------------------------------------------------- its place

Vector3 LC_WorldEntryBase::_halfFootprint() const {
  if (!m_kWorldEntryConfig) return {};
  return Vector3(static_cast<float>(m_kWorldEntryConfig->Width), 0,
                 static_cast<float>(m_kWorldEntryConfig->Height)) /
         2;
}

void LC_WorldEntryBase::ResetPosition(int32_t tileID) {
  if (m_bPositionLock) return;
  Transform& place = GetTransform();
  place.SetLocalPosition(LC_Helper::GetWorldTilePosition(tileID) + _halfFootprint());
  place.SetLocalRotation({});
  place.SetLocalScale(Vector3::One());
}

bool LC_WorldEntryBase::CheckTiledPosContain(int32_t iTileID) const {
  if (!m_kSimpleData) return false;
  const Vector3 offset =  // its y is the server
      LC_Helper::ComputeWorldTile2DPos(iTileID) - LC_Helper::ComputeWorldTile2DPos(m_kSimpleData->tileId);
  const Vector3 half = _halfFootprint();
  return offset.y == 0 && offset.x >= 0 && offset.x <= half.x && offset.z >= 0 && offset.z <= half.z;
}

void LC_WorldEntryBase::SetEnableWithDistance(bool enable) {
  if (!m_bInit || enable == m_bEnable) return;
  m_bEnable = enable;
  if (m_kModelNode) m_kModelNode->SetLocalPosition(enable ? m_kOldPos : Vector3(10000, 10000, 10000));
}

// ---------------------------------------------------------------- taps

void LC_WorldEntryBase::OnTap(const engine::TapGesture&) {
  if (const auto world = LC_SceneManager::Instance()->GetScene<LC_Scene_World>(SceneType::ST_WORLD)) {
    world->SetSelectWorldEntryID(m_ullID);
    if (const SimpleInfo info = _currentInfo()) {
      world->SetSelectWorldTileID(info->tileId);
      if (m_kWorldEntryConfig) AD_AudioManager::Instance()->PlaySFX(m_kWorldEntryConfig->SoundID);
    }
  }
  UT_Helper::DoShake(m_kMesh);
}

std::string LC_WorldEntryBase::GetChooseEffect() const {
  return m_kWorldEntryConfig ? std::string(m_kWorldEntryConfig->ChooseFX) : "";
}

LC_WorldEntryBase::SimpleInfo LC_WorldEntryBase::_currentInfo() const {
  const LC_WorldManager::Entry entry = LC_WorldManager::Instance()->GetWorldEntryData(m_ullID);
  return entry ? entry->m_kSimpleDataInfo : nullptr;
}

void LC_WorldEntryBase::_openMenu(const Actions& kActions, uint64_t ulUserID, bool bHavePrisoner) const {
  const SimpleInfo info = _currentInfo();
  if (!info) return;
  std::vector<int32_t> numbers;
  for (const Protocol::ActionType action : kActions) numbers.push_back(static_cast<int32_t>(action));
  LC_LuaHelper::CallMapAction(m_ullID, info->tileId, numbers, ulUserID, bHavePrisoner, Owner());
}

bool LC_WorldEntryBase::_showGuide(Guide eGuide) {
  using Flags = LC_CutSceneManager;
  static constexpr struct {
    const char* flag;
    const char* window;
  } guides[] = {{Flags::CLICK_ACTION_ENEMY, "UI_SYSTEM_CUTSCENE_WINDOW_PLAYER"},
                {Flags::CLICK_ACTION_MINE, "UI_SYSTEM_CUTSCENE_WINDOW_MINE"},
                {Flags::CLICK_ACTION_MONSTER, "UI_SYSTEM_CUTSCENE_WINDOW_MONSTER"},
                {Flags::CLICK_ACTION_CITY, "UI_SYSTEM_CUTSCENE_WINDOW_CITY"}};
  const auto& [flag, window] = guides[static_cast<size_t>(eGuide)];
  if (Flags::GetClickAction(flag) >= 1) return false;
  UI_Manager::Instance()->LoadUISystem(window);
  Flags::SetClickAction(flag, 1);
  return true;
}

bool LC_WorldEntryBase::_hasMyMarch(const Protocol::ST_WorldDataSimpleInfo_PB& kInfo) {
  const std::vector<uint64_t>& mine = Store<AS_GlobalAction>()->GetGlobalActionIDList();
  return std::ranges::find_first_of(mine, kInfo.gActionList) != mine.end();
}

void Describe(engine::Class<LC_WorldEntryBase>& type) {
  using T = LC_WorldEntryBase;
  type.Base<engine::Behaviour>()
      .Field<&T::m_kMainRoot>()
      .Field<&T::m_kDummyPointTop>()
      .Field<&T::m_kDummyBottom>()
      .Field<&T::m_kModelNode>();
}
