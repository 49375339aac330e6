#include "city/reminders/LC_RemindNotifier.h"

#include "city/reminders/LC_HotRemindManager.h"
#include "stores/AllStores.h"

template <class... S>
static std::vector<AS_Base*> Stores() {
  std::vector<AS_Base*> stores{Store<S>().Get()...};
  std::erase(stores, nullptr);
  return stores;
}

// All that the answers of the family's logics depend on.
static std::vector<AS_Base*> StoresOf(HotRemindDefine::NotifyType type) {
  using enum HotRemindDefine::NotifyType;
  switch (type) {
    case RT_TALENT:
      return Stores<AS_Talent>();
    case RT_HERO:
      return Stores<AS_Hero, AS_Item>();
    case RT_ITEM:
      return Stores<AS_Item>();
    case RT_MAIL:
      return Stores<AS_Mail>();
    case RT_LEAGUE:
      return Stores<AS_League, AS_LeagueExtra, AS_LeagueVersion, AS_LeagueBox>();
    case RT_TASK:
      return Stores<AS_Task, AS_Dispatch_Task, AS_Active_Task, AS_BeginnerMission>();
    case RT_EQUIPMENT:
      return Stores<AS_Equipment, AS_CharExp>();
    case RT_BUILDING:
      return Stores<AS_Building, AS_Resource>();
    case RT_FREE_QUEUE:
      return Stores<AS_LocalAction, AS_GlobalAction, AS_Building, AS_Research>();
    case RT_GLOBAL_ACTION:
      return Stores<AS_GlobalAction>();
    case RT_WALFARE:
      return Stores<AS_Walfare, AS_Statics, AS_DailyAward, AS_Building>();
    default:
      return {};
  }
}

void LC_RemindNotifier::Init() {
  for (AS_Base* store : StoresOf(m_eNotifyType))
    store->AddNotify(engine::Bind<&LC_RemindNotifier::_onChange>(this));
}

void LC_RemindNotifier::UnInit() {
  for (AS_Base* store : StoresOf(m_eNotifyType))
    store->RemoveNotify(engine::Bind<&LC_RemindNotifier::_onChange>(this));
}

void LC_RemindNotifier::_onChange() {
  LC_HotRemindManager::Instance()->OnNotify(m_eNotifyType);
}
