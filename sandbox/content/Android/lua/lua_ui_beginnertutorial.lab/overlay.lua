-- Lies over everything during a forced tutorial, and lets the player tap only what it points at.
local part = require("ui/part")
local text = require("ui/text")

local Overlay = {mask = {}, spot = {}, darkness = {}, pointer = {}, target = {}, hand = {}, hint = {}, words = {}}

local FREE, BLACK = 0, 2 -- kinds of masks
local CLICK_MODEL, CLICK_CHAPTER = 5, 19 -- kinds of sections
local MARGIN, MODEL_SIZE = 12, Vector2(460, 420)

-- What may be shown. Each has Area(), which gives a point in the world of the screens and a size. Those to be tapped
-- have words and Tap(), and perhaps a larger part of their screen that stays `bright`.
local step, beside, radar
local isBlack
local besideSince -- a talk renews what is shown beside it in every frame
local isEnding -- the next step comes a frame after the last one, and the darkness stays between them

local function AreaOf(object)
  if IsNil(object) then return end
  local corners = object:GetTransform():Corners()
  local space = Overlay.spot.value.Parent
  local size = space:ToLocal(corners[3]) - space:ToLocal(corners[1])
  return (corners[1] + corners[3]) * 0.5, Vector2(size.x + 2 * MARGIN, size.y + 2 * MARGIN)
end

local function NodeOf(screen, path)
  local root = UI_Manager.Instance:GetUISystem(screen)
  local node = root and root:GetTransform():Child(path)
  return node and node.Owner
end

local function Cover(rect, middle, size)
  local place = middle and rect.Parent:ToLocal(middle) or Vector3(0, 0, 0) -- what can't be found can still be tapped
  rect.LocalPosition, rect.SizeDelta = Vector3(place.x, place.y, 0), size or MODEL_SIZE
end

local function Show()
  local isWarning = LC_BeginnerTutorialManager.Instance:InRadarWaringTutorial() and radar.button.Owner.ActiveInHierarchy
  local shown = step or (isWarning and radar) or (beside and Clock.Now - besideSince < 0.2 and beside)
  local spot, hint = Overlay.spot.value, Overlay.hint.value
  Overlay.shown = shown
  spot.Owner:SetActive(shown and true)
  Overlay.darkness.value.Owner:SetActive((shown or isEnding) and isBlack)
  hint.Owner:SetActive(shown and (shown.words or "") ~= "")
  if isEnding then Overlay.darkness.value.SizeDelta = Vector2(0, 0) end
  isEnding = false
  if not shown then return end

  Cover(spot, shown.Area())
  if shown.bright then Cover(Overlay.darkness.value, AreaOf(shown.bright)) else Cover(Overlay.darkness.value, shown.Area()) end
  Overlay.pointer.value:SetActive(shown.Tap ~= nil)
  TapMeaning.Set(Overlay.target.value.Owner, shown.meaning or "")
  Overlay.words.value.Content = shown.words or ""
  -- The finger and the hint stand below it, if there is room.
  local place = spot.LocalPosition
  local isLow = place.y < -400
  Overlay.hand.value.LocalAngles = Vector3(0, 0, isLow and 180 or 0)
  hint.AnchoredPosition = Vector2(0, place.y + (isLow and 1 or -1) * (spot.SizeDelta.y / 2 + 300))
end

function Overlay.Refresh(data)
  local section = data.section
  local id, node = section.m_iTargetBuildingTypeID, section.m_kTargetNodeObject
  step = {words = section.m_kDescript, Tap = function() data.onTap(section.m_iSectionIndex, node) end}
  step.meaning = section.m_iSectionIndex .. ": " .. section.m_kDescript
  step.bright = section.m_kCopyNode ~= "" and NodeOf(section.m_kUIType, section.m_kCopyNode)
  function step.Area()
    if section.m_iSectionType == CLICK_MODEL then
      local model = part(LC_SceneManager.Instance:GetMainCity():GetBuildingBaseByType(id)[1].Owner, "Model")
      return RD_Helper.TransWorldPosToUIPos(model:GetTransform().Position + Vector3(0, 1.5, 0))
    elseif section.m_iSectionType == CLICK_CHAPTER then
      return RD_Helper.Trans3DPushMapPosToUIPos(LC_Helper.GetChapterObjectByIndex(id):GetTransform().Position)
    end
    return AreaOf(node)
  end
end

function Overlay.RefreshTalkUI(data)
  local node = NodeOf(data.screen, data.path)
  beside, besideSince = node and {Area = function() return AreaOf(node) end}, Clock.Now
end

function Overlay.HideMainNode() step, isEnding = nil, true end
function Overlay.SetMaskEnable(isOn) Overlay.mask.value:SetActive(isOn) end

function Overlay.RefreshForceType(data)
  Overlay.SetMaskEnable(data.forceType > FREE)
  isBlack = data.forceType == BLACK
end

function Overlay.OnCreate()
  step, beside, isEnding = nil, nil, false
  local button = UI_Manager.Instance.m_kRadarBtn
  radar = {button = button, words = text.Of(20021020), Area = function() return AreaOf(button.Owner) end,
    Tap = function() button:Click() end}
  Overlay.target.value.Clicked:Add(function()
    if Overlay.shown then Overlay.shown.Tap() end
  end)
  Frame.LateStep:Add(Show)
end

function Overlay.OnClose() Frame.LateStep:Remove(Show) end

return Overlay
