#include "util/UT_ClipboardTools.h"

#include "engine/core/Class.h"
#include "engine/platform/Desktop.h"

void UT_ClipboardTools::Copy(const std::string& kInput) {
  engine::Desktop::Current().SetClipboard(kInput);
}

std::string UT_ClipboardTools::Past() {
  return engine::Desktop::Current().Clipboard();
}

void Describe(engine::Class<UT_ClipboardTools>& type) {
  type.Scriptable().Static<&UT_ClipboardTools::Copy>().Static<&UT_ClipboardTools::Past>();
}
