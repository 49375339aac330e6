#include "world/data/LC_WorldManager.h"

#include "app/GameMain.h"
#include "app/pools/UT_PrefabPoolManager.h"
#include "app/scenes/LC_SceneManager.h"
#include "app/time/UT_TimeManager.h"
#include "config/LC_DBHelper.h"
#include "engine/core/Class.h"
#include "engine/scene/Scene.h"
#include "net/NW_Task.h"
#include "protocol/Account.h"
#include "protocol/Marches.h"
#include "protocol/WorldEntries.h"
#include "stores/social/AS_League.h"
#include "ui/helpers/UI_Helper.h"
#include "util/LC_Helper.h"
#include "util/UT_Math.h"
#include "world/data/LC_WorldStaticObjectManager.h"
#include "world/entries/LC_WorldEntryBase.h"
#include "world/marches/LC_GlobalAction_Base.h"
#include "world/scene/LC_Scene_World.h"

using engine::Rect;
using engine::Ref;
using engine::SceneObject;
using engine::Vector2;

void LC_WorldManager::Init() {
  m_kWorldDataMap.Clear();
  m_kWorldDataTileMap.Clear();
  m_iCenterTileID = m_iLastSyncCenterTileID = -1;
  m_kRefreshWorldEntryQueue.clear();
  m_kLastMoveCityIDTimeDic.clear();
  LC_WorldStaticObjectManager::Instance()->Init();
  InitInEditor();
}

void LC_WorldManager::InitInEditor() {
  m_kGFXNode = engine::Scenes::FindObject("/GfxNode");
  if (!m_kGFXNode) m_kGFXNode = &SceneObject::New("GfxNode");
  m_kPoolNode = engine::Scenes::FindObject("/PrefabPoolNode");
  for (SceneObject* node : {m_kGFXNode.Get(), m_kPoolNode.Get()})
    while (node && node->GetTransform().ChildCount() > 0)
      engine::DestroyNow(node->GetTransform().ChildAt(0)->Owner());
}

void LC_WorldManager::Setpro_SearchEntryID(uint64_t ulEntryID) {
  m_ulEnterID = ulEntryID;
  m_fLastSearchTime = UT_TimeManager::Instance()->GetProcessTime();
}

void LC_WorldManager::_updateSearch(double fNow) {
  constexpr float patience = 10;
  if (fNow > m_fLastSearchTime + patience || (m_ulEnterID != 0 && LC_Helper::SelectWildMonster(m_ulEnterID)))
    m_ulEnterID = 0;
}

LC_WorldManager::Entry LC_WorldManager::GetWorldEntryData(uint64_t ulID) const {
  const Entry* entry = m_kWorldDataMap.Find(ulID);
  return entry ? *entry : nullptr;
}

Ref<LC_WorldEntryBase> LC_WorldManager::GetWorldEntryData(int32_t iTileID) const {
  for (const auto& [id, entry] : m_kWorldDataMap)
    if (entry->m_kSimpleDataInfo && entry->m_kSimpleDataInfo->tileId == iTileID) return entry->m_kVisibleData;
  return nullptr;
}

LC_WorldManager::Entry LC_WorldManager::_entryOn(int32_t iTileID) const {
  const Entry* entry = m_kWorldDataTileMap.Find(iTileID);
  return entry && (*entry)->TileID() == iTileID ? *entry : nullptr;
}

Ref<LC_WorldEntryBase> LC_WorldManager::GetWorldEntryDataByTileID(int32_t iTileID) const {
  const Entry entry = _entryOn(iTileID);
  return entry ? entry->m_kVisibleData : nullptr;
}

LC_WorldManager::Entry LC_WorldManager::GetMyCityData() {
  if (_myCityData) return _myCityData;
  for (const auto& [id, entry] : m_kWorldDataMap)
    if (entry->IsMyMainCity()) _myCityData = entry;
  return _myCityData;
}

LC_WorldManager::Entry LC_WorldManager::GetLeagueCityEntry(int32_t iEntryID) const {
  for (const auto& [id, entry] : m_kWorldDataMap)
    if (entry->m_kSimpleDataInfo && Protocol::EntryID(*entry->m_kSimpleDataInfo) == iEntryID) return entry;
  return nullptr;
}

