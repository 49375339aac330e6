// What the script of the main city's screen tells.
#include "protocol/Common.h"
#include "ui/helpers/UI_Helper.h"
#include "ui/lua/ScreenScript.h"

using engine::Ref;
using engine::SceneObject;
using engine::Value;
using Protocol::VectorType;

namespace {

// The script's functions that know where a kind of reward belongs.
struct Place {
  const char* position = "GetBagPos";
  const char* object = "GetBagGo";
};

Place PlaceOf(const UI_Helper::Reward& reward) {
  switch (static_cast<VectorType>(reward.X)) {
    case VectorType::VT_CASH:
      return {"GetCashPos", "GetCashGo"};
    case VectorType::VT_EXP:
      return {"GetExpPos", "GetExpGo"};
    case VectorType::VT_COMMANDER_ITEM:
      return {"GetRolePos", "GetRoleGo"};
    default:
      return {};
  }
}

Value Ask(const char* function, int32_t id) {
  const engine::LuaFunction answer = UI_Helper::CallMainUIFunc(function);
  return answer ? answer(id) : Value();
}

engine::Vector3 AskPosition(const char* function, int32_t id) {
  const Value answer = Ask(function, id);
  return answer.IsNone() ? engine::Vector3() : engine::FromValue<engine::Vector3>(answer);
}

}  // namespace

engine::LuaFunction UI_Helper::CallMainUIFunc(const std::string& funcName) {
  return ScreenScript::Function("UI_SYSTEM_MAINCITYUI", funcName);
}

engine::Vector3 UI_Helper::GetMainUIIconPosition(int32_t cashType) {
  return AskPosition("GetCashPos", cashType);
}
engine::Vector3 UI_Helper::GetMainUIIconPosition(const Reward& tar) {
  return AskPosition(PlaceOf(tar).position, tar.Y);
}
Ref<SceneObject> UI_Helper::GetMainUIIconGameObject(const Reward& tar) {
  return engine::FromValue<Ref<SceneObject>>(Ask(PlaceOf(tar).object, tar.Y));
}
