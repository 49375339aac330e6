// The player's commands for jobs in buildings, and the dust and noise of construction.
#include "city/buildings/LC_Building_Base.h"
#include "city/scene/LC_Scene_MainCity.h"
#include "engine/codecs/Text.h"
#include "net/NW_Request.h"
#include "protocol/March.h"
#include "render/audio/AD_AudioManager.h"
#include "stores/city/AS_LocalAction.h"
#include "util/UT_Math.h"

using engine::Value;
using Protocol::ActionType;
using enum LC_Building_Base::EnumBuildingEffect;

namespace {

constexpr int32_t constructionSound = 252;

// Of the jobs whose types lie between the two, no more than two run at once.
bool HasRoom(ActionType lower, ActionType upper) {
  return Store<AS_LocalAction>()->GetActionCountInRange(lower, upper) <= 1;
}

const Value& At(const Value::List& parameters, size_t index) {
  if (index >= parameters.size() || parameters[index].IsNone())
    throw engine::ValueError(engine::Concat("the action lacks its parameter ", index + 1));
  return parameters[index];
}

// The cast to 32 bits must not make another amount of it.
uint32_t Amount(const Value& value) {
  const int64_t amount = value.Integer();
  if (amount < 0 || amount > UINT32_MAX) throw engine::ValueError("expected an amount of 32 bits");
  return uint32_t(amount);
}

// Refuses a text, even one of digits.
const Value& NumberAt(const Value::List& parameters, size_t index) {
  if (!At(parameters, index).IsNumber()) throw engine::ValueError("expected a number");
  return parameters[index];
}

uint64_t IdOrZero(const Value& value) {
  if (value.IsText()) return UT_Math::ParseULong(value.Text());
  return value.IsNumber() && value.Number() >= 0 ? value.Unsigned() : 0;
}

}  // namespace

void LC_Scene_MainCity::RequestStartActionOnBuildingSlot(int32_t iBuildingSlotID, ActionType eActionType,
                                                         const Value::List& kParameter) {
  RequestStartActionOnBuildingSlot(iBuildingSlotID, eActionType, {}, kParameter);
}

void LC_Scene_MainCity::RequestStartActionOnBuildingSlot(int32_t iBuildingSlotID, ActionType eActionType,
                                                         ActionCallback callback,
                                                         const Value::List& kParameter) {
  using enum ActionType;
  const auto building = NW_Param::UInt("buildingid", iBuildingSlotID),
             type = NW_Param::UInt("actiontype", eActionType);
  const auto start = [&](const NW_Params& fields) { NW_Request::Send("actionstart", fields, callback); };
  const auto command = [&](const NW_Params& fields) { NW_Request::Send("actioncommand", fields, callback); };
  switch (eActionType) {
    case AT_BUILD_EMPTY:
      if (!HasRoom(AT_BUILD_BEGIN, AT_BUILD_END)) return;
      return start({building, type, NW_Param::UInt("buildingtype", Amount(NumberAt(kParameter, 0)))});
    case AT_BUILD_LEVELUP:
      if (!HasRoom(AT_BUILD_BEGIN, AT_BUILD_END)) return;
      return start({building, type});
    case AT_PRODUCTION_UNIT:
      if (!HasRoom(AT_PRODUCTION_BEGIN, AT_PRODUCTION_END)) return;
      return start({building, type, NW_Param::UInt("unittype", Amount(NumberAt(kParameter, 0))),
                    NW_Param::UInt("unitnum", Amount(NumberAt(kParameter, 1)))});
    case AT_PRODUCTION_RESOURCE:
      return start({building, type});
    case AT_MISC_BUILD_CANCEL:
      return command({NW_Param::ULong("actionid", IdOrZero(At(kParameter, 0))), type});
    case AT_MISC_BUILD_DESTROY:
      return command({building, type});
    case AT_MISC_SPEEDUP_CASH:
      return command({type, NW_Param::ULong("actionid", At(kParameter, 0).Unsigned())});
    case AT_MISC_SPEEDUP_ITEM:
      return command({type, NW_Param::ULong("actionid", At(kParameter, 0).Unsigned()),
                      NW_Param::UInt("itemtypeid", Amount(At(kParameter, 1))),
                      NW_Param::UInt("itemcount", Amount(At(kParameter, 2)))});
    case AT_MISC_PRODUCTION_UNIT_CANCEL:
      return command({NW_Param::ULong("actionid", NumberAt(kParameter, 0).Unsigned()), type});
    default:
      return;
  }
}

// ---------------------------------------------------------------- construction

void LC_Scene_MainCity::_playBuildingSound(int32_t buildingID) {
  buildingBuildSoundDic[buildingID] = AD_AudioManager::Instance()->PlaySFX(constructionSound);
}

void LC_Scene_MainCity::StopPlayBuildingSound(int32_t buildingID) {
  if (const auto clip = buildingBuildSoundDic.find(buildingID); clip != buildingBuildSoundDic.end())
    AD_AudioManager::Instance()->StopSFX(clip->second);
}

void LC_Scene_MainCity::ShowBuildEmpty(int32_t buildingID) {
  _playBuildingSound(buildingID);
  if (const auto building = FindBuilding(buildingID)) building->SetCurBuildingEffect(BuildEmpty);
}

void LC_Scene_MainCity::ShowUpgradeBuild(int32_t buildingID) {
  _playBuildingSound(buildingID);
  if (const auto building = FindBuilding(buildingID)) building->SetCurBuildingEffect(Upgrading);
}

void LC_Scene_MainCity::HideBuildEmpty(int32_t buildingID) {
  if (const auto building = FindBuilding(buildingID)) building->SetCurBuildingEffect(None);
}

void LC_Scene_MainCity::HideUpgradeBuild(int32_t buildingID) {
  HideBuildEmpty(buildingID);
}

// ---------------------------------------------------------------- what is finished

void LC_Scene_MainCity::ReceiveUnit(int32_t buildingID) {
  if (const auto building = FindBuilding(buildingID)) building->OnButtonReceiveUnit(false);
}

void LC_Scene_MainCity::ReceiveEquip(int32_t buildingID) {
  if (const auto building = FindBuilding(buildingID)) building->OnButtonReceiveEquip(false);
}
