/*
 * Runs zenity or, failing that, kdialog as a child process and reads the chosen path from its
 * standard output through a pipe. The constructor starts it, Done is polled until the child has
 * ended and then takes in the path, and the destructor stops one that still runs. While program_
 * isn't zero, there is a child to wait for.
 */
#include "engine/platform/FileDialog.h"

#include <fcntl.h>
#include <limits.h>
#include <signal.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include "engine/core/Log.h"

namespace engine {

FileDialog::FileDialog(const std::string& kinds) {
  if (!Start({"zenity", "--file-selection", "--file-filter=" + kinds}) &&
      !Start({"kdialog", "--getopenfilename", ".", kinds}))
    Log::Warning("No file can be chosen: neither zenity nor kdialog is installed.");
}

FileDialog::~FileDialog() {
  if (program_) {
    kill(program_, SIGTERM);
    // Waiting for the ended child keeps it from staying behind as a zombie.
    waitpid(program_, nullptr, 0);
  }
  if (output_ >= 0) close(output_);
}

// No shell is involved.
bool FileDialog::Start(std::vector<std::string> command) {
  int ends[2];
  // Both ends close themselves in the started program; the copy made by dup2 doesn't, and becomes
  // its standard output.
  if (pipe2(ends, O_CLOEXEC) != 0) return false;
  std::vector<char*> words;
  for (std::string& word : command) words.push_back(word.data());
  words.push_back(nullptr);
  posix_spawn_file_actions_t actions;
  posix_spawn_file_actions_init(&actions);
  posix_spawn_file_actions_adddup2(&actions, ends[1], STDOUT_FILENO);
  const bool isStarted = posix_spawnp(&program_, words[0], &actions, nullptr, words.data(), environ) == 0;
  posix_spawn_file_actions_destroy(&actions);
  close(ends[1]);
  if (isStarted) {
    output_ = ends[0];
  } else {
    // After a failed start the value of program_ is unspecified, and Done and the destructor would
    // take it for a child.
    program_ = 0;
    close(ends[0]);
  }
  return isStarted;
}

bool FileDialog::Done() {
  if (!program_) return true;
  if (waitpid(program_, nullptr, WNOHANG) == 0) return false;
  program_ = 0;
  char path[PATH_MAX + 1];
  // If another process still held the writing end, a read of the empty pipe would otherwise block.
  fcntl(output_, F_SETFL, O_NONBLOCK);
  const ssize_t length = read(output_, path, sizeof path);
  if (length > 0) file_.assign(path, static_cast<size_t>(length));
  if (file_.ends_with('\n')) file_.pop_back();
  return true;
}

}  // namespace engine
