#pragma once

#include "city/reminders/HotRemindDefine.h"
#include "engine/core/Object.h"

// Tells the reminders' manager of changes in one family of stores, between Init and UnInit.
class LC_RemindNotifier : public engine::Object {
 public:
  explicit LC_RemindNotifier(HotRemindDefine::NotifyType eNotifyType) : m_eNotifyType(eNotifyType) {}

  void Init();
  void UnInit();

 private:
  void _onChange();

  HotRemindDefine::NotifyType m_eNotifyType;
};
