-- On an army of the classic battle. The panels show the names of the groups' objects, so these get the player's words.
local text = require("ui/text")

local Army = {}

function Army.Awake(_, object)
  for name, id in pairs {Tanks = 20002060, Infantry = 20002061, Mechas = 20002062, Aircraft = 20002063} do
    object:GetTransform():Child(name).Owner.Name = text.Of(id)
  end
end

return Army
