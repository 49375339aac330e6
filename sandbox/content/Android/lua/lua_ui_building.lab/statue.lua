-- What the program asks of the scripts about statues.
local text = require("ui/text")

logic_statue = {}

-- All are of one class and level.
function logic_statue.GetStatueNameByClassLevel() return text.Of(20003007) end
