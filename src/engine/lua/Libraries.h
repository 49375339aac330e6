#pragma once

struct lua_State;

// Openers of the libraries linked in, for Lua::Open and Lua::Preload.
extern "C" {
int luaopen_socket_core(lua_State*);
int luaopen_cjson(lua_State*);
}
