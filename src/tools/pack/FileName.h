#pragma once

#include <string>
#include <string_view>

// What a file of a bundle's folder becomes, by its name alone: "UI_Title.json" is the template "UI_Title",
// "Red.material.json" the material "Red", "main.lua" the text "main.lua".
struct FileName {
  explicit FileName(std::string_view file);

  std::string name;
  std::string kind;
};

// What the file "<path>.json" beside a file or folder adds to its entry in the manifest; "{}" without one.
std::string SettingsOf(const std::string& path);
// Whether the file is such a "<path>.json".
bool IsSidecar(const std::string& file);
