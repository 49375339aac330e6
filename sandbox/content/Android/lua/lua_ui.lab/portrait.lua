-- Shows who somebody is: the own picture, or the portrait that was chosen; around it the frame, if that is wanted.
local function Row(table, id) return LC_DBManager.Instance:GetEntryPtr(table, id) end

return function(person, picture, frame)
  local head = Row("CF_CommanderHead", tonumber(person.lordIcon) or 1)
  picture.Texture = UI_Helper.AllocTexture(head and head.ResourceName or "icon_hero_Basics")
  if person.avatar ~= "" then UI_Helper.DownLoadPlayerHeadTexture(picture, person.avatar) end
  if not frame then return end
  local box = Row("CF_HeadBox", tonumber(person.avatarBoxID))
  frame.Texture = UI_Helper.AllocTexture(box and box.TextureName or "default_headbox")
end
