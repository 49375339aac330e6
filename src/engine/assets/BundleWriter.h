#pragma once

#include <string>
#include <vector>

namespace engine {

// Makes the file of a bundle:
//
//   BundleWriter("pt_ui.bd").Add("UI_Title", "template", R"({"children": []})").Save(path);
class BundleWriter {
 public:
  // The name that the open bundle will report.
  explicit BundleWriter(std::string name) : name_(std::move(name)) {}

  // The settings are a JSON object with the further members of its entry in the manifest. The file is what
  // the archive calls it: "<name>.<kind>" unless given.
  BundleWriter& Add(const std::string& name, const std::string& kind, std::string bytes,
                    std::string settings = "{}", std::string file = {});

  // The same content always gives the same bytes. Throws std::exception when it can't be written.
  void Save(const std::string& path) const;

 private:
  struct Item {
    std::string name, kind, bytes, settings, file;
  };
  std::string Manifest() const;

  std::string name_;
  std::vector<Item> items_;
};

}  // namespace engine
