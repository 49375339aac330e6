#include "server/Account.h"

#include <algorithm>

#include "protocol/Player.h"

void Account::Read(uint64_t answer) {
  if (answer <= answers_) read_ = std::max(read_, answer);
}

void Account::Add(Answer& answer, uint64_t newerThan) const {
  for (const auto& [key, value] : values_)
    if (value.version > newerThan) answer.Add(key, Answer::Bytes(value.version, 4) + value.message);
}
void Account::AddAll(Answer& answer) const {
  Add(answer, 0);
}
void Account::AddNews(Answer& answer) const {
  Add(answer, read_);
}

// ---- In the file an account is an answer that holds all its values.

std::string Account::Save() const {
  Protocol::ST_ResponForm_PB saved;
  for (const auto& [key, value] : values_) AddTo(saved, key, value.message);
  return GamePBSerializer::Encode(saved);
}

Account Account::Load(std::string_view saved) {
  Account account;
  const auto form = GamePBSerializer::Decode<Protocol::ST_ResponForm_PB>(saved);
  for (const auto& pair : form->valueList) account.values_[pair->key] = {1, pair->value.value_or("")};
  account.uid_ = account.Get<Protocol::ST_CharBasic_PB>("as_charbasic")->uid;
  return account;
}
