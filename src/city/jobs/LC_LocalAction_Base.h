#pragma once

#include "engine/core/Object.h"
#include "protocol/City.h"
#include "protocol/March.h"

namespace engine {
template <class T>
class Class;
}

// A timed job in the player's city, as the server last told of it. The store of jobs drives it; kinds of jobs
// show themselves over their buildings.
class LC_LocalAction_Base : public engine::Object {
 public:
  virtual void SetActionData(const Protocol::ST_LocalActionEntry_PB& kEntry);
  virtual void StartAction() { ShowAction(); }
  virtual void EndAction() { HideAction(); }
  // Whether time is left.
  virtual bool UpdateAction();
  virtual void ShowAction() {}
  virtual void HideAction() {}

  uint64_t GetActionLeftTime() const;  // in seconds, now

  uint32_t m_uiActionID = 0;
  Protocol::ActionType m_eActionType{};
  int32_t m_iBuildingID = 0;
  bool m_bIsHelped = false;
  int32_t m_iActionLeftTime = 0;  // in seconds, at the last update

 private:
  friend void Describe(engine::Class<LC_LocalAction_Base>& type);

  Protocol::ST_LocalActionEntry_PB m_kEntry;
};
