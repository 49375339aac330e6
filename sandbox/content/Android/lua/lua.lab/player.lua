-- What the game server has told of the player, as tables: player.cash.cash1.
-- Changed is raised with all news, and tells the names of what is new: {cash = true}.
local pb = require("messages")

local values = {
  as_charbasic = {"basic", "Protocol.ST_CharBasic_PB"},
  as_charexp = {"experience", "Protocol.ST_CharExp_PB"},
  as_unit = {"units", "Protocol.ST_UnitAsset_PB"},
  as_teamconf = {"teams", "Protocol.ST_TeamConfList_PB"},
  as_mail = {"letters", "Protocol.ST_MailAsset_PB"},
  leaguehelplist = {"help", "Protocol.ST_LeagueHelpDetail_PB"},
  as_radar = {"radar", "Protocol.ST_RadarAsset_PB"},
  as_vip = {"vip", "Protocol.ST_Vip_PB"},
  as_sta = {"figures", "Protocol.ST_Statistics_PB"},
  as_resource = {"cash", "Protocol.ST_CashAsset_PB"},
  as_itempack = {"items", "Protocol.ST_Asset_ItemPack_PB"},
}

local player = {Changed = Event()}
for _, value in pairs(values) do player[value[1]] = pb.decode(value[2], "") end

function player.Take(form)
  local news = {}
  for key, value in pairs(values) do
    if form:HaveKey(key) then
      local name, message = value[1], value[2]
      player[name] = pb.decode(message, form:GetBytes(key):sub(5)) -- the version comes first
      news[name] = true
    end
  end
  if next(news) then player.Changed:Raise(news) end
end

return player
