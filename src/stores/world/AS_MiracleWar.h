#pragma once

#include <memory>

#include "protocol/War.h"
#include "stores/AS_Base.h"

// The player's part in the war for the central miracle.
class AS_MiracleWar : public AS_Base {
 public:
  // Keeps the stage of the war.
  void ReUse() override;

  bool IsCanShowKingWarIcon() const;  // not while they fight
  std::shared_ptr<Protocol::ST_GlobalNotice> GetNotice() const { return m_notice; }

  int32_t m_titleID = 0;
  int64_t m_giftID = 0;
  int32_t m_warNumber = 0;
  uint64_t m_lastNoticeTime = 0;
  std::shared_ptr<Protocol::ST_GlobalNotice> m_notice;
  int32_t m_warStage = 0;  // a MiracleWarStage; 0 before the first value
  engine::Event<> OnDataChange;

 private:
  bool _takeAnswer(const NW_DataForm& form) override;
};
