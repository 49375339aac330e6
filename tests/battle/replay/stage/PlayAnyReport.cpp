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
  stage.Battle().ResetAllData();
  stage.app.Step(0);
  if (!stage.log.empty()) throw std::logic_error(stage.log.front());
  return true;
}