uint64_t LC_WorldManager::FindWorldEntryByTypeLevel(int32_t iLevel) const {
  constexpr int32_t wildMonster = 300;
  for (const auto& [id, entry] : m_kWorldDataMap)
    if (entry->EntryType() == wildMonster && Protocol::EntryLevel(*entry->m_kSimpleDataInfo) == iLevel)
      return id;
  return 0;
}

engine::Transform* LC_WorldManager::GetWorldEntryTransformParent(const WorldEntryData& kEntry) const {
  constexpr int32_t firstStronghold = 400;
  const Ref<LC_Scene_World> scene = LC_SceneManager::Instance()->GetWorldScene();
  const int32_t type = kEntry.EntryType();
  if (type == 0 || !scene) return nullptr;
  const Ref<SceneObject> layer = type < firstStronghold ? scene->m_kLayer2 : scene->m_kLayer3;
  return layer ? &layer->GetTransform() : nullptr;
}

bool LC_WorldManager::_setEntryActive(int32_t iTileID, bool bActive) const {
  const Ref<LC_WorldEntryBase> view = GetWorldEntryData(iTileID);
  if (view) UI_Helper::SetActive(view->Owner(), bActive);
  return bool(view);
}

void LC_WorldManager::HideLineOnWorldMap(SceneObject* kLine) const {
  UT_PrefabPoolManager::Instance()->Dealloc(UT_PrefabPoolManager::PrefabType::PT_TERRAIN, kLine);
}

bool LC_WorldManager::IsAttackMyUnit(int32_t iTileID) const {
  const auto isOurs = [](const Protocol::ST_WorldDataSimpleInfo_PB& info) {
    return GameMain::Instance()->IsMyID(info.uid) || Store<AS_League>()->IsInSameLeague(info.leagueId);
  };
  if (m_kWorldDataTileMap.Has(iTileID)) {
    const Entry entry = _entryOn(iTileID);
    const SimpleInfo info = entry ? entry->m_kSimpleDataInfo : nullptr;
    return info &&
           (isOurs(*info) || (info->occupyInfo && Store<AS_League>()->IsInSameLeague(info->occupyInfo->lid)));
  }
  for (const auto& [id, snapshot] : m_kWorldEntrySnapMap)
    if (snapshot.m_kData && snapshot.m_kData->simpleEntry && snapshot.m_kData->simpleEntry->tileId == iTileID)
      return isOurs(*snapshot.m_kData->simpleEntry);
  return false;
}

bool LC_WorldManager::ActionIsInsight(const Rect& kRect, const LC_GlobalAction_Base* kAction) const {
  const auto middle = [](int32_t tile, int32_t side) {
    const engine::Vector3 place = LC_Helper::GetWorldTilePosition(tile, side);
    return Vector2{place.x, place.z};
  };
  const Vector2 start = middle(kAction->m_iWorldTileID_Start, Protocol::Side(kAction->m_iStartScope));
  const Vector2 end = middle(kAction->m_iWorldTileID_End, Protocol::Side(kAction->m_iEndScope));
  if (kRect.Contains(start) || kRect.Contains(end)) return true;
  // What passes through crosses a diagonal, even if it runs along the other one, from corner to corner.
  const Vector2 low{kRect.Left(), kRect.Top()}, high{kRect.Right(), kRect.Bottom()};
  return UT_Math::Intersect({start, end}, {low, high}) ||
         UT_Math::Intersect({start, end}, {{low.x, high.y}, {high.x, low.y}});
}

