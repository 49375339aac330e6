// The bytes are a message that another player has written.

#include "chat/public/ChatMarkup.h"

#include <cstdlib>

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  const std::string_view text(reinterpret_cast<const char*>(data), size);
  const markup::Lookups lookups{[](int32_t, const std::vector<std::string>& arguments) {
                                  return arguments.empty() ? "text" : arguments[0];
                                },
                                [](int32_t x, int32_t, int32_t) { return x; }};
  const std::string shown = markup::ToDisplayForm(text, 0, lookups);
  for (auto tag = markup::FindInlineTag<char>(shown, 0); tag;
       tag = markup::FindInlineTag<char>(shown, tag->end))
    markup::FindParameters(tag->content);
  markup::LinkParameters(shown);
  const std::string safe = markup::WithoutSizeTags(shown);
  if (safe.find("<size") != safe.npos || safe.find("<quad") != safe.npos) std::abort();
  markup::SystemMessages(text);
  markup::WithoutAddress(text, "[");
  markup::AddressOf(text);
  markup::WithAlpha(text, 128);

  const bool isPlain = text.find_first_of("<[") == text.npos;
  if ((isPlain && shown != text) || (markup::Measure(text).counted == 0) != text.empty()) std::abort();
  return 0;
}
