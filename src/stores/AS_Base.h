#pragma once

#include <cstdint>

#include "engine/core/Event.h"

class NW_DataForm;

// A part of the player's state, as the game server has last told it.
class AS_Base : public engine::Object {
 public:
  using Listener = engine::Callback<void()>;

  // Empties it.
  virtual void ReUse() {}
  // Takes this part out of an answer; true when something was taken.
  virtual bool ParseResponData(const NW_DataForm& /*form*/) { return false; }

  // For whoever wants to know of changes.
  virtual void AddNotify(const Listener& callback) { m_kNotifyActionList.Add(callback); }
  virtual void RemoveNotify(const Listener& callback) { m_kNotifyActionList.Remove(callback); }

 protected:
  // Whether a value of that version takes the place of what is held; from then on it counts as held.
  bool NeedUpdate(int32_t version);
  void _notify() { m_kNotifyActionList.RaiseLive(); }

 private:
  engine::Event<> m_kNotifyActionList;
  int32_t m_iVersion = 0;
};

// An empty store.
template <class T>
engine::Owned<T> NewStore() {
  engine::Owned<T> store = engine::Make<T>();
  store->ReUse();
  return store;
}
