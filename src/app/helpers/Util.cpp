#include "app/helpers/Util.h"

#include <cmath>
#include <limits>

#include "app/log/GS_GameLog.h"
#include "engine/codecs/Hash.h"
#include "engine/codecs/Text.h"
#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/platform/Device.h"
#include "engine/platform/Files.h"
#include "engine/platform/Folders.h"
#include "launcher/bundles/AssetBundleManager.h"
#include "launcher/hotupdate/GS_CDNManager.h"

using engine::SceneObject;
using engine::Value;
using engine::ValueError;

namespace {

template <class T>
T WholeNumber(const Value& value) {
  using Limits = std::numeric_limits<T>;
  if (value.IsNone()) return 0;
  if (const bool* flag = value.As<bool>()) return *flag;
  if (value.IsText()) return engine::ParseNumber<T>(value.Text());
  if (const auto* id = value.As<uint64_t>()) {
    if (*id <= static_cast<uint64_t>(Limits::max())) return static_cast<T>(*id);
  } else if (const auto* number = value.As<int64_t>()) {
    if (*number >= Limits::min() && *number <= Limits::max()) return static_cast<T>(*number);
  } else {
    const double rounded = std::nearbyint(value.Number());
    // The upper limit itself may be no double.
    if (rounded >= static_cast<double>(Limits::min()) && rounded < -static_cast<double>(Limits::min()))
      return static_cast<T>(rounded);
  }
  throw ValueError("the number is too large");
}

}  // namespace

int32_t Util::Int(const Value& o) {
  return WholeNumber<int32_t>(o);
}
int64_t Util::Long(const Value& o) {
  return WholeNumber<int64_t>(o);
}

double Util::Float(const Value& o) {
  float number = 0;
  if (const bool* flag = o.As<bool>())
    number = *flag;
  else if (o.IsText())
    number = engine::ParseNumber<float>(o.Text());
  else if (!o.IsNone())
    number = static_cast<float>(o.Number());
  return std::nearbyint(double{number} * 100) / 100;
}

float Util::Random(float min, float max) {
  return engine::Random::Range(min, max);
}

std::string Util::Uid(const std::string& uid) {
  return uid.substr(uid.rfind('_') + 1);
}

int64_t Util::GetTime() {
  return engine::WallClock::UtcMilliseconds();
}

// ---------------------------------------------------------------- scene objects

static SceneObject* Below(const engine::Transform* parent, std::string_view path) {
  const engine::Ref<engine::Transform> child =
      parent ? parent->Child(path) : engine::Ref<engine::Transform>();
  return child ? child->Owner() : nullptr;
}

SceneObject* Util::Child(SceneObject* go, std::string_view subnode) {
  return go ? Below(&go->GetTransform(), subnode) : nullptr;
}
SceneObject* Util::Peer(SceneObject* go, std::string_view subnode) {
  return go ? Below(go->GetTransform().Parent(), subnode) : nullptr;
}

void Util::ClearChild(SceneObject* go) {
  if (!go) return;
  for (int i = go->GetTransform().ChildCount() - 1; i >= 0; --i)
    Destroy(go->GetTransform().ChildAt(i)->Owner());
}

// ---------------------------------------------------------------- files and folders

static std::string ReadOwn(const std::string& path) {
  if (!engine::Folders::Current().Holds(path)) throw std::invalid_argument("no file of the client: " + path);
  return engine::Files::Read(path);
}

std::string Util::md5(const std::string& source) {
  return engine::Md5Text(source);
}
std::string Util::md5file(const std::string& file) {
  try {
    return engine::Md5Text(ReadOwn(file));
  } catch (const std::exception& error) {
    throw std::runtime_error(engine::Concat("md5file() fail, error:", error.what()));
  }
}
std::string Util::GetFileText(const std::string& path) {
  return ReadOwn(path);
}

std::string Util::LuaClientProtocolPath() {
  const std::string newer = GS_CDNManager::pro_HotUpdateBundlePersistPath() + "/clientProtocol.pb";
  if (engine::Files::Exists(newer)) return newer;
  const std::string copy = DataPath() + "lua/clientProtocol.pb";
  const std::string packaged = engine::Folders::Current().package + "/lua/clientProtocol.pb";
  return !engine::Files::Exists(copy) && engine::Files::Exists(packaged) ? packaged : copy;
}
std::string Util::DataPath() {
  return AssetBundleManager::GetBundlePath("", true, true);
}
std::string Util::GetRelativePath() {
  return "file:///" + DataPath();
}
std::string Util::AppContentPath() {
  return engine::Folders::Current().PackageAddress("");
}

bool Util::NetAvailable() {
  return engine::NetworkReachability() != engine::Reachability::None;
}
bool Util::IsWifi() {
  return engine::NetworkReachability() == engine::Reachability::Local;
}

void Util::Log(std::string_view str) {
  GS_GameLog::Log(str);
}
void Util::LogWarning(std::string_view str) {
  engine::Log::Warning(str);
}
void Util::LogError(std::string_view str) {
  engine::Log::Error(str);
}

void Describe(engine::Class<Util>& type) {
  type.Scriptable()
      .New<>()
      .Static<&Util::Int>()
      .Static<&Util::Float>()
      .Static<&Util::Long>()
      .Static<&Util::Random>()
      .Static<&Util::Uid>()
      .Static<&Util::GetTime>()
      .Static<&Util::Child>()
      .AllowNil()
      .Static<&Util::Peer>()
      .AllowNil()
      .Static<&Util::ClearChild>()
      .AllowNil()
      .Static<&Util::md5>()
      .Static<&Util::md5file>()
      .Static<&Util::GetFileText>()
      .StaticProperty<&Util::LuaClientProtocolPath>()
      .StaticProperty<&Util::DataPath>()
      .Static<&Util::GetRelativePath>()
      .Static<&Util::AppContentPath>()
      .StaticProperty<&Util::NetAvailable>()
      .StaticProperty<&Util::IsWifi>()
      .Static<&Util::Log>()
      .Static<&Util::LogWarning>()
      .Static<&Util::LogError>()
      .Static<&Util::CheckRuntimeFile>()
      .Static<&Util::CheckEnvironment>();
}
