#pragma once

#include <string>
#include <vector>

#include "engine/core/OrderedMap.h"
#include "engine/core/Singletons.h"
#include "engine/lua/LuaTable.h"

// The screens that want to pop up when the player enters the game: collected first, then shown one after the
// other.
class UT_EnterGamePostMessage {
 public:
  static UT_EnterGamePostMessage* Instance() { return engine::PerGame<UT_EnterGamePostMessage>(); }

  void ReUse();
  // With the screen's arguments, if it has any. Each screen comes once; none while they are being shown.
  void EnQueue(const std::string& kID, engine::LuaTable kArguments = {});
  // Begins to show them.
  void DeQueue();
  void UpdateLogic(double fProcessTime);

  int32_t pro_CurQueueIndex() const { return m_iCurIndex; }  // -1 = none is shown

 private:
  void _dequeue();

  engine::OrderedMap<std::string, engine::LuaTable> m_kPopupMap;
  std::vector<std::string> m_kUIList;
  bool m_bDequeue = false;
  int32_t m_iCurIndex = -1;
};
