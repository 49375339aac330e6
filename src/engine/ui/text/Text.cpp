#include "engine/ui/text/Text.h"

#include "engine/codecs/Unicode.h"
#include "engine/core/Class.h"
#include "engine/graphics/Texture.h"
#include "engine/ui/Canvas.h"

namespace engine {

void Text::SetContent(const std::string& content) {
  if (content_ == content) return;
  content_ = content;
  units_ = ToUtf16(content);
  Forget();
  MarkVertices();
  MarkLayout();
}

Font* Text::GetFont() const {
  return font_ ? font_.Get() : &Font::Default();
}
void Text::SetFont(Font* font) {
  if (font_ == font) return;
  font_ = font;
  Forget();
  MarkVertices();
  MarkLayout();
}

Texture* Text::GetTexture() const {
  return GetFont()->Atlas();
}

// ---------------------------------------------------------------- sizes

float Text::PixelsPerUnit() const {
  const Canvas* canvas = Owner() ? GetCanvas() : nullptr;
  return canvas && canvas->ScaleFactor() > 0 ? canvas->ScaleFactor() : 1;
}

TextSettings Text::Settings(Vector2 extentsInPixels) const {
  TextSettings settings;
  settings.font = GetFont();
  settings.size = float(fontSize_);
  settings.pixelsPerUnit = PixelsPerUnit();
  settings.style = style_;
  settings.color = GetColor();
  settings.anchor = alignment_;
  settings.lineSpacing = lineSpacing_;
  settings.isRich = isRich_;
  settings.wraps = wraps_;
  settings.truncates = truncates_;
  settings.alignsByGeometry = alignsByGeometry_;
  settings.extents = extentsInPixels;
  settings.pivot = GetRect().Pivot();
  return settings;
}

float Text::PreferredWidth() const {
  const float scale = PixelsPerUnit();
  if (preferredWidth_ < 0 || measuredScale_ != scale) {
    preferredWidth_ = TextGenerator::PreferredWidth(units_, Settings({})) / scale;
    preferredHeight_ = -1;
    measuredScale_ = scale;
  }
  return preferredWidth_;
}

float Text::PreferredHeight() const {
  const float scale = PixelsPerUnit(), width = GetRect().Size().x;
  if (preferredHeight_ < 0 || measuredScale_ != scale || measuredWidth_ != width) {
    preferredHeight_ = TextGenerator::PreferredHeight(units_, Settings({width * scale, 0})) / scale;
    if (measuredScale_ != scale) preferredWidth_ = -1;
    measuredScale_ = scale;
    measuredWidth_ = width;
  }
  return preferredHeight_;
}

// ---------------------------------------------------------------- geometry

void Text::BuildMesh(UiMesh& mesh) {
  AddQuads(Generate(units_), mesh);
}

const std::vector<PaintVertex>& Text::Generate(std::u16string_view text) {
  generator_.Generate(text, Settings());
  return generator_.Vertices();
}

void Text::AddQuads(std::span<const PaintVertex> vertices, UiMesh& mesh) const {
  const float unit = 1 / PixelsPerUnit();
  for (size_t i = 0; i + 4 < vertices.size(); i += 4) {
    if (vertices[i].position.x == vertices[i + 2].position.x) continue;  // tags and blanks
    if (vertices[i].uv == vertices[i + 2].uv) continue;                  // room for a picture
    PaintVertex corners[4];
    for (int corner = 0; corner < 4; ++corner) {
      corners[corner] = vertices[i + corner];
      corners[corner].position *= unit;
    }
    mesh.AddQuad(corners);
  }
}

void Describe(Class<Text>& type) {
  using enum Anchor;
  using enum FontStyle;
  type.Base<Graphic>()
      .Scriptable()
      .Enum<UpperLeft, UpperCenter, UpperRight, MiddleLeft, MiddleCenter, MiddleRight, LowerLeft, LowerCenter,
            LowerRight>()
      .Enum<Normal, Bold, Italic, BoldItalic>()
      .Field<&Text::Content, &Text::SetContent>()
      .Field<&Text::FontSize, &Text::SetFontSize>()
      .Field<&Text::Style, &Text::SetStyle>()
      .Field<&Text::Alignment, &Text::SetAlignment>()
      .Field<&Text::LineSpacing, &Text::SetLineSpacing>()
      .Field<&Text::IsRich, &Text::SetIsRich>()
      .Field<&Text::Wraps, &Text::SetWraps>()
      .Field<&Text::Truncates, &Text::SetTruncates>()
      .Field<&Text::AlignsByGeometry, &Text::SetAlignsByGeometry>()
      .Property<&Text::GetFont, &Text::SetFont>("Font")
      .AllowNil()
      .Property<&Text::PreferredWidth>()
      .Property<&Text::PreferredHeight>();
}

}  // namespace engine
