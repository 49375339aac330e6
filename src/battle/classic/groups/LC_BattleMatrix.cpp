#include "battle/classic/groups/LC_BattleMatrix.h"

#include "engine/core/Class.h"

void Describe(engine::Class<LC_BattleMatrix>& type) {
  type.Base<engine::Component>().Field<&LC_BattleMatrix::objs>();
}
