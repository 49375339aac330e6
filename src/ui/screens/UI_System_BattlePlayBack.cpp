#include "ui/screens/UI_System_BattlePlayBack.h"

#include "engine/core/Class.h"

void Describe(engine::Class<UI_System_BattlePlayBack>& type) {
  type.Base<UI_Base>();
}
