#include "server/Rules.h"

#include "server/Alliances.h"
#include "server/Armies.h"
#include "server/Battles.h"
#include "server/Neighbours.h"
#include "server/Requests.h"
#include "server/Tutorials.h"
#include "server/chat/Chat.h"
#include "server/city/CityRules.h"
#include "server/world/WorldRules.h"

const Rules& Rules::All() {
  static const Rules all = [] {
    Rules rules;
    AddPlayerRules(rules);
    AddBattleRules(rules);
    AddAllianceRules(rules);
    AddNewCityRules(rules);
    AddGroundRules(rules);
    AddNewWorldRules(rules);
    AddMarchRules(rules);  // before those of jobs, which refuse every id that they don't know
    AddJobRules(rules);
    AddEventRules(rules);
    AddServiceRules(rules);
    AddAllianceHelpRules(rules);
    AddAllianceBoxRules(rules);
    AddMapRules(rules);
    AddNeighbourRules(rules);  // after those of marches, which let raiders arrive
    AddArmyRules(rules);
    AddPublicChatRules(rules);
    AddPrivateChatRules(rules);
    AddSenderRules(rules);
    AddTutorialRules(rules);
    return rules;
  }();
  return all;
}

std::string FieldOf(const Fields& fields, const std::string& name) {
  const auto found = fields.find(name);
  return found == fields.end() ? std::string() : found->second;
}

void Rules::OnCommand(const std::string& command, Rule rule) {
  On("gm", [command, rule = std::move(rule)](Request& request) {
    return request.Text("cmd") == command ? rule(request) : Status::None;
  });
}

Account& Rules::Enter(World& world, const std::string& userName, int64_t now) const {
  auto& accounts = world.Accounts();
  if (const auto known = accounts.find(userName); known != accounts.end()) return known->second;
  if (accounts.empty())
    for (const WorldRule& rule : newWorld_) rule(world, now);
  Account& account =
      accounts.emplace(userName, Account::New(100001 + accounts.size(), userName, now)).first->second;
  for (const AccountRule& rule : newAccount_) rule(account, world, now);
  return account;
}

void Rules::Apply(const std::string& name, Request request) const {
  for (const WorldRule& rule : timePassed_) rule(request.world, request.now);
  Status status = Status::None;
  for (auto [rule, end] = requests_.equal_range(name); rule != end; ++rule)
    if (const Status own = rule->second(request); status == Status::None) status = own;
  for (const Rule& rule : afterEach_) rule(request);
  if (status != Status::None) request.answer.AddUint32("status", static_cast<uint32_t>(status));
}
