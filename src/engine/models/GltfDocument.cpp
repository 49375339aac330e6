/*
 * Parses a binary glTF file from memory and hands out its numbers and picture bytes. The
 * constructor walks the chunk headers and reads the JSON once by itself before tinygltf gets the
 * bytes, with callbacks that refuse file access and leave pictures undecoded. Later reads go from
 * an accessor through its buffer view to the buffer: Numbers checks the type and charges the
 * budget, ReadView checks that the elements fit in the view, and ViewBytes that the view fits in
 * the buffer. The budget is one total for the whole document, and it only shrinks.
 */
#include "engine/models/GltfDocument.h"

#include <algorithm>
#include <cmath>
#include <cstring>
#include <limits>

#include "engine/codecs/Json.h"

namespace engine {
namespace {

// Copies the bytes, because a number in the file can lie at an address that its type may not be
// read from directly. The machine's byte order is taken as it is, so this relies on a
// little-endian one, as glTF's is.
template <class T>
T Load(const char* bytes) {
  T value;
  std::memcpy(&value, bytes, sizeof value);
  return value;
}

// The JSON chunk, once every chunk is known to lie within the file.
std::string_view JsonChunk(std::string_view bytes) {
  constexpr size_t fileHeader = 12, chunkHeader = 8;
  if (bytes.size() < fileHeader + chunkHeader || !bytes.starts_with("glTF") || Load<uint32_t>(&bytes[4]) != 2)
    throw std::runtime_error("it is no binary glTF 2.0 file");
  // The loop runs only while a whole chunk header is left, so the subtraction below can't wrap. In
  // a file of 40 bytes, 28 follow the file header: a chunk length of 20 just fits, and 21 throws.
  for (std::string_view rest = bytes.substr(fileHeader); rest.size() >= chunkHeader;) {
    const size_t length = Load<uint32_t>(rest.data());
    if (length > rest.size() - chunkHeader) throw std::runtime_error("the file is cut short");
    rest.remove_prefix(chunkHeader + length);
  }
  // The first chunk's length stands at byte 12 and its content starts at byte 20. The loop has
  // already checked this length.
  return bytes.substr(fileHeader + chunkHeader, Load<uint32_t>(&bytes[fileHeader]));
}

// A model must hold everything it needs: it may not make us read other files.
template <class Callbacks = tinygltf::FsCallbacks>
Callbacks NoFiles() {
  // A lambda that takes any arguments converts to each callback's own signature, so one refusal
  // serves them all. Only the path callback must return a string.
  constexpr auto refuse = [](auto...) { return false; };
  Callbacks callbacks{refuse, [](const std::string& path, void*) { return path; }, refuse, refuse};
  // The type is a template parameter so that a missing member makes this condition false, where
  // otherwise it would not compile.
  if constexpr (requires { callbacks.GetFileSizeInBytes; })  // from tinygltf 2.9 on, which takes all or none
    callbacks.GetFileSizeInBytes = refuse;
  return callbacks;
}

// Keeps the bytes of a "data:" address undecoded. Those of a buffer view come with an unchecked range, so
// they are left for ImageBytes.
bool KeepImage(tinygltf::Image* image, int, std::string*, std::string*, int, int, const unsigned char* bytes,
               int size, void*) {
  if (image->bufferView == -1) image->image.assign(bytes, bytes + size);
  // Reports success without looking at the picture, so a damaged one fails only when a texture
  // that is used asks for it.
  return true;
}

// What a file may require. Materials pass by prefix, also for extensions that the importer doesn't
// read; such a material keeps just the values that are read.
bool IsSupported(const std::string& extension) {
  return extension == "KHR_mesh_quantization" || extension == "KHR_texture_transform" ||
         extension == "KHR_lights_punctual" || extension.starts_with("KHR_materials_");
}

// Normalized integers are divided by their type's greatest value: 255 in an unsigned byte becomes
// 1. Signed types reach one step further down, so -128 / 127 is raised to -1.
template <class T>
float ReadComponent(const char* bytes, bool isNormalized) {
  const auto number = static_cast<float>(Load<T>(bytes));
  return isNormalized ? std::max(number / static_cast<float>(std::numeric_limits<T>::max()), -1.0f) : number;
}

float ReadComponent(const char* bytes, int type, bool isNormalized) {
  switch (type) {
    case TINYGLTF_COMPONENT_TYPE_BYTE:
      return ReadComponent<int8_t>(bytes, isNormalized);
    case TINYGLTF_COMPONENT_TYPE_UNSIGNED_BYTE:
      return ReadComponent<uint8_t>(bytes, isNormalized);
    case TINYGLTF_COMPONENT_TYPE_SHORT:
      return ReadComponent<int16_t>(bytes, isNormalized);
    case TINYGLTF_COMPONENT_TYPE_UNSIGNED_SHORT:
      return ReadComponent<uint16_t>(bytes, isNormalized);
    case TINYGLTF_COMPONENT_TYPE_UNSIGNED_INT:  // exact below 16 million, more vertices than the budget
                                                // allows
      return ReadComponent<uint32_t>(bytes, isNormalized);
    // Floats are taken as they are, whatever the normalized flag says.
    case TINYGLTF_COMPONENT_TYPE_FLOAT:
      return Load<float>(bytes);
    default:
      throw std::runtime_error("an accessor has an unknown component type");
  }
}

}  // namespace

GltfDocument::GltfDocument(std::string_view bytes) {
  ReadJson(JsonChunk(bytes));  // limits the depth, which would overflow the stack in tinygltf

  tinygltf::TinyGLTF loader;
  loader.SetFsCallbacks(NoFiles());
  loader.SetImageLoader(KeepImage, nullptr);
  std::string error, warning;
  const bool isLoaded = loader.LoadBinaryFromMemory(
      &model_, &error, &warning, reinterpret_cast<const unsigned char*>(bytes.data()), bytes.size());
  // This comes before the load result is looked at, so that the error names the extension when
  // both fail.
  for (const std::string& extension : model_.extensionsRequired)
    if (!IsSupported(extension)) throw std::runtime_error("it needs the extension " + extension);
  // Keeps the first line of tinygltf's message, at most 200 characters. Without a line break, find
  // gives the greatest size_t and the 200 applies.
  if (!isLoaded) throw std::runtime_error(error.substr(0, std::min<size_t>(error.find('\n'), 200)));
}

// Comparing before subtracting keeps the budget from wrapping round. Callers charge before they
// allocate where the size is known in advance.
void GltfDocument::Spend(size_t bytes) {
  if (bytes > budget_) throw std::runtime_error("the model is too large");
  budget_ -= bytes;
}

// The length is compared with what remains after the offset, as the sum of the two could overflow.
// With 100 bytes and an offset of 90, a length of 10 passes and 11 throws. The result points into
// the document and is valid only as long as it.
std::string_view GltfDocument::ViewBytes(int index) const {
  const tinygltf::BufferView& view = At(model_.bufferViews, index, "buffer view");
  const std::vector<unsigned char>& data = At(model_.buffers, view.buffer, "buffer").data;
  if (view.byteOffset > data.size() || view.byteLength > data.size() - view.byteOffset)
    throw std::runtime_error("a buffer view reaches beyond its buffer");
  return {reinterpret_cast<const char*>(data.data()) + view.byteOffset, view.byteLength};
}

std::string_view GltfDocument::ImageBytes(int index) const {
  const tinygltf::Image& image = At(model_.images, index, "image");
  if (image.bufferView != -1) return ViewBytes(image.bufferView);
  if (image.image.empty()) throw std::runtime_error("an image lies outside the file");
  return {reinterpret_cast<const char*>(image.image.data()), image.image.size()};
}

std::vector<float> GltfDocument::ReadView(int view, size_t offset, const Layout& layout) const {
  const std::string_view bytes = ViewBytes(view);
  // tinygltf answers -1 for an unknown component type. The 1 keeps the sizes sensible until
  // ReadComponent throws.
  const size_t size = std::max(tinygltf::GetComponentSizeInBytes(layout.componentType), 1);
  const size_t element = size * layout.width;
  // The index is known to be good, since ViewBytes has checked it. A stride of 0 means that the
  // elements are packed, which the maximum turns into the element's size.
  const size_t stride = std::max(model_.bufferViews[view].byteStride, element);
  // The last element needs no padding after it: three elements of 12 bytes at a stride of 16 fit
  // in 44 bytes, as (44 - 12) / 16 is 2. A count of 0 wraps to a huge number and is refused.
  if (offset > bytes.size() || element > bytes.size() - offset ||
      layout.count - 1 > (bytes.size() - offset - element) / stride)
    throw std::runtime_error("an accessor reaches beyond its buffer view");

  std::vector<float> numbers;
  numbers.reserve(layout.count * layout.width);
  for (size_t i = 0; i < layout.count; ++i)
    for (size_t k = 0; k < layout.width; ++k)
      numbers.push_back(
          ReadComponent(&bytes[offset + i * stride + k * size], layout.componentType, layout.isNormalized));
  return numbers;
}

// An unknown type gives -1, which equals none of the widths that are asked for.
int GltfDocument::Width(int accessor) const {
  return tinygltf::GetNumComponentsInType(At(model_.accessors, accessor, "accessor").type);
}

std::vector<float> GltfDocument::Numbers(int index, int width) {
  if (Width(index) != width) throw std::runtime_error("an accessor has the wrong type for its use");
  const tinygltf::Accessor& accessor = model_.accessors[index];
  if (accessor.count == 0) throw std::runtime_error("an accessor is empty");
  // Charged before anything is allocated. The cap keeps the product from overflowing: a count of
  // 2^62 times 4 bytes would wrap to 0 in 64 bits, whereas budget_ + 1 elements are already more
  // than Spend accepts.
  Spend(std::min(accessor.count, budget_ + 1) * width * sizeof(float));

  Layout layout{accessor.componentType, accessor.normalized, accessor.count, size_t(width)};
  // An accessor without a buffer view is all zeros by glTF's rules, and usually gets its real
  // values from the sparse part.
  std::vector<float> numbers = accessor.bufferView == -1
                                   ? std::vector<float>(layout.count * width)
                                   : ReadView(accessor.bufferView, accessor.byteOffset, layout);
  if (const auto& sparse = accessor.sparse; sparse.isSparse) {  // some elements are replaced
    layout.count = std::min(size_t(sparse.count), accessor.count);
    const std::vector<float> values = ReadView(sparse.values.bufferView, sparse.values.byteOffset, layout);
    const std::vector<float> places = ReadView(sparse.indices.bufferView, sparse.indices.byteOffset,
                                               {sparse.indices.componentType, false, layout.count, 1});
    for (size_t i = 0; i < places.size(); ++i) {
      // Written as a negated test so that NaN, which an index stored as a float could be, is
      // refused too.
      if (!(places[i] >= 0 && double(places[i]) < double(accessor.count)))
        throw std::runtime_error("a sparse accessor replaces an element that it doesn't have");
      std::copy_n(&values[i * width], width, &numbers[size_t(places[i]) * width]);
    }
  }
  // Done last, so that the replaced elements are covered as well.
  if (!std::ranges::all_of(numbers, [](float number) { return std::isfinite(number); }))
    throw std::runtime_error("an accessor holds a number that is not finite");
  return numbers;
}

}  // namespace engine
