/*
 * Reads the text line by line, gathers positions, texture points and directions in three lists,
 * and turns faces into triangles. A face picks from the three lists independently, while the
 * result has a single index for each vertex, so each distinct triple of indices becomes one vertex
 * that later corners share. Corners are looked up while reading, so a face can name only what
 * stands before it.
 */
#include "engine/graphics/ObjFile.h"

#include <array>
#include <map>
#include <stdexcept>

#include "engine/codecs/Text.h"

namespace engine {
namespace {

// Empty pieces are dropped, so several spaces in a row don't shift the numbers.
std::vector<std::string_view> Words(std::string_view line) {
  std::vector<std::string_view> words;
  for (const std::string_view word : Split(line, ' '))
    if (!word.empty()) words.push_back(word);
  return words;
}

// The numbers after the line's first word; missing ones are 0.
Vector3 Numbers(const std::vector<std::string_view>& words) {
  std::array<float, 3> numbers{};
  for (size_t i = 0; i < numbers.size() && i + 1 < words.size(); ++i)
    numbers[i] = ParseNumber<float>(words[i + 1]);
  return {numbers[0], numbers[1], numbers[2]};
}

// An index counts from 1, or backwards from the latest; -1 here stands for none.
template <class T>
int Index(std::string_view text, const std::vector<T>& of) {
  if (text.empty()) return -1;
  const int number = ParseNumber<int>(text), count = static_cast<int>(of.size());
  // With five elements, 5 gives 4 and -1 gives 5 - 1 = 4. A written 0 gives -1 and throws, so only
  // an empty text returns -1.
  const int index = number < 0 ? count + number : number - 1;
  if (index < 0 || index >= count) throw std::runtime_error("a face has a corner that doesn't exist");
  return index;
}

}  // namespace

ObjFile::ObjFile(std::string_view text) {
  std::vector<Vector3> points, directions;
  std::vector<Vector2> places;
  using Corner = std::array<int, 3>;
  std::map<Corner, int> corners;
  const auto cornerOf = [&](std::string_view word) {
    std::vector<std::string_view> parts = Split(word, '/');
    // A corner such as "7" has one part; the added ones are empty and count as none.
    parts.resize(3);
    const Corner corner{Index(parts[0], points), Index(parts[1], places), Index(parts[2], directions)};
    if (corner[0] < 0) throw std::runtime_error("a face has a corner without a position");
    // The size before the push is the index of the new vertex. A known triple keeps its stored
    // index and adds nothing.
    const auto [place, isNew] = corners.try_emplace(corner, static_cast<int>(positions.size()));
    if (isNew) {
      positions.push_back(points[corner[0]]);
      texturePoints.push_back(corner[1] < 0 ? Vector2() : places[corner[1]]);
      normals.push_back(corner[2] < 0 ? Vector3() : directions[corner[2]]);
    }
    return place->second;
  };

  // Faces before the first material need a sub-mesh too, and back() below relies on there being
  // one.
  subMeshes.emplace_back();
  for (const std::string_view line : Split(text, '\n')) {
    const std::vector<std::string_view> words = Words(Trim(line));
    if (words.empty()) continue;
    // These files have x to the other side, and the corners of a face run the other way.
    if (words[0] == "v" || words[0] == "vn") {
      const Vector3 numbers = Numbers(words);
      (words[0] == "v" ? points : directions).push_back({-numbers.x, numbers.y, numbers.z});
    } else if (words[0] == "vt") {
      places.push_back(Vector2(Numbers(words)));
    } else if (words[0] == "usemtl") {
      // A material without faces leaves its empty sub-mesh to the next one.
      if (!subMeshes.back().empty()) subMeshes.emplace_back();
    } else if (words[0] == "f") {
      std::vector<int> face;
      for (size_t i = 1; i < words.size(); ++i) face.push_back(cornerOf(words[i]));
      // A fan around the first corner: 0 1 2 3 gives 0 2 1 and 0 3 2. Fewer than three corners
      // give nothing.
      for (size_t i = 2; i < face.size(); ++i)
        subMeshes.back().insert(subMeshes.back().end(), {face[0], face[i], face[i - 1]});
    }
  }
  // Without any in the text, the list holds only fillers.
  if (places.empty()) texturePoints.clear();
  if (directions.empty()) normals.clear();
}

}  // namespace engine
