#pragma once

#include <functional>
#include <map>
#include <mutex>
#include <string>

#include "server/Rules.h"

// The login server and the game server. Whoever comes by a new user name gets an account; nobody is asked for
// a password. Safe to ask from several threads.
class GameServer {
 public:
  // The world is kept in the file, unless it has no name.
  GameServer(std::string package, std::string file);

  // `host` is where the game server can be reached.
  std::string Login(const Fields& fields, const std::string& host);
  // Any other request. One without a rule (Rules.h) gets the news of the stores only, and so does a refused
  // one.
  std::string Play(const std::string& request, const Fields& fields, bool isRefused = false);

  // What players send up: their portraits, and the client's log. One that isn't there is empty.
  void KeepUpload(const std::string& name, const std::string& bytes);
  std::string Upload(const std::string& name) const;

  // Lets a test read or change an account, which is made if need be.
  void WithAccount(const std::string& userName, const std::function<void(Account&)>& action);
  void WithWorld(const std::function<void(World&)>& action);

  void SetMaintenance(bool on) { maintenance_ = on; }
  // For the accounts that are made from now on. Not while a request is being answered.
  void SetTutorials(bool on) { world_.hasTutorials = on; }

 private:
  Account& Enter(const std::string& userName);
  std::string StartSession(const Fields& fields);
  void SetHost(const std::string& host);
  std::string AddressOfUpload(const std::string& name) const;
  void HandleUpload(const Fields& fields, Account& account, Answer& answer) const;
  void Save();  // if anything has changed

  const std::string file_;
  bool maintenance_ = false;
  mutable std::mutex mutex_;
  World world_;
  std::string saved_;                           // what the file holds
  std::map<std::string, std::string> uploads_;  // since the start; older ones are in files
  std::map<std::string, Account*> sessions_;    // by session key
  std::map<const Account*, std::string> keys_;  // of the last session
};
