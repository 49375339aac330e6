#pragma once

#include <map>
#include <memory>
#include <set>
#include <vector>

#include "city/reminders/LC_HotRemindLogicBase.h"
#include "engine/core/Callback.h"
#include "engine/core/Singletons.h"
#include "engine/lua/LuaTable.h"

class LC_RemindNotifier;

// Drives the red dots and counts on buttons. A screen registers a question, or a group of them, and is called
// back whenever a store changes that the answer may depend on. Callbacks may register and end reminders.
class LC_HotRemindManager : public engine::Object {
 public:
  using NotifyType = HotRemindDefine::NotifyType;
  using LogicType = HotRemindDefine::RemindLogicType;
  using Standard = HotRemindDefine::RemindLogicStandard;
  using Arguments = LC_HotRemindLogicBase::Arguments;
  using Callback = engine::Callback<void(int32_t id, bool result, int32_t number)>;

  // The questions of a group, in three parallel lists.
  class RemindGroupData {
   public:
    // A logic that is there already stays as it is.
    void AddData(LogicType eLogicType, Standard eStandard, Arguments kParams);
    void Clear() { *this = {}; }
    const std::vector<LogicType>& pro_RemindLogicList() const { return m_kLogicList; }
    const std::vector<Standard>& pro_RemindStandardList() const { return m_kStandardList; }
    const std::vector<Arguments>& pro_RemindParam() const { return m_kParams; }

   private:
    std::vector<LogicType> m_kLogicList;
    std::vector<Standard> m_kStandardList;
    std::vector<Arguments> m_kParams;
  };

  static LC_HotRemindManager* Instance() { return engine::PerGame<LC_HotRemindManager>(); }
  LC_HotRemindManager();
  ~LC_HotRemindManager() override;

  // Ends all reminders.
  void Init();

  // These give the id. With bCalculate the first callback comes before they return. Either callback may be
  // missing.
  int32_t RegistRemind(NotifyType eNotifyType, LogicType eLogicType, Standard eStandard, bool bCalculate,
                       Callback kCallback, engine::LuaFunction kLuaCallback, Arguments kParams);
  // A group says yes when any of its logics does, and adds their numbers up. It keeps the data itself.
  int32_t RegisterRemindGroup(std::shared_ptr<RemindGroupData> kData, bool bCalculate, Callback kCallback,
                              engine::LuaFunction kLuaCallback);
  std::shared_ptr<RemindGroupData> GetEmptyGroupData() const { return std::make_shared<RemindGroupData>(); }
  void UnregistRemind(int32_t iID);
  void UnregisterRemindGroup(int32_t iID);  // an unknown id is logged

  // Calculates all that listen to those stores: the reminders, then the groups.
  void OnNotify(NotifyType eNotifyType) { _calculateAll({eNotifyType}); }
  void UpdateLogic(double fProcessTime);

  // The quick answer of a reminder's logic, and of a logic; see SimpleCalculate.
  bool ForceCalculate(int32_t iID) const;
  bool CalculateLogic(LogicType eLogicType) const;

 private:
  struct Listener {
    int32_t m_iID;
    std::vector<NotifyType> m_kNotifyList;
    Callback m_kCallback;
    engine::LuaFunction m_kLuaCallback;
    std::optional<RemindAnswer> m_kTold;  // the last answer
  };
  struct LC_RemindEntry : Listener {
    LogicType m_eLogicType;
    Standard m_eStandard;
    Arguments m_kParams;
  };
  struct LC_RemindGroupEntry : Listener {
    std::shared_ptr<RemindGroupData> m_kData;
    std::map<LogicType, RemindAnswer> m_kResultMap;  // the last answer of each logic
  };

  // With bNewsOnly nobody is told the same answer again.
  void _calculateAll(const std::set<NotifyType>& kChanged, bool bNewsOnly = false);
  void _calculate(LC_RemindEntry& kEntry, bool bNewsOnly = false);
  void _calculate(LC_RemindGroupEntry& kGroup, bool bNewsOnly = false);
  void _tell(Listener& kListener, RemindAnswer kAnswer, bool bNewsOnly);
  void _addNotifiers(const Listener& kListener);
  void _removeUnusedNotifiers();

  static inline int32_t GLOBAL_ID = 0;  // the last one given out, also before a restart
  std::map<NotifyType, engine::Owned<LC_RemindNotifier>> m_kRemindNotifyMap;
  // By id, which is the order of registration.
  std::map<int32_t, LC_RemindEntry> m_kRemindMap;
  std::map<int32_t, LC_RemindGroupEntry> m_kRemindGroupMap;
  double m_fNextClockCheck = 0;  // a process time
};
void Describe(engine::Class<LC_HotRemindManager>& type);
void Describe(engine::Class<LC_HotRemindManager::RemindGroupData>& type);
