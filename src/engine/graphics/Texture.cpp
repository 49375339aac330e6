#include "engine/graphics/Texture.h"

#include <epoxy/gl.h>

#include <algorithm>
#include <cstring>
#include <utility>

#include "engine/core/Class.h"

namespace engine {

constexpr int bytesPerPixel = 4;

Texture::Texture(Picture picture)
    : width_(picture.width),
      height_(picture.height),
      picture_(std::move(picture)),
      endOfChangedRows_(height_) {}

Texture::Texture(int width, int height)
    : Texture(Picture{width, height, std::vector<uint8_t>(size_t(width) * height * bytesPerPixel)}) {}

Texture* Texture::White() {
  static const Held<Texture> white = [] {
    Held<Texture> texture = MakeAsset<Texture>(Picture{1, 1, {255, 255, 255, 255}});
    texture->SetSmooth(false);  // much faster where the processor draws
    return texture;
  }();
  return white;
}

void Texture::SetWrap(Wrap wrap) {
  wrap_ = wrap;
  isSamplingChanged_ = true;
}

void Texture::SetSmooth(bool smooth) {
  isSmooth_ = smooth;
  isSamplingChanged_ = true;
}

void Texture::SetMipmaps(bool mipmaps) {
  hasMipmaps_ = mipmaps;
  isSamplingChanged_ = true;
}

void Texture::SetPixels(const Picture& picture, int x, int y) {
  const int left = std::max(x, 0), right = std::min(x + picture.width, width_);
  const int bottom = std::max(y, 0), top = std::min(y + picture.height, picture_.height);
  if (left >= right || bottom >= top) return;
  for (int row = bottom; row < top; ++row)
    std::memcpy(&picture_.pixels[(size_t(row) * width_ + left) * bytesPerPixel],
                &picture.pixels[(size_t(row - y) * picture.width + left - x) * bytesPerPixel],
                size_t(right - left) * bytesPerPixel);
  const bool wasChanged = firstChangedRow_ < endOfChangedRows_;
  firstChangedRow_ = wasChanged ? std::min(firstChangedRow_, bottom) : bottom;
  endOfChangedRows_ = wasChanged ? std::max(endOfChangedRows_, top) : top;
}

void Texture::Bind(int unit) const {
  glActiveTexture(GL_TEXTURE0 + unit);
  Update();
  if (isSamplingChanged_) Apply();
}

void Texture::Update() const {
  const bool isNew = !memory_.Name();
  glBindTexture(GL_TEXTURE_2D, isNew ? memory_.Make() : memory_.Name());
  if (isNew) {
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, width_, height_, 0, GL_RGBA, GL_UNSIGNED_BYTE,
                 picture_.pixels.data());
    isSamplingChanged_ = true;
  } else if (firstChangedRow_ < endOfChangedRows_) {
    glTexSubImage2D(GL_TEXTURE_2D, 0, 0, firstChangedRow_, width_, endOfChangedRows_ - firstChangedRow_,
                    GL_RGBA, GL_UNSIGNED_BYTE,
                    &picture_.pixels[size_t(firstChangedRow_) * width_ * bytesPerPixel]);
    isSamplingChanged_ |= hasMipmaps_;
  }
  firstChangedRow_ = endOfChangedRows_ = 0;
}

void Texture::Apply() const {
  const int edge = wrap_ == Wrap::Repeat ? GL_REPEAT : GL_CLAMP_TO_EDGE;
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, edge);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, edge);
  const int filter = isSmooth_ ? GL_LINEAR : GL_NEAREST;
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, filter);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER,
                  !hasMipmaps_ ? filter
                  : isSmooth_  ? GL_LINEAR_MIPMAP_NEAREST
                               : GL_NEAREST_MIPMAP_NEAREST);
  if (hasMipmaps_) glGenerateMipmap(GL_TEXTURE_2D);
  isSamplingChanged_ = false;
}

void Describe(Class<Texture>& type) {
  // The script that takes a new one holds it.
  using enum Texture::Wrap;
  type.Scriptable()
      .Enum<Repeat, Clamp>()
      .Static<[](int width, int height) {
        return new Texture(std::clamp(width, 1, Picture::largestSide),
                           std::clamp(height, 1, Picture::largestSide));
      }>("New")
      .StaticProperty<&Texture::White>()
      .Property<&Texture::Width>()
      .Property<&Texture::Height>()
      .Property<&Texture::Name, &Texture::SetName>()
      .Field<&Texture::GetWrap, &Texture::SetWrap>("Wrap")
      .Field<&Texture::IsSmooth, &Texture::SetSmooth>()
      .Field<&Texture::HasMipmaps, &Texture::SetMipmaps>();
}

}  // namespace engine
