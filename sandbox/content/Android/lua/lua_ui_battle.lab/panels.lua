-- Gives a screen of the classic battle the functions that take the groups' panels.
return function(screen)
  local function Into(row)
    return function(bar, words)
      bar:GetTransform():SetParent(row.value, false)
      words:GetTransform():SetParent(bar:GetTransform(), false)
    end
  end
  screen.left, screen.right = {}, {}
  screen.AddLeft, screen.AddRight = Into(screen.left), Into(screen.right)
  return screen
end
