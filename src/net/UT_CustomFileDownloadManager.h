#pragma once

// Fetches other players' pictures and keeps them.
struct UT_CustomFileDownloadManager {
  static void Clear() {}
};
