-- The way out of the developers' test ground.
local TestGround = {leave = {}}

function TestGround:Start()
  TestGround.leave.value:Get("Button").Clicked:Add(function() LC_SceneManager.Instance:UnloadECSBattleScene(false) end)
end

return TestGround
