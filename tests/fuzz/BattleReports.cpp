// The bytes are to be a battle report.

#include <cstddef>
#include <cstdint>

#include "battle/replay/stage/PlayAnyReport.h"

// The scripts' memory lives to the end as well. The marks in its pointers hide some of it from the sanitizer.
extern "C" const char* __lsan_default_suppressions() {
  return "leak:libluajit\n";
}

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  static BattleStage& stage = *new BattleStage;  // never ended: the engine's own statics might go before it
  PlayAnyReport(stage, {reinterpret_cast<const char*>(data), size});
  return 0;
}
