#include "util/Classes.h"

#include "city/jobs/LC_LocalAction_Base.h"
#include "config/Database.h"
#include "engine/lua/LuaTable.h"
#include "render/effects/RD_Gfx.h"
#include "util/LC_Helper.h"
#include "util/ScriptSeparator.h"
#include "util/UT_ClipboardTools.h"
#include "util/UT_Dummy.h"
#include "util/UT_Helper.h"
#include "util/UT_Math.h"
#include "util/Util.h"

using engine::Overload;
using engine::Vector2;
using engine::Vector3;

namespace {

int32_t WorldMapWidth() {
  return LC_Helper::WORLD_MAP_WIDTH;
}
void SetWorldMapWidth(int32_t width) {
  LC_Helper::WORLD_MAP_WIDTH = width;
}
int32_t WorldMapHeight() {
  return LC_Helper::WORLD_MAP_HEIGHT;
}
void SetWorldMapHeight(int32_t height) {
  LC_Helper::WORLD_MAP_HEIGHT = height;
}

// Pairs of a key and its items.
engine::Value ParseParameterList(std::string_view cell) {
  engine::Value::List pairs;
  for (const auto& [key, items] : UT_Helper::ParseParameterList(cell))
    pairs.emplace_back(engine::Value::List{key, engine::ToValue(items)});
  return engine::Value(std::move(pairs));
}

// Without the arguments that have a default.
UT_Helper::Texts ParseEntries(std::string_view content) {
  return UT_Helper::ParseKeyValue(content);
}
std::string MatchAll(std::string_view input, std::string_view standard) {
  return UT_Helper::MatchString(input, standard);
}

// The further result is how many jobs there are.
bool CheckActionCanHelp(int32_t building, Protocol::ActionType type, int32_t& count) {
  std::vector<engine::Ref<LC_LocalAction_Base>> actions;
  const bool can = LC_Helper::CheckActionCanHelp(building, type, actions);
  count = static_cast<int32_t>(actions.size());
  return can;
}

// The result takes the place of the vector that a script gives.
Vector3 TileInstead(int32_t tile, const Vector3& /*former*/) {
  return LC_Helper::ComputeWorldTile2DPos(tile);
}

// The list with what was added.
using Vectors = UT_Helper::Messages<Protocol::ST_Vector2Int_PB>;
Vectors AddVectorInt2List(const Vectors& input, Vectors output) {
  UT_Helper::AddVectorInt2List(input, output);
  return output;
}

// Each takes what the model looked like and gives what is to be kept of it.
using FormerShaders = std::shared_ptr<UT_Helper::FormerShaders>;
FormerShaders Select(engine::SceneObject* model, FormerShaders former) {
  UT_Helper::ChangeShaderToSelect(model, former);
  return former;
}
FormerShaders Unselect(engine::SceneObject* model, FormerShaders former) {
  UT_Helper::ChangeShaderToNormal(model, former);
  return former;
}

// With whatever the function takes.
void InvoteAction(const engine::LuaFunction& action, const engine::Value& number,
                  const engine::Value& object) {
  action(number, object);
}

// As numbers: plain bytes would reach a script as a text.
std::vector<int32_t> Int64ToLuaTable(int64_t value) {
  const std::vector<uint8_t> bits = UT_Helper::Int64ToLuaTable(value);
  return {bits.begin(), bits.end()};
}

std::string GetStringFromDB(int32_t column, const std::shared_ptr<DatabaseReader>& reader) {
  if (!reader) throw engine::NullReference();
  return UT_Helper::GetStringFromDB(column, *reader);
}

using Effects = const std::vector<engine::Ref<RD_Gfx>>&;
using Wheels = const std::vector<engine::Ref<RD_RigidRotation>>&;
using Animators = const std::vector<engine::Ref<RD_Visible_Animator>>&;

}  // namespace

