#pragma once

#include <string>

#include "stores/AS_Base.h"

// The platform accounts that belong to the player's game account.
class AS_Account : public AS_Base {
 public:
  // By SDK_TYPE.
  bool IsSDKBound(int32_t type) const;
  bool IsBoundAnySDK() const;

  void ReUse() override;

 private:
  bool _takeAnswer(const NW_DataForm& form) override;

  void RememberBoundAccount() const;

  std::string m_kGoogleAccountName;
  std::string m_kFacebookAccountName;
  std::string m_kTwitterAccountName;
  std::string m_kGameCenterAccountName;
};
