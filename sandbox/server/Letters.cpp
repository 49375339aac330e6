#include "server/Letters.h"

#include "server/Battles.h"

using namespace Protocol;

ST_MailData_PB& AddLetter(ST_MailAsset_PB& letters, uint32_t text, const std::string& sender, int64_t now) {
  const auto letter = std::make_shared<ST_MailData_PB>();
  letter->basic = std::make_shared<ST_MailBasicInfo_PB>();
  letter->basic->mailId = letters.mailList.size() + 1;
  letter->simple = std::make_shared<ST_MailSimple_PB>();
  letter->simple->senderName = sender;
  letter->simple->sendTime = now;
  letter->simple->titleTips = std::make_shared<ST_Tips_PB>();
  letter->simple->titleTips->languageID = text;
  letter->simple->contentTips = std::make_shared<ST_Tips_PB>();
  letter->simple->contentTips->languageID = text + 1;
  letters.mailList.insert(letters.mailList.begin(), letter);
  return *letter;
}

void AddFightLetter(ST_MailAsset_PB& letters, uint32_t text, const std::string& sender,
                    const std::string& playerName, int64_t now) {
  ST_MailData_PB& letter = AddLetter(letters, text, sender, now);
  letter.simple->contentTips->paraString = {playerName};
  letter.basic->mailtype = static_cast<uint32_t>(MailType::MT_BATTLE);
  letter.battleReport = RaidSummary(playerName);
}

ST_MailAsset_PB FirstLetters(const std::string& playerName, int64_t now) {
  ST_MailAsset_PB letters;
  AddLetter(letters, 20002074, "Ada", now - 86400);

  AddFightLetter(letters, 20002072, "Boran", playerName, now - 7200);

  ST_MailData_PB& welcome = AddLetter(letters, 20002070, "Mira", now);
  welcome.simple->contentTips->paraString = {playerName};
  const auto gems = std::make_shared<ST_Vector4Int_PB>();
  gems->X = 1;
  gems->Y = 100;
  gems->W = 50;
  welcome.simple->rewards = std::make_shared<ST_MailRewardList_PB>();
  welcome.simple->rewards->reward = {gems};
  return letters;
}
