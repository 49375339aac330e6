#pragma once

#include <cstdint>
#include <deque>
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/core/Callback.h"
#include "engine/core/Math.h"
#include "engine/core/OrderedMap.h"
#include "engine/core/Singletons.h"
#include "engine/core/Task.h"
#include "engine/lua/LuaTable.h"
#include "world/data/MapTile.h"

namespace Protocol {
struct ST_Server_PB;
struct ST_WorldDataBasic_PB;
struct ST_WorldDataDetailInfo_PB;
struct ST_WorldDataEntry_PB;
struct ST_WorldDataEntryList_PB;
struct ST_WorldDataSimpleInfo_PB;
struct ST_WorldDataVersionList_PB;
}  // namespace Protocol

namespace engine {
class SceneObject;
class Transform;
}  // namespace engine
class LC_GlobalAction_Base;
class LC_WorldEntryBase;
class NW_DataForm;
class NW_Task;
class UT_LOD;
struct NW_Params;

// The client's copy of the world map around the point that the player looks at, on one server at a time. It
// polls the ids and versions of the entries in a window of 30 by 30 tiles, asks for those that have changed,
// and applies a few of the answers in each frame.
class LC_WorldManager : public engine::Object {
 public:
  using SimpleInfo = std::shared_ptr<Protocol::ST_WorldDataSimpleInfo_PB>;

  // Something that stands on the map. It owns its view.
  struct WorldEntryData : std::enable_shared_from_this<WorldEntryData> {
    // Refreshes or replaces the view, and starts the effect of a city that has just moved.
    void SetSimpleData(SimpleInfo kSimple, int32_t iVersion);
    bool IsMainCity() const;
    bool IsMyMainCity() const;
    bool IsMonster() const;
    bool IsWarCity() const;
    int32_t EntryType() const;  // 0 without simple information or a row in the tables
    int32_t TileID() const;     // where it is now, or -1
    void RefreshPositionByTileID(int32_t iTileID) const;
    void DestoryVisibleData();
    void ReUse();
    // Marks the view if it covers the tile that the player has jumped to.
    bool TakeGotoMarker() const;

    uint64_t m_ullID = 0;
    int32_t m_iVersion = 0;        // 0: nothing was applied yet,
    SimpleInfo m_kSimpleDataInfo;  // and this is null
    std::shared_ptr<Protocol::ST_WorldDataDetailInfo_PB> m_kDetailDataInfo;
    engine::Ref<LC_WorldEntryBase> m_kVisibleData;
    SimpleInfo m_OldValue;    // from before ReUse
    int32_t m_iMovedTo = -1;  // the tile on which its last effect let it land
    bool m_bFlag = false;     // the marker of a jump waits for its simple information

   private:
    void _createWorldEntry();
    void _refreshWorldEntry() const;
    void _checkMove(const SimpleInfo& kOld);
  };
  using Entry = std::shared_ptr<WorldEntryData>;
  using WorldDataMap = engine::OrderedMap<uint64_t, Entry>;

  using Snapshot = std::shared_ptr<Protocol::ST_WorldDataEntry_PB>;
  using SnapshotList = std::shared_ptr<Protocol::ST_WorldDataEntryList_PB>;
  using delegate_RecvWorldDataSnap = engine::Callback<void(Snapshot)>;
  using delegate_RecvWorldDataListSnap = engine::Callback<void(SnapshotList)>;
  using Server = std::shared_ptr<Protocol::ST_Server_PB>;

  static LC_WorldManager* Instance() { return engine::PerGame<LC_WorldManager>(); }

  void Init();
  void InitInEditor();  // only its scene objects
  bool HasInit() const { return bool(m_kGFXNode); }
  void UpdateLogic();

  // ---- The window. Without a centre (-1) nothing is polled.
  int32_t GetCenterTileID() const { return m_iCenterTileID; }
  void SetCenterTileID(int32_t iTileID) { m_iCenterTileID = iTileID; }
  const engine::Rect& CurViewRect() const { return m_kCurViewRect; }  // of the last answer, in tiles
  // Asks at once, and marks the scene's go-to tile when the answer is there.
  void RequestGotoPosWorldDataList(int32_t iTileID);
  // That entry is tapped as soon as it is shown, within ten seconds.
  void Setpro_SearchEntryID(uint64_t ulEntryID);

  void RequestWorldDataSimpleInfo(const std::vector<uint64_t>& kIDs) const;
  void RequestWorldDataDetailInfo(uint64_t ulID) const;
  // Marches of other servers aren't shown, so nothing is asked while the player looks at one.
  void RequestGlobalActionData(const std::vector<uint64_t>& kIDs) const;
  void RefreshWorldDataVersionList(const NW_Task& task);
  void RefreshWorldDataSimpleInfoList(const NW_Task& task);
  void RefreshWorldDataDetailInfo(const NW_Task& task);

