-- What the program asks of the scripts about the alliance's boxes.
local ask = require("ui/ask")
local city = require("ui/building/city")

lua_league_box = {}

-- Our own list gives the button that claims it, too.
function lua_league_box.GetReward(_, box, _, button)
  local function OnDone(answer)
    LC_LeagueBoxManager.Instance:GetBoxRewardCallback(box)
    city.ShowGift(answer, button == nil)
  end
  if button then return ask.From(button, "leagueboxreward", {boxid = tonumber(box)}, OnDone) end
  ask.Server("leagueboxreward", {boxid = tonumber(box)}, OnDone)
end

function lua_league_box.SendSeekHelpRecordToServer(box) ask.Server("leagueboxhelp", {boxid = tonumber(box)}) end
