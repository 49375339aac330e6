#pragma once

#include "engine/lua/LuaTable.h"
#include "engine/scene/SceneObject.h"

// Whatever the widgets on an object tell goes to a function of a script: (object, name of the event, data).
void BindWidgetEvents(engine::SceneObject& object, const engine::LuaFunction& function);
// Nobody hears them any more.
void UnbindWidgetEvents(engine::SceneObject& object);
