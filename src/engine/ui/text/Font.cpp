#include "engine/ui/text/Font.h"

#include <unicode/uchar.h>
#include <unicode/utf16.h>

#include <algorithm>
#include <cmath>

#include "engine/codecs/Unicode.h"
#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/platform/Device.h"
#include "engine/ui/text/FontFaces.h"

namespace engine {

// What was shaped and drawn so far.
class Font::Pictures {
 public:
  struct Entry : Glyph {
    explicit Entry(const Faces::Recipe& recipe) : recipe(recipe) {}
    const Faces::Recipe& recipe;
    Rect pixels;     // in the atlas
    int reset = -1;  // of the atlas that holds it
  };
  struct Key {
    char32_t character;
    int size;
    FontStyle style;
    bool operator==(const Key&) const = default;
  };
  struct Hash {
    size_t operator()(const Key& key) const {
      return (uint64_t{key.character} << 20 ^ static_cast<unsigned>(key.size) << 2 ^
              static_cast<unsigned>(key.style)) *
             0x9E3779B97F4A7C15u;
    }
  };

  Glyph* Keep(const Faces::Shaped& shaped) {
    if (shaped.recipe.parts.empty()) return nullptr;
    const auto [place, isNew] = glyphs.try_emplace(shaped.recipe);
    if (isNew) {
      place->second = std::make_unique<Entry>(place->first);
      place->second->advance = shaped.advance;
    }
    return place->second.get();
  }

  // Larger letters are drawn at this size and stretched: a few hundred huge ones, as in a message of another
  // player, would not fit the atlas, and all would be drawn anew in each frame.
  static constexpr int usualLimit = 200, lowestLimit = 25;
  int limit = usualLimit;
  int lastBeginning = -1;  // the frame of it

  void BeginAnew() {
    constexpr int soon = 100;
    const bool isSoon = lastBeginning >= 0 && Clock::Frame() - lastBeginning < soon;
    limit = isSoon ? std::max(limit / 2, lowestLimit) : usualLimit;
    lastBeginning = Clock::Frame();
  }

