#pragma once

#include <cstdint>
#include <string>

#include "engine/core/ClassFwd.h"

// The vocabulary of reminders.
struct HotRemindDefine {
  // The family of stores that a reminder listens to.
  enum class NotifyType : int32_t {
    RT_NONE = -1,
    RT_TALENT = 0,
    RT_HERO = 1,
    RT_ITEM = 2,
    RT_MAIL = 3,
    RT_LEAGUE = 4,
    RT_TASK = 5,
    RT_EQUIPMENT = 6,
    RT_BUILDING = 7,
    RT_FREE_QUEUE = 8,
    RT_GLOBAL_ACTION = 9,
    RT_WALFARE = 11
  };

  // What is asked: yes or no for a red dot, a number for a badge, or both.
  enum class RemindLogicStandard : int32_t {
    RTT_NONE = -1,
    RTT_SIMPLE_TIPS = 0,
    RTT_NUM_TIPS = 1,
    RTT_BOTH = 2
  };

  // The question. Below 1100 the tens are the NotifyType that it depends on.
  enum class RemindLogicType : int32_t {
    RLT_NONE = -1,
    RLT_TALENT_POINT = 1000,
    RLT_ITEM_HERO_CAN_EVOLUTION = 1011,
    RLT_ITEM_HERO_CAN_RECRUIT = 1012,
    RLT_ITEM_HERO_CAN_EQUIP = 1013,
    RLT_ITEM_HERO_CAN_RAISERANK = 1014,
    RLT_ITEM_NEW = 1020,  // has no logic
    RLT_NEW_MAIL = 1030,
    RLT_LEAGUE_HELP = 1040,
    RLT_LEAGUE_GIFT = 1041,
    RLT_LEAGUE_WAR = 1042,
    RLT_LEAGUE_UNREAD_MESSAGE = 1043,
    RLT_LEAGUE_MEMBER_VERIFY = 1044,
    RLT_LEAGUE_EXIST = 1045,
    RLT_LEAGUE_TREASURE = 1046,
    RLT_LEAGUE_TREASURE_BOXREWARD = 1047,
    RLT_LEAGUE_TREASURE_HELPREWARD = 1048,
    RLT_TASK_DEVELOP_REWARD = 1050,
    RLT_TASK_DISPATCH_REWARD = 1051,
    RLT_TASK_ACTIVE_REWARD = 1052,
    RLT_TASK_MISSION_REWARD = 1053,
    RLT_EQUIP_CANWEAR = 1061,
    RLT_CAN_BUILD_BUILDING = 1070,
    RLT_FREE_QUEUE = 1080,
    RLT_HAVE_MARCH = 1090,
    RTL_WALFARE_MONTH_GET = 1120,
    RTL_WALFARE_DAILY_GET = 1130,
    RTL_WALFARE_FUND_CITY_GET = 1140,
    RTL_WALFARE_MAIN_CITY_LEVEL = 1150,
    RTL_WALFARE_ONLINE = 1151,
    RTL_WALFARE_DAILY_SIGN = 1152
  };

  // Its number when it has no name.
  static std::string NameOf(RemindLogicType type);
  static NotifyType NotifyTypeOf(RemindLogicType type);
};
void Describe(engine::Class<HotRemindDefine>& type);
