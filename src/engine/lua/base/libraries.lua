-- Scripts come from a server. Of Lua's own libraries they get what computes, and nothing that reaches files,
-- programs, memory or native code. This runs last: the other base scripts need more.
local ffi = require("ffi")
local error, load, pcall, type, concat = error, load, pcall, type, table.concat
local istype = ffi.istype
local signed, unsigned = ffi.typeof("int64_t"), ffi.typeof("uint64_t")

-- What else can find these tables finds them changed, too.
local function keep(library, names)
  local kept = {}
  for name in names:gmatch("%S+") do kept[name] = library[name] end
  for name in next, library do library[name] = kept[name] end
end
keep(os, "clock date difftime time")
keep(debug, "traceback")
keep(string, "byte char find format gmatch gsub len lower match rep reverse sub upper")
keep(package, "loaded loaders preload seeall")
keep(package.preload, "")
keep(package.loaded, "_G bit cjson cjson.safe coroutine debug lpeg math os package string table")
io, jit, dofile, loadfile = nil, nil, nil, nil
newproxy = nil -- an error in a finalizer ends the program

-- These run scripts on the thread's own stack, which is smaller than that of the scripts.
local checkDepth, gsub, resume, wrap = checkDepth, string.gsub, coroutine.resume, coroutine.wrap
_G.checkDepth = nil
function string.gsub(...)
  checkDepth()
  return gsub(...)
end
function coroutine.resume(...)
  checkDepth()
  return resume(...)
end
function coroutine.wrap(...)
  local run = wrap(...)
  return function(...)
    checkDepth()
    return run(...)
  end
end

-- Source text only: the machine doesn't check bytecode. A reader's pieces are joined first, so that no script runs
-- while another is parsed.
local function join(read)
  local pieces, piece = {}, read()
  while piece ~= nil and piece ~= "" do
    if type(piece) ~= "string" and type(piece) ~= "number" then error("reader function must return a string", 0) end
    pieces[#pieces + 1] = piece
    piece = read()
  end
  return concat(pieces)
end
function _G.load(chunk, name, _, environment)
  if type(chunk) == "function" then
    local done, text = pcall(join, chunk)
    if not done then return nil, text end
    chunk, name = text, name or "=(load)"
  end
  return load(chunk, name, "t", environment)
end
loadstring = _G.load

-- Of the native types those that hold ids.
local types = { int64_t = signed, uint64_t = unsigned }
local function typeOf(given)
  local known = types[given] or istype(signed, given) and signed or istype(unsigned, given) and unsigned
  return known or error("scripts have only the types int64_t and uint64_t", 3)
end
package.loaded.ffi = {
  typeof = function(given) return (typeOf(given)) end,
  new = function(given, ...) return typeOf(given)(...) end,
  istype = function(given, value) return istype(typeOf(given), value) end,
}
