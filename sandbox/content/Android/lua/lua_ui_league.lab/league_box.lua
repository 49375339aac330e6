-- What the program asks of the scripts about the alliance's boxes.
local city = require("ui/building/city")

lua_league_box = {}

function lua_league_box.GetReward(_, box)
  city.Ask("leagueboxreward", {boxid = tonumber(box)}, function() LC_LeagueBoxManager.Instance:GetBoxRewardCallback(box) end)
end

function lua_league_box.SendSeekHelpRecordToServer(box) city.Ask("leagueboxhelp", {boxid = tonumber(box)}) end