  std::map<Faces::Recipe, std::unique_ptr<Entry>> glyphs;
  std::unordered_map<Key, Glyph*, Hash> singles;
  GlyphAtlas atlas;
};

static int rebuilds = 0;

int Font::Rebuilds() {
  return rebuilds;
}

Font::Font(std::vector<File> files)
    : faces_(std::make_unique<Faces>(std::move(files))), pictures_(std::make_unique<Pictures>()) {}
Font::~Font() = default;

// Many characters look a little different in each of the countries that share them.
static int FaceForChinese(std::string_view language) {
  if (language.starts_with("ja")) return 0;
  if (language.starts_with("ko")) return 1;
  return language == "zh-TW" || language == "zh-HK" ? 3 : 2;
}

Font& Font::Default() {
  static const Held<Font> font = [] {
    const std::string single = "/usr/share/fonts/truetype/noto/NotoSans";
    const std::string collection = "/usr/share/fonts/opentype/noto/NotoSansCJK-";
    std::vector<File> files;
    const auto add = [&](const std::string& script) {
      files.push_back({single + script + "-Regular.ttf", single + script + "-Bold.ttf"});
    };
    add("");  // Latin, Greek, Cyrillic, Vietnamese
    add("Thai");
    files.push_back(
        {collection + "Regular.ttc", collection + "Bold.ttc", FaceForChinese(Device::Current().language)});
    for (const char* script :
         {"Arabic", "Hebrew", "Devanagari", "Khmer", "Lao", "Symbols", "Symbols2", "Math"})
      add(script);
    return MakeAsset<Font>(std::move(files));
  }();
  return *font;
}

int Font::Ascent(int size) const {
  return faces_->Ascent(size);
}
int Font::LineHeight(int size) const {
  return faces_->Ascent(size) + faces_->Descent(size);
}

int Font::Advance(char32_t character, int size, FontStyle style) {
  std::string text;
  AppendCharacter(text, character);
  const std::u16string units = ToUtf16(text);
  Glyph* glyphs[2] = {};
  Shape(units, size, style, std::span(glyphs, units.size()));
  return glyphs[0] ? glyphs[0]->advance : 0;
}

// Scripts whose characters change beside each other, and marks that belong to the character before them.
static bool Joins(char32_t character) {
  if (character < 0x300) return false;
  static constexpr char32_t ranges[][2] = {
      {0x300, 0x36F},   {0x591, 0x8FF},   {0x900, 0x109F},  {0x1100, 0x11FF}, {0x1780, 0x17FF},
      {0x1AB0, 0x1AFF}, {0x1DC0, 0x1DFF}, {0x200C, 0x200D}, {0x20D0, 0x20FF}, {0x3099, 0x309A},
      {0xFB1D, 0xFDFF}, {0xFE00, 0xFE0F}, {0xFE20, 0xFE2F}, {0xFE70, 0xFEFC}, {0xE0100, 0xE01EF}};
  return std::ranges::any_of(
      ranges, [&](const auto& range) { return character >= range[0] && character <= range[1]; });
}

static char32_t CharacterAt(std::u16string_view text, size_t at) {
  char32_t character;
  U16_NEXT(text, at, text.size(), character);
  return character;
}

void Font::Shape(std::u16string_view text, int size, FontStyle style, std::span<Glyph*> glyphs) {
  size = std::clamp(size, 1, 1000);
  std::ranges::fill(glyphs, nullptr);
  for (size_t i = 0; i < text.size();) {
    const char32_t character = CharacterAt(text, i);
    const size_t next = i + (character > 0xFFFF ? 2 : 1);
    const bool joins = Joins(character);
    size_t end = next;
    // Languages need a few marks on a letter; for thousands of them shaping takes forever.
    constexpr int mostMarks = 30;
    for (int marks = 0; character > ' ' && end < text.size() && marks < mostMarks;) {
      const char32_t joined = CharacterAt(text, end);
      if (!Joins(joined)) break;
      const uint32_t kind = U_GET_GC_MASK(joined);
      if (!joins && !(kind & (U_GC_M_MASK | U_GC_CF_MASK))) break;  // no mark: a word, as after a bracket
      marks = kind & U_GC_M_MASK ? marks + 1 : 0;
      end += joined > 0xFFFF ? 2 : 1;
    }

    if (end > next || joins) {
      for (const Faces::Shaped& shaped : faces_->Joined(text.substr(i, end - i), size, style))
        glyphs[i + shaped.unit] = pictures_->Keep(shaped);
    } else if (character >= ' ') {
      const auto [place, isNew] = pictures_->singles.try_emplace({character, size, style});
      if (isNew) place->second = pictures_->Keep(faces_->Single(character, size, style));
      glyphs[i] = place->second;
    }
    i = end;
  }
}

void Font::Draw(Glyph& glyph) {
  auto& entry = static_cast<Pictures::Entry&>(glyph);
  GlyphAtlas& atlas = pictures_->atlas;
  if (entry.reset == atlas.Resets()) return;

  const int version = atlas.Version(), resets = atlas.Resets();
  Faces::Recipe recipe = entry.recipe;
  recipe.size = std::min(recipe.size, pictures_->limit);
  const float stretch = float(entry.recipe.size) / float(recipe.size);
  for (Faces::Part& part : recipe.parts) {
    part.x = static_cast<int>(std::lround(float(part.x) / stretch));
    part.y = static_cast<int>(std::lround(float(part.y) / stretch));
  }
  const GlyphPicture picture = faces_->Draw(recipe);
  const auto stretched = [&](int length) { return static_cast<int>(std::lround(float(length) * stretch)); };
  entry.left = stretched(picture.left);
  entry.bottom = stretched(picture.bottom);
  entry.width = stretched(picture.width);
  entry.height = stretched(picture.height);
  if (!picture.pixels.empty()) entry.pixels = atlas.Add(picture);
  entry.reset = atlas.Resets();
  if (entry.reset != resets) pictures_->BeginAnew();

  const auto locate = [&](Pictures::Entry& of) {
    const Vector2 whole = atlas.Size();
    of.textureArea = {of.pixels.x / whole.x, of.pixels.y / whole.y, of.pixels.width / whole.x,
                      of.pixels.height / whole.y};
  };
  if (atlas.Version() == version) {
    if (!picture.pixels.empty()) locate(entry);
    return;
  }
  for (const auto& [recipe, each] : pictures_->glyphs)
    if (each->reset == atlas.Resets()) locate(*each);
  ++rebuilds;
}

Texture* Font::Atlas() const {
  return pictures_->atlas.GetTexture();
}

void Describe(Class<Font>& type) {
  type.Scriptable().Method<&Font::Advance>().Method<&Font::LineHeight>();
}

}  // namespace engine
