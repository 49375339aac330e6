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

void Account::Earn(int64_t now) {
  static constexpr int64_t pause = 5;
  if (earned_ == 0) earned_ = now;
  const int64_t times = (now - earned_) / pause;
  if (times <= 0) return;
  earned_ += times * pause;
  const auto cash = Get<Protocol::ST_CashAsset_PB>("as_resource");
  cash->cash1 += static_cast<uint64_t>(times) * 10;
  cash->cash2 += static_cast<uint64_t>(times) * 5;
  Set("as_resource", *cash);
}

// ---- In the file an account is an answer that holds all its values.

std::string Account::Save() const {
  Protocol::ST_ResponForm_PB saved;
  saved.messageId = answers_;
  for (const auto& [key, value] : values_) AddTo(saved, key, value.message);
  return GamePBSerializer::Encode(saved);
}

Account Account::Load(std::string_view saved) {
  Account account;
  const auto form = GamePBSerializer::Decode<Protocol::ST_ResponForm_PB>(saved);
  account.answers_ = form->messageId;
  for (const auto& pair : form->valueList)
    account.values_[pair->key] = {form->messageId + 1, pair->value.value_or("")};
  const auto player = account.Get<Protocol::ST_CharBasic_PB>("as_charbasic");
  account.uid_ = player->uid;
  // Whoever has played an older sandbox gets what that didn't have.
  const Account fresh = New(player->uid, player->charname, static_cast<int64_t>(player->createTime));
  for (const auto& [key, value] : fresh.values_)
    account.values_.try_emplace(key, Value{account.answers_ + 1, value.message});
  return account;
}
