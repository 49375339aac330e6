#include "city/reminders/LC_HotRemindLogicFactory.h"

#include "app/time/UT_TimeManager.h"
#include "city/reminders/RemindLogics.h"
#include "config/cells/Player.h"
#include "engine/core/Log.h"
#include "stores/AllStores.h"
#include "tutorial/recommended/LC_BeginnerMissionManager.h"

using namespace remind;
using Protocol::BoonLogicType;
using enum HotRemindDefine::RemindLogicType;
using enum LC_HotRemindLogicBase::Unasked;

namespace {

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

// ---------------------------------------------------------------- the player

constexpr auto LC_HotRemindLogic_TalentPoint = Counted<AS_Talent, &AS_Talent::GetCanUsePoint>;
constexpr auto LC_HotRemindLogic_UnreadMail = CountedOrZero<AS_Mail, &AS_Mail::GetUnreadMailCount>;
constexpr auto LC_HotRemindLogic_HaveMass =
    CountedOrZero<AS_GlobalAction, &AS_GlobalAction::GetMyGlobalActionCount>;

Answer LC_HotRemindLogic_Equip_CanWear(const Arguments&, Standard) {
  constexpr int32_t wearingPositions = 8;
  const auto equipment = Store<AS_Equipment>();
  if (!equipment) return {};
  const auto canBeFilled = [&](uint32_t unlocked) {
    const auto position = static_cast<int32_t>(unlocked);
    return position >= 1 && position <= wearingPositions && !equipment->CheckPosEquiped(position) &&
           equipment->CheckPosHaveEquipCanWear(position);
  };
  return RemindAnswer{.result = std::ranges::any_of(equipment->m_kUnLockPosList, canBeFilled)};
}

// ---------------------------------------------------------------- tasks

constexpr auto LC_HotRemindLogic_DevelopTaskReward = Counted<AS_Task, &AS_Task::CanGetRewardNum>;
constexpr auto LC_HotRemindLogic_DispatchTaskReward =
    Counted<AS_Dispatch_Task, &AS_Dispatch_Task::GetCanRewardTaskCount>;

// It says yes only when nothing else is asked.
Answer LC_HotRemindLogic_ActiveTaskReward(const Arguments& arguments, Standard standard) {
  Answer answer = Counted<AS_Active_Task, &AS_Active_Task::GetCanRewardCount>(arguments, standard);
  if (answer && standard != Standard::RTT_SIMPLE_TIPS) answer->result = false;
  return answer;
}

Answer LC_HotRemindLogic_MissionReward(const Arguments&, Standard) {
  return RemindAnswer::Count(LC_BeginnerMissionManager::Instance()->GetCanReceiveRewardNum());
}

// ---------------------------------------------------------------- the alliance

constexpr auto LC_HotRemindLogic_LeagueHelp = Counted<AS_LeagueExtra, &AS_LeagueExtra::LeagueHelpCount>;
constexpr auto LC_HotRemindLogic_LeagueGift = Counted<AS_LeagueExtra, &AS_LeagueExtra::LeagueGiftCount>;
constexpr auto LC_HotRemindLogic_LeagueMessage =
    Counted<AS_LeagueVersion, &AS_LeagueVersion::m_uiUnreadLeagueMessageCount>;
constexpr auto LC_HotRemindLogic_LeagueRewardBox = Counted<AS_LeagueBox, &AS_LeagueBox::GetRewardBoxCount>;
constexpr auto LC_HotRemindLogic_LeagueHelpRewardBox =
    Counted<AS_LeagueBox, &AS_LeagueBox::GetRewardHelpListCount>;

Answer LC_HotRemindLogic_LeagueWar(const Arguments&, Standard) {
  const auto league = Store<AS_League>();
  if (!league || !league->InLeague()) return {};
  const auto extra = Store<AS_LeagueExtra>();
  return RemindAnswer::Count(league->LeagueBattleCount() + (extra ? extra->LeagueMassCount() : 0));
}

Answer LC_HotRemindLogic_LeagueMemberVerify(const Arguments&, Standard) {
  const auto league = Store<AS_League>();
  if (!league) return {};
  const bool isAsked = cells::HandlesApplications(league->GetMyMemberlevel());
  return RemindAnswer::Count(isAsked ? league->GetUnVerifyMemberCount() : 0);
}

// Says yes when there is none.
Answer LC_HotRemindLogic_LeagueExist(const Arguments&, Standard) {
  if (!Store<AS_League>()) return {};
  return RemindAnswer{!Store<AS_League>()->InLeague(), 1};
}

Answer LC_HotRemindLogic_LeagueBox(const Arguments&, Standard) {
  const auto boxes = Store<AS_LeagueBox>();
  if (!boxes) return {};
  const bool isOneRunning = boxes->GetMyTreasureCount() > boxes->GetRewardBoxCount();
  const bool canOpen = boxes->GetNotOpendBoxCount() > 0 && !isOneRunning && boxes->GetLeftOpenNum() != 0 &&
                       boxes->GetLeftOpenTimes() <= UT_TimeManager::Instance()->GetServerTime();
  return RemindAnswer::Count(canOpen + boxes->GetRewardBoxCount() + boxes->GetRewardHelpListCount() +
                             boxes->GetNotHelpedBoxCount());
}

// ---------------------------------------------------------------- gifts

Answer Boons(BoonLogicType type, int32_t child) {
  return RemindAnswer::Count(Store<AS_Walfare>() ? Store<AS_Walfare>()->UnGetRewardNum(type, child) : 0);
}

template <BoonLogicType Type>
Answer BoonsOfChild(const Arguments& arguments, Standard) {
  constexpr int32_t usualChild = 5;
  return Boons(Type, LC_HotRemindLogicBase::FirstArgument(arguments).value_or(usualChild));
}

Answer LC_HotRemindLogic_Walfare_Month_Get(const Arguments&, Standard) {
  return Boons(BoonLogicType::BLT_TimeDuration, -1);
}

constexpr auto LC_HotRemindLogic_Walfare_Daily_Get = BoonsOfChild<BoonLogicType::BLT_DailyBoon>;
constexpr auto LC_HotRemindLogic_Walfare_Fund_City_Get = BoonsOfChild<BoonLogicType::BLT_Funding>;
constexpr auto LC_HotRemindLogic_Walfare_BaseLevel_Get =
    CountedOrZero<AS_Statics, &AS_Statics::UnGetCityLevelRewardNum>;
constexpr auto LC_HotRemindLogic_Walfare_OnlineReard_Get =
    CountedOrZero<AS_DailyAward, &AS_DailyAward::CanOlineAwardGet>;
constexpr auto LC_HotRemindLogic_Walfare_DailySign_Get =
    CountedOrZero<AS_DailyAward, &AS_DailyAward::CanDailyAwardGet>;

// ---------------------------------------------------------------- which answers what

constexpr bool quick = true;
constexpr LC_HotRemindLogicBase m_kLogicMap[] = {
    {RLT_ITEM_HERO_CAN_EVOLUTION, LC_HotRemindLogic_Hero_CanEvolution, LogsError},
    {RLT_ITEM_HERO_CAN_RECRUIT, LC_HotRemindLogic_Hero_CanRecruit, LogsError},
    {RLT_ITEM_HERO_CAN_EQUIP, LC_HotRemindLogic_Hero_CanEquip, LogsError},
    {RLT_ITEM_HERO_CAN_RAISERANK, LC_HotRemindLogic_Hero_CanRaiseRank, LogsError},

    {RLT_CAN_BUILD_BUILDING, LC_HotRemindLogic_CanBuildBuilding, AnswersNothingWaits, quick},
    {RLT_FREE_QUEUE, LC_HotRemindLogicFreeQueue},

    {RLT_TALENT_POINT, LC_HotRemindLogic_TalentPoint, LogsError},
    {RLT_NEW_MAIL, LC_HotRemindLogic_UnreadMail},
    {RLT_HAVE_MARCH, LC_HotRemindLogic_HaveMass},
    {RLT_EQUIP_CANWEAR, LC_HotRemindLogic_Equip_CanWear, LogsError},

    {RLT_TASK_DEVELOP_REWARD, LC_HotRemindLogic_DevelopTaskReward, LogsError},
    {RLT_TASK_DISPATCH_REWARD, LC_HotRemindLogic_DispatchTaskReward, LogsError},
    {RLT_TASK_ACTIVE_REWARD, LC_HotRemindLogic_ActiveTaskReward, IsSilent},
    {RLT_TASK_MISSION_REWARD, LC_HotRemindLogic_MissionReward, LogsError},

    {RLT_LEAGUE_HELP, LC_HotRemindLogic_LeagueHelp},
    {RLT_LEAGUE_GIFT, LC_HotRemindLogic_LeagueGift, AnswersNothingWaits, quick},
    {RLT_LEAGUE_UNREAD_MESSAGE, LC_HotRemindLogic_LeagueMessage},
    {RLT_LEAGUE_TREASURE_BOXREWARD, LC_HotRemindLogic_LeagueRewardBox},
    {RLT_LEAGUE_TREASURE_HELPREWARD, LC_HotRemindLogic_LeagueHelpRewardBox},
    {RLT_LEAGUE_WAR, LC_HotRemindLogic_LeagueWar},
    {RLT_LEAGUE_MEMBER_VERIFY, LC_HotRemindLogic_LeagueMemberVerify},
    {RLT_LEAGUE_EXIST, LC_HotRemindLogic_LeagueExist},
    {RLT_LEAGUE_TREASURE, LC_HotRemindLogic_LeagueBox},

    {RTL_WALFARE_MONTH_GET, LC_HotRemindLogic_Walfare_Month_Get},
    {RTL_WALFARE_DAILY_GET, LC_HotRemindLogic_Walfare_Daily_Get},
    {RTL_WALFARE_FUND_CITY_GET, LC_HotRemindLogic_Walfare_Fund_City_Get},
    {RTL_WALFARE_MAIN_CITY_LEVEL, LC_HotRemindLogic_Walfare_BaseLevel_Get},
    {RTL_WALFARE_ONLINE, LC_HotRemindLogic_Walfare_OnlineReard_Get},
    {RTL_WALFARE_DAILY_SIGN, LC_HotRemindLogic_Walfare_DailySign_Get},
};

}  // namespace

const LC_HotRemindLogicBase* LC_HotRemindLogicFactory::FindLogic(HotRemindDefine::RemindLogicType eType) {
  const auto* logic = std::ranges::find(m_kLogicMap, eType, &LC_HotRemindLogicBase::m_eLogicType);
  if (logic != std::end(m_kLogicMap)) return logic;
  engine::Log::Error("Can not found Remind Logic Base. Logic Type=" + HotRemindDefine::NameOf(eType));
  return nullptr;
}
