#include "ui/widgets/TiledImage.h"

#include "engine/core/Class.h"
#include "engine/ui/Canvas.h"

void TiledImage::OnResized() {
  const engine::Texture* texture = GetTexture();
  const engine::Canvas* canvas = GetCanvas();
  if (!texture || !canvas) return;
  SetTextureArea(
      {0, 0, 1, GetRect().Size().y * canvas->ScaleFactor() / static_cast<float>(texture->Height())});
}

void Describe(engine::Class<TiledImage>& type) {
  type.Base<engine::TextureImage>();
}
