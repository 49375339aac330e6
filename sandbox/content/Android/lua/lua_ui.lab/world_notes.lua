-- The small windows of the world map, for ui/building/note.lua. What a tap was meant for may have gone, or isn't
-- known yet; then there is nothing to show.
local text = require("ui/text")
local world = require("ui/world")

local notes = {}

local function InfoOf(id)
  local entry = LC_WorldManager.Instance:GetWorldEntryData(id + 0ULL)
  return entry and entry.m_kSimpleDataInfo
end

local function About(info)
  if not info then return end
  local row = LC_DBHelper.Instance:GetWorldEntryLevelUpEntry(info.dataEntry.Y, info.dataEntry.Z)
  local lines = {text.Of(20017032, info.dataEntry.Z, world.TileText(info.tileId)), text.Of(row.Descript)}
  local isKnown, holder = LC_UserInfoManager.Instance:GetSimpleUserInfo(info.uid)
  if isKnown then lines[#lines + 1] = text.Of(20017033, holder.userName, holder.leagueName) end
  if tonumber(info.hp) > 0 then lines[#lines + 1] = text.Of(20017034, tonumber(info.hp) / 100) end
  return {title = row.Name, icon = row.IconName, words = table.concat(lines, "\n"), close = world.Deselect}
end

local function WithMarch(note, button, action, tile)
  if note then note.button, note.press = button, function() world.March(action, tile, button) end end
  return note
end

-- What the player's own alliance holds is left in peace.
local function WithAttack(note, info, tile)
  local alliance = GameMain.Instance.m_kAS_League
  if info and alliance:InLeague() and info.leagueId == alliance:GetLeagueID() then return note end
  return WithMarch(note, 20017002, world.ATTACK, tile)
end

function notes.UI_SYSTEM_ENTRY_INFO(snapshot) return About(snapshot.simpleEntry) end

function notes.UI_SYSTEM_MARCH_INFO(data)
  local march = LC_GlobalActionManager.Instance:FindAction(data[1])
  if not march then return end
  local from, to = world.TileText(march.m_iWorldTileID_Start), world.TileText(march.m_iWorldTileID_End)
  local units = march:GetUnitData().units
  local note = {title = 20002013, icon = world.UnitsIcon(units), button = 20021004,
    words = world.UnitsText(units, 5) .. "\n" .. text.Of(20017070, from, "\n" .. to)}
  function note.press()
    UI_Manager.Instance:UnLoadAllTopUI()
    world.Show(march.m_iWorldTileID_End)
  end
  for _, own in ipairs(LC_GlobalActionManager.Instance:GetAllMyActionList()) do
    if own:GetActionID() == march:GetActionID() and world.HasSettled(own) then
      note.button, note.press = 20017012, function() world.Command(world.RECALL, own:GetActionID()) end
    end
  end
  return note
end

function notes.UI_SYSTEM_BIGMAP_MONSTER_TIP(data)
  local info = InfoOf(data[1])
  return WithAttack(About(info), info, info and info.tileId)
end
notes.UI_SYSTEM_BIGMAP_MONSTER_MULTI = notes.UI_SYSTEM_BIGMAP_MONSTER_TIP

-- For the city itself, for a tile in one of the two rings around it, or for a station there.
function notes.UI_SYSTEM_BIGMAP_CITY_WAR(data)
  local entry, ring, tile, owner, station = unpack(data)
  if ring == 1 then return notes.UI_SYSTEM_BIGMAP_MONSTER_TIP({entry}) end
  local note, own = About(InfoOf(owner)), world.MarchAt(station)
  if not note then return end
  note.words = note.words .. "\n" .. text.Of(ring == 2 and 20017035 or 20017036)
  if station == 0 then return WithMarch(note, 20017001, world.STATION, tile) end
  if not own then return WithAttack(note, InfoOf(station), tile) end
  note.button, note.press = 20017012, function() world.Command(world.RECALL, own) end
  return note
end

function notes.UI_SYSTEM_KINGWAR_MAIN()
  return {title = 20017046, icon = "icon_entry_Miracle", words = text.Of(20017047), close = world.Deselect}
end

return notes
