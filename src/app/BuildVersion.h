#pragma once

#include <cstdint>

// Which program this is. Servers and the content's files know it by these values.
struct BuildVersion {
  static constexpr const char* m_sAndroidPackageName = "com.quorvane.varnmark";
  static constexpr const char* m_sAndroidRawPackageName = "com.quorvane.varnmark";
  static constexpr const char* m_sIOSReleasePackageName = "com.brisquel.varnmark";
  static constexpr const char* m_sIOSTestPackageName = "com.brisquel.varnmark";
  static constexpr const char* m_sReleaseProductName = "Varnmark";
  static constexpr const char* m_sTestProductName = "Varnmark";
  static constexpr const char* m_sAndroidMainBundleVersion = "1.8.3";
  static constexpr const char* m_sAndroidBundleVersion = "1.8.3";
  static constexpr const char* m_sIOSMainBundleVersion = "1.8.3";
  static constexpr const char* m_sIOSBundleVersion = "1.8.3";
  static constexpr int32_t m_sAndroidBundleVersionCode = 48;
  static constexpr const char* m_sIOSBuildNumber = "0.1.8";

  static const char* pro_PackageName() { return m_sAndroidPackageName; }
  static const char* pro_ProductName() { return m_sReleaseProductName; }
  static const char* m_sMainBundleVersion() { return m_sAndroidMainBundleVersion; }
  static const char* m_sBundleVersion() { return m_sAndroidBundleVersion; }
  static const char* pro_BundleVersion() { return m_sAndroidBundleVersion; }
  static int32_t pro_BundleVersionCode() { return m_sAndroidBundleVersionCode; }
  static const char* pro_IOSBuildNumber() { return m_sIOSBuildNumber; }
};
