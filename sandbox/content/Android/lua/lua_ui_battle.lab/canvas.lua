-- On the canvas of a scene that brings its own screen: that lies among the other screens.
local Canvas = {}

function Canvas.Awake(_, object) object:Get("Canvas").Camera = GameMain.Instance.m_kUI2DRenderCamera end

return Canvas
