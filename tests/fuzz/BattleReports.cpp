// The bytes are to be a battle report.

#include <cstddef>
#include <cstdint>

#include "battle/replay/stage/PlayAnyReport.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  static BattleStage& stage = *new BattleStage;  // never ended: the engine's own statics might go before it
  PlayAnyReport(stage, {reinterpret_cast<const char*>(data), size});
  return 0;
}
