-- Sees every answer of the game server before the stores do.
local player = require("player")

local lua_nw_manager = {}

function lua_nw_manager.Decode(form)
  player.Take(form)
end

return lua_nw_manager
