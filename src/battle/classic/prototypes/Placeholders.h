#pragma once

#include "engine/scene/Behaviour.h"

// Names that scenes and code may still carry; they do nothing.
class BattleState : public engine::Behaviour {};
class LC_BattleMap {};
