#pragma once

struct BuildVersion {
  static int pro_BundleVersionCode() { return 48; }
};
