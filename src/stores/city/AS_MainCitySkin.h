#pragma once

#include <memory>

#include "config/Tables.h"
#include "protocol/City.h"
#include "stores/AS_Base.h"

// The looks of the city that the player owns.
class AS_MainCitySkin : public AS_Base {
 public:
  using Row = CF_MainCitySkin::DataEntry;

  void ReUse() override { m_kSkinPbData = nullptr; }

  uint32_t GetCurrentActiveSkinId() const { return m_kSkinPbData ? m_kSkinPbData->currentSkinId : 1; }
  // False for the usual look. The row is null when the table lacks it.
  bool ShouldShowMySkin(const Row*& kRow) const {
    return ShouldShowOtherSkin(GetCurrentActiveSkinId(), kRow);
  }
  bool ShouldShowOtherSkin(uint32_t uiSkinID, const Row*& kRow) const;

  std::shared_ptr<Protocol::ST_Asset_MainCitySkin_PB> m_kSkinPbData;  // null before the first value

 private:
  bool _takeAnswer(const NW_DataForm& form) override;
};