  // ---- Look-ups; null where there is none
  WorldDataMap& GetWorldDataMap() { return m_kWorldDataMap; }  // the window, and the player's city
  Entry GetWorldEntryData(uint64_t ulID) const;
  engine::Ref<LC_WorldEntryBase> GetWorldEntryData(int32_t iTileID) const;  // the entry's own tile
  engine::Ref<LC_WorldEntryBase> GetWorldEntryDataByTileID(int32_t iTileID) const;
  Entry GetMyCityData();
  Entry GetLeagueCityEntry(int32_t iEntryID) const;
  uint64_t FindWorldEntryByTypeLevel(int32_t iLevel) const;  // a wild monster's id, or 0
  engine::Transform* GetWorldEntryTransformParent(const WorldEntryData& kEntry) const;
  // False when nothing is shown there.
  bool HideWorldEntry(int32_t iTileID) const { return _setEntryActive(iTileID, false); }
  bool ShowWorldEntry(int32_t iTileID) const { return _setEntryActive(iTileID, true); }
  void HideLineOnWorldMap(engine::SceneObject* kLine) const;
  // Whether what stands there is the player's or his alliance's.
  bool IsAttackMyUnit(int32_t iTileID) const;
  bool ActionIsInsight(const engine::Rect& kRect, const LC_GlobalAction_Base* kAction) const;
  // Whether any tile of the area is taken, blocked or outside the world.
  bool CheckTileIsToken(int32_t iTileID, int32_t iWidth, int32_t iHeight, bool bIgnoreMyCity,
                        bool bIgnoreObstacle);

  // ---- Effects (LC_WorldManager_Effects.cpp). From -1 a city only lands; to -1 it leaves for good.
  void PlayMoveCity(const Entry& kEntry, int32_t iFromTileID, int32_t iToTileID);
  void PlayMonsterDead(const Entry& kEntry);

  // ---- Servers (LC_WorldManager_Servers.cpp)
  int32_t GetMyServerID() const;
  bool IsMyServerID(int32_t iID) const { return iID == GetMyServerID(); }
  int32_t GetSelectServerID();  // the one that the player looks at
  bool IsInMyServer() const { return m_iCurServerID < 1 || IsMyServerID(m_iCurServerID); }
  std::string GetSelectedSeverUrl() const;  // "http://10.0.0.7:8080/"
  // Both forget what is known of the former map.
  void SetSelectServer(int32_t iID);
  void GoToMySever();
  void ClearAllData();
  void ClearMap();
  void RequestServerList();
  std::vector<Server> GetServerList() const;  // by id
  std::string GetServerName(int32_t iID) const;
  std::string GetSelectSeverName() const;
  bool CheckServerIdLegal(int32_t iID) const;
  int64_t GetServerProtectionTime() const;  // in seconds after it has opened
  bool IsInProtectionTime(int32_t iID) const;
  bool CanMoveToServer(int32_t iID) const;

  // ---- Snapshots: whole entries, anywhere (LC_WorldManager_Snapshots.cpp). Scripts get their bytes.
  // One that was asked for less than 30 seconds ago is answered at once.
  void RequestWorldDataSnap(uint64_t ulID, delegate_RecvWorldDataSnap kCallback,
                            engine::LuaFunction kLuaCallback);
  void RequestWorldDataListSnap(std::vector<uint64_t> kIDs, delegate_RecvWorldDataListSnap kCallback,
                                engine::LuaFunction kLuaCallback);
  void RequestWorldDataSnapLua(std::vector<uint64_t> kIDs, engine::LuaFunction kLuaCallback);
  Snapshot GetWorldDataSnap(uint64_t ulID) const;
  std::string GetWorldDataSnapLua(uint64_t ulID) const;

  // For those who send the request themselves: who is told, once, when they hand over the answer. Those that
  // end in 2 are for a single snapshot.
  void SendMsgToServer(std::vector<uint64_t> kIDs, delegate_RecvWorldDataListSnap kCallback,
                       engine::LuaFunction kLuaCallback);
  void SendMsgToServer2(std::vector<uint64_t> kIDs, delegate_RecvWorldDataSnap kCallback,
                        engine::LuaFunction kLuaCallback);
  bool SendMsgToServerCallback(NW_Task*) { return true; }
  bool SendMsgToServerCallback2(NW_Task*) { return true; }
  bool ParseResponData(const NW_DataForm& kForm);
  bool ParseResponData2(const NW_DataForm& kForm);
  void AddDelegate(delegate_RecvWorldDataListSnap kCallback) { m_kDelegate = std::move(kCallback); }
  void AddDelegate2(delegate_RecvWorldDataSnap kCallback) { m_kDelegate2 = std::move(kCallback); }
  void AddLuaDelegate(engine::LuaFunction kCallback) { m_kLuaDelegate = std::move(kCallback); }
  void AddLuaDelegate2(engine::LuaFunction kCallback) { m_kLuaDelegate2 = std::move(kCallback); }
  void RemoveDelegate() { m_kDelegate = nullptr; }
  void RemoveDelegate2() { m_kDelegate2 = nullptr; }
  void RemoveLuaDelegate() { m_kLuaDelegate.Release(); }
  void RemoveLuaDelegate2() { m_kLuaDelegate2.Release(); }
  void ExeDelegate(SnapshotList kList) const;
  void ExeDelegate2(Snapshot kSnapshot) const;
  void ExeLuaDelegate(const engine::Value::List& kArguments) const;
  void ExeLuaDelegate2(const std::string& kBytes) const;

