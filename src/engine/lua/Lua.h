#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "engine/core/Threads.h"
#include "engine/lua/LuaTable.h"

struct lua_State;

namespace engine {

class LuaState;

// One independent world of scripts. Main thread only, but for the registration of classes.
class Lua {
 public:
  using Opener = int (*)(lua_State*);
  // The bytes of a script by its name, or none.
  using Source = std::function<std::optional<std::string>(const std::string& name)>;
  enum class Collector { Stop, Restart, Collect, Count, CountRemainder, Step, SetPause, SetStepMultiplier };

  // With the base scripts, the modules lpeg and cjson, and what base/libraries.lua leaves of Lua's own.
  Lua();
  ~Lua() { Close(); }
  Lua(const Lua&) = delete;
  Lua& operator=(const Lua&) = delete;

  // Where require and Run find scripts, in every state. They read nothing from the disk themselves.
  static void SetSource(Source source);

  // Runs a library's opener now; its module is also what require(name) gives, when there is a name.
  Value Open(Opener opener, const std::string& name = {});
  // Runs it when a script first requires the name.
  void Preload(const std::string& name, Opener opener);
  LuaTable Globals() const;
  LuaTable LoadedModules() const;

  // Puts a registered class or enumeration under its name into the global tables; false when there is none.
  bool Add(const std::string& name);
  void AddAll();
  // Runs the registration on a thread of its own. Until Registered() nobody else touches this state, and
  // nobody registers classes with the engine.
  void RegisterAside(std::function<void()> registration);
  bool Registered() const { return !registration_ || registration_->Finished(); }

  // The first result of a script. A missing script or an error in it is thrown as a ScriptError.
  Value Run(const std::string& name);
  Value Require(const std::string& name);
  Value RunText(std::string_view text, const std::string& name);
  // By dotted name; none when it is missing.
  LuaFunction Function(std::string_view name) const;

  int Collect(Collector option, int data = 0);

  // Waits for the registration, then ends everything. Held tables and functions read none from now on.
  void Close();

 private:
  std::shared_ptr<LuaState> state_;
  std::unique_ptr<BackgroundThread> registration_;
};

}  // namespace engine
