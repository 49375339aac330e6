-- Sees every answer of the game server before the stores do.
local lua_nw_manager = {}

function lua_nw_manager.Decode(form)
end

return lua_nw_manager
