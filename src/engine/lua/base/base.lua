-- Classes, events and ids as scripts see them. The engine's wrappers use what this returns.

-- LuaJIT's own pcall and xpcall write behind the stack when it is full. A function in Lua asks for room first.
for _, name in ipairs { "pcall", "xpcall" } do
  local call = _G[name]
  _G[name] = function(...) return call(...) end
end

-- Scripts may replace the global functions and those of the libraries. So all base scripts keep what they call.
local error, ipairs, next, pairs, pcall, rawget, rawset = error, ipairs, next, pairs, pcall, rawget, rawset
local setmetatable, tostring, type = setmetatable, tostring, type
local gmatch, gsub, match = string.gmatch, string.gsub, string.match

local ffi = require("ffi")
local signed, unsigned = ffi.typeof("int64_t"), ffi.typeof("uint64_t")
local base = { signed = ffi.new("int64_t[1]"), unsigned = ffi.new("uint64_t[1]") }
base.ffi = ffi -- LuaJIT needs the library as long as there are such values, and doesn't hold it itself

function base.get(of, key) return of[key] end
function base.set(of, key, value) of[key] = value end

-- 64-bit ids: plain digits as a text, and joined by "..".
function base.kindOf(id)
  return ffi.istype(signed, id) and 1 or ffi.istype(unsigned, id) and 2 or 0
end
local own = debug.getmetatable(1LL)
local toText = own.__tostring
local function textOf(id)
  local text = toText(id)
  return base.kindOf(id) > 0 and gsub(text, "U?LL$", "") or text
end
base.textOf = textOf
own.__tostring = textOf
own.__concat = function(a, b) return tostring(a) .. tostring(b) end

-- The events of an object: object.Closed:Add(f), :Remove(f), :Clear().
local ObjectEvent = {}
ObjectEvent.__index = ObjectEvent
function ObjectEvent:Add(listener) return self.add(self.of, listener) end
function ObjectEvent:Remove(listener)
  if listener ~= nil then return self.remove(self.of, listener) end
  return false
end
function ObjectEvent:Clear() self.remove(self.of) end

local parts = setmetatable({}, { __mode = "k" }) -- of each class, for those that derive from it

-- Getters and setters belong to the instances, readers and writers to the class itself.
function base.class(name, from, methods, getters, setters, readers, writers, events)
  for event, change in pairs(events) do
    getters[event] = function(self)
      return setmetatable({ of = self, add = change[1], remove = change[2] }, ObjectEvent)
    end
  end
  if not methods.New then -- that of the base would make a base
    function methods.New() error(name .. " can't be made by a script", 2) end
  end
  if from then
    local inherited = parts[from]
    setmetatable(methods, { __index = inherited.methods })
    setmetatable(getters, { __index = inherited.getters })
    setmetatable(setters, { __index = inherited.setters })
    setmetatable(readers, { __index = inherited.readers })
    setmetatable(writers, { __index = inherited.writers })
  end

  local class = setmetatable({}, {
    __index = function(_, key)
      local read = readers[key]
      if read then return read() end
      return methods[key]
    end,
    -- What a script adds to a class, its objects have, too.
    __newindex = function(_, key, value)
      local write = writers[key]
      if write then return write(value) end
      if readers[key] then error(name .. "." .. key .. " can only be read", 2) end
      methods[key] = value
    end,
  })
  parts[class] = { methods = methods, getters = getters, setters = setters, readers = readers, writers = writers }

  return class, {
    __index = function(self, key)
      local method = methods[key]
      if method ~= nil then return method end
      local get = getters[key]
      if get then return get(self) end
      error(name .. " has no member " .. tostring(key), 2)
    end,
    __newindex = function(self, key, value)
      local set = setters[key]
      if set then return set(self, value) end
      error(name .. (getters[key] and "." .. key .. " can only be read" or " has no member " .. tostring(key)), 2)
    end,
    __metatable = name,
  }
end

-- "A.B.C" lies in the table B of the table A.
function base.place(path, value)
  local at = _G
  for part in gmatch(path, "([^.]+)%.") do
    local inner = rawget(at, part)
    if not inner then
      inner = {}
      rawset(at, part, inner)
    end
    at = inner
  end
  local name = match(path, "[^.]+$")
  local before = rawget(at, name) -- nested names may come first
  if type(before) == "table" and before ~= value then
    for key, nested in next, before do rawset(value, key, nested) end
  end
  rawset(at, name, value)
end

-- Events of the scripts' own: local event = Event(); event:Add(f, self); event:Raise(...)
-- An error in one listener is logged; the others are still called.
Event = setmetatable({}, {
  __call = function(class) return setmetatable({ listeners = {} }, class) end,
})
Event.__index = Event
function Event:Add(listener, of)
  self:Remove(listener, of)
  self.listeners[#self.listeners + 1] = { call = listener, of = of }
end
function Event:Remove(listener, of)
  local kept = {}
  for _, each in ipairs(self.listeners) do
    if each.call == listener and each.of == of then
      each.gone = true
    else
      kept[#kept + 1] = each
    end
  end
  self.listeners = kept
end
function Event:Raise(...)
  for _, each in ipairs(self.listeners) do
    if not each.gone then
      local ok, message
      if each.of ~= nil then
        ok, message = pcall(each.call, each.of, ...)
      else
        ok, message = pcall(each.call, ...)
      end
      if not ok then Log.Error(tostring(message)) end
    end
  end
end

-- Of several that raise it in a frame, the first one counts.
function Event:RaiseInFrame(frame, by, ...)
  if frame == self.frame and by ~= self.by then return end
  self.frame, self.by = frame, by
  self:Raise(...)
end

-- Raised by the looper component with the seconds since the last frame.
Frame = { Step = Event(), LateStep = Event(), FixedStep = Event() }

return base
