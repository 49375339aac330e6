#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/core/OrderedMap.h"
#include "engine/core/Random.h"
#include "engine/core/ToInt.h"
#include "engine/graphics/Material.h"
#include "engine/scene/SceneObject.h"
#include "protocol/Common.h"

class DatabaseReader;

// What scripts and all subsystems share. Operations that need the running game have their bodies in
// app/helpers/.
//
// Cells of the game tables are texts such as "a=1;b=2|3" and "1 2 3 4|5 6 7 8": ";" between entries, "="
// between a key and its value, "|" between the items of a list, one space between the components of a vector.
// Empty parts count and nothing is trimmed.
struct UT_Helper {
  enum class LogLevel { LL_INFO = 0, LL_WARNING = 1, LL_ERROR = 2 };
  enum class QualityRunTimeType {
    QRTT_OTHER = 0,
    QRTT_GAME_PLAYER = 1,
    QRTT_GAME_WARRIOR = 2,
    QRTT_NET_PLAYER = 3,
    QRTT_OFFLINE_PLAYER = 4,
    QRTT_NET_WARRIOR = 5,
    QRTT_MINI_NPC = 6,
    QRTT_IMPORTANT_NPC = 7
  };
  enum class EDisplayType { EDT_NoDisplay = 0, EDT_Low = 1, EDT_High = 2 };
  // The names are the languages' codes in the names of the text tables.
  enum class LanguageType {
    zh = 1,
    cht = 2,
    en = 3,
    kor = 4,
    jp = 5,
    pt = 6,
    fra = 7,
    spa = 8,
    de = 9,
    ru = 10,
    vie = 12,
    ind = 13,
    th = 14
  };
  enum class UnitType {
    eNone = 0,
    eTank = 1,
    eInfantry = 2,
    eArmor = 3,
    ePlane = 4,
    eTrap1 = 5,
    eTrap2 = 6,
    eTrap3 = 7,
    eTrap4 = 8,
    eMonster = 9,
    eMax = 9
  };

  // Tiers of quality.
  static constexpr int HIGH_QUALITY = 400;
  static constexpr int MIDDLE_QUALITY = 300;
  static constexpr int LOW_QUALITY = 200;

  using Texts = engine::OrderedMap<std::string, std::string>;
  template <class M>
  using Messages = std::vector<std::shared_ptr<M>>;

  // Entries up to the first one that is malformed or repeats a key, which is logged.
  static Texts ParseKeyValue(std::string_view kContent, char split = ';');
  // Malformed entries are skipped; of a repeated key the last value counts.
  static Texts ParseParameterDic(std::string_view kContent);
  static void ParseDic(std::string_view parameterDic, Texts& dic) { dic = ParseParameterDic(parameterDic); }
  // Keys with the items of their values, up to the first malformed entry, which is logged.
  static std::vector<std::pair<std::string, std::vector<std::string>>> ParseParameterList(
      std::string_view kContent);

  // A text with another number of components gives zeros. What isn't a number throws std::invalid_argument.
  static std::shared_ptr<Protocol::ST_Vector2Int_PB> ParseVectorInt2Parameter(std::string_view ParameterList);
  static std::shared_ptr<Protocol::ST_Vector3Int_PB> ParseVectorInt3Parameter(std::string_view ParameterList);
  static std::shared_ptr<Protocol::ST_Vector4Int_PB> ParseVectorInt4Parameter(std::string_view ParameterList);
  static engine::Vector3 ParseVector3Parameter(std::string_view ParameterList);
  // One for each item, so an empty text gives one of zeros.
  static Messages<Protocol::ST_Vector2Int_PB> ParseVectorInt2List(std::string_view ParameterList);
  static Messages<Protocol::ST_Vector3Int_PB> ParseVectorInt3List(std::string_view ParameterList);
  static Messages<Protocol::ST_Vector4Int_PB> ParseVectorInt4List(std::string_view ParameterList);
  static std::vector<engine::Vector3> ParseVector3List(std::string_view ParameterList);
  static void AddVectorInt2List(const Messages<Protocol::ST_Vector2Int_PB>& kInput,
                                Messages<Protocol::ST_Vector2Int_PB>& kOutPut);

