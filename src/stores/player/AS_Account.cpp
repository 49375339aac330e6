/*
 * Keeps the names of the platform accounts that are bound to the game account; a platform counts
 * as bound when its name isn't empty. Each answer replaces the four names and then puts the
 * remembered login type in line with them.
 */
#include "stores/player/AS_Account.h"

#include <algorithm>

#include "net/accounts/LC_AccountController.h"
#include "protocol/Account.h"
#include "stores/LC_SemaphoreManager.h"
#include "stores/StoreValue.h"
#include "util/LC_Helper.h"

using enum SDK_TYPE;

bool AS_Account::IsSDKBound(int32_t type) const {
  switch (static_cast<SDK_TYPE>(type)) {
    case ST_GOOGLE:
      return !m_kGoogleAccountName.empty();
    case ST_FACEBOOK:
      return !m_kFacebookAccountName.empty();
    case ST_TWITTER:
      return !m_kTwitterAccountName.empty();
    case ST_GAME_CENTER:
      return !m_kGameCenterAccountName.empty();
    default:
      return false;
  }
}

bool AS_Account::IsBoundAnySDK() const {
  const auto types = {ST_GOOGLE, ST_FACEBOOK, ST_TWITTER, ST_GAME_CENTER};
  return std::ranges::any_of(types, [&](SDK_TYPE type) { return IsSDKBound(static_cast<int32_t>(type)); });
}

void AS_Account::ReUse() {
  m_kGoogleAccountName.clear();
  m_kFacebookAccountName.clear();
  m_kTwitterAccountName.clear();
  m_kGameCenterAccountName.clear();
}

bool AS_Account::_takeAnswer(const NW_DataForm& form) {
  const auto names = TakeValue<Protocol::ST_Asset_Account_PB>(form, "as_account");
  if (!names) return false;
  m_kGoogleAccountName = names->ggName;
  m_kFacebookAccountName = names->fbName;
  m_kTwitterAccountName = names->ttName;
  m_kGameCenterAccountName = names->gamecenterName;
  // Has to follow the four assignments, since it judges by the new names.
  RememberBoundAccount();
  LC_Helper::MarkSemaphore(LC_SemaphoreManager::ST_ASSET_ACCOUNT);
  return true;
}

// The next start signs in with an account that still belongs to the player.
void AS_Account::RememberBoundAccount() const {
  LC_AccountController& accounts = *LC_AccountController::Instance();
  // A remembered type that is still bound is kept. Any other is deleted, and the first bound one
  // in the order of the loop takes its place: with Facebook and Twitter bound, Facebook is stored.
  // If none of the three is bound, the deletion stands.
  if (IsSDKBound(accounts.LastLoginAccountSDKType())) return;
  accounts.DeleteLastLoginSDKType();
  for (const SDK_TYPE type : {ST_GOOGLE, ST_FACEBOOK, ST_TWITTER}) {
    if (!IsSDKBound(static_cast<int32_t>(type))) continue;
    accounts.SetLastLoginAccountSDKType(static_cast<int32_t>(type));
    return;
  }
}
