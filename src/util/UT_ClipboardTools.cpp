#include "util/UT_ClipboardTools.h"

#include "engine/platform/Desktop.h"

void UT_ClipboardTools::Copy(const std::string& kInput) {
  engine::Desktop::Current().SetClipboard(kInput);
}

std::string UT_ClipboardTools::Past() {
  return engine::Desktop::Current().Clipboard();
}
