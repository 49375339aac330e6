#include "battle/replay/world/Bootstrap.h"

#include "battle/replay/records/BulletRecords.h"
#include "battle/replay/records/GroupRecords.h"
#include "battle/replay/records/HeroRecords.h"
#include "battle/replay/records/LookRecords.h"
#include "battle/replay/records/TrapRecords.h"
#include "battle/replay/records/UnitRecords.h"
#include "engine/ecs/EntityDrawing.h"

using engine::Archetype;
using engine::EntityRenderer;
using engine::Position;
using engine::Rotation;
using engine::Scale;

const Archetype Bootstrap::Group_Archetype =
    Archetype::Of<Position, EntityRenderer, GroupComponent, TeamComponent, GroupTargetComponent,
                  GroupStateComponent, GroupSizeComponent, GroupNavComponent, DivideComponent, LineComponent,
                  AttackDistanceDetalComponent, RandomData, MoveDelayComponent>();

const Archetype Bootstrap::Attack_Archetype = Archetype::Of<FightComponent>();

const Archetype Bootstrap::Unit_Archetype =
    Archetype::Of<Position, Rotation, Scale, UnitComponent, TeamComponent, StateComponent,
                  UnitAttackComponent, UnitIndexComponent, UnitNavComponent, DivideComponent, LineComponent,
                  RandomData, UnitRefGroupComponent, UnitRemoveComponent, Unit_Filter>();

const Archetype Bootstrap::Shadow_Archetype = Archetype::Of<Position, Rotation, Scale, Shadow_Filter>();

const Archetype Bootstrap::Group_Wall_Archetype =
    Archetype::Of<Position, GroupComponent, TeamComponent, DivideComponent, GroupTargetComponent,
                  Wall_Filter>();

const Archetype Bootstrap::Unit_Wall_Archetype =
    Archetype::Of<Position, UnitComponent, TeamComponent, StateComponent, UnitAttackComponent,
                  DivideComponent, Wall_Filter>();

const Archetype Bootstrap::Trap_Archetype =
    Archetype::Of<Position, Rotation, Scale, TrapComponent, TrapAttackComponent, StateComponent,
                  TeamComponent, DivideComponent, Trap_Filter>();

const Archetype Bootstrap::Hero_Archetype =
    Archetype::Of<HeroComponent, HeroNavComponent, HeroStateComponent, TeamComponent, Hero_Filter>();

const Archetype Bootstrap::Bullet_Archetype = Archetype::Of<BulletSpawnData>();

const Archetype Bootstrap::Effect_Archetype = Archetype::Of<Position, Rotation, Scale, EntityRenderer>();
