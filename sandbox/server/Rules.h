#pragma once

#include <functional>
#include <map>
#include <string>
#include <vector>

#include "engine/codecs/Base64.h"
#include "engine/codecs/Text.h"
#include "server/World.h"

using Fields = std::multimap<std::string, std::string>;

// Empty when there is no such field.
std::string FieldOf(const Fields& fields, const std::string& name);

// What a player asks for, and all that a rule needs to answer him. The news of his stores are added
// afterwards.
struct Request {
  const Fields& fields;
  Account& account;
  World& world;
  int64_t now;  // seconds since 1970
  Answer& answer;

  std::string Text(const std::string& name) const { return FieldOf(fields, name); }
  // 0 when it is missing or no such number.
  template <class T = uint32_t>
  T Number(const std::string& name) const {
    return engine::ReadNumber<T>(Text(name)).value_or(0);
  }
  // Empty when it is missing.
  template <class M>
  std::shared_ptr<M> Message(const std::string& name) const {
    return GamePBSerializer::Decode<M>(engine::FromBase64(Text(name)).value_or(""));
  }
  template <class M>
  void Reply(const std::string& key, const M& message) const {
    answer.Add(key, GamePBSerializer::Encode(message));
  }
};

// The "status" of an answer. With None a rule says none, and leaves it to the other rules of that request.
enum class Status : uint32_t { None = 0, Done = 1, Refused = 2 };

// How the game server behaves. Each subject adds its rules; all of a kind run in the order of adding.
class Rules {
 public:
  using Rule = std::function<Status(Request&)>;
  using AccountRule = std::function<void(Account&, World&, int64_t now)>;
  using WorldRule = std::function<void(World&, int64_t now)>;

  // Those of all subjects (Rules.cpp lists them).
  static const Rules& All();

  // Several subjects may answer the same request; "getdata" is the first of a session.
  void On(const std::string& request, Rule rule) { requests_.emplace(request, std::move(rule)); }
  // A line that a developer types into the console.
  void OnCommand(const std::string& command, Rule rule);
  void OnEveryRequest(Rule rule) { afterEach_.push_back(std::move(rule)); }  // after its own rules
  void OnNewWorld(WorldRule rule) { newWorld_.push_back(std::move(rule)); }
  void OnNewAccount(AccountRule rule) { newAccount_.push_back(std::move(rule)); }
  // Before each request: lets happen what has become due. No thread does that in between.
  void OnTimePassed(WorldRule rule) { timePassed_.push_back(std::move(rule)); }

  // The account of that name; a new name gets a new one.
  Account& Enter(World& world, const std::string& userName, int64_t now) const;
  void Apply(const std::string& name, Request request) const;

 private:
  std::multimap<std::string, Rule> requests_;
  std::vector<Rule> afterEach_;
  std::vector<WorldRule> newWorld_, timePassed_;
  std::vector<AccountRule> newAccount_;
};
