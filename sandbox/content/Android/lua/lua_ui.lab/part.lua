-- The object at a path below another one, such as the icon of a row.
return function(object, path) return object:GetTransform():Child(path).Owner end