void Describe(engine::Class<LC_Helper>& type) {
  using T = LC_Helper;
  type.Static<&T::BUILDING_GRID_SIZE>("BUILDING_GRID_SIZE")
      .Static<&T::UNIT_MAX_LEVEL>("UNIT_MAX_LEVEL")
      .Static<&T::UNIT_FIGHT_FACTION_ID_A>("UNIT_FIGHT_FACTION_ID_A")
      .Static<&T::UNIT_FIGHT_FACTION_ID_B>("UNIT_FIGHT_FACTION_ID_B")
      .Static<&T::MAX_HERO_LEVEL>("MAX_HERO_LEVEL")
      .Static<&T::MAX_HERO_QUALITY>("MAX_HERO_QUALITY")
      .Static<&T::MAX_HERO_RANK>("MAX_HERO_RANK")
      .Static<&T::MAX_BUILDING_LEVEL>("MAX_BUILDING_LEVEL")
      .Static<&T::WORLD_MAP_MUL>("WORLD_MAP_MUL")
      .Static<&T::WORLD_MAP_SERVER>("WORLD_MAP_SERVER")
      .StaticProperty<&WorldMapWidth, &SetWorldMapWidth>("WORLD_MAP_WIDTH")
      .StaticProperty<&WorldMapHeight, &SetWorldMapHeight>("WORLD_MAP_HEIGHT")
      .Static<&T::GAME_QUALITY_STEEING>("GAME_QUALITY_STEEING")
      .Static<&T::LANGUAGE>("LANGUAGE")
      .Static<&T::SFXAUDIO>("SFXAUDIO")
      .Static<&T::BGMAUDIO>("BGMAUDIO")
      .Static<&T::FIRSTLOGIN>("FIRSTLOGIN")
      .Static<&T::ComputeWorldTileID>("ComputeWorldTileID")
      .Static<&T::ComputeWorld3DTileID>("ComputeWorld3DTileID")
      .Static<Overload<int32_t>(&T::ComputeWorldTile2DPos)>("ComputeWorldTile2DPos")
      .Static<Overload<int32_t, int32_t>(&T::ComputeWorldTile2DPos)>("ComputeWorldTile2DPos")
      .Static<Overload<int32_t, const Protocol::ST_Vector2Int_PB&>(&T::ComputeWorldTile2DPos)>(
          "ComputeWorldTile2DPos")
      .Static<&TileInstead>("ComputeWorldTile2DPos")
      .Static<&T::ComputeWorldTile2DPos2>("ComputeWorldTile2DPos2")
      .Static<Overload<int32_t>(&T::GetWorldTilePosition)>("GetWorldTilePosition")
      .Static<Overload<int32_t, int32_t>(&T::GetWorldTilePosition)>("GetWorldTilePosition")
      .Static<Overload<int32_t, const Protocol::ST_Vector2Int_PB&>(&T::GetWorldTilePosition)>(
          "GetWorldTilePosition")
      .Static<Overload<int32_t>(&T::GetChunkPos)>("GetChunkPos")
      .Static<&T::SaveAudioToLocal>("SaveAudioToLocal")
      .Static<&T::ReadAudioFromLocal>("ReadAudioFromLocal")
      .Static<&T::SaveLoadingHeroModelName>("SaveLoadingHeroModelName")
      .Static<&T::SaveLoadingModelLightConfig>("SaveLoadingModelLightConfig")
      .Static<&T::SetServerCommand>("SetServerCommand")
      .Static<&T::GetServerAdressIP>("GetServerAdressIP")
      .Static<&T::GetServerAdressPort>("GetServerAdressPort")
      .Static<&T::UpdateServerInfo>("UpdateServerInfo")
      .Static<&T::DeleteAllLocalServerConfig>("DeleteAllLocalServerConfig")
      .Constant("SET_LOGIN_SERVER_CONFIG", T::SET_LOGIN_SERVER_CONFIG)
      .Constant("SET_GAME_SERVER_CONFIG", T::SET_GAME_SERVER_CONFIG)
      .Constant("SET_PAY_SERVER_CONFIG", T::SET_PAY_SERVER_CONFIG)
      .Constant("DELETE_SERVER_CONFIG", T::DELETE_SERVER_CONFIG)
      .Static<&T::GetGameConfigStringValue>("GetGameConfigStringValue")
      .Static<&T::GetGameConfigIntValue>("GetGameConfigIntValue")
      .Static<&T::GetGameConfigParamValue>("GetGameConfigParamValue")
      .Static<&T::MarkSemaphore>("MarkSemaphore")
      .Static<&T::ParseSTVector4IntList>("ParseSTVector4IntList")
      .Static<Overload<int32_t, int32_t>(&T::GoToPos)>("GoToPos")
      .Static<Overload<int32_t>(&T::GoToPos)>("GoToPos")
      .Static<&T::GoToPosAndSetDistance>("GoToPosAndSetDistance")
      .Static<&T::GotoChapterPosAndSetDistance>("GotoChapterPosAndSetDistance")
      .Static<&T::SetChapterMapDifficulty>("SetChapterMapDifficulty")
      .Static<&T::SetChapterMapDefaultIndex>("SetChapterMapDefaultIndex")
      .Static<&T::SelectChapterIndex>("SelectChapterIndex")
      .Static<&T::GetChapterObjectByIndex>("GetChapterObjectByIndex")
      .Static<&T::SelectWildMonster>("SelectWildMonster")
      .Static<&T::GetWorldEntrySimpleDataInfoByID>("GetWorldEntrySimpleDataInfoByID")
      .Static<&T::CheckTaskState>("CheckTaskState")
      .Static<&T::CheckTaskFinishState>("CheckTaskFinishState")
      .Static<&CheckActionCanHelp>("CheckActionCanHelp")
      .Static<&T::CheckBitMask>("CheckBitMask")
      .Static<&T::CheckBitMask2>("CheckBitMask2")
      .Static<&T::IS_GAME_PLAYER_ID>("IS_GAME_PLAYER_ID")
      .Static<&T::IS_PLAYER_GLOBALACTION_ID>("IS_PLAYER_GLOBALACTION_ID")
      .Static<&T::GetMineEnergyTowerBuff>("GetMineEnergyTowerBuff")
      .Static<&T::SetGameObjectLayer>("SetGameObjectLayer")
      .Static<Overload<engine::SceneObject*, bool>(&T::StartAllEffect)>("StartAllEffect")
      .Static<Overload<Effects, Wheels, Animators>(&T::StartAllEffect)>("StartAllEffect")
      .Static<Overload<engine::SceneObject*, bool>(&T::StopAllEffect)>("StopAllEffect")
      .Static<Overload<Effects, Wheels, Animators>(&T::StopAllEffect)>("StopAllEffect")
      .Static<&T::StartGfxEffect>("StartGfxEffect")
      .Static<&T::StopGfxEffect>("StopGfxEffect")
      .Static<&T::PlayBuildingUpgreadEffect>("PlayBuildingUpgreadEffect")
      .Static<&T::ReceiveUnitMove>("ReceiveUnitMove")
      .Static<&T::GetBuildingPlaneMat>("GetBuildingPlaneMat")
      .Static<&T::ClampSign>("ClampSign")
      .Static<&T::DampingVal>("DampingVal")
      .Static<&T::ShowUIDrawCall>("ShowUIDrawCall");
}

