// The record of one entry, and its view.
#include "app/pools/UT_PrefabPoolManager.h"
#include "app/scenes/LC_SceneManager.h"
#include "app/time/UT_TimeManager.h"
#include "config/LC_DBHelper.h"
#include "engine/codecs/Text.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "engine/scene/Layers.h"
#include "protocol/Groups.h"
#include "protocol/WorldEntries.h"
#include "stores/player/AS_UserInfo.h"
#include "util/LC_Helper.h"
#include "world/data/LC_WorldManager.h"
#include "world/entries/LC_WorldEntryBase.h"
#include "world/scene/LC_Scene_World.h"

using engine::Ref;
using engine::SceneObject;
using Protocol::EntryID;
using Protocol::EntryLevel;
using WorldEntryData = LC_WorldManager::WorldEntryData;
using enum UT_PrefabPoolManager::PrefabType;

static const CF_WorldEntryConfig::DataEntry* RowOf(const LC_WorldManager::SimpleInfo& kInfo) {
  return kInfo ? LC_DBHelper::Instance()->GetWorldEntryLevelUpEntryBySimpleData(*kInfo) : nullptr;
}

int32_t WorldEntryData::EntryType() const {
  const auto* row = RowOf(m_kSimpleDataInfo);
  return row ? row->EntryType : 0;
}

// The player's own city is known to have moved before the map tells of it.
int32_t WorldEntryData::TileID() const {
  if (IsMyMainCity()) return Store<AS_UserInfo>()->MainCityTileID();
  return m_kSimpleDataInfo ? m_kSimpleDataInfo->tileId : -1;
}

bool WorldEntryData::IsMainCity() const {
  return m_kSimpleDataInfo && Protocol::IsMainCity(*m_kSimpleDataInfo);
}

bool WorldEntryData::IsMyMainCity() const {
  return IsMainCity() && LC_Helper::IS_GAME_PLAYER_ID(m_kSimpleDataInfo->uid);
}

bool WorldEntryData::IsMonster() const {
  return Protocol::IsMonster(EntryType());
}

bool WorldEntryData::IsWarCity() const {
  return Protocol::IsWarCity(EntryType());
}

void WorldEntryData::ReUse() {
  const SimpleInfo former = m_kSimpleDataInfo;
  *this = WorldEntryData();
  m_OldValue = former;
}

void WorldEntryData::SetSimpleData(SimpleInfo kSimple, int32_t iVersion) {
  m_iVersion = iVersion;
  const SimpleInfo old = std::exchange(m_kSimpleDataInfo, kSimple);
  if (!kSimple)
    DestoryVisibleData();
  else if (old && EntryID(*old) == EntryID(*kSimple) && EntryLevel(*old) == EntryLevel(*kSimple))
    _refreshWorldEntry();
  else
    _createWorldEntry();
  if (std::exchange(m_bFlag, false)) TakeGotoMarker();  // now, since an effect may take the view off the map
  if (kSimple) _checkMove(old ? old : m_OldValue);
}

// Each recent change of place is shown once.
void WorldEntryData::_checkMove(const SimpleInfo& kOld) {
  constexpr uint64_t recent = 4;        // seconds
  constexpr int32_t offTheMap = -1000;  // where it takes off
  const uint64_t changed = m_kSimpleDataInfo->locationChangeTime;
  const uint64_t now = UT_TimeManager::Instance()->GetServerTime();
  if (changed <= now && now - changed > recent) return;

  LC_WorldManager& world = *LC_WorldManager::Instance();
  const auto [last, isFirst] = world.m_kLastMoveCityIDTimeDic.try_emplace(m_ullID, changed);
  const bool isNew = std::exchange(last->second, changed) < changed || isFirst;
  const int32_t tile = m_kSimpleDataInfo->tileId;
  // The player's own move was shown when the server granted it.
  const engine::Vector2 shown = LC_Helper::ComputeWorldTile2DPos2(m_iMovedTo);
  const bool isThere = (kOld && kOld->tileId == tile) || shown == LC_Helper::ComputeWorldTile2DPos2(tile);
  if (isNew && !(isThere && LC_Helper::IS_GAME_PLAYER_ID(m_kSimpleDataInfo->uid)))
    world.PlayMoveCity(shared_from_this(), offTheMap, tile);
}

