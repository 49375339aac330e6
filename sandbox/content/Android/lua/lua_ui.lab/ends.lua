-- Only the server ends jobs and marches. The program asks for news every two seconds, and for those of the map every
-- five. When the time of one has run out they are asked for at once.
local ask = require("ui/ask")
local player = require("player")
local world = require("ui/world")

local looked, asked = 0, 0 -- server times: of the last look, and the latest end that news were asked for
local stages = {} -- by the march

local function AskAtEnds(marches)
  local now = tonumber(UT_TimeManager.Instance:GetServerTime())
  if now == looked then return end
  looked = now
  local latest = asked
  local function Look(start, seconds)
    local ends = tonumber(start) + tonumber(seconds)
    if ends <= now then latest = math.max(latest, ends) end
  end
  for _, job in ipairs(player.jobs.actionList) do Look(job.starttime, job.remaintime) end
  for _, march in ipairs(marches) do Look(march:GetActionStartServerTime(), march:GetActionRemainTime()) end
  if latest > asked then ask.News() end
  asked = latest
end

-- What troops have done is seen when they turn back, not after they have gone.
local function LookWhatTheyDid(marches)
  local before, map = stages, LC_WorldManager.Instance
  stages = {}
  for _, march in ipairs(marches) do stages[tostring(march:GetActionID())] = march:GetActionStage() end
  for march, stage in pairs(before) do
    if stages[march] ~= stage and world.IsShown() then
      world.Scene().m_iGotoWorldTileID = 0 -- or the answer would mark again where the player last went
      return map:RequestGotoPosWorldDataList(map:GetCenterTileID())
    end
  end
end

-- With every frame.
return function()
  local marches = LC_GlobalActionManager.Instance:GetAllMyActionList()
  AskAtEnds(marches)
  LookWhatTheyDid(marches)
end
