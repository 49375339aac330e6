/*
 * Declares the call that registers the classes of the Lua layer.
 */
#pragma once

void RegisterLuaClasses();
