#pragma once

// Include this in source files only: it takes long to compile.
#include <tiny_gltf.h>

#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// A parsed binary glTF file. tinygltf checks hardly any index or range, so its data is read through these
// operations, which throw std::exception for a damaged file.
class GltfDocument {
 public:
  explicit GltfDocument(std::string_view bytes);

  const tinygltf::Model* operator->() const { return &model_; }

  // The entry of a list that the file refers to; `what` names its kind in the error.
  template <class T>
  static const T& At(const std::vector<T>& list, int index, const char* what) {
    if (index < 0 || size_t(index) >= list.size())
      throw std::runtime_error(std::string(what) + " " + std::to_string(index) + " is missing");
    return list[index];
  }

  // The numbers in each element of an accessor: 3 for a position.
  int Width(int accessor) const;
  // All numbers of an accessor whose elements must have this width. They are finite.
  std::vector<float> Numbers(int accessor, int width);
  std::string_view ImageBytes(int image) const;

  // Counts memory that is made of the file. A small file can name the same data any number of times.
  void Spend(size_t bytes);

 private:
  struct Layout {
    int componentType;
    bool isNormalized;
    size_t count, width;
  };
  std::string_view ViewBytes(int view) const;
  std::vector<float> ReadView(int view, size_t offset, const Layout& layout) const;

  tinygltf::Model model_;
  size_t budget_ = size_t{512} << 20;
};

}  // namespace engine
