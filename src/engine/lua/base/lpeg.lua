-- The module lpeg: patterns that parse texts, as its manual describes them. The library of that name trusts its
-- callers with the program's memory, so scripts have this one.
local byte, char, gmatch, match, sub = string.byte, string.char, string.gmatch, string.match, string.sub
local error, ipairs, newproxy, next, pairs, select = error, ipairs, newproxy, next, pairs, select
local tonumber, tostring, type, unpack = tonumber, tostring, type, unpack
local concat, max, min = table.concat, math.max, math.min

-- A pattern is a userdata, because only those have an operator #. What it does lies here, out of reach: a function
-- that takes the text, a place in it, the capture around it and the rules of the grammar around it. It gives the
-- place after what matched, or nothing. One that always takes as many bytes has a length.
local runs, lengths = setmetatable({}, { __mode = "k" }), setmetatable({}, { __mode = "k" })
local prototype = newproxy(true)
local operators = getmetatable(prototype)
local lpeg = {}

local function new(run, length)
  local pattern = newproxy(prototype)
  runs[pattern], lengths[pattern] = run, length
  return pattern
end

-- ---------------------------------------------------------------- captures

-- A capture is a table: the captures within it in order, the one around it (up), its number there (place), where it
-- begins and ends (first, last), its kind, and perhaps a value. Once all has matched, the kind, a function, adds
-- the capture's values to a list. A part that fails leaves captures behind, which its caller drops.
local function drop(within, count)
  for i = #within, count + 1, -1 do within[i] = nil end
end

local function add(list, ...)
  local count = select("#", ...)
  for i = 1, count do list[list.n + i] = (select(i, ...)) end
  list.n = list.n + count
end

local function took(capture, text) return sub(text, capture.first, capture.last - 1) end
local function valuesOf(capture, text)
  local list = { n = 0 }
  capture.kind(capture, list, text)
  return list
end
-- The values of the captures within it, or else all that it took.
local function nested(capture, list, text)
  local before = list.n
  for i = 1, #capture do capture[i].kind(capture[i], list, text) end
  if list.n == before then add(list, took(capture, text)) end
  return list
end

local function textIn(list, what)
  local value = list[1]
  if type(value) == "string" or type(value) == "number" then return value end
  error("invalid " .. what .. " value (a " .. type(value) .. ")", 0)
end

local function position(capture, list) add(list, capture.first) end
local function constants(capture, list) add(list, unpack(capture.value, 1, capture.value.n)) end
local function argument(capture, list)
  local root = capture
  while root.up do root = root.up end
  if capture.value > root.n then error("reference to absent extra argument #" .. capture.value, 0) end
  add(list, root.arguments[capture.value])
end

local function whole(capture, list, text)
  add(list, took(capture, text))
  for i = 1, #capture do capture[i].kind(capture[i], list, text) end
end

local function group(capture, list, text)
  if capture.value == nil then nested(capture, list, text) end
end

-- The nearest group of that name before it, also before the captures around it.
local function back(capture, list, text)
  local at = capture
  while at.up do
    for i = at.place - 1, 1, -1 do
      local found = at.up[i]
      if found.kind == group and found.value == capture.value then return nested(found, list, text) end
    end
    at = at.up
  end
  error("back reference '" .. tostring(capture.value) .. "' not found", 0)
end

local function collect(capture, list, text)
  local result, count = {}, 0
  for i = 1, #capture do
    local inner = capture[i]
    if inner.kind == group and inner.value ~= nil then
      result[inner.value] = nested(inner, { n = 0 }, text)[1]
    else
      local values = valuesOf(inner, text)
      for k = 1, values.n do result[count + k] = values[k] end
      count = count + values.n
    end
  end
  add(list, result)
end

local function fold(capture, list, text)
  local values = capture[1] and valuesOf(capture[1], text)
  if not values or values.n == 0 then error("no initial value for fold capture", 0) end
  local result = values[1]
  for i = 2, #capture do
    values = valuesOf(capture[i], text)
    result = capture.value(result, unpack(values, 1, values.n))
  end
  add(list, result)
end