  // What isn't a number reads as 0.
  static std::vector<int32_t> ParseIntArray(std::string_view kParameter, char splitor);
  static std::vector<int32_t> ParseIntList(std::string_view kParameter, char splitor);
  static std::vector<uint32_t> ParseUIntList(std::string_view kParameter, char splitor);
  static std::vector<float> ParseFloatList(std::string_view kParameter, char splitor);
  static std::vector<std::string> ParseDataToStringList(std::string_view kSourceCode);

  // "a.b.c.d" as a * 10000000 + b * 100000 + c * 1000 + d * 10; 0 with fewer than three parts.
  static uint64_t ParseVersionText(std::string_view kVersion);
  // A store's value from the server: its version, then the payload. Fewer than four bytes throw
  // std::out_of_range.
  static int32_t GetVersion(std::string_view kBytes);
  static std::string GetRealBytes(std::string_view kBytes);

  // 64 numbers of 0 or 1, the lowest bit first.
  static std::vector<uint8_t> Int64ToLuaTable(int64_t llValue);
  static int64_t LuaTableToInt64(const std::vector<double>& kLuaTable);

  // The text of a column whose bytes are mixed with those of ms_Polluters, in turn.
  static std::string GetStringFromDB(int nColumnIndex, const DatabaseReader& kDataReader);
  static inline std::vector<uint8_t> ms_Polluters{0x39, 0xC6, 0x5A, 0xE1};

  // The elements' texts in a row; none for no list at all.
  static engine::Value AppendString(const engine::Value& args);
  // The characters of the input that also occur in the standard, the first num of them.
  static std::string MatchString(std::string_view kInput, std::string_view kStandard, int num = INT32_MAX);
  // "TrimStart", "Trim" or "TrimEnd"; takes away spaces only.
  static std::string TrimString(std::string_view InputStr, std::string_view trimType);
  static bool EndsWith(std::string_view kSource, std::string_view kFindString) {
    return kSource.ends_with(kFindString);
  }

  // Tiles of the main city are one world unit wide.
  static int32_t CityPosToTileID(const engine::Vector3& pos);
  static engine::Vector2 CityPosToTile(const engine::Vector3& pos);
  static engine::Vector3 CityTileToPos(engine::Vector2 tileid) { return {tileid.x, 0, tileid.y}; }
  static engine::Vector3 CityLogicPosToWorldPos(engine::Vector2 logicPos) { return CityTileToPos(logicPos); }
  static engine::Vector3 TitleToCityPos(int32_t x, int32_t z);
  // The ground under the middle of the screen, under the pointer and under a point of the screen; where there
  // is none, false and (-1, -1, -1).
  static bool GetMainCityCameraCenter(engine::Vector3& pos);
  static engine::Vector3 GetMainCityCameraByMousePos();
  static engine::Vector3 GetMainCityCameraByMousePos(engine::Vector2 pos);
  // Of the world map.
  static bool CheckTileIsObstacle(int32_t tileID);

  // Messages carry lengths in whole centimetres.
  static float ConvertCM2M(int32_t cm) { return static_cast<float>(cm) * 0.01f; }
  static int32_t ConverM2CM(float m) { return engine::ToInt(m * 100); }
  static std::shared_ptr<Protocol::ST_Vector3Int_PB> ConvertCoordinateFromVector3(
      const engine::Vector3& kCoordinate);
  static engine::Vector3 ConvertCoordinateFromVec3Int(const Protocol::ST_Vector3Int_PB& kCoordinate);
  // In radians, whatever the name says: above 0 and at most a full turn.
  static float VectorToDegreeInCameraView(float cameraRotateY, engine::Vector2 dir);

  // What the client's configuration switches off.
  static bool ForceCloseMiniInfo();
  static bool ForceCloseDebug();
  static bool ForceCloseMainFAQ();

  // ---- Where the player looks (app/helpers/UT_Helper_Navigation.cpp)

  static void LookAtBuilding(int32_t buildID);
  // Places the camera of models in screens: "x y z|angles|field of view".
  static void SetUIRenderCamera(std::string_view kParam);

