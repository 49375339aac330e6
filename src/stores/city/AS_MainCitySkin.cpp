/*
 * Keeps the latest skin answer and finds the table row that belongs to a skin.
 */
#include "stores/city/AS_MainCitySkin.h"

#include "config/LC_DBManager.h"
#include "stores/StoreValue.h"

bool AS_MainCitySkin::_takeAnswer(const NW_DataForm& form) {
  const auto value = TakeValue<Protocol::ST_Asset_MainCitySkin_PB>(form, "as_maincityskin");
  if (!value) return false;
  m_kSkinPbData = value;
  return true;
}

bool AS_MainCitySkin::ShouldShowOtherSkin(uint32_t uiSkinID, const Row*& kRow) const {
  // Both 0 and 1 stand for the usual look. From 2 on the result is true even when no row was
  // found, so callers must check the row too.
  const bool isUsual = uiSkinID < 2;
  kRow = isUsual ? nullptr
                 : LC_DBManager::Instance()->m_kCSVMainCitySkin->GetEntryPtr(static_cast<int32_t>(uiSkinID));
  return !isUsual;
}
