-- Notes with pictures and links, to be copied from. The developers' console opens them: ui UI_SYSTEM_NOTES
local part = require("ui/part")
local window = require("ui/window")

local Notes = {mask = {}, close = {}, view = {}, notes = {}, note = {}, faces = {}, example = {}, field = {}, add = {}}

local first = {
  "Pictures [#smile] and links [-1#<&page=1>such as this one] stand in the text. [#laugh]",
  "今晚八点在[-1#<&tileid=5>北方城门]集合[#heart]，大家不要迟到！",
  "Hold a note to take it away. [#wink]",
}

local function Add(content)
  local notes = Notes.notes.value
  local note = SceneObject.Copy(Notes.note.value, notes:GetTransform())
  note:SetActive(true)
  local text = part(note, "Text"):Get("InlineText")
  text.Content = content
  text:ActiveText()
  UI_Helper.ResizeFitter(note:GetTransform())
  Notes.component:AddEventListener(text.Owner, function(_, _, data)
    UI_TipManager.Instance:RegisterTipTask(data.HreInfoData.name .. ": " .. data.hrefStr)
  end)
  notes:LayoutNow()
  Notes.view.value.VerticalPosition = 0
end

function Notes.OnCreate(root)
  window(Notes, "UI_SYSTEM_NOTES")
  Notes.component = root:Get("LC_LuaComponent")
  local field = Notes.field.value
  for _, face in ipairs({"smile", "laugh", "sad", "heart", "wink"}) do
    local button = part(Notes.faces.value, face):Get("Button")
    button.Clicked:Add(function() field.Content = field.Content .. "[#" .. face .. "]" end)
  end
  Notes.example.value.BtnText = "An example"
  Notes.example.value.Clicked:Add(function() field.Content = "See [-1#<&id=5>the report] [#sad]" end)
  Notes.add.value:Get("Button").Clicked:Add(function()
    if field.Content ~= "" then Add(field.Content) end
    field.Content = ""
  end)
  for _, content in ipairs(first) do Add(content) end
end

return Notes