void Describe(engine::Class<UT_Helper>& type) {
  using T = UT_Helper;
  type.Constant("HIGH_QUALITY", T::HIGH_QUALITY)
      .Constant("MIDDLE_QUALITY", T::MIDDLE_QUALITY)
      .Constant("LOW_QUALITY", T::LOW_QUALITY)
      .Static<&SplitBy<&T::ParseKeyValue>>("ParseKeyValue")
      .Static<&ParseEntries>("ParseKeyValue")
      .Static<&T::ParseParameterDic>("ParseParameterDic")
      .Static<&T::ParseDic>("ParseDic")
      .Static<&ParseParameterList>("ParseParameterList")
      .Static<&T::ParseVectorInt2Parameter>("ParseVectorInt2Parameter")
      .Static<&T::ParseVectorInt3Parameter>("ParseVectorInt3Parameter")
      .Static<&T::ParseVectorInt4Parameter>("ParseVectorInt4Parameter")
      .Static<&T::ParseVector3Parameter>("ParseVector3Parameter")
      .Static<&T::ParseVectorInt2List>("ParseVectorInt2List")
      .Static<&T::ParseVectorInt3List>("ParseVectorInt3List")
      .Static<&T::ParseVectorInt4List>("ParseVectorInt4List")
      .Static<&T::ParseVector3List>("ParseVector3List")
      .Static<&AddVectorInt2List>("AddVectorInt2List")
      .Static<&SplitBy<&T::ParseIntArray>>("ParseIntArray")
      .Static<&SplitBy<&T::ParseIntList>>("ParseIntList")
      .Static<&SplitBy<&T::ParseUIntList>>("ParseUIntList")
      .Static<&SplitBy<&T::ParseFloatList>>("ParseFloatList")
      .Static<&T::ParseDataToStringList>("ParseDataToStringList")
      .Static<&T::ParseVersionText>("ParseVersionText")
      .Static<&T::GetVersion>("GetVersion")
      .Static<&T::GetRealBytes>("GetRealBytes")
      .Static<&Int64ToLuaTable>("Int64ToLuaTable")
      .Static<&T::LuaTableToInt64>("LuaTableToInt64")
      .Static<&GetStringFromDB>("GetStringFromDB")
      .Static<&T::AppendString>("AppendString")
      .Static<&T::ms_Polluters>("ms_Polluters")
      .Static<&T::MatchString>("MatchString")
      .Static<&MatchAll>("MatchString")
      .Static<&T::TrimString>("TrimString")
      .Static<&T::EndsWith>("EndsWith")
      .Static<&T::CityPosToTileID>("CityPosToTileID")
      .Static<&T::CityPosToTile>("CityPosToTile")
      .Static<&T::CityTileToPos>("CityTileToPos")
      .Static<&T::CityLogicPosToWorldPos>("CityLogicPosToWorldPos")
      .Static<&T::TitleToCityPos>("TitleToCityPos")
      .Static<&T::GetMainCityCameraCenter>("GetMainCityCameraCenter")
      .Static<Overload<>(&T::GetMainCityCameraByMousePos)>("GetMainCityCameraByMousePos")
      .Static<Overload<Vector2>(&T::GetMainCityCameraByMousePos)>("GetMainCityCameraByMousePos")
      .Static<&T::CheckTileIsObstacle>("CheckTileIsObstacle")
      .Static<&T::ConvertCM2M>("ConvertCM2M")
      .Static<&T::ConverM2CM>("ConverM2CM")
      .Static<&T::ConvertCoordinateFromVector3>("ConvertCoordinateFromVector3")
      .Static<&T::ConvertCoordinateFromVec3Int>("ConvertCoordinateFromVec3Int")
      .Static<&T::VectorToDegreeInCameraView>("VectorToDegreeInCameraView")
      .Static<&T::ForceCloseMiniInfo>("ForceCloseMiniInfo")
      .Static<&T::ForceCloseDebug>("ForceCloseDebug")
      .Static<&T::ForceCloseMainFAQ>("ForceCloseMainFAQ")
      .Static<&T::Log>("Log")
      .Static<&T::LookAtBuilding>("LookAtBuilding")
      .Static<&T::SetUIRenderCamera>("SetUIRenderCamera")
      .Static<&T::GetUnitDisplayNum>("GetUnitDisplayNum")
      .Static<&T::GetGroupType>("GetGroupType")
      .Static<&T::GetGroupName>("GetGroupName")
      .Static<&T::GetBattleForce>("GetBattleForce")
      .Static<&T::GetListBattleForce>("GetListBattleForce")
      .Static<&T::ChechBuildingOtherCondition>("ChechBuildingOtherCondition")
      .Static<&T::GetHeroOpenProperty>("GetHeroOpenProperty")
      .Static<&T::CheckStampOneDay>("CheckStampOneDay")
      .Static<&T::ShowRecoverStatuePanel>("ShowRecoverStatuePanel")
      .Static<&T::SetLayer>("SetLayer")
      .Static<&T::SetAllChildState>("SetAllChildState")
      .Static<&T::SetAllChildStateExcept>("SetAllChildStateExcept")
      .Static<&T::FindChildRecursive>("FindChildRecursive")
      .Static<&Select>("ChangeShaderToSelect")
      .Static<&Unselect>("ChangeShaderToNormal")
      .Static<&T::DoShake>("DoShake")
      .Static<&T::DelayFunc>("DelayFunc")
      .Static<&T::GetColor>("GetColor")
      .Static<&InvoteAction>("InvoteAction");
}

