#pragma once

#include <string>

#include "app/BuildVersion.h"
#include "engine/core/OrderedMap.h"
#include "engine/core/Task.h"

// The settings of the content server's file "initialization.txt".
class GS_GameInitialization {
 public:
  static GS_GameInitialization* Instance();

  // Fetches the file.
  engine::Task ReadConfig(float fStartTime);

  std::string TryGetValue(std::string_view kKey) const;  // empty when there is none
  std::string pro_BundleIdentifier() const;

 private:
  engine::OrderedMap<std::string, std::string> m_kConfigMap;
};
