#include "city/reminders/LC_HotRemindManager.h"

#include "city/reminders/LC_HotRemindLogicFactory.h"
#include "city/reminders/LC_RemindNotifier.h"
#include "engine/codecs/Text.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"

using engine::Log;

template <class T>
static bool Contains(const std::vector<T>& list, T value) {
  return std::ranges::find(list, value) != list.end();
}

void LC_HotRemindManager::RemindGroupData::AddData(LogicType eLogicType, Standard eStandard,
                                                   Arguments kParams) {
  if (Contains(m_kLogicList, eLogicType)) return;
  m_kLogicList.push_back(eLogicType);
  m_kStandardList.push_back(eStandard);
  m_kParams.push_back(std::move(kParams));
}

LC_HotRemindManager::LC_HotRemindManager() = default;
LC_HotRemindManager::~LC_HotRemindManager() = default;

void LC_HotRemindManager::Init() {
  m_kRemindMap.clear();
  m_kRemindGroupMap.clear();
  _removeUnusedNotifiers();
}

// ---------------------------------------------------------------- registering

int32_t LC_HotRemindManager::RegistRemind(NotifyType eNotifyType, LogicType eLogicType, Standard eStandard,
                                          bool bCalculate, Callback kCallback,
                                          engine::LuaFunction kLuaCallback, Arguments kParams) {
  const int32_t id = ++GLOBAL_ID;
  LC_RemindEntry& entry =
      m_kRemindMap[id] = {{id, {eNotifyType}, std::move(kCallback), std::move(kLuaCallback)},
                          eLogicType,
                          eStandard,
                          std::move(kParams)};
  _addNotifiers(entry);
  if (bCalculate) _calculate(entry);
  return id;
}

int32_t LC_HotRemindManager::RegisterRemindGroup(std::shared_ptr<RemindGroupData> kData, bool bCalculate,
                                                 Callback kCallback, engine::LuaFunction kLuaCallback) {
  const int32_t id = ++GLOBAL_ID;
  LC_RemindGroupEntry& group =
      m_kRemindGroupMap[id] = {{id, {}, std::move(kCallback), std::move(kLuaCallback)}, std::move(kData), {}};
  for (const LogicType logic : group.m_kData->pro_RemindLogicList()) {
    const NotifyType stores = HotRemindDefine::NotifyTypeOf(logic);
    if (!Contains(group.m_kNotifyList, stores)) group.m_kNotifyList.push_back(stores);
    group.m_kResultMap[logic] = {};
  }
  _addNotifiers(group);
  if (bCalculate) _calculate(group);
  return id;
}

void LC_HotRemindManager::UnregistRemind(int32_t iID) {
  if (m_kRemindMap.erase(iID) > 0) _removeUnusedNotifiers();
}

void LC_HotRemindManager::UnregisterRemindGroup(int32_t iID) {
  if (m_kRemindGroupMap.erase(iID) > 0) return _removeUnusedNotifiers();
  Log::Error(
      engine::Concat("Unregister remind group error,this remind has been removed. remind group id:", iID));
}

void LC_HotRemindManager::_addNotifiers(const Listener& kListener) {
  for (const NotifyType stores : kListener.m_kNotifyList) {
    engine::Owned<LC_RemindNotifier>& notifier = m_kRemindNotifyMap[stores];
    if (notifier) continue;
    notifier = engine::Make<LC_RemindNotifier>(stores);
    notifier->Init();
  }
}

void LC_HotRemindManager::_removeUnusedNotifiers() {
  std::erase_if(m_kRemindNotifyMap, [this](const auto& notifier) {
    const auto listens = [&](const auto& entry) {
      return Contains(entry.second.m_kNotifyList, notifier.first);
    };
    if (std::ranges::any_of(m_kRemindMap, listens) || std::ranges::any_of(m_kRemindGroupMap, listens))
      return false;
    notifier.second->UnInit();
    return true;
  });
}

// ---------------------------------------------------------------- calculating

void LC_HotRemindManager::UpdateLogic(double fProcessTime) {
  // Gifts and the alliance's boxes also become ready as time passes.
  constexpr float clockInterval = 1;
  if (fProcessTime < m_fNextClockCheck) return;
  m_fNextClockCheck = fProcessTime + clockInterval;
  _calculateAll({NotifyType::RT_LEAGUE, NotifyType::RT_WALFARE}, true);
}

