-- The main screen's way to the missions. It tells the next one, and counts what can be collected.
local chapter = require("ui/beginnermission/chapter")
local part = require("ui/part")
local text = require("ui/text")

return function(button)
  local manager = LC_BeginnerMissionManager.Instance
  local isInCity = LC_SceneManager.Instance:GetCurrentShowSceneType() == LC_SceneManager.SceneType.ST_MAIN_CITY
  button:SetActive(isInCity and manager:CheckShowMission())
  if not button.ActiveSelf then return end

  local words = 20021007
  for _, mission in ipairs(chapter.Missions()) do
    if not mission.isDone then
      words = mission.row.Tname
      break
    end
  end
  part(button, "Next"):Get("Text").Content = text.Of(words)
  local count = manager:CheckCanGetChapterReward() and manager:GetCanReceiveRewardNum() or 0
  part(button, "Badge"):SetActive(count > 0)
  part(button, "Badge/Number"):Get("Text").Content = tostring(count)
end
