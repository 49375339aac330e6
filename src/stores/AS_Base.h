#pragma once

#include <cstdint>
#include <memory>
#include <string_view>

#include "engine/core/Event.h"

class NW_DataForm;

// A part of the player's state, as the game server has last told it. Made by NewStore.
//
// A store's _takeAnswer gets its value by TakeValue (stores/StoreValue.h), which judges it first: only then
// is anything that the store holds replaced.
class AS_Base : public engine::Object {
 public:
  using Listener = engine::Event<>::Listener;

  // Empties it.
  virtual void ReUse() {}
  // Takes this part out of an answer. When there was something to take, it tells the listeners and gives
  // true.
  virtual bool ParseResponData(const NW_DataForm& form);

  // For whoever wants to know of changes. A listener that is there already isn't added again.
  virtual void AddNotify(const Listener& callback) { m_kNotifyActionList.Add(callback); }
  virtual void RemoveNotify(const Listener& callback) { m_kNotifyActionList.Remove(callback); }

 protected:
  // Null when the answer has no such value, when it can't be read, or when it is older than what is held.
  template <class M>
  std::shared_ptr<M> TakeValue(const NW_DataForm& form, std::string_view key) {
    return TakeValue<M>(form, key, m_iVersion);
  }
  // The same for a store that holds a second value, with that one's version.
  template <class M>
  static std::shared_ptr<M> TakeValue(const NW_DataForm& form, std::string_view key, int32_t& held);

  void _notify() { m_kNotifyActionList.RaiseGuarded(); }

 private:
  // Whether something was taken.
  virtual bool _takeAnswer(const NW_DataForm& /*form*/) { return false; }
  // Whether a value of that version takes the place of what is held; from then on it counts as held.
  static bool NeedUpdate(int32_t version, int32_t& held);

  engine::Event<> m_kNotifyActionList;
  int32_t m_iVersion = 0;
};
void Describe(engine::Class<AS_Base>& type);

// An empty store.
template <class T>
engine::Owned<T> NewStore() {
  engine::Owned<T> store = engine::Make<T>();
  store->ReUse();
  return store;
}

// Set by ClientStores, which owns them.
template <class T>
inline engine::Ref<T> currentStore;

// The game's store of that class: Store<AS_Item>()->GetItemCount(id). Null before the game has made its
// stores and after its end.
template <class T>
engine::Ref<T> Store() {
  return currentStore<T>;
}
