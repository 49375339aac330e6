#pragma once

#include <functional>
#include <string>

namespace engine {

struct FtpTarget {
  std::string server;  // with its port, if need be
  std::string path;    // of the stored file, from the folder that the user starts in
  std::string user;
  std::string password;
  std::string authorities;  // a file with the certificates to trust; none: the system's
};

// Stores a local file on an FTP server, in binary mode, and returns once it is there. Nothing is sent to a
// server that doesn't encrypt. Before each block of
// 2048 bytes it tells the fraction sent so far, 0 to 1. Throws std::exception with the reason of a failure.
void UploadByFtp(const std::string& file, const FtpTarget& target, const std::function<void(float)>& onBlock);

}  // namespace engine
