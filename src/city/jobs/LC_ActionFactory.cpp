#include "city/jobs/LC_ActionFactory.h"

#include "city/jobs/LC_LocalAction_BuildEmpty.h"
#include "city/jobs/LC_LocalAction_ProduceResoure.h"
#include "engine/core/Convert.h"
#include "engine/core/Log.h"

engine::Owned<LC_LocalAction_Base> LC_ActionFactory::CreateLocalAction(Protocol::ActionType eType) {
  using enum Protocol::ActionType;
  switch (eType) {
    case AT_BUILD_EMPTY:
      return engine::Make<LC_LocalAction_BuildEmpty>();
    case AT_PRODUCTION_RESOURCE:
      return engine::Make<LC_LocalAction_ProduceResoure>();
    case AT_BUILD_LEVELUP:
    case AT_PRODUCTION_UNIT:
    case AT_PRODUCTION_CURE:
    case AT_PRODUCTION_PITFALL:
    case AT_PRODUCTION_STATUE:
    case AT_PRODUCTION_MAINCITY_EVENT:
    case AT_PRODUCTION_LEAGUE_BOX:
    case AT_PRODUCTION_LEVELUP:
    case AT_PRODUCTION_DISPATCH_TASK:
    case AT_RESEARCH_START:
    case AT_EQUIP_FACTORY_MAKE:
    case AT_MISC_STATUE_ENHANCE:
      return engine::Make<LC_LocalAction_Base>();
    default: {
      const engine::EnumInfo* types = engine::enumOf<Protocol::ActionType>;
      const std::string* name = types ? types->NameOf(static_cast<int64_t>(eType)) : nullptr;
      engine::Log::Error("Can't Create Local Action " +
                         (name ? *name : std::to_string(static_cast<int32_t>(eType))));
      return nullptr;
    }
  }
}
