#pragma once

#include "engine/core/Value.h"

// A module for scripts that reads and writes messages:
//   pb.load(Util.GetFileText(Util.LuaClientProtocolPath))   -- replaces the schema that was loaded before
//   local bytes = pb.encode("Protocol.ST_CashAsset_PB", {m_iCashType = 3})
//   local message = pb.decode("Protocol.ST_CashAsset_PB", bytes)
// In a decoded message, lists are never missing, numbers, texts and flags that were not sent have their
// default, and messages that were not sent are nil.
engine::Value ScriptMessages();
