#include "server/World.h"

#include "engine/codecs/Text.h"

// The file is a form. Raise the number when what it holds no longer fits the rules.
static constexpr std::string_view fileVersion = "7";
static constexpr std::string_view accountPrefix = "account ", sharedPrefix = "shared ";

World::World(std::string package)
    : package_(std::move(package)), tables_(package_ + "/GameData/GameLogicData.db3") {}

Account* World::FindAccount(uint64_t uid) {
  for (auto& [name, account] : accounts_)
    if (account.Uid() == uid) return &account;
  return nullptr;
}

std::string World::Save() const {
  Protocol::ST_ResponForm_PB form;
  form.messageId = lastId_;
  AddTo(form, "version", std::string(fileVersion));
  for (const auto& [name, account] : accounts_)
    AddTo(form, engine::Concat(accountPrefix, name), account.Save());
  for (const auto& [key, value] : shared_) AddTo(form, engine::Concat(sharedPrefix, key), value.encode());
  return GamePBSerializer::Encode(form);
}

bool World::Load(std::string_view saved) {
  const auto form = GamePBSerializer::Decode<Protocol::ST_ResponForm_PB>(saved);
  if (form->valueList.empty() || form->valueList.front()->value != fileVersion) return false;
  lastId_ = form->messageId;
  for (const auto& pair : form->valueList) {
    const std::string bytes = pair->value.value_or("");
    if (pair->key.starts_with(accountPrefix))
      accounts_.emplace(pair->key.substr(accountPrefix.size()), Account::Load(bytes));
    else if (pair->key.starts_with(sharedPrefix))
      shared_[pair->key.substr(sharedPrefix.size())].encode = [bytes] { return bytes; };
  }
  return true;
}
