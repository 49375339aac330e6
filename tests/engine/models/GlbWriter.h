/*
 * Builds binary glTF files in memory, for tests. A writer starts from JSON text; View and Accessor
 * append bytes to one buffer and register them in that JSON, and Bytes joins the two into the
 * chunks of the format. An index is the place in its JSON array, so the order of calls must match
 * the numbers that the text refers to. The JSON stays open to edits, so a test can also damage a
 * file on purpose.
 */
#pragma once

#include <string>
#include <vector>

#include "engine/codecs/Json.h"

namespace engine {

// Makes a binary glTF file of JSON and arrays, without checking anything.
class GlbWriter {
 public:
  // glTF has no signed 32-bit component, so 5124 is skipped; Float becomes 5126.
  enum Component { Byte = 5120, UnsignedByte, Short, UnsignedShort, UnsignedInt = 5125, Float };

  explicit GlbWriter(std::string_view text) : json(ReadJson(text)) { json["asset"] = {{"version", "2.0"}}; }

  // These give the index of the new buffer view or accessor.
  int View(std::string_view bytes) {
    json["bufferViews"].push_back(
        {{"buffer", 0}, {"byteOffset", buffer_.size()}, {"byteLength", bytes.size()}});
    buffer_ += bytes;
    // Zeros fill up to a multiple of 4, so that the next view starts aligned: 18 bytes become 20,
    // while byteLength above stays 18.
    buffer_.resize((buffer_.size() + 3) / 4 * 4);
    json["buffers"][0]["byteLength"] = buffer_.size();
    return static_cast<int>(json["bufferViews"].size()) - 1;
  }
  template <class T>
  int View(const std::vector<T>& numbers) {
    // T can't be deduced from braces, so this picks the overload for bytes.
    return View({reinterpret_cast<const char*>(numbers.data()), numbers.size() * sizeof(T)});
  }
  template <class T = float>
  int Accessor(const std::vector<T>& numbers, size_t width, Component component = Float,
               bool normalized = false) {
    const std::string type = width == 1 ? "SCALAR" : width == 16 ? "MAT4" : "VEC" + std::to_string(width);
    const int view = View(numbers);
    // The width is the number of components in an element: 12 floats of width 3 count as 4.
    json["accessors"].push_back({{"bufferView", view},
                                 {"type", type},
                                 {"count", numbers.size() / width},
                                 {"componentType", int{component}},
                                 {"normalized", normalized}});
    return static_cast<int>(json["accessors"].size()) - 1;
  }
  // Replaces what a JSON pointer names.
  GlbWriter& Set(const std::string& pointer, std::string_view value) {
    // An absent path is created, and an index equal to the array's length appends. The value is
    // JSON text, so a string needs its own quotes.
    json[Json::json_pointer(pointer)] = ReadJson(value);
    return *this;
  }

  std::string Bytes() const { return BytesWith(WriteJson(json)); }
  std::string BytesWith(std::string text) const {
    text.resize((text.size() + 3) / 4 * 4, ' ');
    // The explicit 4 keeps the zero byte of the chunk type, at which a plain literal would end.
    const std::string chunks =
        Number(text.size()) + "JSON" + text + Number(buffer_.size()) + std::string("BIN\0", 4) + buffer_;
    return "glTF" + Number(2) + Number(12 + chunks.size()) + chunks;
  }

  Json json;

 private:
  static std::string Number(uint32_t number) { return {reinterpret_cast<const char*>(&number), 4}; }
  std::string buffer_;
};

// A bar from y = 0 to 2 that faces +z, one unit wide. Its upper edge follows the bone "Elbow" at y = 1, which
// the clip "bend" turns by 90 degrees about z within a second. The clip "lift" raises "Hips" by 1.
inline GlbWriter Arm() {
  GlbWriter file(R"({
    "scenes": [{"nodes": [0, 1]}],
    "nodes": [{"name": "Body", "mesh": 0, "skin": 0}, {"name": "Hips", "children": [2]},
              {"name": "Elbow", "translation": [0, 1, 0]}],
    "meshes": [{"name": "Bar", "primitives": [
      {"attributes": {"POSITION": 0, "NORMAL": 1, "JOINTS_0": 2, "WEIGHTS_0": 3}, "indices": 4, "material": 0}]}],
    "materials": [{"name": "Red", "pbrMetallicRoughness": {"baseColorFactor": [1, 0, 0, 1]},
                   "extensions": {"KHR_materials_unlit": {}}}],
    "skins": [{"joints": [1, 2], "inverseBindMatrices": 5}],
    "animations": [
      {"name": "bend", "channels": [{"sampler": 0, "target": {"node": 2, "path": "rotation"}}],
       "samplers": [{"input": 6, "output": 7}]},
      {"name": "lift", "channels": [{"sampler": 0, "target": {"node": 1, "path": "translation"}}],
       "samplers": [{"input": 6, "output": 8}]}]})");
  file.Accessor({-0.5f, 0, 0, 0.5f, 0, 0, 0.5f, 2, 0, -0.5f, 2, 0}, 3);
  file.Accessor({0, 0, 1, 0, 0, 1, 0, 0, 1, 0, 0, 1}, 3);
  file.Accessor<uint8_t>({0, 0, 0, 0, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0}, 4, file.UnsignedByte);
  // The 200 leaves the second corner's weights short of a sum of 1.
  file.Accessor<uint8_t>({255, 0, 0, 0, 200, 0, 0, 0, 255, 0, 0, 0, 0, 255, 0, 0}, 4, file.UnsignedByte,
                         true);
  file.Accessor<uint16_t>({0, 1, 2, 0, 2, 3}, 1, file.UnsignedShort);
  // Matrices are stored by column. The -1 in the second one takes away the height of "Elbow".
  file.Accessor({1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, 0,  0, 1,  //
                 1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, -1, 0, 1},
                16);
  file.Accessor({0, 1}, 1);
  file.Accessor({0, 0, 0, 1, 0, 0, 0.70710678f, 0.70710678f}, 4);
  file.Accessor({0, 0, 0, 0, 1, 0}, 3);
  return file;
}

}  // namespace engine
