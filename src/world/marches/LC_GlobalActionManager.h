#pragma once

#include "engine/core/OrderedMap.h"
#include "engine/core/Singletons.h"
#include "engine/lua/LuaTable.h"
#include "stores/AS_Base.h"
#include "world/marches/LC_GlobalAction_Base.h"

// The marches that the client knows of, anybody's, in sight or not. It asks for all of them again every three
// seconds.
class LC_GlobalActionManager : public AS_Base {
 public:
  using Actions = std::vector<engine::Ref<LC_GlobalAction_Base>>;

  static LC_GlobalActionManager* Instance() { return engine::PerGame<LC_GlobalActionManager>(); }

  void Init();
  void UpdateLogic();

  // Takes the player's own marches, which any answer may tell of.
  bool ParseMyActionResponData(const NW_DataForm& form);
  void RemoveAction(uint64_t ullActionID);  // without telling of its end

  void ShowAllActions();  // those in sight
  void HideAllActions();

  engine::Ref<LC_GlobalAction_Base> FindAction(uint64_t ullActionID) const;
  std::string FindActionLuaBuffer(uint64_t ullActionID) const;
  Actions GetAllActionList() const;
  Actions GetAllMyActionList() const;
  std::vector<uint64_t> GetAllActionIDList() const;
  std::vector<uint64_t> GetAllMyActionIDList() const;
  std::vector<uint64_t> GetAllMyActionIDListToShow() const;  // without rallies
  uint64_t GetAllUnitInAction() const;                       // the player's
  int32_t GetActionWithUnit() const;                         // anybody's
  bool CheckTargetPosHasOtherLeagueMarching(int32_t endTileID) const;

  // ---- Scripts hear of a new march in this order: update, show, start.
  void NotifyUpdate(LC_GlobalAction_Base* kAction) { m_ActionUpdate.Call(*kAction); }
  void NotifyShow(LC_GlobalAction_Base* kAction) { m_ActionShow.Call(*kAction); }
  void NotifyAll(LC_GlobalAction_Base* kAction) { m_StartCBList.Call(*kAction); }
  void NotifyEnd(LC_GlobalAction_Base* kAction) { m_EndCallBackList.Call(*kAction); }

 private:
  friend void Describe(engine::Class<LC_GlobalActionManager>& type);

  struct Listeners {
    void Add(const engine::LuaFunction& function);
    void Remove(const engine::LuaFunction& function) { std::erase(functions, function); }
    void Call(LC_GlobalAction_Base& action) const;
    std::vector<engine::LuaFunction> functions;
  };

  // The answer to a request for marches: those that were asked for and aren't told of have ended.
  bool _takeAnswer(const NW_DataForm& form) override;
  void UpdateData(const std::vector<uint64_t>& ids, const Protocol::ST_GlobalActionList_PB& entries);
  void _addAction(const LC_GlobalAction_Base::Entry& kEntry);

  engine::OrderedMap<uint64_t, engine::Owned<LC_GlobalAction_Base>> m_kGlobalActionMap;
  double m_fLastSyncToServerTime = 0;
  Listeners m_StartCBList, m_EndCallBackList, m_ActionUpdate, m_ActionShow;
};
