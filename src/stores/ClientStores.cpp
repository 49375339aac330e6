/*
 * Makes, replaces and registers the stores by running through ForEachStore.
 */
#include "engine/core/Class.h"
#include "stores/AllStores.h"

ClientStores::ClientStores() = default;
ClientStores::~ClientStores() = default;

template <class T>
void ClientStores::Renew(engine::Ref<T>& store) {
  engine::Owned<T> fresh = NewStore<T>();
  // Must come before the move below, which leaves fresh without its store.
  store = currentStore<T> = fresh.get();
  m_kStores.push_back(std::move(fresh));
}

void ClientStores::_initAssets() {
  // Keeps the old stores alive until the function ends, when the fields already point to the new
  // ones.
  const std::vector<engine::Owned<AS_Base>> former = std::move(m_kStores);
  m_kStores.clear();
  ForEachStore([this]<class, auto field>(const char*, const char*) { Renew(this->*field); });
}

// For the stores without a description of their own.
template <std::derived_from<AS_Base> Store>
void Describe(engine::Class<Store>& type) {
  type.template Base<AS_Base>();
}

void RegisterStores() {
  ForEachStore([]<class T, auto>(const char* name, const char*) { engine::Register<T>(name); });
}
