/*
 * Rebuilds the mail overview from each answer, and looks up single mails and battle reports, with
 * a request to the server for a missing one. An answer drops the entries by type, the unread count
 * and the reports, whereas m_kMailData keeps its mails, so that ids from earlier answers can still
 * be found. Lookups return at once, with null if a request had to go out.
 */
#include "stores/social/AS_Mail.h"

#include "net/NW_Request.h"
#include "stores/LC_SemaphoreManager.h"
#include "stores/StoreValue.h"
#include "util/LC_Helper.h"

void AS_Mail::ReUse() {
  m_kMailSnapEntries.Clear();
  m_kBattleInfoMap.Clear();
  m_iUnreadMailCount = 0;
}

bool AS_Mail::_takeAnswer(const NW_DataForm& form) {
  const auto value = TakeValue<Protocol::ST_MailAsset_PB>(form, "as_mail");
  if (!value) return false;
  // A report that the same answer has brought is about to be shown.
  const uint64_t freshID = form.HaveKey("battleinfoid") ? form.GetUint64("battleinfoid") : 0;
  const BattleInfo* held = m_kBattleInfoMap.Find(freshID);
  // Holds the report by a shared pointer of its own, because `held` points into the map that ReUse
  // is about to clear.
  const BattleInfo fresh = held ? *held : nullptr;
  ReUse();
  if (fresh) m_kBattleInfoMap.Set(freshID, fresh);
  for (const Mail& mail : value->mailList) {
    // Without its basic part a mail has no id or type to be filed under, so it isn't counted
    // either.
    if (!mail->basic) continue;
    if (isFolderMail(*mail)) ++m_iUnreadMailCount;
    m_kMailData.Set(mail->basic->mailId, mail);
    m_kMailSnapEntries.Add(mail->basic->mailtype, mail);
  }
  LC_Helper::MarkSemaphore(LC_SemaphoreManager::ST_MAIL_SNAP_DATA);
  return true;
}

bool AS_Mail::ParseBattleInfo(const NW_DataForm& form) {
  const BattleInfo info = form.GetProtocolBuff<Protocol::ST_BattleInfo_PB>("battleinfo");
  if (!info) return false;
  const uint64_t id = form.GetUint64("battleinfoid");
  m_kBattleInfoMap.Set(id, info);
  LC_Helper::MarkSemaphore(LC_SemaphoreManager::ST_ASSET_MAIL_BATTLE_INFO_ENTRY, id, 0);
  return true;
}

static void Request(const char* name, uint64_t mailID, AS_Mail::RequestCallback callback) {
  NW_Request::Send(name, {NW_Param::ULong("mailid", mailID)}, std::move(callback));
}

AS_Mail::Mail AS_Mail::GetMailInfo(uint64_t ullMailID) const {
  const Mail* mail = m_kMailData.Find(ullMailID);
  return mail ? *mail : nullptr;
}

AS_Mail::Mail AS_Mail::GetMailInfoWithCallBack(uint64_t ullMailID, RequestCallback callback) const {
  const Mail mail = GetMailInfo(ullMailID);
  if (!mail) Request("getmaildetail", ullMailID, std::move(callback));
  return mail;
}

void AS_Mail::RequestDetailMail(uint64_t ullMailID) const {
  Request("getmaildetail", ullMailID, {});
}

AS_Mail::BattleInfo AS_Mail::GetBattleInfoWithCallBack(uint64_t ullBattleID, RequestCallback callback) const {
  // The callback goes unused when the report is here, so callers must also handle the returned
  // one.
  if (const BattleInfo* info = m_kBattleInfoMap.Find(ullBattleID)) return *info;
  Request("getbattleinfo", ullBattleID, std::move(callback));
  return nullptr;
}
