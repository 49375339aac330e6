#pragma once

#include <atomic>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/ClassFwd.h"
#include "engine/core/Math.h"
#include "engine/core/Object.h"
#include "engine/core/Value.h"
#include "protocol/Common.h"
#include "protocol/March.h"

class LC_LocalAction_Base;
class RD_Gfx;
class RD_RigidRotation;
class RD_Visible_Animator;
namespace engine {
class Material;
class SceneObject;
}  // namespace engine

// The game's shared constants, the names of preferences that several subsystems use, and what is read by
// them. Operations that need the running game have their bodies in app/helpers/.
struct LC_Helper {
  enum class ServerType { ST_LOGIN = 1, ST_GAME = 2, ST_PAY = 3 };
  enum class TaskState { TS_TAKEN = 1, TS_FINISH_CAN_REWARD = 2, TS_FINSH_REWARDED = 3 };
  enum class BuildingFuncType { UNLOCK = 1, PRODUCATION = 2 };
  enum class Layer {
    LY_DEFAULT = 0,
    LY_UI = 5,
    LY_STATIC_OBSTACLE = 8,
    LY_UI_3DRENDER = 11,
    LY_UNIT = 20,
    LY_UNIT_NOCOLLIDE = 21,
    LY_TERRAIN = 30
  };

  static inline float BUILDING_GRID_SIZE = 1;
  static inline int32_t UNIT_MAX_LEVEL = 6;
  static inline int32_t UNIT_FIGHT_FACTION_ID_A = 1001;
  static inline int32_t UNIT_FIGHT_FACTION_ID_B = 1002;
  static inline int32_t MAX_HERO_LEVEL = 60;
  static inline int32_t MAX_HERO_QUALITY = 5;
  static inline int32_t MAX_HERO_RANK = 8;
  static inline int32_t MAX_BUILDING_LEVEL = 25;

  static inline int32_t WORLD_MAP_MUL = 1000;
  static inline int32_t WORLD_MAP_SERVER = 1000000;
  // In tiles; written once by the thread that reads the world map.
  static inline std::atomic<int32_t> WORLD_MAP_WIDTH = 990;
  static inline std::atomic<int32_t> WORLD_MAP_HEIGHT = 990;

  // The id of a tile of the world map: column, row and server in one number. A server below 1 is the one that
  // the player looks at.
  static int32_t ComputeWorldTileID(int32_t iX, int32_t iY) { return ComputeWorld3DTileID(iX, iY, 0); }
  static int32_t ComputeWorld3DTileID(int32_t iX, int32_t iY, int32_t iS);
  // And back: column, server and row. With a scope it is the middle of that many tiles.
  static engine::Vector3 ComputeWorldTile2DPos(int32_t iTileID);
  static void ComputeWorldTile2DPos(int32_t iTileID, engine::Vector3& kResult);
  static engine::Vector3 ComputeWorldTile2DPos(int32_t iTileID, int32_t iScope);
  static engine::Vector3 ComputeWorldTile2DPos(int32_t iTileID, const Protocol::ST_Vector2Int_PB& iScope);
  static engine::Vector2 ComputeWorldTile2DPos2(int32_t iTileID);  // column and row
  // In the world: the corner on the ground, the middle at height 0, and the middle on the ground.
  static engine::Vector3 GetWorldTilePosition(int32_t iTileID);
  static engine::Vector3 GetWorldTilePosition(int32_t iTileID, int32_t scope);
  static engine::Vector3 GetWorldTilePosition(int32_t iTileID, const Protocol::ST_Vector2Int_PB& iScope);
  // The first tile of a chunk of 15 by 15; they count from 1.
  static engine::Vector2 GetChunkPos(int32_t chunkID);
  static void GetChunkPos(int32_t chunkID, engine::Vector2& kResult) { kResult = GetChunkPos(chunkID); }

  // Names of preferences.
  static inline std::string GAME_QUALITY_STEEING = "GameQualitySetting";
  static inline std::string LANGUAGE = "LANGUAGE";
  static inline std::string SFXAUDIO = "SFXAUDIO";
  static inline std::string BGMAUDIO = "BGMAUDIO";
  static inline std::string FIRSTLOGIN = "FIRSTLOGIN";

  static void SaveAudioToLocal(bool isBgm, bool isOn);
  static int32_t ReadAudioFromLocal(bool isBgm);  // 1 when it was switched off
  static void SaveLoadingHeroModelName(std::string_view name);
  static void SaveLoadingModelLightConfig(std::string_view config);

  // Typed commands that send a developer's client to other servers: "setgameserver 10.0.0.7:8080",
  // "deleteserverconfig". False for anything else, and when the address is refused.
  static bool RunServerCommand(std::string_view input);
  // The same, but true for a refused one, too.
  static bool SetServerCommand(std::string_view input);
  static std::string GetServerAdressIP(ServerType type);
  static std::string GetServerAdressPort(ServerType type);
  // Saves the servers that the client goes to now.
  static void UpdateServerInfo();
  static void DeleteAllLocalServerConfig();
  static constexpr const char* SET_LOGIN_SERVER_CONFIG = "setloginserver";
  static constexpr const char* SET_GAME_SERVER_CONFIG = "setgameserver";
  static constexpr const char* SET_PAY_SERVER_CONFIG = "setpayserver";
  static constexpr const char* DELETE_SERVER_CONFIG = "deleteserverconfig";

