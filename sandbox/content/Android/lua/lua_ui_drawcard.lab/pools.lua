-- Over the card show: a button for each pool. The show's timelines call back when the card flies and when it is drawn.
-- It is always the same hero, and the server isn't asked.
local part = require("ui/part")

local Pools = {choices = {}, close = {}, normal = {}, high = {}}

local HERO = 4500002
local pool

local function OnDais(name) return part(LC_DrawCardDirector.Instance:GetParent(), name) end

local function Draw(id, timeline)
  local show = LC_DrawCardDirector.Instance
  if not show then return end -- it is still being loaded
  pool = id
  Pools.choices.value:SetActive(false)
  show[timeline](show)
end

-- The show may have gone before the result's screen.
local function Reset()
  if not LC_DrawCardDirector.Instance then return end
  OnDais("Hero"):SetActive(false)
  LC_DrawCardDirector.Instance:OnPlayRobotIdle()
  Pools.choices.value:SetActive(true)
end

function Pools.GetPoolCardID() return pool end

function Pools.LoadTailGfx() OnDais("Trail"):SetActive(true) end

function Pools.OnClickDrawCard()
  OnDais("Trail"):SetActive(false)
  UI_Manager.Instance:LoadUISystemLua("UI_SYSTEM_NEWDRAWCARD_ITEMSHOW", {hero = HERO, onClose = Reset})
  LC_DrawCardDirector.Instance:OnPlayDrawCardResult()
end

function Pools.OnCreate()
  Pools.normal.value:Get("Button").Clicked:Add(function() Draw("1", "OnPlayDrawCardNormalPool") end)
  Pools.high.value:Get("Button").Clicked:Add(function() Draw("2", "OnPlayDrawCardHighPool") end)
  Pools.close.value:Get("Button").Clicked:Add(function() UI_Manager.Instance:UnLoadUISystem("UI_SYSTEM_NEWDRAWCARD") end)
end

-- The program has hidden the main screen and set up the show.
function Pools.OnClose()
  LC_SceneManager.Instance:ClearModel()
  UI_Manager.Instance:ShowSystemUI("UI_SYSTEM_MAINCITYUI")
end

return Pools
