#pragma once

#include <map>

// A map whose values are maps: dic[key1][key2] makes what is missing.
template <class K1, class K2, class V>
struct MultiKeyDictionary : std::map<K1, std::map<K2, V>> {
  bool ContainsKey(const K1& key1, const K2& key2) const { return Find(key1, key2); }
  // Null when there is none.
  const V* Find(const K1& key1, const K2& key2) const {
    const auto inner = this->find(key1);
    if (inner == this->end()) return nullptr;
    const auto found = inner->second.find(key2);
    return found == inner->second.end() ? nullptr : &found->second;
  }
};