void Describe(engine::Class<UT_Math>& type) {
  using T = UT_Math;
  type.Static<&T::ComputeLineLengthXY>("ComputeLineLengthXY")
      .Static<&T::ComputeLineLengthXYSqr>("ComputeLineLengthXYSqr")
      .Static<&T::GetVectorLengthOnXZ>("GetVectorLengthOnXZ")
      .Static<&T::IsPostionEqual>("IsPostionEqual")
      .Static<Overload<const UT_Shape_Circle&, const UT_Shape_Circle&>(&T::TestShapeCollision)>(
          "TestShapeCollision")
      .Static<Overload<const UT_Shape_Fan&, const UT_Shape_Circle&>(&T::TestShapeCollision)>(
          "TestShapeCollision")
      .Static<Overload<const UT_Shape_Rect&, const UT_Shape_Circle&>(&T::TestShapeCollision)>(
          "TestShapeCollision")
      .Static<&T::Intersect>("Intersect")
      .Static<&T::GetDigitalOnBinaryPos>("GetDigitalOnBinaryPos")
      .Static<&T::SetDigitalOnBinaryPos>("SetDigitalOnBinaryPos")
      .Static<&T::ParseInt>("ParseInt")
      .Static<&T::ParseUInt>("ParseUInt")
      .Static<&T::ParseLong>("ParseLong")
      .Static<&T::ParseULong>("ParseULong")
      .Static<&T::ParseFloat>("ParseFloat")
      .Static<&T::ParseDouble>("ParseDouble")
      .Static<&T::IsEqual>("IsEqual")
      .Static<Overload<int, int, int, bool, bool>(&T::InRange)>("InRange")
      .Static<Overload<float, float, float, bool, bool>(&T::InRange)>("InRange")
      .Static<&T::ProjectVectorOnPlane>("ProjectVectorOnPlane")
      .Static<&T::SignedVectorAngle>("SignedVectorAngle")
      .Static<&T::RandomList>("RandomList");
}

