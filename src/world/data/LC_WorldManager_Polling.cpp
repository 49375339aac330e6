// How the window is kept in step with the server, and the marker at the end of a jump.
#include <unordered_set>

#include "app/device/UT_PerformanceSettings.h"
#include "app/scenes/LC_SceneManager.h"
#include "app/time/UT_TimeManager.h"
#include "config/LC_DBHelper.h"
#include "engine/core/Log.h"
#include "net/NW_Request.h"
#include "protocol/Account.h"
#include "protocol/WorldEntries.h"
#include "stores/LC_SemaphoreManager.h"
#include "stores/LC_UserInfoManager.h"
#include "util/LC_Helper.h"
#include "util/UT_Helper.h"
#include "world/alliance/LC_LeagueInfoManager.h"
#include "world/data/LC_WorldManager.h"
#include "world/data/LC_WorldStaticObjectManager.h"
#include "world/entries/LC_WorldEntryBase.h"
#include "world/marches/LC_GlobalActionManager.h"
#include "world/scene/LC_Scene_World.h"

using engine::Rect;
using engine::Ref;
using engine::Vector2;
using namespace Protocol;

// An edge at -1 counts as no overlap, too.
static Rect Overlap(const Rect& a, const Rect& b) {
  const float left = std::max(a.Left(), b.Left()), right = std::min(a.Right(), b.Right());
  const float bottom = std::max(a.Bottom(), b.Bottom()), top = std::min(a.Top(), b.Top());
  if (right < left || top < bottom || left == -1 || right == -1 || bottom == -1 || top == -1) return {};
  return {left, bottom, right - left, top - bottom};
}

void LC_WorldManager::UpdateLogic() {
  LC_WorldStaticObjectManager::Instance()->IsAsyncLoadFinish();
  LC_SceneManager& scenes = *LC_SceneManager::Instance();
  const bool isLoaded = bool(scenes.GetWorldScene());
  // A map that loads is asked for at once, or the player would find it empty.
  if (m_iCenterTileID < 0 || !(isLoaded || scenes.IsLoading(SceneType::ST_WORLD))) return;

  const double now = UT_TimeManager::Instance()->GetProcessTime();
  const float interval = m_iCenterTileID == m_iLastSyncCenterTileID ? 5 : 1;
  if (now >= m_fLastSyncTime + interval) NW_Request::SendIdLast(_route("getworldinfo"), _beginPoll());
  if (!isLoaded) return;
  _updateSearch(now);
  if (m_bShowTiledGrid) _updateGotoMarker();
  _applyQueuedEntries();
}

NW_Params LC_WorldManager::_beginPoll() {
  m_iLastSyncCenterTileID = m_iCenterTileID;
  m_fLastSyncTime = UT_TimeManager::Instance()->GetProcessTime();
  return {NW_Param::Int("tileid", m_iCenterTileID), NW_Param::Int("width", m_iRequestWidth),
          NW_Param::Int("height", m_iRequestWidth)};
}

void LC_WorldManager::RequestWorldDataSimpleInfo(const std::vector<uint64_t>& kIDs) const {
  NW_Request::SendIdLast(_route("getworldsimple"), {NW_Param::Numbers("dataidlist", kIDs)});
}

void LC_WorldManager::RequestWorldDataDetailInfo(uint64_t ulID) const {
  NW_Request::SendIdLast(GetSelectedSeverUrl() + (IsInMyServer() ? "getworlddetail" : "guestgetworlddetail"),
                         {NW_Param::ULong("dataid", ulID)});
}

void LC_WorldManager::RequestGlobalActionData(const std::vector<uint64_t>& kIDs) const {
  if (IsInMyServer()) NW_Request::SendIdLast("globalaction", {NW_Param::Numbers("actionlist", kIDs)});
}

// ---------------------------------------------------------------- which entries there are

void LC_WorldManager::RefreshWorldDataVersionList(const NW_Task& task) {
  // The former server may answer after the player has gone on to another one.
  if (!("/" + task.m_kNetAddress).ends_with("/" + _route("getworldinfo"))) return;
  if (task.m_fStartTime < m_fTakenPollTime) return;  // it tells of where he was before
  m_fTakenPollTime = task.m_fStartTime;
  const NW_DataForm& answer = *task.m_kResponseData;
  _takeWarCityVersions(answer, true);
  const auto listed = answer.GetProtocolBuff<ST_WorldDataVersionList_PB>("dataidlist");
  if (!listed || !task.kRequestCacheData()) return;

  _moveWindow(*task.kRequestCacheData());
  const std::vector<uint64_t> dirty = _takeListedEntries(*listed);
  LC_GlobalActionManager& marches = *LC_GlobalActionManager::Instance();
  for (const Ref<LC_GlobalAction_Base>& march : marches.GetAllActionList())
    if (march && !ActionIsInsight(m_kOverlap, march)) march->HideAction();
  if (!dirty.empty()) RequestWorldDataSimpleInfo(dirty);

  const auto marchIDs = answer.GetProtocolBuff<ST_Uint64List_PB>("gactionidlist");
  if (!marchIDs) return;
  std::erase_if(marchIDs->list, [&](uint64_t id) { return marches.FindAction(id); });
  if (!marchIDs->list.empty()) RequestGlobalActionData(marchIDs->list);
}

