#pragma once

#include <filesystem>
#include <map>
#include <string>
#include <vector>

#include "tools/pack/Layouts.h"

// A folder of ordinary files that becomes a bundle. Each source may have a part of it.
// Throws std::exception, which names the file that is wrong.
class BundleFolder {
 public:
  // The name is the one that the bundle is built under.
  BundleFolder(std::string name, std::string target) : name_(std::move(name)), target_(std::move(target)) {}

  void Add(const std::string& folder);
  const std::string& Target() const { return target_; }

  // Each of these is done for all bundles before the next: layouts name the assets of others.
  void ListFiles(Catalog& catalog) const;
  void ExpandLayouts(const Layouts& layouts);
  void ListExpanded(Catalog& catalog) const;
  void Resolve(const Layouts& layouts);

  // Whether the bundle was made from the files as they are now.
  bool IsCurrent() const;
  void Pack() const;

 private:
  struct Expanded {
    std::string name, kind;
    engine::Json json;
  };
  bool HoldsExpanded() const;

  std::string name_, target_;
  std::vector<std::string> folders_;
  std::map<std::string, std::string> files_;  // by their paths from the folder on; an atlas counts as one
  std::map<std::string, std::filesystem::path> layouts_;  // each file, and its folder within the bundle
  std::vector<Expanded> expanded_;
};
