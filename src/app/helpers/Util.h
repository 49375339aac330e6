#pragma once

#include <string>
#include <string_view>

#include "engine/scene/SceneObject.h"

// Small helpers for scripts.
struct Util {
  // Of numbers, digits, flags and nil, which is 0; everything else is an error. A half goes to the even
  // neighbour.
  static int32_t Int(const engine::Value& o);
  static int64_t Long(const engine::Value& o);
  // With two decimals.
  static double Float(const engine::Value& o);
  static float Random(float min, float max);  // both included

  static std::string Uid(const std::string& uid);  // what follows the last "_"
  static int64_t GetTime();                        // milliseconds since 1970

  // Below the object, or below its parent.
  static engine::SceneObject* Child(engine::SceneObject* go, std::string_view subnode);
  static engine::SceneObject* Peer(engine::SceneObject* go, std::string_view subnode);
  static void ClearChild(engine::SceneObject* go);

  static std::string md5(const std::string& source);
  static std::string md5file(const std::string& file);
  static std::string GetFileText(const std::string& path);

  // Where the schema of messages lies that scripts load.
  static std::string LuaClientProtocolPath();
  static std::string DataPath();
  static std::string GetRelativePath();
  static std::string AppContentPath();

  static bool NetAvailable();
  static bool IsWifi();

  static void Log(std::string_view str);
  static void LogWarning(std::string_view str);
  static void LogError(std::string_view str);

  static int32_t CheckRuntimeFile() { return 0; }
  static bool CheckEnvironment() { return true; }
};
void Describe(engine::Class<Util>& type);
