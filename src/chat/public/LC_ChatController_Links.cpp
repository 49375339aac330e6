#include "chat/public/LC_ChatController.h"

std::string LC_ChatController::SubStringShow(const std::string& kTextContent) {
  if (kTextContent.find("[-1#") == std::string::npos) return kTextContent;
  const size_t title = kTextContent.find('#') + 1, titleEnd = kTextContent.find('@', title);
  const size_t linkEnd = kTextContent.find(']');
  std::string shown = kTextContent.substr(0, kTextContent.find('[') + 1);
  if (titleEnd != std::string::npos) shown += kTextContent.substr(title, titleEnd - title);
  shown += "]";
  if (linkEnd != std::string::npos) shown += kTextContent.substr(linkEnd + 1);
  return shown;
}
