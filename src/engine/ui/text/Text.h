#pragma once

#include <span>
#include <string>

#include "engine/ui/Graphic.h"
#include "engine/ui/layout/LayoutPart.h"
#include "engine/ui/text/TextGenerator.h"

namespace engine {

// Shows a text. Its lengths and positions count 16-bit units.
class Text : public Graphic, public LayoutPart {
 public:
  const std::string& Content() const { return content_; }
  virtual void SetContent(const std::string& content);
  const std::u16string& Units() const { return units_; }  // the content in UTF-16
  Font* GetFont() const;
  void SetFont(Font* font);  // none: the default one
  int FontSize() const { return fontSize_; }
  void SetFontSize(int size) { Set(fontSize_, size); }
  FontStyle Style() const { return style_; }
  void SetStyle(FontStyle style) { Set(style_, style); }
  Anchor Alignment() const { return alignment_; }
  void SetAlignment(Anchor alignment) { Set(alignment_, alignment); }
  float LineSpacing() const { return lineSpacing_; }  // times the font's own
  void SetLineSpacing(float spacing) { Set(lineSpacing_, spacing); }
  bool IsRich() const { return isRich_; }  // tags take effect
  void SetIsRich(bool is) { Set(isRich_, is); }
  bool Wraps() const { return wraps_; }
  void SetWraps(bool wraps) { Set(wraps_, wraps); }
  bool Truncates() const { return truncates_; }
  void SetTruncates(bool truncates) { Set(truncates_, truncates); }
  bool AlignsByGeometry() const { return alignsByGeometry_; }
  void SetAlignsByGeometry(bool aligns) { Set(alignsByGeometry_, aligns); }

  // Up to date after any change, without waiting for the layout pass.
  virtual float PreferredWidth() const;
  virtual float PreferredHeight() const;
  LayoutSizes SizesAlong(Axis axis) const override {
    return {.preferred = axis == Axis::Horizontal ? PreferredWidth() : PreferredHeight()};
  }

  // For widgets that lay out another text with the same settings: what the generator gives is in pixels, a
  // mesh in units.
  TextSettings Settings(Vector2 extentsInPixels) const;
  TextSettings Settings() const { return Settings(GetRect().Size() * PixelsPerUnit()); }
  float PixelsPerUnit() const;
  // Holds the result of the last layout.
  const TextGenerator& Generator() const { return generator_; }
  Texture* GetTexture() const override;

 protected:
  void BuildMesh(UiMesh& mesh) override;
  bool SnapsToPixels() const override { return true; }
  // Lays out a text, which may be another than the own one; the vertices are in pixels.
  const std::vector<PaintVertex>& Generate(std::u16string_view text);
  // Adds such vertices in units, without those that show nothing and without the trailing quad.
  void AddQuads(std::span<const PaintVertex> vertices, UiMesh& mesh) const;

 private:
  friend void Describe(Class<Text>& type);
  void Forget() { preferredWidth_ = preferredHeight_ = -1; }

  template <class T>
  void Set(T& part, const T& value) {
    if (part == value) return;
    part = value;
    Forget();
    MarkVertices();
    MarkLayout();
  }

  std::string content_;
  Held<Font> font_;
  int fontSize_ = 14;
  FontStyle style_ = FontStyle::Normal;
  Anchor alignment_ = Anchor::UpperLeft;
  float lineSpacing_ = 1;
  bool isRich_ = true;
  bool wraps_ = true;
  bool truncates_ = false;
  bool alignsByGeometry_ = false;
  TextGenerator generator_;
  std::u16string units_;
  // Below 0 until they are asked for.
  mutable float preferredWidth_ = -1, preferredHeight_ = -1;
  mutable float measuredScale_ = 0, measuredWidth_ = 0;  // at which they were measured
};

}  // namespace engine
