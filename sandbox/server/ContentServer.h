#pragma once

#include <map>
#include <string>

// What a content server offers: the files of a folder, and a hot update made of the bundles in its Android/.
class ContentServer {
 public:
  explicit ContentServer(const std::string& folder);

  const std::string* Find(const std::string& path) const;  // null when there is no such file

 private:
  void AddUpdate(const std::string& folder, const std::string& version);

  std::map<std::string, std::string> files_;
};
