#pragma once

#include <string>
#include <string_view>

#include "engine/scene/Scene.h"

// Asks the content server whether the installed content is current, and fetches what is new.
class GS_CDNManager : public engine::Behaviour {
 public:
  static engine::Ref<GS_CDNManager> Instance() { return engine::Single<GS_CDNManager>(); }

  engine::Task Init(std::string kCDNUrl);
  // Ends what is still under way.
  void ClearCoroutine() { EndTasks(); }

  // Where updated files are kept.
  static std::string pro_HotUpdateBundlePersistPath();
  // In lower case.
  static std::string Md5Sum(std::string_view bytes);
  // The name is glued to the path as it is. False, with a line in the log, when it can't be written.
  static bool WriteFile(const std::string& kPath, std::string_view kFileName, std::string_view kBytes);
  // Deletes everything in the folder but the client's log.
  static void ClearDirectory(const std::string& kPath);

 private:
  friend void Describe(engine::Class<GS_CDNManager>& type);
};
