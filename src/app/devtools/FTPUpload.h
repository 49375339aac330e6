#pragma once

#include <string>

// For developers who collect files of test devices. Nothing in the client uses it.
struct FTPUpload {
  // Stores a local file in a folder of an FTP server. A failure is logged.
  static void Upload(const std::string& filename, const std::string& server, const std::string& username,
                     const std::string& password, const std::string& initialPath);
};
