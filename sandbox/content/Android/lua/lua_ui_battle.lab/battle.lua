-- Over a replayed battle: how both sides stand, the banner of a hero's cast, and the buttons.
local part = require("ui/part")
local replay = require("ui/battle/replay")
local text = require("ui/text")

local Battle = {top = {}, sides = {}, round = {}, wall = {}, banner = {}, buttons = {}, speed = {}, turn = {}, leave = {}}
local start
local slides = {} -- of the bars
local ICONS = {"icon_unit_mecha_1", "icon_unit_infantry_1", "icon_unit_aircraft_1", "icon_unit_tank_1"}

local function Row(table, id) return LC_DBManager.Instance:GetEntryPtr("CF_" .. table, id) end
local function Say(object, path, words) part(object, path):Get("Text").Content = words end

local function Slide(bar, fraction)
  local slider = bar:Get("Slider")
  if not IsNil(slides[bar]) then slides[bar]:Kill() end
  slides[bar] = Tweens.Number(slider.Value, fraction, 0.4, function(value)
    if not IsNil(slider) then slider.Value = value end
  end)
end

local function ShowSpeed()
  Say(Battle.speed.value, "Label", text.Of(20005002, LC_ECSBattleManager.Instance.BattleSpeed))
end

-- A turned screen's canvas follows its height, which would leave everything tiny.
local function Fit()
  local size = UI_Manager.Instance:GetCanvasSize()
  for _, each in ipairs({Battle.top, Battle.buttons}) do
    each.value:GetTransform().LocalScale = Vector3.One() * (size.x > size.y and 1.45 or 1)
  end
end

function Battle.UpdateDataPerRound(figures)
  for side, panel in ipairs(Battle.sides.value) do
    Slide(part(panel, "Bar"), figures[side].percent / 100)
    Say(panel, "Bar/Power", text.Number(figures[side].power))
    for kind, count in ipairs(figures[side].units) do Say(panel, "Unit" .. kind .. "/Count", text.Number(count)) end
  end
  Battle.round.value.Content = (figures.round + 1) .. "/" .. start.rounds
  Battle.wall.value:SetActive(figures.wall > 0)
  if figures.wall > 0 then Slide(part(Battle.wall.value, "Bar"), figures.wall / start.wall) end
  if not figures.isStart then return end
  Battle.turn.value:Get("Button").Interactable = true
  Battle.StopHeroCastSkill()
end

function Battle.HeroCastSkill(isAttacker, id)
  local hero, banner = Row("HeroList", id), Battle.banner.value
  if not hero then return end
  banner:SetActive(false) -- so that it comes in anew
  -- Below its side's figures, and below the wall's.
  banner:GetTransform().AnchoredPosition =
    Vector2(isAttacker and 20 or 560, (not isAttacker and Battle.wall.value.ActiveSelf) and -354 or -280)
  part(banner, "Plate"):Get("Image").Color = replay.ColorOf(isAttacker and 1 or 2)
  part(banner, "Plate/Face"):Get("TextureImage").Texture = UI_Helper.AllocTexture(hero.HeroIcon)
  Say(banner, "Plate/Name", text.Of(hero.HeroName))
  Say(banner, "Plate/Skill", text.Of(Row("HeroNewSkills", tonumber(hero.HeroBaseSkillList)).SkillName))
  banner:SetActive(true)
end

function Battle.StopHeroCastSkill() Battle.banner.value:SetActive(false) end
function Battle.ShowExitButton() Battle.leave.value:SetActive(true) end
function Battle.DisableChangeOrientationBtn() Battle.turn.value:Get("Button").Interactable = false end
Battle.OnExitBattle = replay.Leave

local function OnSceneChanged() LC_ECSBattleManager.Instance:SetIsLoadingPushmapBattleScene(false) end

function Battle.OnCreate(_, data)
  start = data
  LC_SceneManager.Instance:AddSceneChangeNotify(OnSceneChanged)
  for side, panel in ipairs(Battle.sides.value) do
    Say(panel, "Name", replay.NameOf(side))
    part(panel, "Bar/Track/Fill"):Get("Image").Color = replay.ColorOf(side)
    for kind, icon in ipairs(ICONS) do
      part(panel, "Unit" .. kind .. "/Icon"):Get("Image").Sprite =
        UI_SpriteManager.Instance:LoadAtlasSprite("UI_Battle", side == replay.OwnSide() and icon or icon .. "_foe")
    end
    local name = part(panel, "Name"):GetTransform()
    for slot, id in ipairs(data[side].heroes) do
      local hero, face = Row("HeroList", id), part(panel, "Hero" .. slot)
      face:SetActive(hero ~= nil)
      if hero then
        face:Get("TextureImage").Texture = UI_Helper.AllocTexture(hero.HeroIcon)
        local place = face:GetTransform() -- the name ends there
        if side == 1 then name.OffsetMax = Vector2(place.OffsetMin.x, name.OffsetMax.y)
        else name.OffsetMin = Vector2(place.OffsetMax.x, name.OffsetMin.y) end
      end
    end
  end
  Battle.UpdateDataPerRound(data)

  -- The tutorial's battle is only watched; a developer's has no figures.
  local battle = LC_ECSBattleManager.Instance
  local isTutorial = battle:IsTutorialBattle()
  Battle.top.value:SetActive(not isTutorial and data.rounds > 0)
  for _, button in ipairs({Battle.speed, Battle.turn, Battle.leave}) do button.value:SetActive(not isTutorial) end
  Battle.speed.value:Get("Button").Clicked:Add(function()
    battle:SetECSBattleSpeed(0)
    ShowSpeed()
  end)
  Battle.turn.value:Get("Button").Clicked:Add(function() battle:ChangeOrientation() end)
  Battle.leave.value:Get("Button").Clicked:Add(replay.Leave)
  ShowSpeed()
  Frame.Step:Add(Fit)
end

function Battle.OnClose()
  Frame.Step:Remove(Fit)
  local scenes = LC_SceneManager.Instance
  scenes:RemoveSceneChangeNotify(OnSceneChanged)
  OnSceneChanged()
  -- The scene may still be on its way. When the game restarts, it has gone before the screen.
  if scenes:IsMapLoading() or scenes:GetScene(scenes:GetCurrentShowSceneType()) then scenes:UnloadECSBattleScene(false) end
end

return Battle
