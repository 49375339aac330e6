#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/Object.h"
#include "engine/core/OrderedMap.h"
#include "engine/core/Singletons.h"
#include "world/data/MapTile.h"

namespace Protocol {
struct ST_Server_PB;
struct ST_WorldDataDetailInfo_PB;
struct ST_WorldDataSimpleInfo_PB;
}  // namespace Protocol

namespace engine {
class SceneObject;
}
class LC_WorldEntryBase;
class NW_Task;

// The map of one server at a time: usually the player's own.
class LC_WorldManager {
 public:
  // Something that stands on the map.
  struct WorldEntryData {
    uint64_t m_ullID = 0;
    uint32_t m_iVersion = 0;
    std::shared_ptr<Protocol::ST_WorldDataSimpleInfo_PB> m_kSimpleDataInfo;
    std::shared_ptr<Protocol::ST_WorldDataDetailInfo_PB> m_kDetailDataInfo;
    engine::Ref<LC_WorldEntryBase> m_kVisibleData;  // null while it isn't shown

    // Moves what is shown of it.
    void RefreshPositionByTileID(int32_t tileId);
  };
  using WorldDataMap = engine::OrderedMap<uint64_t, std::shared_ptr<WorldEntryData>>;

  static LC_WorldManager* Instance() { return engine::PerGame<LC_WorldManager>(); }

  void Init() {}
  void UpdateLogic() {}

  int32_t GetMyServerID() const { return m_iMyServerID; }
  void SetMyServerID(int32_t id) { m_iMyServerID = id; }
  // The one that the player looks at.
  int32_t GetSelectServerID();
  // Forgets what is known of the former one.
  void SetSelectServer(int32_t id);
  // Whether the player may look at it.
  bool CheckServerIdLegal(int32_t sid) const;
  bool IsInMyServer() const;
  // Where requests about it go: "http://10.0.0.7:8080/".
  std::string GetSelectedSeverUrl() const;

  // What is known around the middle of the view, by id.
  WorldDataMap& GetWorldDataMap() { return m_kWorldDataMap; }
  // Null for one that isn't known.
  std::shared_ptr<WorldEntryData> GetWorldEntryData(uint64_t ullWorldDataID) const {
    const auto* entry = m_kWorldDataMap.Find(ullWorldDataID);
    return entry ? *entry : nullptr;
  }
  // What stands on a tile, or null.
  std::shared_ptr<WorldEntryData> GetEntryOfTile(int32_t tileId) const;
  // False when nothing is shown there.
  bool HideWorldEntry(int32_t tileId) const { return _setEntryActive(tileId, false); }
  bool ShowWorldEntry(int32_t tileId) const { return _setEntryActive(tileId, true); }
  // The player's own city, or null while it isn't known.
  std::shared_ptr<WorldEntryData> GetMyCityData() const;
  // The tile becomes the middle, and the server is asked for what lies around it.
  void RequestGotoPosWorldDataList(int32_t tileId);
  // Asks for marches. Those of other servers aren't shown, so nothing is asked while the player looks at one.
  void RequestGlobalActionData(const std::vector<uint64_t>& ids) const;

  // ---- Answers: what there is around the middle, and then what those things are.
  void RefreshWorldDataVersionList(const NW_Task& task);
  void RefreshWorldDataSimpleInfoList(const NW_Task& task);
  void RefreshWorldDataDetailInfo(const NW_Task& task);
  // Animates the move of a city. The tiles may be far apart.
  void PlayMoveCity(WorldEntryData& entry, int32_t fromTile, int32_t toTile);

  int32_t GetCenterTileID() const { return m_iCenterTileID; }
  void SetCenterTileID(int32_t tileId) { m_iCenterTileID = tileId; }

  MapTile m_kMapTile;
  engine::Ref<engine::SceneObject> m_kGFXNode;   // below it are effects on the map
  engine::Ref<engine::SceneObject> m_kPoolNode;  // below it is what goes back to a pool
  engine::OrderedMap<int32_t, std::shared_ptr<Protocol::ST_Server_PB>> m_kServerList;  // that may be visited

 private:
  bool _setEntryActive(int32_t tileId, bool active) const;

  int32_t m_iMyServerID = 0;
  int32_t m_iCurServerID = -1;
  int32_t m_iCenterTileID = -1;
  WorldDataMap m_kWorldDataMap;
};
