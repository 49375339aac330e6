#pragma once

#include <atomic>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Math.h"
#include "protocol/Common.h"

// The game's shared constants, the names of preferences that several subsystems use, and what is read by
// them.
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
  // "deleteserverconfig". False for anything else.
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
};