local function substitute(capture, list, text)
  local parts, from = {}, capture.first
  for i = 1, #capture do
    local inner = capture[i]
    local values = valuesOf(inner, text)
    parts[#parts + 1] = sub(text, from, inner.first - 1)
    if values.n > 0 then parts[#parts + 1] = textIn(values, "replacement") end
    from = values.n > 0 and inner.last or inner.first
  end
  parts[#parts + 1] = sub(text, from, capture.last - 1)
  add(list, concat(parts))
end

-- What p / value makes of the captures of p, by the type of the value.
local replacements = {}
replacements["function"] = function(capture, list, text)
  local values = nested(capture, { n = 0 }, text)
  add(list, capture.value(unpack(values, 1, values.n)))
end
function replacements.table(capture, list, text)
  local found = capture.value[nested(capture, { n = 0 }, text)[1]]
  if found ~= nil then add(list, found) end
end
function replacements.number(capture, list, text)
  if capture.value == 0 then return end
  local values = nested(capture, { n = 0 }, text)
  if values.n < capture.value then error("no capture '" .. capture.value .. "'", 0) end
  add(list, values[capture.value])
end
-- In "%0" to "%9" stand the text and the first captures, which count those within simple ones, too.
function replacements.string(capture, list, text)
  local found = {}
  local function gather(at)
    found[#found + 1] = at
    for i = 1, at.kind == whole and #at or at == capture and #at or 0 do
      if #found < 10 then gather(at[i]) end
    end
  end
  gather(capture)
  local parts, from = {}, 1
  for start, character, after in gmatch(capture.value, "()%%(.?)()") do
    parts[#parts + 1] = sub(capture.value, from, start - 1)
    from = after
    local digit = match(character, "%d")
    local at = digit and found[digit + 1]
    if not digit then
      parts[#parts + 1] = character
    elseif not at then
      error("invalid capture index (" .. digit .. ")", 0)
    elseif at == capture or at.kind == whole then
      parts[#parts + 1] = took(at, text)
    else
      local values = valuesOf(at, text)
      if values.n == 0 then error("no values in capture index " .. digit, 0) end
      parts[#parts + 1] = textIn(values, "capture")
    end
  end
  parts[#parts + 1] = sub(capture.value, from)
  add(list, concat(parts))
end

local function captures(pattern, kind, value)
  local run = runs[lpeg.P(pattern)]
  return new(function(text, at, within, rules)
    local own = { kind = kind, value = value, up = within, place = #within + 1, first = at }
    own.last = run(text, at, own, rules)
    if own.last then within[own.place] = own end
    return own.last
  end, lengths[pattern])
end

local function capturesHere(kind, value)
  return new(function(_, at, within)
    local place = #within + 1
    within[place] = { kind = kind, value = value, up = within, place = place, first = at, last = at }
    return at
  end, 0)
end

function lpeg.C(pattern) return captures(pattern, whole) end
function lpeg.Ct(pattern) return captures(pattern, collect) end
function lpeg.Cs(pattern) return captures(pattern, substitute) end
function lpeg.Cg(pattern, name) return captures(pattern, group, name) end
function lpeg.Cf(pattern, call) return captures(pattern, fold, call) end
function lpeg.Cp() return capturesHere(position) end
function lpeg.Cb(name) return capturesHere(back, name) end
function lpeg.Carg(number) return capturesHere(argument, number) end
function lpeg.Cc(...)
  if select("#", ...) == 0 then return lpeg.P(true) end
  return capturesHere(constants, { n = select("#", ...), ... })
end

-- The function decides while the text is matched.
function lpeg.Cmt(pattern, decide)
  local run = runs[lpeg.P(pattern)]
  return new(function(text, at, within, rules)
    local own = { up = within, place = #within + 1, first = at }
    own.last = run(text, at, own, rules)
    if not own.last then return end
    local values = nested(own, { n = 0 }, text)
    local results = { n = 0 }
    add(results, decide(text, own.last, unpack(values, 1, values.n)))
    local last = results[1]
    if not last then return end
    last = last == true and own.last or tonumber(last)
    if not last or last < own.last or last > #text + 1 then
      error("invalid position returned by match-time capture", 0)
    end
    if results.n > 1 then
      local value = { n = results.n - 1, unpack(results, 2, results.n) }
      within[own.place] =
        { kind = constants, value = value, up = within, place = own.place, first = at, last = last }
    end
    return last
  end)
end

-- ---------------------------------------------------------------- patterns

local function outOf(set)
  return new(function(text, at) return set[byte(text, at)] and at + 1 end, 1)
end
function lpeg.S(characters)
  local set = {}
  for i = 1, #characters do set[byte(characters, i)] = true end
  return outOf(set)
end
function lpeg.R(...)
  local set = {}
  for _, range in ipairs { ... } do
    if #range ~= 2 then error("range must have two characters", 2) end
    for i = byte(range, 1), byte(range, 2) do set[i] = true end
  end
  return outOf(set)
end

function lpeg.V(name)
  if name == nil then error("a rule needs a name", 2) end
  return new(function(text, at, within, rules)
    local rule = rules and rules[name]
    if not rule then error("rule '" .. tostring(name) .. "' used outside a grammar that has it", 0) end
    return rule(text, at, within, rules)
  end)
end

-- Its first element is a rule, or the name of one.
local function grammar(definitions)
  local rules, first = {}, definitions[1]
  for name, rule in next, definitions do
    if name ~= 1 or runs[rule] then rules[name] = runs[lpeg.P(rule)] end
  end
  local start = rules[1] or rules[first]
  if not start then error("grammar has no initial rule", 3) end
  return new(function(text, at, within) return start(text, at, within, rules) end)
end

local convert = { table = grammar }
function convert.boolean(value) return new(function(_, at) return value and at end, 0) end
convert["function"] = function(decide) return lpeg.Cmt(true, decide) end
function convert.number(count)
  if count < 0 then return -lpeg.P(-count) end
  return new(function(text, at) return at + count <= #text + 1 and at + count end, count)
end
function convert.string(wanted)
  if wanted == "" then return lpeg.P(true) end
  local length, first = #wanted, byte(wanted)
  return new(function(text, at)
    return byte(text, at) == first and sub(text, at, at + length - 1) == wanted and at + length
  end, length)
end

function lpeg.P(value)
  if runs[value] then return value end
  local make = convert[type(value)] or error("a " .. type(value) .. " is no pattern", 2)
  return make(value)
end

function operators.__mul(first, second)
  first, second = lpeg.P(first), lpeg.P(second)
  local run, follow = runs[first], runs[second]
  return new(function(text, at, within, rules)
    local middle = run(text, at, within, rules)
    if middle then return follow(text, middle, within, rules) end -- a tail call, as rules search by calling themselves
  end, lengths[first] and lengths[second] and lengths[first] + lengths[second])
end

function operators.__add(first, second)
  first, second = lpeg.P(first), lpeg.P(second)
  local run, other = runs[first], runs[second]
  return new(function(text, at, within, rules)
    local count = #within
    local last = run(text, at, within, rules)
    if last then return last end
    drop(within, count)
    return other(text, at, within, rules)
  end, lengths[first] == lengths[second] and lengths[first] or nil)
end

-- Looks from a place without taking anything, and drops the captures.
local function looks(pattern, back, wanted)
  local run = runs[lpeg.P(pattern)]
  return new(function(text, at, within, rules)
    local from = at - back
    local aside = { up = within, place = #within + 1, first = from }
    return (from > 0 and run(text, from, aside, rules) and true or false) == wanted and at
  end, 0)
end
function operators.__len(pattern) return looks(pattern, 0, true) end
function operators.__unm(pattern) return looks(pattern, 0, false) end
function operators.__sub(pattern, without) return -lpeg.P(without) * pattern end
function lpeg.B(pattern)
  return looks(pattern, lengths[lpeg.P(pattern)] or error("pattern may not have fixed length", 2), true)
end

-- At least so many, or at most if the number is negative.
function operators.__pow(pattern, number)
  local run = runs[lpeg.P(pattern)]
  return new(function(text, at, within, rules)
    local done = 0
    while number >= 0 or done < -number do
      local count = #within
      local last = run(text, at, within, rules)
      if not last then
        drop(within, count)
        break
      end
      if last == at and number >= 0 then error("loop body may accept empty string", 0) end
      at, done = last, done + 1
    end
    return done >= number and at
  end)
end

function operators.__div(pattern, value)
  return captures(pattern, replacements[type(value)] or error("invalid replacement value", 2), value)
end

-- The first values of its captures, or the place after what matched.
function lpeg.match(pattern, text, from, ...)
  local run = runs[lpeg.P(pattern)]
  text = type(text) == "number" and tostring(text) or text
  from = from or 1
  if from <= 0 then from = max(#text + from + 1, 1) end
  local all = { n = select("#", ...), arguments = { ... } }
  local last = run(text, min(from, #text + 1), all)
  if not last then return nil end
  local list = { n = 0 }
  for i = 1, #all do all[i].kind(all[i], list, text) end
  if list.n == 0 then return last end
  return unpack(list, 1, list.n)
end

function lpeg.type(value) return runs[value] and "pattern" or nil end
function lpeg.version() return "1.0.2" end
function lpeg.setmaxstack() end -- it grows as the scripts' own

function lpeg.locale(into)
  into = into or {}
  local classes = {
    alnum = "%w", alpha = "%a", cntrl = "%c", digit = "%d", graph = "[%w%p]", lower = "%l", print = "[%w%p ]",
    punct = "%p", space = "%s", upper = "%u", xdigit = "%x",
  }
  for name, class in pairs(classes) do
    local characters = {}
    for i = 0, 255 do characters[#characters + 1] = match(char(i), class) end
    into[name] = lpeg.S(concat(characters))
  end
  return into
end

operators.__index = lpeg
-- Scripts may call the operators, but change only a copy.
operators.__metatable = {}
for name, operator in pairs(operators) do operators.__metatable[name] = operator end

package.loaded.lpeg, _G.lpeg = lpeg, lpeg
