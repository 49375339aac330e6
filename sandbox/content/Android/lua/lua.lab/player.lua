-- What the game server has told of the player, as tables: player.cash.cash1.
-- Changed is raised with all news, and tells the names of what is new: {cash = true}.
local pb = require("messages")

local values = {
  as_charbasic = {"basic", "Protocol.ST_CharBasic_PB"},
  as_chat = {"chat", "Protocol.ST_Asset_Chat_PB"},
  as_charexp = {"experience", "Protocol.ST_CharExp_PB"},
  as_unit = {"units", "Protocol.ST_UnitAsset_PB"},
  as_hospital = {"wounded", "Protocol.ST_UnitAsset_PB"},
  as_trap = {"traps", "Protocol.ST_UnitAsset_PB"},
  as_research = {"research", "Protocol.ST_ResearchEntryList_PB"},
  as_teamconf = {"teams", "Protocol.ST_TeamConfList_PB"},
  as_maplist = {"campaign", "Protocol.ST_Asset_MapList_PB"},
  as_mail = {"letters", "Protocol.ST_MailAsset_PB"},
  as_leaguebox = {"boxes", "Protocol.ST_Asset_LeagueBox_PB"},
  as_radar = {"radar", "Protocol.ST_RadarAsset_PB"},
  as_userchapters = {"chapters", "Protocol.ST_Asset_Chapters_PB"},
  as_attr = {"attributes", "Protocol.ST_AttributeList_PB"},
  as_vip = {"vip", "Protocol.ST_Vip_PB"},
  as_sta = {"figures", "Protocol.ST_Statistics_PB"},
  as_resource = {"cash", "Protocol.ST_CashAsset_PB"},
  as_building = {"buildings", "Protocol.ST_BuildingAsset_PB"},
  as_localaction = {"jobs", "Protocol.ST_LocalActionAsset_PB"},
  as_main_city_event = {"events", "Protocol.ST_MainCityEventAsset_PB"},
  as_hero = {"heroes", "Protocol.ST_HeroAsset_PB"},
  as_sign_in = {"gift", "Protocol.ST_SignInAsset_PB"},
  as_supply = {"supplies", "Protocol.ST_Asset_Supply_PB"},
  as_maincityskin = {"skin", "Protocol.ST_Asset_MainCitySkin_PB"},
  as_statue = {"statues", "Protocol.ST_StatueAsset_PB"},
  as_itempack = {"items", "Protocol.ST_Asset_ItemPack_PB"},
}

local player = {Changed = Event()}
for _, value in pairs(values) do player[value[1]] = pb.decode(value[2], "") end

local versions = {}

-- A value is its version in four bytes, then its message. As in the stores, an older one is left out, unless
-- its version is 0 or 1 or the answer is forced.
local function take(name, message, bytes, isForced)
  local a, b, c, d = bytes:byte(1, 4)
  assert(d, "too short for a version")
  local version = bit.tobit(((a * 256 + b) * 256 + c) * 256 + d)
  local held = not isForced and versions[name] or 0
  if version < held and version ~= 0 and version ~= 1 then return false end
  player[name] = assert(pb.decode(message, bytes:sub(5)))
  versions[name] = version
  return true
end

function player.Take(form)
  local news = {}
  for key, value in pairs(values) do
    if form:HaveKey(key) then
      local ok, result = pcall(take, value[1], value[2], form:GetBytes(key), form:HaveKey("force"))
      if not ok then
        print("The value " .. key .. " can't be read: " .. tostring(result))
      elseif result then
        news[value[1]] = true
      end
    end
  end
  if next(news) then player.Changed:Raise(news) end
end

return player
