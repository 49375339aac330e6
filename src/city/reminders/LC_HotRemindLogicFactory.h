#pragma once

#include "city/reminders/LC_HotRemindLogicBase.h"

// Knows the logic of each type.
struct LC_HotRemindLogicFactory {
  // Null, and a line in the log, when there is none.
  static const LC_HotRemindLogicBase* FindLogic(HotRemindDefine::RemindLogicType eType);
};