bool LC_WorldManager::CheckTileIsToken(int32_t iTileID, int32_t iWidth, int32_t iHeight, bool bIgnoreMyCity,
                                       bool bIgnoreObstacle) {
  Rect ownCity;
  if (const Entry city = bIgnoreMyCity ? GetMyCityData() : nullptr; city && city->m_kSimpleDataInfo) {
    const Vector2 corner = LC_Helper::ComputeWorldTile2DPos2(city->m_kSimpleDataInfo->tileId);
    if (const auto* row =
            LC_DBHelper::Instance()->GetWorldEntryLevelUpEntryBySimpleData(*city->m_kSimpleDataInfo))
      ownCity = {corner.x, corner.y, static_cast<float>(row->Width), static_cast<float>(row->Height)};
  }
  const Vector2 corner = LC_Helper::ComputeWorldTile2DPos2(iTileID);
  for (int32_t i = 0; i < iWidth; ++i) {
    for (int32_t j = 0; j < iHeight; ++j) {
      const int32_t x = static_cast<int32_t>(corner.x) + i, y = static_cast<int32_t>(corner.y) + j;
      if (!bIgnoreObstacle && m_kMapTile.CheckTileIsObstacle(x, y)) return true;
      uint64_t occupant = 0;
      if (m_kMapTile.CheckTileIsToken(x + y * LC_Helper::WORLD_MAP_MUL, occupant) &&
          !ownCity.Contains({static_cast<float>(x), static_cast<float>(y)}))
        return true;
    }
  }
  return false;
}

void Describe(engine::Class<LC_WorldManager>& type) {
  using T = LC_WorldManager;
  using engine::Overload;
  type.Scriptable()
      .StaticProperty<&T::Instance>()
      .Property<&T::HasInit>()
      .Property<&T::CurViewRect>()
      .Field<&T::m_bShowTiledGrid>()
      .Property<[](const T& world) { return world.m_ulEnterID; }, &T::Setpro_SearchEntryID>(
          "pro_SearchEntryID")
      .Method<&T::Init>()
      .Method<&T::GetMyCityData>()
      .Method<Overload<uint64_t>(&T::GetWorldEntryData)>()
      .Method<Overload<int32_t>(&T::GetWorldEntryData)>()
      .Method<&T::ActionIsInsight>()
      .Method<&T::GetCenterTileID>()
      .Method<&T::CheckTileIsToken>()
      .Method<&T::RequestGotoPosWorldDataList>()
      .Method<&T::IsInMyServer>()
      .Method<&T::GetSelectedSeverUrl>()
      .Method<&T::SetSelectServer>()
      .Method<&T::GoToMySever>()
      .Method<&T::ClearAllData>()
      .Method<&T::IsMyServerID>()
      .Method<&T::GetMyServerID>()
      .Method<&T::GetSelectServerID>()
      .Method<&T::GetServerName>()
      .Method<&T::GetSelectSeverName>()
      .Method<&T::RequestServerList>()
      .Method<&T::GetServerList>()
      .Method<&T::CheckServerIdLegal>()
      .Method<&T::GetServerProtectionTime>()
      .Method<&T::IsInProtectionTime>()
      .Method<&T::CanMoveToServer>()
      .Method<&T::RequestWorldDataSnap>()
      .Method<&T::RequestWorldDataSnapLua>()
      .Method<&T::GetWorldDataSnap>()
      .Method<&T::GetWorldDataSnapLua>()
      .Method<&T::ParseResponData>()
      .Method<&T::ParseResponData2>()
      .Method<&T::SendMsgToServerCallback>()
      .Method<&T::SendMsgToServerCallback2>()
      .Method<&T::AddDelegate>()
      .Method<&T::AddDelegate2>()
      .Method<&T::AddLuaDelegate>()
      .Method<&T::AddLuaDelegate2>()
      .Method<&T::RemoveDelegate>()
      .Method<&T::RemoveDelegate2>()
      .Method<&T::RemoveLuaDelegate>()
      .Method<&T::RemoveLuaDelegate2>()
      .Method<&T::ExeDelegate>()
      .Method<&T::ExeDelegate2>()
      .Method<&T::ExeLuaDelegate>()
      .Method<&T::ExeLuaDelegate2>()
      .Method<&T::InitCityWarAreaData>()
      .Method<&T::IsCityWarArea>()
      .Method<&T::CheckIsInCityWarArea>()
      .Method<&T::AddWarCityLuaCallback>()
      .Method<&T::RemoveWarCityrLuaCallback>();
}
