#pragma once

#include <string>
#include <vector>

// Makes the classes and kinds of assets known that the client has.
void RegisterContentClasses();

// Loads everything in these bundles as the client would, and prints what the log tells about it.
// They may refer to the bundles in the folders, and to the built-in resources of the last one.
void CheckBundles(const std::vector<std::string>& files, const std::vector<std::string>& folders);
