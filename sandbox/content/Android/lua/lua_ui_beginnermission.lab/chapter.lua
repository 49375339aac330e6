-- The present chapter of missions, as the main screen and the list show it.
local city = require("ui/building/city")
local player = require("player")

local chapter = {}

function chapter.Row() return city.Row("BeginnerMissionTutorialChapter", LC_BeginnerMissionManager.Instance.CurrentChapter) end

-- Each has its id, its row, its progress and goal, and whether it is done.
function chapter.Missions()
  local manager, missions = LC_BeginnerMissionManager.Instance, {}
  for i, task in ipairs(player.chapters.chapters[manager.CurrentChapter].tasks) do
    local id = tonumber(task.taskID)
    local goal = manager:GetMissionDoneCondition(id)
    missions[i] = {id = id, row = city.Row("BeginnerMissionTutorialTask", id), goal = goal,
      progress = math.min(tonumber(task.progress), goal), isDone = manager:GetMissionState(id) > 0}
  end
  return missions
end

return chapter
