#include "config/Database.h"
#include "engine/core/Class.h"
#include "engine/lua/LuaTable.h"
#include "util/ScriptSeparator.h"
#include "util/UT_Helper.h"

using engine::Overload;
using engine::Vector2;

namespace {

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

}  // namespace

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

void Describe(engine::Class<UT_Helper::FormerShaders>&) {}