bool WorldEntryData::TakeGotoMarker() const {
  const Ref<LC_Scene_World> scene = LC_SceneManager::Instance()->GetWorldScene();
  if (!scene || scene->m_iGotoWorldTileID <= 0 || !m_kVisibleData ||
      !m_kVisibleData->CheckTiledPosContain(scene->m_iGotoWorldTileID))
    return false;
  scene->SetTileGridPos(m_kVisibleData->GetTransform().Position(), m_kVisibleData->GetChooseEffect());
  scene->m_iGotoWorldTileID = 0;
  return true;
}

void WorldEntryData::_createWorldEntry() {
  DestoryVisibleData();
  const auto* row = RowOf(m_kSimpleDataInfo);
  if (!row)
    return engine::Log::Error(engine::Concat("Can't Find WorldEntry ", EntryID(*m_kSimpleDataInfo), "|",
                                             EntryLevel(*m_kSimpleDataInfo)));
  const auto object =
      UT_PrefabPoolManager::Instance()->Alloc<SceneObject>(PT_MODEL, std::string(row->ResourceNode));
  if (!object) return;
  if (engine::Transform* layer = LC_WorldManager::Instance()->GetWorldEntryTransformParent(*this))
    object->GetTransform().SetParent(layer, false);
  if (const auto layer = engine::Layers::Find("StaticObstacles")) object->SetLayer(*layer);
  m_kVisibleData = object->Get<LC_WorldEntryBase>();
  if (!m_kVisibleData) {
    UT_PrefabPoolManager::Instance()->Dealloc(PT_MODEL, object);
    return engine::Log::Error("Can't Create WorldEntry Visible");
  }

  const Ref<LC_Scene_World> scene = LC_SceneManager::Instance()->GetWorldScene();
  if (!scene) return;
  scene->m_kEntryModelMap.Set(shared_from_this(), m_kVisibleData);
  _refreshWorldEntry();
  RefreshPositionByTileID(m_kSimpleDataInfo->tileId);
  m_kVisibleData->Init();
}

void WorldEntryData::_refreshWorldEntry() const {
  if (!m_kVisibleData) return;
  m_kVisibleData->m_ullID = m_ullID;
  m_kVisibleData->RefreshSimpleData(m_kSimpleDataInfo);
}

void WorldEntryData::RefreshPositionByTileID(int32_t iTileID) const {
  if (m_kVisibleData) m_kVisibleData->ResetPosition(iTileID);
}

void WorldEntryData::DestoryVisibleData() {
  const Ref<LC_WorldEntryBase> view = std::exchange(m_kVisibleData, nullptr);
  if (!view) return;
  const Entry self = shared_from_this();  // the scene may be its last owner
  if (const Ref<LC_Scene_World> scene = LC_SceneManager::Instance()->GetWorldScene())
    scene->m_kEntryModelMap.Remove(self);
  view->PreDealloc();
  view->UnInit();
  UT_PrefabPoolManager::Instance()->Dealloc(PT_MODEL, view->Owner());
}

void Describe(engine::Class<WorldEntryData>& type) {
  using T = WorldEntryData;
  type.Scriptable()
      .Field<&T::m_ullID>()
      .Field<&T::m_iVersion>()
      .Field<&T::m_kSimpleDataInfo>()
      .Field<&T::m_kDetailDataInfo>()
      .Field<&T::m_kVisibleData>()
      .Field<&T::m_bFlag>()
      .Method<&T::RefreshPositionByTileID>()
      .Method<&T::DestoryVisibleData>();
}