  // ---- Cities that are fought over (LC_WorldManager_WarCities.cpp)
  void InitCityWarAreaData();
  bool IsCityWarArea(int32_t iTileID) const;  // within two tiles of one
  // Whether the tile lies in the first ring around one that is loaded (target type 2) or in the second (3).
  bool CheckIsInCityWarArea(int32_t iTileID, uint64_t& dataEntryID, uint64_t& cityWarTargetType,
                            uint64_t& cityWarTileID, uint64_t& ownerCityEntryID, uint64_t& centerCount,
                            uint64_t stationEntryID) const;
  // Called while the server has another version of that city than its last snapshot.
  void AddWarCityLuaCallback(uint64_t ulID, engine::LuaFunction kCallback);
  void RemoveWarCityrLuaCallback(uint64_t ulID, const engine::LuaFunction& kCallback);

  MapTile m_kMapTile;
  engine::Ref<engine::SceneObject> m_kGFXNode;  // below it are effects on the map
  engine::Ref<engine::SceneObject> m_kPoolNode;
  engine::OrderedMap<int32_t, Server> m_kServerList;
  bool m_bShowTiledGrid = false;  // the marker of a jump is still to be placed

 private:
  friend void Describe(engine::Class<LC_WorldManager>& type);

  static constexpr int32_t m_iRequestWidth = 15;  // half the window's side

  struct WorldEntrySnape {
    double m_fLastSyncTime = 0;  // when it was asked for
    Snapshot m_kData;            // null until the answer
  };

  std::string _route(const std::string& kRequest) const;  // as a guest on another server
  NW_Params _beginPoll();
  void _moveWindow(const NW_DataForm& kRequest);
  std::vector<uint64_t> _takeListedEntries(const Protocol::ST_WorldDataVersionList_PB& kListed);
  void _dismiss(const Entry& kEntry);
  void _applyQueuedEntries();
  Entry _entryOn(int32_t iTileID) const;
  bool _setEntryActive(int32_t iTileID, bool bActive) const;
  bool _onRequestGotoPosCallBack(NW_Task* kTask);
  void _updateGotoMarker();
  void _updateSearch(double fNow);

  engine::Task _moveCity(Entry kEntry, int32_t iFromTileID, int32_t iToTileID, engine::Ref<UT_LOD> kLOD);

  bool _onServerList(NW_Task* kTask);

  engine::Task _fetchSnapshots(std::string kRequest, std::vector<uint64_t> kIDs, bool bWithCities,
                               delegate_RecvWorldDataListSnap kDeliver);
  SnapshotList _takeSnapshots(const NW_DataForm& kForm, const std::vector<uint64_t>& kIDs);

  void _takeWarCityVersions(const NW_DataForm& kForm, bool bFromPoll);
  void _notifyWayCityLuaCallback(uint64_t ulID);

  WorldDataMap m_kWorldDataMap;
  engine::OrderedMap<int32_t, Entry> m_kWorldDataTileMap;  // may hold entries that have left
  std::deque<std::shared_ptr<Protocol::ST_WorldDataBasic_PB>> m_kRefreshWorldEntryQueue;
  Entry _myCityData;

  int32_t m_iCurServerID = -1;
  int32_t m_iCenterTileID = -1;
  int32_t m_iLastSyncCenterTileID = -1;
  double m_fLastSyncTime = 0;
  double m_fTakenPollTime = 0;  // when the newest poll was sent that has been answered
  engine::Rect m_kCurViewRect;
  engine::Rect m_kOverlap;  // of the last two windows: what has stayed in view

  uint64_t m_ulEnterID = 0;
  double m_fLastSearchTime = 0;

  std::unordered_map<uint64_t, uint64_t> m_kLastMoveCityIDTimeDic;  // the change of place last shown
  float m_fPreTime = 1.167f;                                        // seconds of a take-off,
  float m_fPreTime2 = 2.5f;                                         // and of a landing

  engine::OrderedMap<uint64_t, WorldEntrySnape> m_kWorldEntrySnapMap;
  std::vector<uint64_t> m_kTempMapList, m_kTempMapList2;
  delegate_RecvWorldDataListSnap m_kDelegate;
  delegate_RecvWorldDataSnap m_kDelegate2;
  engine::LuaFunction m_kLuaDelegate, m_kLuaDelegate2;

  std::vector<engine::Rect> m_kWarCityOutSideRectList;
  std::unordered_map<uint64_t, uint32_t> m_kWarCityServerVersionMap, m_kWarCityLocalVersionMap;
  std::unordered_map<uint64_t, std::vector<engine::LuaFunction>> m_kWarCityLuaCallbackMap;
};
void Describe(engine::Class<LC_WorldManager::WorldEntryData>& type);
