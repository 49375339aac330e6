-- The screen of the classic battle, and its commander: the groups act only on orders, and get them here, volley by
-- volley. With a table, the same id shows the result of a replayed battle instead.
local panels = require("ui/battle/panels")
local part = require("ui/part")
local player = require("player")
local text = require("ui/text")

local Drill = panels {drill = {}, result = {}, sides = {}, play = {}, pause = {}, speed = {}, leave = {}, ending = {}}
local GROUPS = 4 -- of a side
local HITS = 0.4 -- how many troops a volley takes from the enemy, for each that fires
local KINDS = {"Tank", "Infantry", "Armor", "Plane"} -- what the groups of a side sound like
local speed, troops, isDrill
local orders -- of the volley, by whether the side defends that fires
local nextShot = 0 -- to be heard

local function Label(button, words) part(button.value, "Label"):Get("Text").Content = words end

local function SetPace()
  local battle = LC_RTSBattleManager.Instance
  battle:SetPlaySpeed(speed)
  Label(Drill.pause, text.Of(battle.Pause and 20019005 or 20019004))
  Label(Drill.speed, text.Of(20005002, speed))
end

-- Each group fires at the enemies that it can strike best.
local function FireVolley()
  local battle = LC_RTSBattleManager.Instance
  orders = {[false] = {}, [true] = {}}
  for _, defends in ipairs {false, true} do
    for id = 0, GROUPS - 1 do
      local group = battle:GetBattleGroup(defends, id)
      local target = battle:GetTargetInOrder(group, defends)
      if target then
        table.insert(orders[defends], {kind = KINDS[id + 1], from = group, to = target})
        group:FireAt(target, math.ceil(group:CurrentUnitNum() * HITS))
      end
    end
  end
  battle:Play(speed)
end

function Drill.OnCreate(_, data)
  isDrill = data == nil
  if data then
    Drill.result.value:SetActive(true)
    return Drill.result.value:Get("LC_LuaComponent").LuaModule.OnCreate(Drill.result.value, data)
  end
  local battle = LC_RTSBattleManager.Instance
  local function OnClick(button, action) button.value:Get("Button").Clicked:Add(action) end
  OnClick(Drill.play, function()
    Drill.play.value:Get("Button").Interactable = false
    battle.Pause = false
    FireVolley()
    SetPace()
  end)
  OnClick(Drill.pause, function() battle.Pause = not battle.Pause; SetPace() end)
  OnClick(Drill.speed, function() speed = 3 - speed; SetPace() end)
  OnClick(Drill.leave, function() UI_Manager.Instance:UnLoadUISystem("UI_SYSTEM_BattleRts") end)
  speed = 1
  SetPace()
  Drill.drill.value:SetActive(true)
end

-- When the game restarts, the scene has gone before the screen.
function Drill.OnClose()
  local battle = LC_RTSBattleManager.Instance
  if isDrill and battle then battle:Exit(nil) end
end

function Drill.ResetUIBarHP()
  troops = {{left = 0, most = 0}, {left = 0, most = 0}}
end

-- At most ten in a second. They lie closer to the camera than those of the campaign's fights, so they fade sooner.
local function PlayShot(order)
  if Clock.Now < nextShot then return end
  nextShot = Clock.Now + 0.1
  local audio, near, far = AD_AudioManager.Instance, 10, 300
  audio:Play3DFightSFX("Bullet_" .. order.kind, order.from:GetTransform().Position, near, far)
  audio:Play3DFightSFX("Hit_" .. order.kind, order.to:GetTransform().Position, near, far)
end

-- A loss is a hit, from any of the groups that fire at that side.
function Drill.UpdateUIHP(isLeft, change)
  if change < 0 then PlayShot(orders[isLeft][math.random(#orders[isLeft])]) end
  local side = isLeft and 1 or 2
  local count, card = troops[side], Drill.sides.value[side]
  count.left = math.max(count.left + change, 0)
  count.most = math.max(count.most, count.left, 1)
  part(card, "Bar"):Get("Slider").Value = count.left / count.most
  part(card, "Bar/Troops"):Get("Text").Content = text.Of(20019007, text.Number(count.left))
end

-- The forces are those of the troops alone; the campaign tells the player's with his city.
function Drill.InitMonster(_, own, stage, enemy)
  local row = LC_DBManager.Instance:GetEntryPtr("CF_MapList", stage)
  local names = {player.basic.charname, text.Of(row.Name)}
  for side, force in ipairs {own, enemy} do
    part(Drill.sides.value[side], "Name"):Get("Text").Content = names[side]
    part(Drill.sides.value[side], "Force"):Get("Text").Content = text.Of(20019008, text.Number(force))
  end
end

-- All shots of a volley have landed. The program counts no stars: there is one for each third of the troops that is left.
function Drill.OnBattleEnd()
  local own, enemy = unpack(troops)
  if own.left > 0 and enemy.left > 0 then return FireVolley() end
  part(Drill.ending.value, "Label"):Get("Text").Content =
    own.left > 0 and text.Of(20019006, math.ceil(3 * own.left / own.most)) or text.Of(20019002)
  Drill.ending.value:SetActive(true)
  for _, button in ipairs {Drill.pause, Drill.speed} do button.value:Get("Button").Interactable = false end
end

return Drill
