-- Shows for a moment what the player has got, and takes no touches. Money flies to its counter meanwhile, and
-- items to the bag afterwards.
local city = require("ui/building/city")
local part = require("ui/part")
local text = require("ui/text")

local Rewards = {row = {}, card = {}}

local CASH, ITEM, EQUIPMENT, SECONDS = 1, 2, 16, 2

function Rewards.OnCreate(_, data)
  local row, items = Rewards.row.value, {}
  for _, reward in ipairs(data.rewards) do
    local card = SceneObject.Copy(Rewards.card.value, row)
    card:SetActive(true)
    local icon = reward.X == EQUIPMENT and city.Row("Equipment", reward.Y).Icon or UI_Helper.GetIconByVector4(reward)
    part(card, "Icon"):Get("Image").Sprite = city.Icon(icon)
    part(card, "Count"):Get("Text").Content = "+" .. text.Number(reward.W)
    if reward.X == CASH and data.isOnMainScreen then
      UT_AnimaManager.Instance:PlayGetAsset(reward.Y, 8, row.Position, function() end)
    elseif reward.X == ITEM and data.isOnMainScreen then
      items[card:GetTransform()] = reward
    end
  end
  Tweens.Call(SECONDS, function()
    if IsNil(row) then return end
    for card, reward in pairs(items) do
      UT_AnimaManager.Instance:PlayGetItem(reward, card.Position, function() end)
    end
    UI_Manager.Instance:UnLoadUISystem("UI_SYSTEM_ANIMATOR_ITEM")
    local more = UI_TipManager.Instance:GetAnimatorData()
    if more then UI_Manager.Instance:LoadUISystemLua("UI_SYSTEM_ANIMATOR_ITEM", more) end
  end)
end

return Rewards
