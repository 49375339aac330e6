#include "city/reminders/LC_HotRemindLogicFactory.h"

#include "app/time/UT_TimeManager.h"
#include "city/reminders/RemindLogics.h"
#include "config/cells/Player.h"
#include "engine/core/Log.h"
#include "stores/AllStores.h"
#include "tutorial/recommended/LC_BeginnerMissionManager.h"

using Protocol::BoonLogicType;
using remind::Answer;
using remind::Arguments;
using remind::Standard;
using enum HotRemindDefine::RemindLogicType;
using enum LC_HotRemindLogicBase::Unasked;

namespace {

constexpr int32_t usualBoon = 5;
constexpr int32_t wearingPositions = 8;

// What a member of a store counts. Without the store there is no answer.
template <class S, auto Count>
Answer Counted(const Arguments&, Standard) {
  if (!Store<S>()) return {};
  return RemindAnswer::Count(static_cast<int32_t>(std::invoke(Count, *Store<S>())));
}

// The same, but without the store nothing waits.
template <class S, auto Count>
Answer CountedOrZero(const Arguments& arguments, Standard standard) {
  return Counted<S, Count>(arguments, standard).value_or(RemindAnswer());
}

Answer Boons(BoonLogicType type, int32_t child) {
  return RemindAnswer::Count(Store<AS_Walfare>() ? Store<AS_Walfare>()->UnGetRewardNum(type, child) : 0);
}

Answer MonthlyCards(const Arguments&, Standard) {
  return Boons(BoonLogicType::BLT_TimeDuration, -1);
}

template <BoonLogicType Type>
Answer BoonsOfChild(const Arguments& arguments, Standard) {
  return Boons(Type, LC_HotRemindLogicBase::FirstArgument(arguments).value_or(usualBoon));
}

// It says yes only when nothing else is asked.
Answer ActiveTaskReward(const Arguments& arguments, Standard standard) {
  Answer answer = Counted<AS_Active_Task, &AS_Active_Task::GetCanRewardCount>(arguments, standard);
  if (answer && standard != Standard::RTT_SIMPLE_TIPS) answer->result = false;
  return answer;
}

Answer MissionReward(const Arguments&, Standard) {
  return RemindAnswer::Count(LC_BeginnerMissionManager::Instance()->GetCanReceiveRewardNum());
}

Answer LeagueWar(const Arguments&, Standard) {
  const auto league = Store<AS_League>();
  if (!league || !league->InLeague()) return {};
  const auto extra = Store<AS_LeagueExtra>();
  return RemindAnswer::Count(league->LeagueBattleCount() + (extra ? extra->LeagueMassCount() : 0));
}

int32_t Applications(const AS_League& league) {
  return cells::HandlesApplications(league.GetMyMemberlevel()) ? league.GetUnVerifyMemberCount() : 0;
}

Answer LeagueIsMissing(const Arguments&, Standard) {
  if (!Store<AS_League>()) return {};
  return RemindAnswer{!Store<AS_League>()->InLeague(), 1};
}

int32_t BoxesToAttend(const AS_LeagueBox& boxes) {
  const bool isOneRunning = boxes.GetMyTreasureCount() > boxes.GetRewardBoxCount();
  const bool canOpen = boxes.GetNotOpendBoxCount() > 0 && !isOneRunning && boxes.GetLeftOpenNum() != 0 &&
                       boxes.GetLeftOpenTimes() <= UT_TimeManager::Instance()->GetServerTime();
  return canOpen + boxes.GetRewardBoxCount() + boxes.GetRewardHelpListCount() + boxes.GetNotHelpedBoxCount();
}

Answer EquipCanWear(const Arguments&, Standard) {
  const auto equipment = Store<AS_Equipment>();
  if (!equipment) return {};
  const auto canBeFilled = [&](uint32_t unlocked) {
    const auto position = static_cast<int32_t>(unlocked);
    return position >= 1 && position <= wearingPositions && !equipment->CheckPosEquiped(position) &&
           equipment->CheckPosHaveEquipCanWear(position);
  };
  return RemindAnswer{.result = std::ranges::any_of(equipment->m_kUnLockPosList, canBeFilled)};
}

constexpr bool quick = true;
constexpr LC_HotRemindLogicBase m_kLogicMap[] = {
    {RLT_ITEM_HERO_CAN_EVOLUTION, remind::HeroCanEvolution, LogsError},
    {RLT_ITEM_HERO_CAN_RECRUIT, remind::HeroCanRecruit, LogsError},
    {RLT_ITEM_HERO_CAN_EQUIP, remind::HeroCanEquip, LogsError},
    {RLT_ITEM_HERO_CAN_RAISERANK, remind::HeroCanRaiseRank, LogsError},
    {RLT_TALENT_POINT, Counted<AS_Talent, &AS_Talent::GetCanUsePoint>, LogsError},
    {RLT_EQUIP_CANWEAR, EquipCanWear, LogsError},

    {RLT_TASK_DEVELOP_REWARD, Counted<AS_Task, &AS_Task::CanGetRewardNum>, LogsError},
    {RLT_TASK_ACTIVE_REWARD, ActiveTaskReward, IsSilent},
    {RLT_TASK_DISPATCH_REWARD, Counted<AS_Dispatch_Task, &AS_Dispatch_Task::GetCanRewardTaskCount>,
     LogsError},
    {RLT_TASK_MISSION_REWARD, MissionReward, LogsError},

    {RLT_CAN_BUILD_BUILDING, remind::CanBuildBuilding, AnswersNothingWaits, quick},
    {RLT_FREE_QUEUE, remind::FreeQueue},
    {RLT_HAVE_MARCH, CountedOrZero<AS_GlobalAction, &AS_GlobalAction::GetMyGlobalActionCount>},
    {RLT_NEW_MAIL, CountedOrZero<AS_Mail, &AS_Mail::GetUnreadMailCount>},

    {RLT_LEAGUE_HELP, Counted<AS_LeagueExtra, &AS_LeagueExtra::LeagueHelpCount>},
    {RLT_LEAGUE_GIFT, Counted<AS_LeagueExtra, &AS_LeagueExtra::LeagueGiftCount>, AnswersNothingWaits, quick},
    {RLT_LEAGUE_WAR, LeagueWar},
    {RLT_LEAGUE_UNREAD_MESSAGE, Counted<AS_LeagueVersion, &AS_LeagueVersion::m_uiUnreadLeagueMessageCount>},
    {RLT_LEAGUE_MEMBER_VERIFY, Counted<AS_League, Applications>},
    {RLT_LEAGUE_EXIST, LeagueIsMissing},
    {RLT_LEAGUE_TREASURE, Counted<AS_LeagueBox, BoxesToAttend>},
    {RLT_LEAGUE_TREASURE_BOXREWARD, Counted<AS_LeagueBox, &AS_LeagueBox::GetRewardBoxCount>},
    {RLT_LEAGUE_TREASURE_HELPREWARD, Counted<AS_LeagueBox, &AS_LeagueBox::GetRewardHelpListCount>},

    {RTL_WALFARE_MONTH_GET, MonthlyCards},
    {RTL_WALFARE_DAILY_GET, BoonsOfChild<BoonLogicType::BLT_DailyBoon>},
    {RTL_WALFARE_FUND_CITY_GET, BoonsOfChild<BoonLogicType::BLT_Funding>},
    {RTL_WALFARE_MAIN_CITY_LEVEL, CountedOrZero<AS_Statics, &AS_Statics::UnGetCityLevelRewardNum>},
    {RTL_WALFARE_ONLINE, CountedOrZero<AS_DailyAward, &AS_DailyAward::CanOlineAwardGet>},
    {RTL_WALFARE_DAILY_SIGN, CountedOrZero<AS_DailyAward, &AS_DailyAward::CanDailyAwardGet>},
};

}  // namespace

const LC_HotRemindLogicBase* LC_HotRemindLogicFactory::FindLogic(HotRemindDefine::RemindLogicType eType) {
  const auto* logic = std::ranges::find(m_kLogicMap, eType, &LC_HotRemindLogicBase::m_eLogicType);
  if (logic != std::end(m_kLogicMap)) return logic;
  engine::Log::Error("Can not found Remind Logic Base. Logic Type=" + HotRemindDefine::NameOf(eType));
  return nullptr;
}
