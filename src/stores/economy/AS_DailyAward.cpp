/*
 * Tells whether the online reward and the daily screen are due, from the latest sign-in answer,
 * the server time and the state of the building that gives the rewards. The time left isn't stored
 * but worked out on each call, so it runs down without new answers.
 */
#include "stores/economy/AS_DailyAward.h"

#include "app/time/UT_TimeManager.h"
#include "config/BuildingTypes.h"
#include "config/LC_DBManager.h"
#include "protocol/Task.h"
#include "stores/StoreValue.h"
#include "stores/city/AS_Building.h"
#include "tutorial/beginner/LC_BeginnerTutorialManager.h"

// Whether the building that gives the rewards stands and works.
static bool IsBuildingActive() {
  const auto& buildings = Store<AS_Building>();
  return buildings->IsBuildingActivate(buildings->GetSlotIDByBuildTypeID(BuildingTypes::AirPlane));
}

bool AS_DailyAward::CanOlineAwardGet() const {
  return IsBuildingActive() && GetLeftTime() < 1;
}

bool AS_DailyAward::CanShowUI() const {
  return !LC_BeginnerTutorialManager::Instance()->InTutorial() && IsBuildingActive() && m_iCanShowUI == 1;
}

int32_t AS_DailyAward::GetTotleTime() const {
  const auto* award = LC_DBManager::Instance()->m_kCSVRegister->GetEntryPtr(static_cast<int32_t>(m_iAwardID));
  return award ? award->Time : 0;
}

int32_t AS_DailyAward::GetLeftTime() const {
  const uint64_t now = UT_TimeManager::Instance()->GetServerTime();
  auto counted = static_cast<uint64_t>(m_iAccTime);
  // A start time ahead of the server time adds nothing; the unsigned subtraction would otherwise
  // wrap round to a huge number.
  if (m_iStartTime < now) counted += now - m_iStartTime;
  const int32_t total = GetTotleTime();
  // Compared in 64 bits before the cast, so that a long count can't be cut to a small one. With
  // 300 seconds asked for, 100 counted before and 50 since the start, 150 are left; from 300
  // counted on, the result stays 0.
  return counted < static_cast<uint64_t>(total) ? total - static_cast<int32_t>(counted) : 0;
}

void AS_DailyAward::ReUse() {
  m_iAwardID = 0;
  m_iStartTime = 0;
  m_iLastDailyTime = 0;
  m_iLastDailyID = 0;
  m_iDailyID = 0;
  m_iCanShowUI = 0;
  m_iAccTime = 0;
}

bool AS_DailyAward::_takeAnswer(const NW_DataForm& form) {
  const auto award = TakeValue<Protocol::ST_SignInAsset_PB>(form, "as_sign_in");
  if (!award) return false;
  m_iAwardID = award->id;
  m_iStartTime = award->startTime;
  m_iLastDailyTime = award->lastDailyLoginTime;
  m_iLastDailyID = award->lastDailyLoginId;
  m_iDailyID = award->dailyLoginId;
  m_iCanShowUI = award->popDailyLogin;
  m_iAccTime = award->accTime;
  return true;
}
