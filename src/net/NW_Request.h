#pragma once

#include "engine/scene/Behaviour.h"
#include "net/NW_Param.h"
#include "net/NW_Task.h"

// A request to the game server:
//   NW_Request::Send("openleaguebox", {NW_Param::ULong("boxid", id)}, engine::Bind<&T::OnAnswer>(this));
// One whose exchange fails gets no answer: a PendingRequest tells when to give it up.
struct NW_Request {
  // The player's id goes before the given fields.
  static void Send(const std::string& name, NW_Params fields, NW_Task::CallBack onAnswer = {});
  // As the server knows a few requests: the id stands behind the fields.
  static void SendIdLast(const std::string& name, const NW_Params& fields, NW_Task::CallBack onAnswer = {});

  // From a button, which can't be pressed again until the answer has been taken or can't come any more.
  static void SendFrom(const engine::Component& button, const std::string& name, NW_Params fields,
                       NW_Task::CallBack onAnswer = {});

  // For what a behaviour shows: asks until an answer comes or its object is hidden. The id stands last.
  static void Ask(engine::Behaviour& shown, const std::string& name, const NW_Params& fields,
                  const NW_Task::CallBack& onAnswer);

  static bool IsAccepted(const NW_Task& task);
};
