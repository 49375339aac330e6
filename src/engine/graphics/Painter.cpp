/*
 * Collects triangles that share a look and sends them to OpenGL together. The span overload of
 * Draw and AddQuads append to the batch, and a different look ends it. Finish moves the batch into
 * a PaintBuffer and passes that to the other Draw, which sets the state and issues the call. That
 * Draw finishes the batch first, so the order of the calls is kept. Apart from this, the code
 * keeps the list of layered things in the order in which they joined.
 */
#include "engine/graphics/Painter.h"

#include <epoxy/gl.h>

#include <algorithm>
#include <cstddef>

#include "engine/core/ToInt.h"
#include "engine/graphics/Material.h"
#include "engine/graphics/VertexLayout.h"

namespace engine {

static std::vector<Layered*> drawn;

const std::vector<Layered*>& Layered::All() {
  return drawn;
}
void Layered::JoinDrawing() {
  if (!std::exchange(isDrawn_, true)) drawn.push_back(this);
}
// Erasing keeps the order of the others, which decides between equal orders and depths. Leaving
// twice does nothing.
void Layered::LeaveDrawing() {
  if (std::exchange(isDrawn_, false)) std::erase(drawn, this);
}

uint32_t PaintColor(const Color& color) {
  const auto byte = [](float part) { return static_cast<uint32_t>(ToInt(Clamp01(part) * 255 + 0.5f)); };
  // Red is the lowest byte: opaque red is 0xFF0000FF. A part of 0.5 becomes 0.5 * 255 + 0.5 = 128.
  return byte(color.r) | byte(color.g) << 8 | byte(color.b) << 16 | byte(color.a) << 24;
}

void PaintBuffer::Swap(std::vector<PaintVertex>& vertices, std::vector<uint32_t>& indices) {
  vertices_.swap(vertices);
  indices_.swap(indices);
  isChanged_ = true;
}

void PaintBuffer::Bind() const {
  // The OpenGL objects are made at the first bind, so a buffer can be filled before there is a
  // context. The vertex array remembers the index buffer and the attributes; unchanged content
  // needs no more than its bind.
  const bool isNew = !layout_.Name();
  glBindVertexArray(isNew ? layout_.Make() : layout_.Name());
  if (!isNew && !isChanged_) return;
  glBindBuffer(GL_ARRAY_BUFFER, isNew ? vertexMemory_.Make() : vertexMemory_.Name());
  glBufferData(GL_ARRAY_BUFFER, vertices_.size() * sizeof(PaintVertex), vertices_.data(), GL_DYNAMIC_DRAW);
  // This binding is stored in the bound vertex array, so it has to come after that one's bind.
  glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, isNew ? indexMemory_.Make() : indexMemory_.Name());
  glBufferData(GL_ELEMENT_ARRAY_BUFFER, indices_.size() * sizeof(uint32_t), indices_.data(), GL_DYNAMIC_DRAW);
  if (isNew) {
    SetAttribute(Attribute::Position, sizeof(PaintVertex), offsetof(PaintVertex, position));
    SetAttribute(Attribute::Texel, sizeof(PaintVertex), offsetof(PaintVertex, uv));
    SetAttribute(Attribute::Color, sizeof(PaintVertex), offsetof(PaintVertex, color));
  }
  isChanged_ = false;
}

Painter::Painter(Vector2 size, const Matrix4* cameraToClip) : size_(size) {
  if (cameraToClip) cameraToClip_ = *cameraToClip;
}

