#pragma once

#include <string>
#include <string_view>

#include "engine/core/OrderedMap.h"
#include "engine/core/Singletons.h"
#include "engine/core/Task.h"
#include "launcher/ConnectStatus.h"

// The settings of the content server's file "initialization.txt".
class GS_GameInitialization {
 public:
  static constexpr const char* BundleID = "BundleIdentifier";
  static constexpr const char* FAQ_URL = "FAQ_URL";

  static GS_GameInitialization* Instance() { return engine::PerApp<GS_GameInitialization>(); }

  // Fetches the file. A failure pauses the launcher. The start time is that of the whole fetch, in seconds
  // since the program's start.
  engine::Task ReadConfig(double fStartTime) { return _readConfig(this, fStartTime); }

  std::string TryGetValue(std::string_view kKey) const;  // empty when there is none
  // The id under which the store sells the client.
  std::string pro_BundleIdentifier() const;

 private:
  static constexpr const char* m_kFileName = "initialization.txt";
  static constexpr int32_t REPEATED_COUNT = 3;

  static engine::Task _readConfig(GS_GameInitialization* self, double fStartTime);
  static engine::Task _request(GS_GameInitialization* self);
  void _readCfg(std::string_view kText);

  engine::OrderedMap<std::string, std::string> m_kConfigMap;
  int32_t m_iRepeated = 0;
  CONNECT_STATUS m_eState = CONNECT_STATUS::CS_NONE;
};
