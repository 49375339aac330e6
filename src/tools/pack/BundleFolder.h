#pragma once

#include <string>

// A folder of ordinary files that becomes a bundle.
class BundleFolder {
 public:
  // The name is the one that the bundle is built under.
  BundleFolder(std::string folder, std::string name, std::string target);

  const std::string& Target() const { return target_; }
  // Whether the bundle was made from the files as they are now.
  bool IsCurrent() const;
  // Throws std::exception, which names the file that is wrong.
  void Pack() const;

 private:
  std::string folder_, name_, target_;
};
