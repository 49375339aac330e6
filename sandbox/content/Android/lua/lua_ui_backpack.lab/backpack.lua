-- The bag: a row for each kind of item. Boxes of supplies can be opened.
local player = require("player")
local text = require("ui/text")
local window = require("ui/window")

local Backpack = {title = {}, mask = {}, close = {}, rows = {}, row = {}}
local boxes = {[5200001] = true, [5200002] = true}
local rows = {}

local function Open(id)
  local function OnAnswer(answer)
    local opened = answer:GetUint32("status") == 1
    UI_TipManager.Instance:RegisterTipTask(text.Of(opened and 20002005 or 11000284))
  end
  NW_NetworkManager.Instance:SendMessageToGameServerLuaCallback("useitem", OnAnswer,
    {NW_Param_UInt.New("itemid", id)})
end

local function Show()
  for _, row in ipairs(rows) do SceneObject.Destroy(row) end
  rows = {}
  for i, item in ipairs(player.items.itemList) do
    local id = tonumber(item.itemId)
    local row = SceneObject.Copy(Backpack.row.value, Backpack.rows.value)
    rows[i] = row
    local function Part(name) return row:GetTransform():Child(name).Owner end
    Part("Name"):Get("Text").Content = text.Of(LC_DBManager.Instance:GetEntryPtr("CF_ItemList", id).ItemName)
    Part("Icon/Count"):Get("Text").Content = text.Number(item.itemNum)
    local open = Part("Open")
    open:SetActive(boxes[id] or false)
    text.Label(open, 20002004)
    open:Get("Button").Clicked:Add(function() Open(id) end)
    row:SetActive(true)
  end
end

function Backpack.OnCreate()
  window(Backpack, "UI_SYSTEM_BACKPACK", text.Of(20002002))
  player.Changed:Add(Show)
  Show()
end

function Backpack.OnClose()
  player.Changed:Remove(Show)
end

return Backpack