void LC_HotRemindManager::_calculateAll(const std::set<NotifyType>& kChanged, bool bNewsOnly) {
  const auto listens = [&](const Listener& listener) {
    return std::ranges::any_of(listener.m_kNotifyList,
                               [&](NotifyType type) { return kChanged.contains(type); });
  };
  // It goes from id to id: what a callback ends is passed over, what it registers waits for the next change.
  const int32_t lastID = GLOBAL_ID;
  const auto calculateAll = [&](auto& entries) {
    for (int32_t id = 0;;) {
      const auto next = entries.upper_bound(id);
      if (next == entries.end() || next->first > lastID) return;
      id = next->first;
      if (listens(next->second)) engine::Guarded(*this, [&] { _calculate(next->second, bNewsOnly); });
    }
  };
  calculateAll(m_kRemindMap);
  calculateAll(m_kRemindGroupMap);
}

void LC_HotRemindManager::_calculate(LC_RemindEntry& kEntry, bool bNewsOnly) {
  const LC_HotRemindLogicBase* logic = LC_HotRemindLogicFactory::FindLogic(kEntry.m_eLogicType);
  if (!logic)
    return Log::Error("Can not found remind logic base,logic type=" +
                      HotRemindDefine::NameOf(kEntry.m_eLogicType));
  if (const auto answer = logic->Calculate(kEntry.m_eStandard, kEntry.m_kParams))
    _tell(kEntry, *answer, bNewsOnly);
}

void LC_HotRemindManager::_calculate(LC_RemindGroupEntry& kGroup, bool bNewsOnly) {
  const RemindGroupData& data = *kGroup.m_kData;
  for (size_t i = 0; i < data.pro_RemindLogicList().size(); ++i) {
    const LC_HotRemindLogicBase* logic = LC_HotRemindLogicFactory::FindLogic(data.pro_RemindLogicList()[i]);
    if (!logic || !kGroup.m_kResultMap.contains(logic->m_eLogicType)) continue;
    if (const auto answer = logic->Calculate(data.pro_RemindStandardList()[i], data.pro_RemindParam()[i]))
      kGroup.m_kResultMap[logic->m_eLogicType] = *answer;
  }
  RemindAnswer sum;
  for (const auto& [logic, answer] : kGroup.m_kResultMap)
    sum = {sum.result || answer.result, sum.number + answer.number};
  _tell(kGroup, sum, bNewsOnly);
}

void LC_HotRemindManager::_tell(Listener& kListener, RemindAnswer kAnswer, bool bNewsOnly) {
  if (std::exchange(kListener.m_kTold, kAnswer) == kAnswer && bNewsOnly) return;
  const Listener listener = kListener;  // a call may end its entry
  engine::Guarded(*this, [&] {
    listener.m_kCallback(listener.m_iID, kAnswer.result, kAnswer.number);
    listener.m_kLuaCallback(listener.m_iID, kAnswer.result, kAnswer.number);
  });
}

bool LC_HotRemindManager::ForceCalculate(int32_t iID) const {
  const auto found = m_kRemindMap.find(iID);
  if (found == m_kRemindMap.end()) return false;
  const LC_HotRemindLogicBase* logic = LC_HotRemindLogicFactory::FindLogic(found->second.m_eLogicType);
  return logic && logic->SimpleCalculate(found->second.m_kParams);
}

bool LC_HotRemindManager::CalculateLogic(LogicType eLogicType) const {
  const LC_HotRemindLogicBase* logic = LC_HotRemindLogicFactory::FindLogic(eLogicType);
  return logic && logic->SimpleCalculate({});
}

void Describe(engine::Class<LC_HotRemindManager::RemindGroupData>& type) {
  using T = LC_HotRemindManager::RemindGroupData;
  type.Scriptable()
      .New<>()
      .Method<&T::AddData>()
      .Method<&T::Clear>()
      .Property<&T::pro_RemindLogicList>()
      .Property<&T::pro_RemindStandardList>()
      .Property<&T::pro_RemindParam>();
}

void Describe(engine::Class<LC_HotRemindManager>& type) {
  using T = LC_HotRemindManager;
  type.Scriptable()
      .StaticProperty<&T::Instance>()
      .Method<&T::Init>()
      .Method<&T::RegistRemind>()
      .Method<&T::UnregistRemind>()
      .Method<&T::GetEmptyGroupData>()
      .Method<&T::RegisterRemindGroup>()
      .Method<&T::UnregisterRemindGroup>()
      .Method<&T::OnNotify>()
      .Method<&T::ForceCalculate>()
      .Method<&T::CalculateLogic>();
}