void LC_WorldManager::_moveWindow(const NW_DataForm& kRequest) {
  const Vector2 center = LC_Helper::ComputeWorldTile2DPos2(kRequest.GetInt32("tileid"));
  const auto width = static_cast<float>(kRequest.GetInt32("width"));
  const auto height = static_cast<float>(kRequest.GetInt32("height"));
  const Rect window{center.x - width, center.y - height, 2 * width, 2 * height};
  m_kOverlap = Overlap(std::exchange(m_kCurViewRect, window), window);
}

// The result are the ids of those that are new or have changed.
std::vector<uint64_t> LC_WorldManager::_takeListedEntries(const ST_WorldDataVersionList_PB& kListed) {
  WorldDataMap kept;
  std::vector<uint64_t> dirty;
  for (const auto& item : kListed.list) {
    if (kept.Has(item->id)) continue;
    Entry entry = GetWorldEntryData(item->id);
    if (!entry) entry = std::make_shared<WorldEntryData>();
    entry->m_ullID = item->id;
    if (entry->m_iVersion != static_cast<int32_t>(item->version)) dirty.push_back(item->id);
    kept.Set(item->id, entry);
  }

  std::vector<Entry> leaving;
  bool hasKeptOwnCity = false;
  for (const auto& [id, entry] : m_kWorldDataMap) {
    if (kept.Has(id)) continue;
    if (entry->IsMyMainCity() && !std::exchange(hasKeptOwnCity, true)) {
      kept.Set(id, entry);
    } else {
      leaving.push_back(entry);
      m_kMapTile.DropTile(id);
    }
  }
  m_kWorldDataMap = std::move(kept);
  LC_WorldStaticObjectManager::Instance()->RefreshOnTilesChange();
  for (const Entry& entry : leaving) _dismiss(entry);
  return dirty;
}

// What vanishes before the player's eyes takes off or dies.
void LC_WorldManager::_dismiss(const Entry& kEntry) {
  const SimpleInfo& info = kEntry->m_kSimpleDataInfo;
  const bool isInView = info && m_kOverlap.Contains(LC_Helper::ComputeWorldTile2DPos2(info->tileId));
  if (isInView && kEntry->IsMainCity() && !kEntry->IsMyMainCity())
    PlayMoveCity(kEntry, info->tileId, -1);
  else if (isInView && kEntry->IsMonster())
    PlayMonsterDead(kEntry);
  else
    kEntry->DestoryVisibleData();
}

// ---------------------------------------------------------------- what they are

void LC_WorldManager::RefreshWorldDataSimpleInfoList(const NW_Task& task) {
  const NW_DataForm& answer = *task.m_kResponseData;
  const auto records = answer.GetProtocolBuff<ST_WorldDataBasicList_PB>("simplelist");
  const auto players = answer.GetProtocolBuff<ST_WorldCharSimpleList_PB>("userdatalist");
  if (players && !players->dataList.empty()) LC_UserInfoManager::Instance()->UpdateSimpleInfo(*players);
  if (!records) return;

  std::vector<uint64_t> leagues;
  std::unordered_set<uint64_t> seen{0};
  for (const auto& record : records->list) {
    if (!record->id || !record->simple) {
      engine::Log::Error("Msg Error");
      continue;
    }
    const ST_WorldDataSimpleInfo_PB& info = *record->simple;
    if (seen.insert(info.leagueId).second) leagues.push_back(info.leagueId);
    if (!m_kWorldDataMap.Has(record->id->id)) continue;  // it has left the window meanwhile

    const Vector2 tile = LC_Helper::ComputeWorldTile2DPos2(info.tileId);
    const auto x = static_cast<int32_t>(tile.x), y = static_cast<int32_t>(tile.y);
    if (x >= LC_Helper::WORLD_MAP_WIDTH || y >= LC_Helper::WORLD_MAP_HEIGHT) {
      engine::Log::Error("World entry " + std::to_string(record->id->id) + " lies outside the world");
      continue;
    }
    m_kRefreshWorldEntryQueue.push_back(record);
    if (const auto* row = LC_DBHelper::Instance()->GetWorldEntryLevelUpEntryBySimpleData(info))
      m_kMapTile.AddEntry(record->id->id, x, y, row->Width, row->Height);
  }
  LC_WorldStaticObjectManager::Instance()->RefreshOnTilesChange();
  LC_LeagueInfoManager::Instance()->PreloadBulkLeagueSimpleInfoDataEntry(leagues, false);
}

