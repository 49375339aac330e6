-- The ways into a replayed battle and out of it, and what its screens share.
local ask = require("ui/ask")
local part = require("ui/part")
local player = require("player")
local text = require("ui/text")

local Replay = {}
local names = {} -- of both sides, if a letter tells them
local screens = {"UI_SYSTEM_PUSHMAP_RESULT", "UI_SYSTEM_BattleRts", "UI_SYSTEM_RADAR"} -- of the results, or below them

local BATTLE, SceneType = "UI_SYSTEM_BattleECS", LC_SceneManager.SceneType

-- A late answer takes the player neither out of another fight nor off the way to somewhere else. The object is one of
-- the page's that asked: once that is closed, nobody waits for a fight.
local function MayBegin(object)
  if IsNil(object) then return false end
  local shown = LC_SceneManager.Instance:GetCurrentShowSceneType()
  return shown == SceneType.ST_MAIN_CITY or shown == SceneType.ST_WORLD or shown == SceneType.ST_3D_CHAPTER
end

function Replay.Stage(button, id)
  names = {}
  Replay.isRepeated = false
  ask.From(button, "challenge", {mapid = id}, function(answer)
    if not MayBegin(button) then return end
    local task = NW_Task.New()
    task.m_kResponseData = answer
    LC_SceneManager.Instance:ReplayBattle(task)
    -- Until the field is there no tips float by. A report that can't be played opens no screen.
    local isLoading = UI_Manager.Instance:GetUISystem(BATTLE) ~= nil
    LC_ECSBattleManager.Instance:SetIsLoadingPushmapBattleScene(isLoading)
  end)
end

local wanted -- the letter whose report was asked for last

-- Only players have ids there. The fight of an ally who has shared his letter is seen from his side.
function Replay.IsFriend(commander) return tonumber(commander.uid) ~= 0 end

-- The letter tells a place by the id of its name, so that everybody reads it in his own language.
function Replay.NameIn(letter, commander)
  local place = not Replay.IsFriend(commander) and letter.simple.contentTips.paraUint32[1]
  return place and text.Of(place) or commander.name
end

-- The client keeps a report only until the letters change, so it is always asked for.
function Replay.Letter(object, letter)
  local id, attacker = letter.basic.mailId, letter.battleReport.atkInfo[1].commanderReport
  local own = tonumber(player.basic.uid)
  names = {Replay.NameIn(letter, attacker), Replay.NameIn(letter, letter.battleReport.defInfo[1].commanderReport)}
  wanted = id
  ask.Server("getbattleinfo", {mailid = id}, function()
    if wanted ~= id or not MayBegin(object) then return end
    wanted = nil
    LC_SceneManager.Instance:LoadScene_ECS_Battle(id, Replay.IsFriend(attacker) and own or 0, true, own)
  end)
end

-- Those of the battle's own screen. A result has its own, and takes all touches.
function Replay.ShowButtons(isShown)
  local screen = UI_Manager.Instance:GetUISystem(BATTLE)
  if screen then part(screen, "Buttons"):SetActive(isShown) end
end

local function CloseResults()
  for _, id in ipairs(screens) do UI_Manager.Instance:UnLoadUISystem(id) end
end

-- What a stage pays was paid the first time.
function Replay.Again()
  Replay.isRepeated = true
  CloseResults()
  Replay.ShowButtons(true)
  LC_SceneManager.Instance:ReplayECSBattle()
end

-- The battle's screen unloads the scene when it closes.
function Replay.Leave()
  names = {}
  CloseResults()
  local battle = LC_ECSBattleManager.Instance
  if battle:IsTutorialBattle() then return battle:CloseTutorialBattle() end
  UI_Manager.Instance:UnLoadUISystem(BATTLE)
end

-- Side 1 attacks, side 2 defends. The player's is blue, as on the field.
function Replay.OwnSide()
  local attacker = LC_SceneManager.Instance.AtkUID
  local isWatchingLetter = LC_SceneManager.Instance.BattleMailID ~= 0ULL and attacker ~= tonumber(player.basic.uid)
  return (isWatchingLetter or LC_ECSBattleManager.Instance:IsTutorialBattle()) and 2 or 1
end

function Replay.ColorOf(side)
  return side == Replay.OwnSide() and Color(0.21, 0.52, 0.9, 1) or Color(0.88, 0.27, 0.23, 1)
end

function Replay.NameOf(side)
  return names[side] or side == Replay.OwnSide() and player.basic.charname or text.Of(20005001)
end

return Replay
