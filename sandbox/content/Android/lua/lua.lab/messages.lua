-- The library for messages, with the protocol's schema.
local pb = require("pb")
pb.load(Util.GetFileText(Util.LuaClientProtocolPath))
return pb
