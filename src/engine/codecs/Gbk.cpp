#include "engine/codecs/Gbk.h"

#include <iconv.h>

#include <cerrno>
#include <system_error>

#include "engine/codecs/Unicode.h"

namespace engine {
namespace {

class Converter {
 public:
  Converter(const char* to, const char* from) : handle_(iconv_open(to, from)) {
    if (handle_ == iconv_t(-1))
      throw std::system_error(errno, std::generic_category(), "conversion of texts");
  }
  Converter(const Converter&) = delete;
  ~Converter() { iconv_close(handle_); }

  // Converts up to the first character that can't be, and takes what it converted off the text.
  std::string Convert(std::string_view& text) {
    std::string result(text.size() * 2, '\0');  // neither form takes more than twice the other
    char* in = const_cast<char*>(text.data());
    char* out = result.data();
    size_t left = text.size();
    size_t room = result.size();
    iconv(handle_, &in, &left, &out, &room);
    result.resize(result.size() - room);
    text.remove_prefix(text.size() - left);
    return result;
  }

 private:
  iconv_t handle_;
};

}  // namespace

std::string GbkToUtf8(std::string_view bytes) {
  Converter converter("UTF-8", "GBK");
  std::string text = converter.Convert(bytes);
  while (!bytes.empty()) {
    bytes.remove_prefix(1);
    AppendCharacter(text, 0xFFFD);
    text += converter.Convert(bytes);
  }
  return text;
}

std::string Utf8ToGbk(std::string_view text) {
  Converter converter("GBK", "UTF-8");
  std::string bytes = converter.Convert(text);
  while (!text.empty()) {
    TakeCharacter(text);
    bytes += '?';
    bytes += converter.Convert(text);
  }
  return bytes;
}

}  // namespace engine
