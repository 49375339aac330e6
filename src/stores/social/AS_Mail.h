#pragma once

#include <memory>

#include "engine/core/OrderedMap.h"
#include "protocol/Battle.h"
#include "protocol/Mail.h"
#include "stores/AS_Base.h"

class NW_Task;

// The player's mail, and the battle reports that belong to it.
class AS_Mail : public AS_Base {
 public:
  using Mail = std::shared_ptr<Protocol::ST_MailData_PB>;
  using BattleInfo = std::shared_ptr<Protocol::ST_BattleInfo_PB>;
  using RequestCallback = engine::Callback<bool(NW_Task*)>;

  // Mails can still be found by their ids.
  void ReUse() override;
  bool ParseBattleInfo(const NW_DataForm& form);
  bool ParseMultiBattleInfo(const NW_DataForm& /*form*/) { return true; }

  static bool isFolderMail(const Protocol::ST_MailData_PB& kMail) {
    return kMail.totalCount != -1 && kMail.unreadCount != -1;
  }
  int32_t GetUnreadMailCount() const { return m_iUnreadMailCount; }

  // ---- Null for what isn't here. All but GetMailInfo then ask the server for it.
  Mail GetMailInfo(uint64_t ullMailID) const;
  Mail GetMailInfoWithCallBack(uint64_t ullMailID, RequestCallback callback) const;
  void RequestDetailMail(uint64_t ullMailID) const;
  BattleInfo GetBattleInfo(uint64_t ullBattleID) const { return GetBattleInfoWithCallBack(ullBattleID, {}); }
  BattleInfo GetBattleInfoWithCallBack(uint64_t ullBattleID, RequestCallback callback) const;

  engine::OrderedMap<uint32_t, Mail> m_kMailSnapEntries;  // the first of each type
  engine::OrderedMap<uint64_t, Mail> m_kMailData;
  engine::OrderedMap<uint64_t, BattleInfo> m_kBattleInfoMap;

 private:
  bool _takeAnswer(const NW_DataForm& form) override;

  int32_t m_iUnreadMailCount = 0;
};
