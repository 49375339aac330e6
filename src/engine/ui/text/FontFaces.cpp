#include "engine/ui/text/FontFaces.h"

#include <ft2build.h>
#include <hb.h>

#include <algorithm>

#include "engine/codecs/Unicode.h"
#include "engine/core/Log.h"
#include FT_FREETYPE_H
#include FT_OUTLINE_H

namespace engine {

struct Font::Faces::Library {
  FT_Library library = nullptr;
  Library() { FT_Init_FreeType(&library); }
  ~Library() { FT_Done_FreeType(library); }
};

struct Font::Faces::Face {
  FT_Face face = nullptr;
  hb_font_t* shaper = nullptr;
  int size = 0;
  bool mustEmbolden = false;

  ~Face() {
    hb_font_destroy(shaper);
    if (face) FT_Done_Face(face);
  }
  void SetSize(int pixels) {
    if (size == pixels) return;
    size = pixels;
    FT_Set_Pixel_Sizes(face, 0, pixels);
    hb_font_set_scale(shaper, pixels * 64, pixels * 64);
  }
  bool Load(uint32_t glyph) const {
    return !FT_Load_Glyph(face, glyph, FT_LOAD_TARGET_LIGHT | FT_LOAD_NO_BITMAP);
  }
};

static int Pixels(FT_Pos in64ths) {
  return static_cast<int>((in64ths + 32) >> 6);
}
static bool IsBold(FontStyle style) {
  return style == FontStyle::Bold || style == FontStyle::BoldItalic;
}
static bool IsItalic(FontStyle style) {
  return style == FontStyle::Italic || style == FontStyle::BoldItalic;
}

Font::Faces::Faces(std::vector<File> files)
    : library_(std::make_unique<Library>()), files_(std::move(files)) {
  const Face* first = nullptr;
  for (int i = 0; i < static_cast<int>(files_.size()) && !first; ++i) first = Open(i, FontStyle::Normal);
  if (!first) {
    Log::Error("No font was found; texts stay empty");
    return;
  }
  const float unit = first->face->units_per_EM;
  ascent_ = float(first->face->ascender) / unit;
  descent_ = -float(first->face->descender) / unit;
}

Font::Faces::~Faces() {
  faces_.clear();
}

Font::Faces::Face* Font::Faces::Open(int file, FontStyle style) {
  const bool isBold = IsBold(style);
  const auto [place, isNew] = faces_.try_emplace({file, isBold});
  std::unique_ptr<Face>& opened = place->second;
  if (!isNew) return opened.get();

  const File& wanted = files_[file];
  auto face = std::make_unique<Face>();
  std::string path = isBold ? wanted.bold : wanted.regular;
  if (FT_New_Face(library_->library, path.c_str(), wanted.face, &face->face)) {
    if (!isBold || FT_New_Face(library_->library, wanted.regular.c_str(), wanted.face, &face->face))
      return nullptr;
    path = wanted.regular;
    face->mustEmbolden = true;
  }
  hb_blob_t* blob = hb_blob_create_from_file(path.c_str());
  hb_face_t* source = hb_face_create(blob, wanted.face);
  face->shaper = hb_font_create(source);
  hb_face_destroy(source);
  hb_blob_destroy(blob);
  opened = std::move(face);
  return opened.get();
}

int Font::Faces::FileOf(char32_t character) {
  const auto [place, isNew] = fileOf_.try_emplace(character, -1);
  if (isNew)
    for (int i = 0; i < static_cast<int>(files_.size()) && place->second < 0; ++i)
      if (const Face* face = Open(i, FontStyle::Normal); face && FT_Get_Char_Index(face->face, character))
        place->second = i;
  if (isNew && place->second < 0 && !files_.empty() && !IsInvisible(character)) place->second = 0;
  return place->second;
}

Font::Faces::Shaped Font::Faces::Single(char32_t character, int size, FontStyle style) {
  Shaped shaped;
  const int file = FileOf(character);
  Face* face = file < 0 ? nullptr : Open(file, style);
  if (!face) return shaped;
  face->SetSize(size);
  const uint32_t glyph = FT_Get_Char_Index(face->face, character);
  if (!face->Load(glyph)) return shaped;
  shaped.advance = static_cast<int>((face->face->glyph->linearHoriAdvance + 0x8000) >> 16);
  shaped.recipe = {file, size, style, {{glyph}}};
  return shaped;
}

std::vector<Font::Faces::Shaped> Font::Faces::Joined(std::u16string_view text, int size, FontStyle style) {
  std::string characters = ToUtf8(text);
  std::string_view rest = characters;
  const int file = FileOf(TakeCharacter(rest));
  Face* face = file < 0 ? nullptr : Open(file, style);
  if (!face) return {};
  face->SetSize(size);

  hb_buffer_t* buffer = hb_buffer_create();
  const auto length = static_cast<int>(text.size());
  hb_buffer_add_utf16(buffer, reinterpret_cast<const uint16_t*>(text.data()), length, 0, length);
  hb_buffer_guess_segment_properties(buffer);
  const bool runsLeft = hb_buffer_get_direction(buffer) == HB_DIRECTION_RTL;
  hb_shape(face->shaper, buffer, nullptr, 0);

  unsigned count = 0;
  const hb_glyph_info_t* glyphs = hb_buffer_get_glyph_infos(buffer, &count);
  const hb_glyph_position_t* positions = hb_buffer_get_glyph_positions(buffer, &count);
  std::vector<Shaped> all;
  int pen = 0;  // from the start of the present one, in 64ths
  for (unsigned i = 0; i < count; ++i) {
    // A word that runs to the left is one picture; so it needs no lines that run both ways.
    const int unit = runsLeft ? 0 : static_cast<int>(glyphs[i].cluster);
    if (all.empty() || all.back().unit != unit) {
      all.push_back({unit, 0, {file, size, style, {}}});
      pen = 0;
    }
    Shaped& shaped = all.back();
    shaped.recipe.parts.push_back(
        {glyphs[i].codepoint, Pixels(pen + positions[i].x_offset), Pixels(positions[i].y_offset)});
    pen += positions[i].x_advance;
    shaped.advance = Pixels(pen);
  }
  hb_buffer_destroy(buffer);
  return all;
}

GlyphPicture Font::Faces::Draw(const Recipe& recipe) {
  GlyphPicture whole;
  Face* face = Open(recipe.file, recipe.style);
  face->SetSize(recipe.size);
  for (const Part& part : recipe.parts) {
    // Somebody's word of thousands of letters: no atlas holds it.
    if (std::max(whole.width, whole.height) >= GlyphAtlas::largestSide) break;
    if (!face->Load(part.index)) continue;
    FT_GlyphSlot slot = face->face->glyph;
    if (slot->format == FT_GLYPH_FORMAT_OUTLINE) {
      if (face->mustEmbolden) FT_Outline_Embolden(&slot->outline, recipe.size * 64 / 24);
      const FT_Matrix slant{0x10000, 0x3600, 0, 0x10000};
      if (IsItalic(recipe.style)) FT_Outline_Transform(&slot->outline, &slant);
    }
    if (FT_Render_Glyph(slot, FT_RENDER_MODE_NORMAL)) continue;
    const FT_Bitmap& bitmap = slot->bitmap;
    const auto width = static_cast<int>(bitmap.width), height = static_cast<int>(bitmap.rows);
    GlyphPicture picture{slot->bitmap_left + part.x, slot->bitmap_top - height + part.y, width, height, {}};
    for (int y = height - 1; y >= 0; --y) {
      const uint8_t* row = bitmap.buffer + ptrdiff_t(y) * bitmap.pitch;
      picture.pixels.insert(picture.pixels.end(), row, row + width);
    }
    whole.Add(picture);
  }
  return whole;
}

}  // namespace engine
