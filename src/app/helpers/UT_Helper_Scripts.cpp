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
  using enum T::LanguageType;
  using enum T::LogLevel;
  type.Scriptable()
      .Enum<LL_INFO, LL_WARNING, LL_ERROR>()
      .Enum<zh, cht, en, kor, jp, pt, fra, spa, de, ru, vie, ind, th>()
      .Constant("HIGH_QUALITY", T::HIGH_QUALITY)
      .Constant("MIDDLE_QUALITY", T::MIDDLE_QUALITY)
      .Constant("LOW_QUALITY", T::LOW_QUALITY)
      .Static<&SplitBy<&T::ParseKeyValue>>("ParseKeyValue")
      .Static<&ParseEntries>("ParseKeyValue")
      .Static<&T::ParseParameterDic>()
      .Static<&T::ParseDic>()
      .Static<&ParseParameterList>()
      .Static<&T::ParseVectorInt2Parameter>()
      .Static<&T::ParseVectorInt3Parameter>()
      .Static<&T::ParseVectorInt4Parameter>()
      .Static<&T::ParseVector3Parameter>()
      .Static<&T::ParseVectorInt2List>()
      .Static<&T::ParseVectorInt3List>()
      .Static<&T::ParseVectorInt4List>()
      .Static<&T::ParseVector3List>()
      .Static<&AddVectorInt2List>()
      .Static<&SplitBy<&T::ParseIntArray>>("ParseIntArray")
      .Static<&SplitBy<&T::ParseIntList>>("ParseIntList")
      .Static<&SplitBy<&T::ParseUIntList>>("ParseUIntList")
      .Static<&SplitBy<&T::ParseFloatList>>("ParseFloatList")
      .Static<&T::ParseDataToStringList>()
      .Static<&T::ParseVersionText>()
      .Static<&T::GetVersion>()
      .Static<&T::GetRealBytes>()
      .Static<&Int64ToLuaTable>()
      .Static<&T::LuaTableToInt64>()
      .Static<&GetStringFromDB>()
      .Static<&T::AppendString>()
      .Static<&T::ms_Polluters>()
      .Static<&T::MatchString>()
      .Static<&MatchAll>("MatchString")
      .Static<&T::TrimString>()
      .Static<&T::EndsWith>()
      .Static<&T::CityPosToTileID>()
      .Static<&T::CityPosToTile>()
      .Static<&T::CityTileToPos>()
      .Static<&T::CityLogicPosToWorldPos>()
      .Static<&T::TitleToCityPos>()
      .Static<&T::GetMainCityCameraCenter>()
      .Static<Overload<>(&T::GetMainCityCameraByMousePos)>()
      .Static<Overload<Vector2>(&T::GetMainCityCameraByMousePos)>()
      .Static<&T::CheckTileIsObstacle>()
      .Static<&T::ConvertCM2M>()
      .Static<&T::ConverM2CM>()
      .Static<&T::ConvertCoordinateFromVector3>()
      .Static<&T::ConvertCoordinateFromVec3Int>()
      .Static<&T::VectorToDegreeInCameraView>()
      .Static<&T::ForceCloseMiniInfo>()
      .Static<&T::ForceCloseDebug>()
      .Static<&T::ForceCloseMainFAQ>()
      .Static<&T::Log>()
      .Static<&T::LookAtBuilding>()
      .Static<&T::SetUIRenderCamera>()
      .Static<&T::GetUnitDisplayNum>()
      .Static<&T::GetGroupType>()
      .Static<&T::GetGroupName>()
      .Static<&T::GetBattleForce>()
      .Static<&T::GetListBattleForce>()
      .Static<&T::ChechBuildingOtherCondition>()
      .Static<&T::GetHeroOpenProperty>()
      .Static<&T::CheckStampOneDay>()
      .Static<&T::ShowRecoverStatuePanel>()
      .Static<&T::SetLayer>()
      .AllowNil()
      .Static<&T::SetAllChildState>()
      .Static<&T::SetAllChildStateExcept>()
      .AllowNil(2)
      .Static<&T::FindChildRecursive>()
      .Static<&Select>("ChangeShaderToSelect")
      .AllowNil()
      .Static<&Unselect>("ChangeShaderToNormal")
      .AllowNil()
      .Static<&T::DoShake>()
      .AllowNil()
      .Static<&T::DelayFunc>()
      .Static<&T::GetColor>()
      .Static<&InvoteAction>();
}

void Describe(engine::Class<UT_Helper::FormerShaders>& type) {
  type.Scriptable();
}
