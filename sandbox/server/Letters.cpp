#include "server/Letters.h"

#include "protocol/Player.h"
#include "server/Armies.h"
#include "server/Battles.h"

using namespace Protocol;

ST_MailData_PB& AddLetter(ST_MailAsset_PB& letters, uint32_t text, const std::string& sender, int64_t time,
                          std::vector<std::string> arguments) {
  const auto letter = std::make_shared<ST_MailData_PB>();
  letter->basic = std::make_shared<ST_MailBasicInfo_PB>();
  letter->basic->mailId = letters.mailList.size() + 1;
  letter->simple = std::make_shared<ST_MailSimple_PB>();
  letter->simple->senderName = sender;
  letter->simple->sendTime = time;
  letter->simple->titleTips = std::make_shared<ST_Tips_PB>();
  letter->simple->titleTips->languageID = text;
  letter->simple->contentTips = std::make_shared<ST_Tips_PB>();
  letter->simple->contentTips->languageID = text + 1;
  letter->simple->contentTips->paraString = std::move(arguments);
  letters.mailList.insert(letters.mailList.begin(), letter);
  return *letter;
}

void AddFirstLetters(City& city) {
  auto& letters = city.Store<ST_MailAsset_PB>("as_mail");
  const auto now = static_cast<int64_t>(city.Now());
  AddLetter(letters, 20002074, "Ada", now - 86400);

  Army millers = GarrisonOf(city);
  millers.AddTraps(100);
  AddRecord(city, AddLetter(letters, 20002072, "Boran", now - 7200), "Grim", false,
            Fight(RaidersFor(city), millers));

  ST_MailData_PB& welcome =
      AddLetter(letters, 20002070, "Mira", now, {city.Store<ST_CharBasic_PB>("as_charbasic").charname});
  welcome.simple->rewards = std::make_shared<ST_MailRewardList_PB>();
  Append(welcome.simple->rewards->reward) = {.X = 1, .Y = 100, .W = 50};
}
