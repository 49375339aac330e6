#pragma once

#include <string>
#include <vector>

// A folder of ordinary files that becomes a bundle. Each source may have a part of it.
class BundleFolder {
 public:
  // The name is the one that the bundle is built under.
  BundleFolder(std::string folder, std::string name, std::string target);

  void Add(std::string folder) { folders_.push_back(std::move(folder)); }
  const std::string& Target() const { return target_; }
  // Whether the bundle was made from the files as they are now.
  bool IsCurrent() const;
  // Throws std::exception, which names the file that is wrong.
  void Pack() const;

 private:
  std::vector<std::string> folders_;
  std::string name_, target_;
};
