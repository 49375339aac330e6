-- Explains a kind of entry on the world map at its first tap, with a short cut scene. In the console, `cs MINE` and so
-- on show the same.
local text = require("ui/text")
local window = require("ui/window")
local world = require("ui/world")

local Window = {mask = {}, close = {}, title = {}, film = {}, words = {}, go = {}}

local CUT_SCENE = "World_Guide_01"
local subjects = {
  MINE = {timeline = 0, title = 20017041, words = 20017042}, MONSTER = {timeline = 1, title = 67000008, words = 20017043},
  CITY = {timeline = 2, title = 20017044, words = 20017045}, PLAYER = {timeline = 3, title = 67000001, words = 20017040},
}
local id, isClosed

function Window.SetUIType(screen) id = screen end

-- What the player has tapped opens now, as it does at other taps. The console shows the window without any.
local function GoOn()
  local entry = world.IsShown() and LC_WorldManager.Instance:GetWorldEntryData(world.Scene().SelectWorldEntryID)
  UI_Manager.Instance:UnLoadUISystem(id)
  if not entry or IsNil(entry.m_kVisibleData) then return end
  local tap = TapGesture.New()
  tap.picked, tap.position = entry.m_kVisibleData.Owner, Vector2(-1e6, 0) -- where no other entry's title is
  world.Scene():OnTap(tap)
end

function Window.OnCreate(root, data)
  window(Window, id)
  local subject = subjects[data and data.subject or id:match("%u+$")] or subjects.MINE
  Window.title.value.Content = text.Of(subject.title)
  Window.words.value.Content = text.Of(subject.words)
  Window.go.value:Get("Button").Clicked:Add(GoOn)

  local view = Camera.Main()
  LC_CutSceneManager.Instance:LoadCutScene(CUT_SCENE, root, nil, function(cutScene)
    -- It has switched the game's camera off, but the map is to stay behind the window.
    GameMain.Instance.m_kMainCamera.Owner:SetActive(true)
    view.Owner:SetActive(true)
    view:Get("CA_Controller_Base"):EnableMove()
    if isClosed then return LC_CutSceneManager.Instance:UnloadCutScene(CUT_SCENE) end -- in this very frame

    cutScene.camera.Target = RenderTexture.New(700, 412)
    Window.film.value.Texture = cutScene.camera.Target
    Window.film.value.Owner:SetActive(true)
    cutScene:Play(subject.timeline)
  end)
end

function Window.OnClose()
  isClosed = true
  LC_CutSceneManager.Instance:UnloadCutScene(CUT_SCENE)
  if world.IsShown() then world.Deselect() end
end

return Window