// False where the clip rectangle leaves nothing.
bool Painter::Use(const Look& look) const {
  const auto set = [](unsigned ability, bool on) { (on ? glEnable : glDisable)(ability); };
  set(GL_SCISSOR_TEST, look.clip.has_value());
  if (look.clip) {
    const int left = std::lround(std::clamp(look.clip->Left(), 0.0f, size_.x));
    const int right = std::lround(std::clamp(look.clip->Right(), 0.0f, size_.x));
    const int bottom = std::lround(std::clamp(look.clip->Bottom(), 0.0f, size_.y));
    const int top = std::lround(std::clamp(look.clip->Top(), 0.0f, size_.y));
    // OpenGL rejects a negative width or height, so an empty or reversed rectangle ends here.
    // Edges at 10.4 and 20.6 become 10 and 21, a width of 11.
    if (left >= right || bottom >= top) return false;
    glScissor(left, bottom, right - left, top - bottom);
  }
  set(GL_DEPTH_TEST, cameraToClip_.has_value());
  static const Held<Shader> flat = Shader::Find("Flat");
  const Shader* shader = look.material ? look.material->GetShader() : nullptr;
  (shader ? shader : flat.Get())->Use(look.toClip, look.material, look.texture);
  return true;
}

void Painter::Continue(const Look& look) {
  // The batch must go out while look_ is still the look it was gathered with.
  if (!(look == look_)) Finish();
  look_ = look;
}

void Painter::Draw(const Matrix4& toClip, std::span<const PaintVertex> vertices,
                   std::span<const uint32_t> indices, const Texture* texture, const Material* material,
                   const Rect* clipInPixels) {
  Continue({toClip, texture, material, clipInPixels ? std::optional(*clipInPixels) : std::nullopt});
  const uint32_t start = vertices_.size();
  vertices_.insert(vertices_.end(), vertices.begin(), vertices.end());
  // Indices count from the caller's first vertex. After four vertices kept back, 0 1 2 become 4 5
  // 6.
  for (const uint32_t index : indices) indices_.push_back(start + index);
}

std::span<PaintVertex> Painter::AddQuads(size_t count, const Texture* texture, const Material* material) {
  // Throws std::bad_optional_access for a painter without a camera's matrix.
  Continue({cameraToClip_.value(), texture, material});
  const size_t start = vertices_.size();
  vertices_.resize(start + count * 4);
  for (uint32_t first = start; first < vertices_.size(); first += 4)
    for (const uint32_t corner : {0, 1, 2, 0, 2, 3}) indices_.push_back(first + corner);
  // The span points into the batch, which a later call may move or hand over.
  return std::span(vertices_).subspan(start);
}

void Painter::Cover(const Material& material, const Texture* texture, const Matrix4& toClip) {
  // One triangle, twice as wide and high as the view, covers the square from -1 to 1 without a
  // seam.
  const PaintVertex corners[] = {{{-1, -1}}, {{-1, 3}}, {{3, -1}}};
  const uint32_t indices[] = {0, 1, 2};
  Draw(toClip, corners, indices, texture, &material);
  Finish();
}

void Painter::Finish() {
  if (indices_.empty()) return;
  static PaintBuffer passing;
  passing.Swap(vertices_, indices_);  // keeps the room of both
  // The batch must be empty before Draw, which calls Finish again; that inner call then returns at
  // once.
  vertices_.clear();
  indices_.clear();
  Draw(look_.toClip, passing, look_.texture, look_.material, look_.clip ? &*look_.clip : nullptr);
}

void Painter::Draw(const Matrix4& toClip, const PaintBuffer& buffer, const Texture* texture,
                   const Material* material, const Rect* clipInPixels, size_t firstIndex, size_t indexCount) {
  Finish();
  // A start below the count keeps the subtraction further down from wrapping around. The default
  // count is cut to what remains.
  if (!GraphicsMemory::HasContext() || firstIndex >= buffer.IndexCount()) return;
  const Look look{toClip, texture, material, clipInPixels ? std::optional(*clipInPixels) : std::nullopt};
  if (!Use(look)) return;
  buffer.Bind();
  SetWorld(Matrix4());
  glDrawElements(GL_TRIANGLES, std::min(indexCount, buffer.IndexCount() - firstIndex), GL_UNSIGNED_INT,
                 reinterpret_cast<const void*>(firstIndex * sizeof(uint32_t)));
}

}  // namespace engine