void Describe(engine::Class<UT_Shape_Circle>& type) {
  using T = UT_Shape_Circle;
  type.New<>().Field<&T::kCenter>("kCenter").Field<&T::fRadius>("fRadius").Method<&T::Clone>("Clone");
}

void Describe(engine::Class<UT_Shape_Fan>& type) {
  using T = UT_Shape_Fan;
  type.New<>()
      .Field<&T::kCenter>("kCenter")
      .Field<&T::kAxis>("kAxis")
      .Field<&T::fRadius>("fRadius")
      .Field<&T::fAngle>("fAngle")
      .Field<&T::fRotWithY>("fRotWithY")
      .Method<&T::Clone>("Clone");
}

void Describe(engine::Class<UT_Shape_Rect>& type) {
  using T = UT_Shape_Rect;
  type.New<>()
      .Field<&T::kBase>("kBase")
      .Field<&T::kAxis>("kAxis")
      .Field<&T::fHalfWidth>("fHalfWidth")
      .Field<&T::fHalfLength>("fHalfLength")
      .Field<&T::fHalfHeight>("fHalfHeight")
      .Field<&T::fRotWithY>("fRotWithY")
      .Method<&T::Clone>("Clone");
}

void Describe(engine::Class<UT_Line>& type) {
  type.New<>().Field<&UT_Line::p0>("p0").Field<&UT_Line::p1>("p1");
}

void Describe(engine::Class<UT_ClipboardTools>& type) {
  type.Static<&UT_ClipboardTools::Copy>("Copy").Static<&UT_ClipboardTools::Past>("Past");
}

void Describe(engine::Class<UT_DummyNode>& type) {
  type.Base<engine::Component>().Field<&UT_DummyNode::size>("size").Field<&UT_DummyNode::color>("color");
}

void Describe(engine::Class<UT_DummyPoint>& type) {
  type.Base<engine::Component>()
      .Field<&UT_DummyPoint::DrawGizmos>("DrawGizmos")
      .Field<&UT_DummyPoint::ID>("ID");
}

void Describe(engine::Class<UT_Helper::FormerShaders>&) {}

void RegisterUtilClasses() {
  engine::RegisterEnum<UT_Helper::LanguageType>("UT_Helper.LanguageType", {{"zh", 1},
                                                                           {"cht", 2},
                                                                           {"en", 3},
                                                                           {"kor", 4},
                                                                           {"jp", 5},
                                                                           {"pt", 6},
                                                                           {"fra", 7},
                                                                           {"spa", 8},
                                                                           {"de", 9},
                                                                           {"ru", 10},
                                                                           {"vie", 12},
                                                                           {"ind", 13},
                                                                           {"th", 14}});
  engine::Register<UT_Helper::FormerShaders>("UT_Helper.FormerShaders");
  engine::Register<LC_Helper>("LC_Helper");
  engine::Register<UT_Helper>("UT_Helper");
  engine::Register<UT_Math>("UT_Math");
  engine::Register<UT_Shape_Circle>("UT_Shape_Circle");
  engine::Register<UT_Shape_Fan>("UT_Shape_Fan");
  engine::Register<UT_Shape_Rect>("UT_Shape_Rect");
  engine::Register<UT_Line>("UT_Line");
  engine::Register<Util>("Util");
  engine::Register<UT_ClipboardTools>("UT_ClipboardTools");
  engine::Register<UT_DummyNode>("UT_DummyNode");
  engine::Register<UT_DummyPoint>("UT_DummyPoint");
}
