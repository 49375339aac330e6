-- Vectors, quaternions, colours and rectangles: plain tables with arithmetic.
local sqrt, sin, cos, rad = math.sqrt, math.sin, math.cos, math.rad
local ipairs, setmetatable, tonumber, tostring, concat = ipairs, setmetatable, tonumber, tostring, table.concat

-- Vector3(1, 2, 3) and Vector3.New(1, 2, 3) make one.
local function kind(name, new)
  local type = { New = new }
  type.__index = type
  _G[name] = setmetatable(type, { __call = function(_, ...) return new(...) end })
  return type
end

local function text(names)
  return function(self)
    local parts = {}
    for i, name in ipairs(names) do parts[i] = tostring(self[name]) end
    return "(" .. concat(parts, ", ") .. ")"
  end
end

local Vector2, Vector3, Vector4, Quaternion, Color, Rect

Vector2 = kind("Vector2", function(x, y) return setmetatable({ x = x or 0, y = y or 0 }, Vector2) end)
Vector2.__tostring = text({ "x", "y" })
function Vector2.__add(a, b) return Vector2.New(a.x + b.x, a.y + b.y) end
function Vector2.__sub(a, b) return Vector2.New(a.x - b.x, a.y - b.y) end
function Vector2.__unm(a) return Vector2.New(-a.x, -a.y) end
function Vector2.__eq(a, b) return a.x == b.x and a.y == b.y end
function Vector2.__mul(a, b)
  if tonumber(a) then a, b = b, a end
  if tonumber(b) then return Vector2.New(a.x * b, a.y * b) end
  return Vector2.New(a.x * b.x, a.y * b.y)
end
function Vector2.__div(a, by) return Vector2.New(a.x / by, a.y / by) end
function Vector2:Length() return sqrt(self.x * self.x + self.y * self.y) end
function Vector2:Normalized()
  local length = self:Length()
  return length > 0 and self / length or Vector2.New()
end
function Vector2.Dot(a, b) return a.x * b.x + a.y * b.y end
function Vector2.Distance(a, b) return (a - b):Length() end
function Vector2.Lerp(from, to, fraction) return from + (to - from) * fraction end

Vector3 = kind("Vector3", function(x, y, z)
  return setmetatable({ x = x or 0, y = y or 0, z = z or 0 }, Vector3)
end)
Vector3.__tostring = text({ "x", "y", "z" })
function Vector3.__add(a, b) return Vector3.New(a.x + b.x, a.y + b.y, a.z + b.z) end
function Vector3.__sub(a, b) return Vector3.New(a.x - b.x, a.y - b.y, a.z - b.z) end
function Vector3.__unm(a) return Vector3.New(-a.x, -a.y, -a.z) end
function Vector3.__eq(a, b) return a.x == b.x and a.y == b.y and a.z == b.z end
function Vector3.__mul(a, b)
  if tonumber(a) then a, b = b, a end
  if tonumber(b) then return Vector3.New(a.x * b, a.y * b, a.z * b) end
  return Vector3.New(a.x * b.x, a.y * b.y, a.z * b.z)
end
function Vector3.__div(a, by) return Vector3.New(a.x / by, a.y / by, a.z / by) end
function Vector3:Length() return sqrt(Vector3.Dot(self, self)) end
function Vector3:Normalized()
  local length = self:Length()
  return length > 0 and self / length or Vector3.New()
end
function Vector3.Dot(a, b) return a.x * b.x + a.y * b.y + a.z * b.z end
function Vector3.Cross(a, b)
  return Vector3.New(a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x)
end
function Vector3.Distance(a, b) return (a - b):Length() end
function Vector3.Lerp(from, to, fraction) return from + (to - from) * fraction end
function Vector3.One() return Vector3.New(1, 1, 1) end
function Vector3.Up() return Vector3.New(0, 1, 0) end
function Vector3.Right() return Vector3.New(1, 0, 0) end
function Vector3.Forward() return Vector3.New(0, 0, 1) end

