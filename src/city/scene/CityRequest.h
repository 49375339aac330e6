#pragma once

#include "net/NW_Param.h"
#include "net/NW_Task.h"

// The city's requests to the game server. The player's id goes before the given fields.
struct CityRequest {
  // A number or an enumerator, as an unsigned number of 32 bits.
  static std::shared_ptr<NW_Param_Base> Field(const char* key, auto value) {
    return std::make_shared<NW_Param_UInt>(key, static_cast<uint32_t>(value));
  }
  static std::shared_ptr<NW_Param_Base> JobField(uint64_t id) {
    return std::make_shared<NW_Param_ULong>("actionid", id);
  }

  static void Send(const std::string& name, NW_Params fields, NW_Task::CallBack onAnswer = {});
  static bool IsAccepted(const NW_Task& task);
  // The real time after which no answer comes to a request that is sent now. Nothing else tells of a failure.
  static float AnswerDeadline();
};
