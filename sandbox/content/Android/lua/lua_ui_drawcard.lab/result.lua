-- Names the hero that the card show has brought, once its timeline says so.
local text = require("ui/text")

local Result = {plate = {}, name = {}, done = {}}

local onClose

function Result.LoadResultUI()
  Result.plate.value:SetActive(true)
  LC_DrawCardDirector.Instance:OnPlayDrawCardIdle()
end

function Result.OnCreate(_, data)
  onClose = data.onClose
  Result.name.value.Content = text.Of(LC_DBManager.Instance:GetEntryPtr("CF_HeroList", data.hero).HeroName)
  Result.done.value:Get("Button").Clicked:Add(function() UI_Manager.Instance:UnLoadUISystem("UI_SYSTEM_NEWDRAWCARD_ITEMSHOW") end)
end

function Result.OnClose() onClose() end

return Result
