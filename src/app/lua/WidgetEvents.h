#pragma once

#include "engine/lua/LuaTable.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/widgets/Button.h"

// Functions of scripts hear what widgets tell, in the place of all listeners that were added before. An empty
// one only removes those.

// Whatever the widgets on an object tell: (object, name of the event, data). A scroll view's listeners stay
// beside a new one.
void BindWidgetEvents(engine::SceneObject& object, const engine::LuaFunction& function);
// A button's clicks alone: (object).
void BindClicks(engine::Button& button, const engine::LuaFunction& function);