// Making views is spread over frames.
void LC_WorldManager::_applyQueuedEntries() {
  const int quality = UT_PerformanceSettings::Instance()->CurrentQuality();
  int budget = quality == UT_Helper::HIGH_QUALITY ? 30 : quality == UT_Helper::MIDDLE_QUALITY ? 10 : 5;
  engine::OrderedMap<uint64_t, std::shared_ptr<ST_WorldDataBasic_PB>> batch;  // the newest for each id
  for (; budget > 0 && !m_kRefreshWorldEntryQueue.empty(); --budget) {
    const std::shared_ptr<ST_WorldDataBasic_PB> record = std::move(m_kRefreshWorldEntryQueue.front());
    m_kRefreshWorldEntryQueue.pop_front();
    const Entry entry = GetWorldEntryData(record->id->id);
    if (!entry) continue;
    batch.Set(record->id->id, record);
    m_kWorldDataTileMap.Set(record->simple->tileId, entry);
  }
  for (const auto& [id, record] : batch)
    if (const Entry entry = GetWorldEntryData(id))
      entry->SetSimpleData(record->simple, static_cast<int32_t>(record->id->version));
}

void LC_WorldManager::RefreshWorldDataDetailInfo(const NW_Task& task) {
  const NW_DataForm& answer = *task.m_kResponseData;
  const auto version = answer.GetProtocolBuff<ST_WorldDataVersion_PB>("versioninfo");
  const auto detail = answer.GetProtocolBuff<ST_WorldDataDetailInfo_PB>("detailinfo");
  if (!version || !detail) return engine::Log::Error("Msg Error");
  const Entry entry = GetWorldEntryData(version->id);
  if (!entry) return;
  entry->m_iVersion = static_cast<int32_t>(version->version);
  entry->m_kDetailDataInfo = detail;
  if (entry->m_kVisibleData) entry->m_kVisibleData->RefreshDetailData(detail);
  LC_Helper::MarkSemaphore(LC_SemaphoreManager::ST_WORLD_DATA_ENTRY, version->id);
}

// ---------------------------------------------------------------- jumps

void LC_WorldManager::RequestGotoPosWorldDataList(int32_t iTileID) {
  m_iCenterTileID = iTileID;
  NW_Request::SendIdLast(_route("getworldinfo"), _beginPoll(),
                         engine::Bind<&LC_WorldManager::_onRequestGotoPosCallBack>(this));
}

bool LC_WorldManager::_onRequestGotoPosCallBack(NW_Task* kTask) {
  RefreshWorldDataVersionList(*kTask);
  const Ref<LC_Scene_World> scene = LC_SceneManager::Instance()->GetWorldScene();
  if (!scene || scene->m_iGotoWorldTileID <= 0) return true;
  m_bShowTiledGrid = true;
  if (!m_kCurViewRect.Contains(LC_Helper::ComputeWorldTile2DPos2(scene->m_iGotoWorldTileID))) return true;
  for (const auto& [id, entry] : m_kWorldDataMap) {
    if (!entry->m_kSimpleDataInfo) {
      entry->m_bFlag = true;
    } else if (entry->TakeGotoMarker()) {
      m_bShowTiledGrid = false;
      break;
    }
  }
  return true;
}

// The bare tile is marked once no entry can turn out to cover it.
void LC_WorldManager::_updateGotoMarker() {
  const Ref<LC_Scene_World> scene = LC_SceneManager::Instance()->GetWorldScene();
  const int32_t tile = scene->m_iGotoWorldTileID;
  for (const auto& [id, entry] : m_kWorldDataMap) {
    if (tile > 0 && entry->m_bFlag) return;
    entry->m_bFlag = false;
  }
  m_bShowTiledGrid = false;
  if (tile <= 0) return;
  const Vector2 corner = LC_Helper::ComputeWorldTile2DPos2(tile);
  scene->SetTileGridPos({corner.x + 0.5f, 0, corner.y + 0.5f}, "");
}