  // Columns of a row of the table GameConfig; 0 or an empty text, and a line in the log, when there is none.
  static std::string GetGameConfigStringValue(int32_t iID);
  static int32_t GetGameConfigIntValue(int32_t iID);
  static int32_t GetGameConfigParamValue(int32_t iID);

  // Tells those who look for changes (LC_Semaphore) that something changed. The tags are those of
  // LC_SemaphoreManager.
  static void MarkSemaphore(int32_t iTag, uint64_t ID1 = 0, uint64_t ID2 = 0);

  // Items without exactly four numbers are left out; what isn't a number reads as 0.
  static std::vector<std::shared_ptr<Protocol::ST_Vector4Int_PB>> ParseSTVector4IntList(
      std::string_view kString);

  // ---- Where the player looks (app/helpers/LC_Helper_Navigation.cpp)

  // At a tile of the world, perhaps of another server.
  static void GoToPos(int32_t x, int32_t y) { GoToPos(ComputeWorldTileID(x, y)); }
  static void GoToPos(int32_t iTilePos);
  // At a point of the city or of the map of chapters, from that distance. A closed camera can't be moved by
  // the player. The result is where the camera was.
  static engine::Vector3 GoToPosAndSetDistance(const engine::Vector3& vec, float lookDistance, float moveTime,
                                               bool isClosed);
  static engine::Vector3 GotoChapterPosAndSetDistance(const engine::Vector3& vec, float lookDistance,
                                                      float moveTime, bool isClosed);

  // Of the map of chapters, while it is shown. Chapters count from 1.
  static void SetChapterMapDifficulty(int32_t difficulty);
  static void SetChapterMapDefaultIndex(int32_t index, int32_t difficulty);
  static void SelectChapterIndex(int32_t index, int32_t difficulty);
  static engine::Ref<engine::SceneObject> GetChapterObjectByIndex(int32_t index);

  // Taps what is shown on the world map under that id; false when nothing is.
  static bool SelectWildMonster(uint64_t ulEntryID);
  // The bytes of its ST_WorldDataSimpleInfo_PB, or none.
  static engine::Value GetWorldEntrySimpleDataInfoByID(uint64_t id);

  // ---- What the player has done (app/helpers/LC_Helper_PlayerState.cpp)

  static TaskState CheckTaskState(int32_t iTaskID);
  static bool CheckTaskFinishState(int32_t iTaskID);
  // Whether the alliance can still help with a building's jobs of that type, which fill the list.
  static bool CheckActionCanHelp(int32_t iBuildingSlotID, Protocol::ActionType eActionType,
                                 std::vector<engine::Ref<LC_LocalAction_Base>>& kCurActionList);
  // A bit, counted from 1, of a script's list of 32-bit numbers.
  static bool CheckBitMask(int32_t bit, const engine::Value& taskMaskList);
  static bool CheckBitMask2(int32_t /*bit*/) { return false; }
  static bool IS_GAME_PLAYER_ID(uint64_t ullUserID);
  static bool IS_PLAYER_GLOBALACTION_ID(uint64_t ulGlobalActionID);
  // What the energy tower beside a mine adds to it.
  static float GetMineEnergyTowerBuff(int32_t buildingID);

  // ---- What stands in the city (app/helpers/LC_Helper_Effects.cpp)

  static void SetGameObjectLayer(engine::SceneObject* kGameObj, int32_t iLayer, bool bRecursive);
  // A building that works: its effects, wheels and animations.
  static void StartAllEffect(engine::SceneObject* tarGO, bool includeChildren);
  static void StartAllEffect(const std::vector<engine::Ref<RD_Gfx>>& gfxArr,
                             const std::vector<engine::Ref<RD_RigidRotation>>& rotateCompArr,
                             const std::vector<engine::Ref<RD_Visible_Animator>>& RD_AnimatorArr);
  static void StopAllEffect(engine::SceneObject* tarGO, bool includeChildren);
  static void StopAllEffect(const std::vector<engine::Ref<RD_Gfx>>& gfxArr,
                            const std::vector<engine::Ref<RD_RigidRotation>>& rotateCompArr,
                            const std::vector<engine::Ref<RD_Visible_Animator>>& RD_AnimatorArr);
  static void StartGfxEffect(RD_Gfx* kGfx);  // from its beginning
  static void StopGfxEffect(RD_Gfx* gfx);
  static void PlayBuildingUpgreadEffect(int32_t buildingID);
  // Troops march out of the building that trains their kind: "train=1001 250".
  static void ReceiveUnitMove(std::string_view func);
  // The plate under a building of that many tiles. All plates of a colour share it.
  static engine::Ref<engine::Material> GetBuildingPlaneMat(int32_t lineNum, bool isGreen);

  static float ClampSign(float val, float max);
  // May change the sign.
  static float DampingVal(float val, float Damping, float dTime);
  template <class T>
  static void CopyList(const std::vector<T>& kSrcList, std::vector<T>& kDstList) {
    kDstList = kSrcList;
  }
  static void ShowUIDrawCall(engine::SceneObject* /*ui*/) {}

 private:
  static void SaveServer(ServerType type, std::string_view address, std::string_view port);
};
void Describe(engine::Class<LC_Helper>& type);
