#include "city/reminders/HotRemindDefine.h"

#include "engine/core/Class.h"

std::string HotRemindDefine::NameOf(RemindLogicType type) {
  const engine::EnumInfo* types = engine::enumOf<RemindLogicType>;
  const std::string* name = types ? types->NameOf(static_cast<int64_t>(type)) : nullptr;
  return name ? *name : std::to_string(static_cast<int32_t>(type));
}

HotRemindDefine::NotifyType HotRemindDefine::NotifyTypeOf(RemindLogicType type) {
  if (type >= RemindLogicType::RTL_WALFARE_MONTH_GET && type <= RemindLogicType::RTL_WALFARE_DAILY_SIGN)
    return NotifyType::RT_WALFARE;
  return static_cast<NotifyType>(static_cast<int32_t>(type) % 100 / 10);
}

void Describe(engine::Class<HotRemindDefine>& type) {
  using enum HotRemindDefine::NotifyType;
  using enum HotRemindDefine::RemindLogicStandard;
  using enum HotRemindDefine::RemindLogicType;
  type.Scriptable()
      .Enum<RT_NONE, RT_TALENT, RT_HERO, RT_ITEM, RT_MAIL, RT_LEAGUE, RT_TASK, RT_EQUIPMENT, RT_BUILDING,
            RT_FREE_QUEUE, RT_GLOBAL_ACTION, RT_WALFARE>()
      .Enum<RTT_NONE, RTT_SIMPLE_TIPS, RTT_NUM_TIPS, RTT_BOTH>()
      .Enum<RLT_NONE, RLT_TALENT_POINT, RLT_ITEM_HERO_CAN_EVOLUTION, RLT_ITEM_HERO_CAN_RECRUIT,
            RLT_ITEM_HERO_CAN_EQUIP, RLT_ITEM_HERO_CAN_RAISERANK, RLT_ITEM_NEW, RLT_NEW_MAIL, RLT_LEAGUE_HELP,
            RLT_LEAGUE_GIFT, RLT_LEAGUE_WAR, RLT_LEAGUE_UNREAD_MESSAGE, RLT_LEAGUE_MEMBER_VERIFY,
            RLT_LEAGUE_EXIST, RLT_LEAGUE_TREASURE, RLT_LEAGUE_TREASURE_BOXREWARD,
            RLT_LEAGUE_TREASURE_HELPREWARD, RLT_TASK_DEVELOP_REWARD, RLT_TASK_DISPATCH_REWARD,
            RLT_TASK_ACTIVE_REWARD, RLT_TASK_MISSION_REWARD, RLT_EQUIP_CANWEAR, RLT_CAN_BUILD_BUILDING,
            RLT_FREE_QUEUE, RLT_HAVE_MARCH, RTL_WALFARE_MONTH_GET, RTL_WALFARE_DAILY_GET,
            RTL_WALFARE_FUND_CITY_GET, RTL_WALFARE_MAIN_CITY_LEVEL, RTL_WALFARE_ONLINE,
            RTL_WALFARE_DAILY_SIGN>();
}
