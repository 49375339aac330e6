#include "battle/replay/stage/PlayAnyReport.h"

#include "protocol/Battle.h"
#include "protocol/GamePBSerializer.h"

bool PlayAnyReport(BattleStage& stage, std::string_view bytes) {
  std::shared_ptr<Protocol::ST_BattleInfo_PB> report;
  try {
    report = GamePBSerializer::Decode<Protocol::ST_BattleInfo_PB>(bytes);
  } catch (const engine::WireError&) {
    return false;
  }
  if (!stage.Begin(report)) return false;
  stage.Data().ExportBattleData();
  stage.Flags().BattleSpeed = 400;  // in a few frames
  stage.PlayToEnd();
  const std::vector<std::string> calls = stage.TakeCalls();
  if (calls.empty() || !calls.back().starts_with("CreateECSBattlePvPResultData"))
    throw std::logic_error("the battle has no result");
  stage.Battle().ResetAllData();
  stage.app.Step(0);
  if (!stage.log.empty()) throw std::logic_error(stage.log.front());
  return true;
}