  // ---- Troops and the player's state (app/helpers/UT_Helper_Units.cpp, UT_Helper_PlayerState.cpp)

  // How many figures stand for so many troops, by the unit's column of that name.
  static int32_t GetUnitDisplayNum(int32_t unitID, uint64_t num, std::string_view typeParam);
  static int32_t GetGroupType(int32_t id);
  static std::string GetGroupName(int32_t /*type*/) { return {}; }
  // Saturates at the largest 32-bit number.
  static int32_t GetBattleForce(const Protocol::ST_Unit_PB& unit);
  static int32_t GetListBattleForce(const Messages<Protocol::ST_Unit_PB>& units);
  // Whether the player has the buildings that a cell asks for: "3 type level 0|...".
  static bool ChechBuildingOtherCondition(std::string_view kCondition);
  // Those that a hero of the level has.
  static Messages<Protocol::ST_Vector2Int_PB> GetHeroOpenProperty(
      const Messages<Protocol::ST_Vector2Int_PB>& kOpenProperty, int32_t iLevel);
  // By the player's calendar; in seconds since 1970.
  static bool CheckStampOneDay(int64_t stamp1, int64_t stamp2);
  // Asks whether a statue is to be given back for what it is worth, and does so.
  static void ShowRecoverStatuePanel(uint32_t statueActionID);

  // ---- Scene objects (UT_Helper_SceneObjects.cpp)

  static void SetLayer(engine::SceneObject* go, std::string_view layerName);
  static void SetAllChildState(engine::Transform* t, bool state);
  static void SetAllChildStateExcept(engine::Transform* parent, engine::Transform* except, bool state);
  // A child of that path, or the first one below the children in turn.
  static engine::Ref<engine::Transform> FindChildRecursive(engine::Transform* kRoot,
                                                           std::string_view kChindName);
  // On the object or the nearest one above.
  template <class T>
  static engine::Ref<T> GetComponentReverse(engine::Transform* kRoot) {
    return kRoot ? kRoot->Owner()->GetAbove<T>() : nullptr;
  }

  // Highlights a model and back. The caller keeps what it looked like; that is null while it isn't
  // highlighted.
  struct FormerShaders {
    std::vector<std::pair<engine::Ref<engine::Material>, engine::Ref<engine::Shader>>> m_kShaders;
  };
  static void ChangeShaderToSelect(engine::SceneObject* m_kMeshObject, std::shared_ptr<FormerShaders>& map);
  static void ChangeShaderToNormal(engine::SceneObject* m_kMeshObject, std::shared_ptr<FormerShaders>& map);

  static void DoShake(engine::SceneObject* tar);
  static void DelayFunc(engine::Callback<void()> action, float delayTime);
  static void InvoteAction(const engine::Callback<void()>& kAction) { kAction(); }
  static void InvoteAction(const engine::Callback<void(int32_t)>& kAction, int32_t iIntValue) {
    kAction(iIntValue);
  }
  static void InvoteAction(const engine::Callback<void(int32_t, engine::SceneObject*)>& kAction,
                           int32_t iIntValue, engine::SceneObject* kObj) {
    kAction(iIntValue, kObj);
  }
  // "#FF8800", with or without an opacity; white for anything else.
  static engine::Color GetColor(std::string_view strColor);

  // So many different items, in the order in which they were drawn; all in their own order when there are no
  // more.
  template <class T>
  static std::vector<T> PickRandomInList(std::vector<T> kPickPool, int32_t iPickMaxCount) {
    if (iPickMaxCount >= static_cast<int64_t>(kPickPool.size())) return kPickPool;
    std::vector<T> picked;
    for (int32_t i = 0; i < iPickMaxCount; ++i) {
      const auto place = kPickPool.begin() + engine::Random::Range(0, static_cast<int>(kPickPool.size()));
      picked.push_back(*place);
      kPickPool.erase(place);
    }
    return picked;
  }

  // LL_INFO is not written anywhere.
  static void Log(LogLevel eLogLevel, std::string_view kLog);
};
void Describe(engine::Class<UT_Helper>& type);

void Describe(engine::Class<UT_Helper::FormerShaders>& type);
