-- Texts and numbers as screens show them.
local text = {}

-- In the player's language; more arguments fill its gaps.
function text.Of(id, ...)
  local arguments = {...}
  for i, value in ipairs(arguments) do arguments[i] = tostring(value) end
  return LC_DBHelper.GetString(id, arguments)
end

-- 1234567 is "1,234,567".
function text.Number(number)
  local digits = string.format("%d", tonumber(number))
  local first = (#digits - 1) % 3 + 1
  return digits:sub(1, first) .. digits:sub(first + 1):gsub("(%d%d%d)", ",%1")
end

-- What players write, for an InlineText: a joiner that nobody sees keeps each of its tags from taking effect.
function text.Plain(words) return (words:gsub("[<%[]", "%0\205\143")) end

return text
