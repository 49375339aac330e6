#pragma once

#include <sys/types.h>

#include <string>
#include <vector>

namespace engine {

// The desktop's own dialog, in which the player chooses a file. For co_await.
class FileDialog {
 public:
  // For files such as "*.png *.jpg". Where the desktop has no dialog, nothing is chosen.
  explicit FileDialog(const std::string& kinds);
  ~FileDialog();  // closes it
  FileDialog(const FileDialog&) = delete;
  FileDialog& operator=(const FileDialog&) = delete;

  bool HasOpened() const { return output_ >= 0; }
  bool Done();
  // Once it is done; empty when the player has chosen none.
  const std::string& File() const { return file_; }

 private:
  bool Start(std::vector<std::string> command);

  pid_t program_ = 0;
  int output_ = -1;
  std::string file_;
};

}  // namespace engine
