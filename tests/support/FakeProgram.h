#pragma once

#include <stdlib.h>
#include <sys/stat.h>

#include "engine/platform/Files.h"
#include "support/BuildPaths.h"
#include "support/TemporaryFolder.h"

// While it exists, programs of that name are this shell script.
class FakeProgram {
 public:
  FakeProgram(const std::string& name, const std::string& script) {
    engine::Files::Write(folder_ / name, "#!/bin/sh\n" + script + "\n");
    chmod((folder_ / name).c_str(), 0700);
    setenv("PATH", (folder_.Path() + ":" + formerPath_).c_str(), 1);
  }
  FakeProgram(const FakeProgram&) = delete;
  ~FakeProgram() { setenv("PATH", formerPath_.c_str(), 1); }

 private:
  // Some machines run nothing from the folder for temporary files.
  const TemporaryFolder folder_{BuildPaths::Programs()};
  const std::string formerPath_ = getenv("PATH");
};
