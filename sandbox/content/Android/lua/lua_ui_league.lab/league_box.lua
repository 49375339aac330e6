-- What the program asks of the scripts about the alliance's boxes.
local ask = require("ui/ask")

lua_league_box = {}

function lua_league_box.GetReward(_, box)
  ask.Server("leagueboxreward", {boxid = tonumber(box)}, function() LC_LeagueBoxManager.Instance:GetBoxRewardCallback(box) end)
end

function lua_league_box.SendSeekHelpRecordToServer(box) ask.Server("leagueboxhelp", {boxid = tonumber(box)}) end
