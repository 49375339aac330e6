#pragma once

#include <string>
#include <vector>

// Loads everything in these bundles and loose scenes as the client would, and prints what the log tells about
// it. They may refer to the bundles in the folders, and to the built-in resources of the last one.
void CheckContent(const std::vector<std::string>& bundles, const std::vector<std::string>& scenes,
                  const std::vector<std::string>& folders);
