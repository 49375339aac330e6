-- The modules cjson and cjson.safe. The library in C counts bytes in an int, ends the program when there is no
-- memory, and loses what it holds when only the scripts have none left. Texts are short enough here, and memory is
-- ample enough, that none of this happens.
local collectgarbage, error, next, pcall, type = collectgarbage, error, next, pcall, type
local max, min = math.max, math.min
local open = openJson
openJson = nil
local longest, mostMemory = 4 * 2 ^ 20, 128 * 2 ^ 10 -- bytes; kilobytes

local function check(length)
  if length > longest then error("the JSON is too long", 3) end
  if collectgarbage("count") > mostMemory then collectgarbage() end
  if collectgarbage("count") > mostMemory then error("not enough memory", 3) end
end

-- How long the text of a value can get. One that is nested without end is too long. Arrays with gaps are filled up
-- with nulls, as far as encode_sparse_array below allows.
local function lengthOf(value, before)
  if type(value) == "string" then return before + 6 * #value + 3 end
  local length = before + 32
  if type(value) ~= "table" then return length end
  local count, last = 0, 0
  for key, inner in next, value do
    if length > longest then return length end
    length = lengthOf(inner, lengthOf(key, length))
    count = count + 1
    if type(key) == "number" and key > last then last = key end
  end
  return length + 5 * min(last, max(10 * count, 100))
end

local function new()
  local cjson = open()
  local encode, decode, sparse = cjson.encode, cjson.decode, cjson.encode_sparse_array
  cjson.encode_keep_buffer(false)
  function cjson.encode_keep_buffer() return false end
  function cjson.encode_sparse_array(convert, ratio, safe)
    if ratio and not (ratio >= 1 and ratio <= 10) or safe and not (safe <= 100) then
      error("expected a ratio from 1 to 10, and at most 100 safe places", 2)
    end
    return sparse(convert, ratio, safe)
  end
  function cjson.encode(value, ...)
    check(lengthOf(value, 0))
    return encode(value, ...)
  end
  function cjson.decode(text, ...)
    check(type(text) == "string" and #text or 0)
    return decode(text, ...)
  end
  cjson.new = new
  return cjson
end

-- Gives nothing and the message in place of an error.
local function newSafe()
  local cjson = new()
  for _, name in next, { "encode", "decode" } do
    local convert = cjson[name]
    cjson[name] = function(...)
      local done, result = pcall(convert, ...)
      if done then return result end
      return nil, result
    end
  end
  cjson.new = newSafe
  return cjson
end

package.loaded.cjson, package.loaded["cjson.safe"] = new(), newSafe()
