#pragma once

#include <string_view>

#include "battle/replay/stage/BattleStage.h"

// Takes any bytes for a report: it is either refused, which gives false, or its battle is played to its
// result. Throws when the battle goes wrong.
bool PlayAnyReport(BattleStage& stage, std::string_view bytes);
