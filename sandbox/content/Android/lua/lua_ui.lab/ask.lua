-- Asks the game server, for buttons and for what pages show. A request's fields are whole numbers and texts by their
-- names; other kinds stand among them ready-made.
local text = require("ui/text")

local ask = {}

local NOT_NOW, PAUSE = 20003043, 3 -- a text; seconds

local function Send(request, fields, onAnswer, onFailed)
  local parameters = {}
  for name, value in pairs(fields) do
    local kind = type(value) == "string" and NW_Param_String or NW_Param_ULong
    parameters[#parameters + 1] = type(name) == "number" and value or kind.New(name, value)
  end
  NW_NetworkManager.Instance:SendMessageToGameServerLuaCallback(request, onAnswer, parameters, onFailed)
end

-- Whether the server has done it. If not the player is told, in the words of the refusal's own text if it has one.
local function IsDone(answer, refusal)
  if answer:GetUint32("status") == 1 then return true end
  UI_TipManager.Instance:RegisterTipTask(text.Of(refusal or NOT_NOW))
end

-- onDone gets the answer of a server that has done it.
function ask.Server(request, fields, onDone, refusal)
  Send(request, fields, function(answer)
    if IsDone(answer, refusal) and onDone then onDone(answer) end
  end)
end

-- The callback for what the program itself sends.
function ask.OnAnswer(task) return IsDone(task.m_kResponseData) or false end

-- The same for what it shares with the alliance.
function ask.OnShared(task)
  local isDone = ask.OnAnswer(task)
  if isDone then UI_TipManager.Instance:RegisterTipTask(text.Of(20008023)) end
  return isDone
end

-- What has changed comes with every answer.
function ask.News() Send("getdirtydata", {}, function() end) end

-- From a button, which can't be pressed again until the answer has come or can't come any more. onDone is also told
-- whether the button is still there: a late answer mustn't close what the player has opened since.
function ask.From(button, request, fields, onDone, refusal)
  local group = button:Get("CanvasGroup") or button:Add("CanvasGroup")
  if not group.Interactable then return end
  group.Interactable = false
  local function Release()
    if not IsNil(group) then group.Interactable = true end
  end
  Send(request, fields, function(answer)
    Release()
    if IsDone(answer, refusal) and onDone then onDone(answer, not IsNil(group)) end
  end, Release)
end

-- Asks for what a page shows, and again now and then until that has come or the page has gone.
function ask.Until(hasCome, send)
  send()
  Tweens.Call(PAUSE, function()
    if not hasCome() then ask.Until(hasCome, send) end
  end)
end

-- The object is one of the page's. `send` gets the function that takes what comes.
local function ForPage(object, onCome, send)
  local hasCome = false
  local function IsOver() return hasCome or IsNil(object) end
  ask.Until(IsOver, function()
    send(function(...)
      if IsOver() then return end
      hasCome = true
      onCome(...)
    end)
  end)
end

-- onValue gets the bytes of a value that comes with the answer.
function ask.Value(object, request, fields, value, onValue)
  ForPage(object, onValue, function(take)
    Send(request, fields, function(answer)
      if answer:HaveKey(value) then take(answer:GetBytes(value)) end
    end)
  end)
end

function ask.Player(object, id, onPlayer)
  ForPage(object, onPlayer, function(take) LC_UserInfoManager.Instance:RequestUserInfo(id, false, nil, take) end)
end

return ask
