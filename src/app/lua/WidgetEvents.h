#pragma once

#include "engine/lua/LuaTable.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/widgets/Button.h"

// Functions of scripts hear what widgets tell, each in the place of the one that was bound before. An empty
// one ends it. The program's own listeners go on hearing.

// Whatever the widgets on an object tell: (object, name of the event, data). Each binder may follow a scroll
// view.
void BindWidgetEvents(engine::SceneObject& object, const engine::LuaFunction& function, const void* binder);
// A button's clicks alone: (object).
void BindClicks(engine::Button& button, const engine::LuaFunction& function);
