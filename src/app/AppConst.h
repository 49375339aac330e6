#pragma once

#include <string_view>

// Fixed names of the client.
struct AppConst {
  // The bundle of corrections to the client's code, which only ever comes with a hot update.
  static constexpr std::string_view m_kHotfixBundleFileName = "hotfix.bd";
};
