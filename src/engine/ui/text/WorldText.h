#pragma once

#include <string>

#include "engine/graphics/PaintedRenderer.h"
#include "engine/ui/text/TextGenerator.h"

namespace engine {

// A text in the world, facing back along its object's forward axis. Tags in it show as they are.
class WorldText : public PaintedRenderer {
 public:
  const std::string& Content() const { return content_; }
  void SetContent(const std::string& content) { Set(content_, content); }
  const Color& GetColor() const { return color_; }
  void SetColor(const Color& color) { Set(color_, color); }
  // The height of the letters, in units of the world.
  float Size() const { return size_; }
  void SetSize(float size) { Set(size_, size); }
  // The point of the text that lies at the object's position.
  Anchor GetAnchor() const { return anchor_; }
  void SetAnchor(Anchor anchor) { Set(anchor_, anchor); }
  FontStyle Style() const { return style_; }
  void SetStyle(FontStyle style) { Set(style_, style); }

  // Only what lies between the left and the right edge of this one is drawn, if there is one.
  Ref<Renderer> clipArea;

  // Up to date after any change, without waiting for the next frame.
  Bounds LocalBounds() const override;
  void Paint(Painter& painter, const Camera& camera) override;

 private:
  friend void Describe(Class<WorldText>& type);

  void Build() const;

  template <class T>
  void Set(T& part, const T& value) {
    if (part == value) return;
    part = value;
    isStale_ = true;
  }

  std::string content_;
  Color color_ = Color::White();
  float size_ = 1;
  Anchor anchor_ = Anchor::MiddleCenter;
  FontStyle style_ = FontStyle::Normal;

  mutable bool isStale_ = true;
  mutable int builds_ = 0;  // of the font's atlas, when it was laid out
  mutable std::vector<PaintVertex> vertices_;
  mutable Bounds bounds_;
};

}  // namespace engine
