#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <string_view>

#include "protocol/GamePBSerializer.h"
#include "server/Answer.h"

// A player: the values of his stores, as his client gets them.
//
// Answers are counted, and a value's version is the number of the first answer that can hold it. So the last
// answer that the client has read tells which values it has.
class Account {
 public:
  // A new player, still without his city.
  static Account New(uint64_t uid, const std::string& userName, int64_t now);

  uint64_t Uid() const { return uid_; }

  // Empty when there is none yet.
  template <class M>
  std::shared_ptr<M> Get(const std::string& key) const {
    const auto found = values_.find(key);
    return found == values_.end() ? std::make_shared<M>()
                                  : GamePBSerializer::Decode<M>(found->second.message);
  }
  template <class M>
  void Set(const std::string& key, const M& message) {
    values_[key] = {answers_ + 1, GamePBSerializer::Encode(message)};
  }

  void Read(uint64_t answer);         // by the client
  void AddAll(Answer& answer) const;  // for a client that knows nothing yet
  void AddNews(Answer& answer) const;
  std::string Encode(Answer& answer) { return answer.Encode(++answers_); }

  std::string Save() const;
  static Account Load(std::string_view saved);

 private:
  struct Value {
    uint64_t version;
    std::string message;
  };

  void Add(Answer& answer, uint64_t newerThan) const;

  uint64_t uid_ = 0;
  uint64_t answers_ = 0;  // sent so far
  uint64_t read_ = 0;     // the last one that the client has read
  std::map<std::string, Value> values_;
};
