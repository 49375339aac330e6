#include "app/AppConst.h"

#include "engine/platform/Folders.h"

const std::string& AppConst::FrameworkRoot() {
  static const std::string path = DataRoot() + "/" + AppName;
  return path;
}

const std::string& AppConst::DataRoot() {
  static const std::string path = engine::Folders::Current().package;
  return path;
}
