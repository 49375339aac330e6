#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>

#include "server/Account.h"
#include "server/GameTables.h"

// All that the game server knows: the accounts, and what they share.
class World {
 public:
  // `package` is the client's installed package, with the tables and the map.
  explicit World(std::string package);

  const std::string& Package() const { return package_; }
  GameTables& Tables() { return tables_; }

  std::map<std::string, Account>& Accounts() { return accounts_; }  // by user name
  Account* FindAccount(uint64_t uid);                               // null when there is none

  // A message that all players share, to read and to change in place; empty at first. It is saved with the
  // accounts. A key is always asked for with the same type.
  template <class M>
  M& Shared(const std::string& key) {
    SharedValue& value = shared_[key];
    if (!value.message) {
      const auto message = GamePBSerializer::Decode<M>(value.encode ? value.encode() : "");
      value = {message, [message] { return GamePBSerializer::Encode(*message); }};
    }
    return *std::static_pointer_cast<M>(value.message);
  }

  // For jobs, marches, entries and letters alike.
  uint64_t NextId() { return ++lastId_; }

  std::string host;           // as the clients know this server
  bool hasTutorials = false;  // otherwise new players count as having finished them

  std::string Save() const;
  // False when another version of the sandbox has saved it. Then nothing is loaded.
  bool Load(std::string_view saved);

 private:
  struct SharedValue {
    std::shared_ptr<void> message;  // null until it is first asked for
    std::function<std::string()> encode;
  };

  std::string package_;
  GameTables tables_;
  std::map<std::string, Account> accounts_;
  std::map<std::string, SharedValue> shared_;
  uint64_t lastId_ = 1000;
};