Vector4 = kind("Vector4", function(x, y, z, w)
  return setmetatable({ x = x or 0, y = y or 0, z = z or 0, w = w or 0 }, Vector4)
end)
Vector4.__tostring = text({ "x", "y", "z", "w" })
function Vector4.__eq(a, b) return a.x == b.x and a.y == b.y and a.z == b.z and a.w == b.w end
function Vector4.__add(a, b) return Vector4.New(a.x + b.x, a.y + b.y, a.z + b.z, a.w + b.w) end
function Vector4.__sub(a, b) return Vector4.New(a.x - b.x, a.y - b.y, a.z - b.z, a.w - b.w) end
function Vector4.__mul(a, by) return Vector4.New(a.x * by, a.y * by, a.z * by, a.w * by) end

Quaternion = kind("Quaternion", function(x, y, z, w)
  return setmetatable({ x = x or 0, y = y or 0, z = z or 0, w = w or 1 }, Quaternion)
end)
Quaternion.__tostring = text({ "x", "y", "z", "w" })
Quaternion.__eq = Vector4.__eq
function Quaternion.AngleAxis(degrees, axis)
  local half = rad(degrees) / 2
  local unit = axis:Normalized() * sin(half)
  return Quaternion.New(unit.x, unit.y, unit.z, cos(half))
end
-- Turns about z, then x, then y.
function Quaternion.Euler(x, y, z)
  if not tonumber(x) then x, y, z = x.x, x.y, x.z end
  return Quaternion.AngleAxis(y, Vector3.Up()) * Quaternion.AngleAxis(x, Vector3.Right())
    * Quaternion.AngleAxis(z, Vector3.Forward())
end
function Quaternion:Inverse() return Quaternion.New(-self.x, -self.y, -self.z, self.w) end
-- Of a turn: first b, then a. Of a point: turned by a.
function Quaternion.__mul(a, b)
  if not b.w then
    local axis = Vector3.New(a.x, a.y, a.z)
    local across = Vector3.Cross(axis, b) * 2
    return b + across * a.w + Vector3.Cross(axis, across)
  end
  return Quaternion.New(
    a.w * b.x + a.x * b.w + a.y * b.z - a.z * b.y,
    a.w * b.y + a.y * b.w + a.z * b.x - a.x * b.z,
    a.w * b.z + a.z * b.w + a.x * b.y - a.y * b.x,
    a.w * b.w - a.x * b.x - a.y * b.y - a.z * b.z)
end

Color = kind("Color", function(r, g, b, a)
  return setmetatable({ r = r or 0, g = g or 0, b = b or 0, a = a or 1 }, Color)
end)
Color.__tostring = text({ "r", "g", "b", "a" })
function Color.__eq(a, b) return a.r == b.r and a.g == b.g and a.b == b.b and a.a == b.a end
function Color.__add(a, b) return Color.New(a.r + b.r, a.g + b.g, a.b + b.b, a.a + b.a) end
function Color.__sub(a, b) return Color.New(a.r - b.r, a.g - b.g, a.b - b.b, a.a - b.a) end
function Color.__mul(a, b)
  if tonumber(b) then return Color.New(a.r * b, a.g * b, a.b * b, a.a * b) end
  return Color.New(a.r * b.r, a.g * b.g, a.b * b.b, a.a * b.a)
end
function Color.Lerp(from, to, fraction)
  local rest = 1 - fraction
  return Color.New(from.r * rest + to.r * fraction, from.g * rest + to.g * fraction, from.b * rest + to.b * fraction,
    from.a * rest + to.a * fraction)
end
function Color.White() return Color.New(1, 1, 1, 1) end
function Color.Black() return Color.New(0, 0, 0, 1) end
function Color.Clear() return Color.New(0, 0, 0, 0) end

-- Lower left corner and size.
Rect = kind("Rect", function(x, y, width, height)
  return setmetatable({ x = x or 0, y = y or 0, width = width or 0, height = height or 0 }, Rect)
end)
Rect.__tostring = text({ "x", "y", "width", "height" })
function Rect.__eq(a, b) return a.x == b.x and a.y == b.y and a.width == b.width and a.height == b.height end
function Rect:Center() return Vector2.New(self.x + self.width / 2, self.y + self.height / 2) end
function Rect:Contains(point)
  return point.x >= self.x and point.x < self.x + self.width and point.y >= self.y
    and point.y < self.y + self.height
end
