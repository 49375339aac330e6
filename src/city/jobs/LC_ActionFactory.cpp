/*
 * Turns an action type from the protocol into a new job object and registers the job classes with
 * the engine. The type decides just the class: the job comes without data, so its owner has to
 * call SetActionData before starting it. A further kind needs a case in the switch and a line in
 * RegisterJobKinds.
 */
#include "city/jobs/LC_ActionFactory.h"

#include "city/jobs/LC_LocalAction_BuildEmpty.h"
#include "city/jobs/LC_LocalAction_Cure.h"
#include "city/jobs/LC_LocalAction_DispatchTask.h"
#include "city/jobs/LC_LocalAction_LevelUpUnit.h"
#include "city/jobs/LC_LocalAction_ProduceEquip.h"
#include "city/jobs/LC_LocalAction_ProduceResoure.h"
#include "city/jobs/LC_LocalAction_ProductionPitfall.h"
#include "city/jobs/LC_LocalAction_ProductionStatue.h"
#include "city/jobs/LC_LocalAction_ProductionUnit.h"
#include "city/jobs/LC_LocalAction_Research.h"
#include "city/jobs/LC_LocalAction_UpgradeBuilding.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"

// Ownership passes to the caller, who must be ready for null.
engine::Owned<LC_LocalAction_Base> LC_ActionFactory::CreateLocalAction(Protocol::ActionType eType) {
  using enum Protocol::ActionType;
  switch (eType) {
    case AT_BUILD_EMPTY:
      return engine::Make<LC_LocalAction_BuildEmpty>();
    case AT_BUILD_LEVELUP:
      return engine::Make<LC_LocalAction_UpgradeBuilding>();
    case AT_PRODUCTION_UNIT:
      return engine::Make<LC_LocalAction_ProductionUnit>();
    case AT_PRODUCTION_CURE:
      return engine::Make<LC_LocalAction_Cure>();
    case AT_PRODUCTION_PITFALL:
      return engine::Make<LC_LocalAction_ProductionPitfall>();
    case AT_PRODUCTION_STATUE:
      return engine::Make<LC_LocalAction_ProductionStatue>();
    case AT_PRODUCTION_LEVELUP:
      return engine::Make<LC_LocalAction_LevelUpUnit>();
    case AT_PRODUCTION_DISPATCH_TASK:
      return engine::Make<LC_LocalAction_DispatchTask>();
    case AT_PRODUCTION_RESOURCE:
      return engine::Make<LC_LocalAction_ProduceResoure>();
    case AT_RESEARCH_START:
      return engine::Make<LC_LocalAction_Research>();
    case AT_EQUIP_FACTORY_MAKE:
      return engine::Make<LC_LocalAction_ProduceEquip>();
    // These types have no class of their own and get by with the time keeping of the base class.
    case AT_PRODUCTION_MAINCITY_EVENT:
    case AT_PRODUCTION_LEAGUE_BOX:
    case AT_MISC_STATUE_ENHANCE:
      return engine::Make<LC_LocalAction_Base>();
    // Numbers that the enum doesn't name can end up here too, since action types are cast from
    // plain integers. The log shows the name where the enum's description has one, and the number
    // otherwise.
    default: {
      const engine::EnumInfo* types = engine::enumOf<Protocol::ActionType>;
      const std::string* name = types ? types->NameOf(static_cast<int64_t>(eType)) : nullptr;
      engine::Log::Error("Can't Create Local Action " +
                         (name ? *name : std::to_string(static_cast<int32_t>(eType))));
      return nullptr;
    }
  }
}

// Scripts see the same members of all kinds.
template <std::derived_from<LC_LocalAction_Base> Kind>
void Describe(engine::Class<Kind>& type) {
  // The type of the parameter depends on Kind, so the word template is needed for Base<...> to be
  // read as a template call.
  type.template Base<LC_LocalAction_Base>();
}

// Lists the eleven classes that CreateLocalAction makes besides the plain base. Keep the two in
// step: a class that is missing here can still be created, but isn't registered by this function.
void RegisterJobKinds() {
  engine::Register<LC_LocalAction_BuildEmpty>();
  engine::Register<LC_LocalAction_Cure>();
  engine::Register<LC_LocalAction_DispatchTask>();
  engine::Register<LC_LocalAction_LevelUpUnit>();
  engine::Register<LC_LocalAction_ProduceEquip>();
  engine::Register<LC_LocalAction_ProduceResoure>();
  engine::Register<LC_LocalAction_ProductionPitfall>();
  engine::Register<LC_LocalAction_ProductionStatue>();
  engine::Register<LC_LocalAction_ProductionUnit>();
  engine::Register<LC_LocalAction_Research>();
  engine::Register<LC_LocalAction_UpgradeBuilding>();
}
