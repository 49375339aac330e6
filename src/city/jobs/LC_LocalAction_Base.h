#pragma once

#include <string>

#include "engine/core/Object.h"

namespace Protocol {
enum class ActionType : int32_t;
struct ST_LocalActionEntry_PB;
}  // namespace Protocol
class LC_Building_Base;
class LC_Scene_MainCity;
class UI_BuildingEmptyProgress;

// A timed job in the player's city, as the server last told of it. The store of jobs drives it; kinds of jobs
// show themselves over their buildings. Only the server ends one. Times are whole seconds.
class LC_LocalAction_Base : public engine::Object {
 public:
  ~LC_LocalAction_Base() override;

  virtual void SetActionData(const Protocol::ST_LocalActionEntry_PB& kEntry);
  // Its building works between these.
  virtual void StartAction();
  virtual void EndAction();
  virtual void CancelAction() { LC_LocalAction_Base::EndAction(); }
  // Whether time is left.
  virtual bool UpdateAction();

  virtual void ShowAction();
  virtual void HideAction();
  virtual bool IsShowAction() const { return false; }
  virtual bool CanShowAction() const { return false; }

  virtual void RequestEndAction();
  // For developers.
  virtual std::string GetActionDescribtion() const { return {}; }

  Protocol::ActionType pro_ActionType() const { return m_eActionType; }
  double LastRequestEndTime() const { return m_fLastRequestEndTime; }  // a process time
  uint64_t GetActionTotalTime() const { return m_ulActionTotalTime; }
  int32_t GetActionRemainTime() const { return m_iActionRemainTime; }
  uint64_t GetActionSpeedUpTime() const;
  uint64_t GetActionLeftTime() const;  // now
  bool CanUseFreeAcceleration() const;
  // Null while the city has no object for it.
  engine::Ref<LC_Building_Base> GetRelativeBuilding() const;

  uint32_t m_uiActionID = 0;
  Protocol::ActionType m_eActionType{};
  int32_t m_iBuildingID = 0;
  bool m_bIsHelped = false;
  uint64_t m_ullActionStartServerTime = 0;
  uint64_t m_ulActionTotalTime = 0;
  int32_t m_iActionRemainTime = 0;  // from the start to the end, after speed-ups
  int32_t m_iActionLeftTime = 0;    // at the last update

 protected:
  static engine::Ref<LC_Scene_MainCity> _city();  // null until it is loaded
  static bool _isCityShown();
  static void _reportShowError();
  // The bar over its building.
  virtual void _showUI_Progress();
  virtual void _hideUI_Progress();

  engine::Ref<UI_BuildingEmptyProgress> m_kUI_Progress;

 private:
  friend void Describe(engine::Class<LC_LocalAction_Base>& type);

  double m_fLastRequestEndTime = 0;
};
