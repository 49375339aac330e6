/*
 * Runs the members of the registered classes through Lua in a started game and watches how they
 * take unusable arguments. Begin starts the game and loads the Lua helpers; TryClass then hands
 * methods to TryMethod and fields to TrySetter. Both get plausible values from Sample, swap in one
 * bad value on the Lua side, and pass the resulting error to Check. Check tallies the outcome and
 * insists on a refusal where the member's description promises one. Sample objects are kept in
 * samples_ and shared by all calls.
 */
#include <algorithm>
#include <map>

#include "app/InstalledGame.h"
#include "app/lua/LC_LuaManager.h"
#include "engine/core/Class.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneObject.h"

namespace {

using engine::ClassInfo;
using engine::Kind;
using engine::Parameter;
using engine::SceneObject;
using engine::Value;

// Objects of the classes that are neither components nor stores, and that neither Instance nor New gives.
constexpr const char* script = R"(
  samples = {
    Tween = function() return Tweens.Call(100, function() end) end,
    NW_Param_Base = function() return NW_Param_Int.New("key", 1) end,
    UT_PrefabPool = function() return UT_PrefabPoolManager.Instance:AddPrefabPool("PT_UI", "sample", true) end,
  }
  gone = SceneObject.New("gone")

  -- Each gives the error, or nothing. The argument at `place` becomes what `nothing` makes.
  local function point(number)
    return {x = number, y = number, z = number, w = number, width = number, height = number}
  end
  local nothings = {function() return nil end, function() return gone end, function() return {gone} end,
    function() return -1 end, function() return 2^31 - 1 end, function() return 1e30 end, function() return 0 / 0 end,
    function() return point(1e30) end, function() return point(0 / 0) end}
  local function try(...)
    local ok, message = pcall(...)
    if not ok then return message end
  end
  function Call(class, name, place, nothing, ...)
    local arguments = {...}
    arguments[place] = nothings[nothing]()
    return try(class[name], unpack(arguments, 1, select("#", ...)))
  end
  function Assign(of, name, nothing)
    return try(function() of[name] = nothings[nothing]() end)
  end
  function Find(path)
    local found = _G
    for part in path:gmatch("[^.]+") do found = found[part] end
    return found
  end
  function Sample(path)
    local class = Find(path)
    for _, make in ipairs({samples[path] or error, function() return class.Instance end, class.New,
        function() return GameMain.Instance["m_k" .. path] end}) do
      local ok, sample = pcall(make)
      if ok and type(sample) == "userdata" then return sample end
    end
  end
  function Nothing() end
)";

// The values are indexes into the script's nothings table, which counts from 1, so both lists must
// keep the same order: ListOfDestroyed is 3 and picks the third function, {gone}. A new entry has
// to be added in both places.
enum Nothing { Nil = 1, Destroyed, ListOfDestroyed, Negative, Largest, Huge, NoNumber, FarPoint, NoPoint };

// Calls every described operation and setter in a game that has started, with nothing or a nonsensical number
// in each place in turn and plausible arguments in the others. After a crash the sanitizer's stack names the
// member: remove its AllowNil, or let it cope with null; take numbers by ToInt or clamp them.
class ScriptsGiveNil : public InstalledGame {
 protected:
  // The order matters: bundles are packaged before the scene loads, and the Lua state is taken
  // only once the game reports that it has finished starting. A failed ASSERT leaves just this
  // function, so the caller has to check for fatal failures itself.
  void Begin() {
    for (const char* name : neededBundles) Package(name);
    PackageScreenScripts();
    ASSERT_TRUE(engine::Scenes::Load("GameApp"));
    ASSERT_TRUE(Await([] { return GameMain::Instance() && GameMain::Instance()->InitFinish(); }));
    engine::Log::SetTerminal(false);  // most calls make no sense
    lua_ = LC_LuaManager::Instance()->LuaState();
    lua_->AddAll();  // objects of the other classes reach scripts as results
    lua_->RunText(script, "nil");
    // The script has to run first, as it creates this object. Its global keeps referring to the
    // object after the destruction, which gives the tests a value that isn't nil yet no longer has
    // a living object.
    engine::DestroyNow(lua_->Globals().Get("gone").ObjectOrNone());
  }

  // Find follows a dotted name from the globals one part at a time, so nested classes work too.
  // Only a class's own members are tried; inherited ones get their turn with the class that
  // declares them.
  void TryClass(const ClassInfo& type) {
    const Value table = lua_->Function("Find")(type.Name());
    for (const ClassInfo::Method& method : type.OwnMethods()) TryMethod(type, table, method);
    for (const auto* fields : {&type.OwnFields(), &type.OwnStatics()})
      for (const ClassInfo::Field& field : *fields) TrySetter(type, table, field);
  }

  int refused = 0, accepted = 0;

 private:
  void TryMethod(const ClassInfo& type, const Value& table, const ClassInfo::Method& method) {
    std::vector<Parameter> parameters;
    // Scripts don't pass Out parameters, so these are dropped before counting. From here on,
    // positions and the bits of nilCheck count only the arguments a script gives.
    for (const Parameter* each = method.parameters; each->kind != Kind::None; ++each)
      if (each->kind != Kind::Out) parameters.push_back(*each);
    // Lua calls by name alone, so with overloads the call may reach another one than the one being
    // described. A refusal can't be demanded then.
    const bool isOverloaded =
        std::ranges::count(type.OwnMethods(), method.name, &ClassInfo::Method::name) > 1;

    for (size_t at = 0; at < parameters.size(); ++at) {
      const Parameter& parameter = parameters[at];
      const bool isList = parameter.hasPointers && parameter.kind == Kind::Table;
      std::vector<Nothing> attempts{Nil, isList ? ListOfDestroyed : Destroyed};
      if (parameter.kind == Kind::Int32 || parameter.kind == Kind::Int64) attempts = {Nil, Negative, Largest};
      if (parameter.kind == Kind::Float) attempts = {Nil, Negative, Huge, NoNumber};
      // Relies on the vector-like kinds standing together in Kind, from Vector2 to Rect.
      if (parameter.kind >= Kind::Vector2 && parameter.kind <= Kind::Rect)
        attempts = {Nil, FarPoint, NoPoint};
      for (const Nothing nothing : attempts) {
        const std::string what = type.Name() + "." + method.name + ", argument " + std::to_string(at + 1);
        const uint32_t checked =
            nothing == ListOfDestroyed ? method.nilCheck.lists : method.nilCheck.pointers;
        // Bit number `at` tells whether that argument is checked: with a mask of binary 10,
        // argument 1 gives 0 and argument 2 gives 1. Lists have a mask of their own for what they
        // contain; a nil in place of the whole list falls under pointers.
        const bool isChecked = checked >> at & 1;
        // Lua counts from 1, and an instance call has the object itself in front. The first
        // parameter is thus place 1 for a static method and place 2 otherwise.
        const int place = static_cast<int>(at) + (method.isStatic ? 1 : 2);
        Value::List arguments{table, method.name, place, nothing};
        if (!method.isStatic) {
          arguments.push_back(Sample(type));
          // Without an object to call on, this parameter is skipped. That counts as a failure only
          // if the parameter has pointers and the method has no nil check at all, since then
          // nothing would have tested it.
          if (arguments.back().IsNone()) {
            EXPECT_TRUE(!parameter.hasPointers || method.nilCheck)
                << what << " allows nil: add its class to the samples";
            break;
          }
        }
        for (const Parameter& each : parameters) arguments.push_back(Sample(each));
        // The script returns pcall's message after an error and no value at all after success, so
        // an empty list means the call was accepted.
        const Value::List error = lua_->Function("Call").Reference()->Call(arguments);
        Check(what, error.empty() ? Value() : error[0], isChecked && !isOverloaded);
      }
    }
  }

  // The former value is put back, so that the game stays whole.
  void TrySetter(const ClassInfo& type, const Value& table, const ClassInfo::Field& field) {
    if (!field.write) return;
    const Value of = field.isStatic ? table : Sample(type);
    if (of.IsNone()) return;
    // read and write work on a raw address: none for statics, the object itself for objects, and
    // the record's data for the other types.
    void* self = field.isStatic    ? nullptr
                 : type.IsObject() ? of.ObjectOrNone().Get()
                                   : of.As<engine::Record>()->data.get();
    for (const Nothing nothing : {Nil, field.nilCheck.lists ? ListOfDestroyed : Destroyed}) {
      const Value former = field.read(self);
      const Value error = lua_->Function("Assign")(of, field.name, nothing);
      Check(type.Name() + "." + field.name, error, field.nilCheck.pointers || nothing == ListOfDestroyed);
      // Only an accepted assignment is undone. The former value goes straight to the field's
      // writer, not through Lua.
      if (error.IsNone()) field.write(self, former);
    }
  }

  // Where a refusal is due, another error isn't enough: the text must name the nil or destroyed
  // object. Elsewhere either outcome is fine and is only counted.
  void Check(const std::string& what, const Value& error, bool mustBeRefused) {
    ++(error.IsNone() ? accepted : refused);
    if (mustBeRefused) {
      EXPECT_THAT(error.IsNone() ? "" : error.Text(), testing::HasSubstr("nil or a destroyed object"))
          << what;
    }
  }

  Value Sample(const Parameter& parameter) {
    switch (parameter.kind) {
      case Kind::Flag:
        return true;
      case Kind::Int32:
      case Kind::Int64:
      case Kind::Float:
        return 1;
      case Kind::Text:
        return "text";
      case Kind::Object:
        return *parameter.type ? Sample(**parameter.type) : Value();
      case Kind::Table:
        return Value(Value::List());
      case Kind::Function:
        return lua_->Globals().Get("Nothing");
      case Kind::Any:
      case Kind::Rest:
        return {};
      default:
        return engine::Vector4{1, 1, 1, 1};
    }
  }

  // An object of the class or of one derived from it, or none.
  Value Sample(const ClassInfo& type) {
    // The reference stays valid while Make fills in samples of derived classes, because std::map
    // doesn't move its elements on insertion. A container that does would break this. An empty
    // result isn't remembered as a failure, so the next request tries again.
    Value& sample = samples_[&type];
    if (sample.IsNone()) sample = Make(type);
    return sample;
  }
  Value Make(const ClassInfo& type) {
    if (Value made = lua_->Function("Sample")(type.Name()); !made.IsNone()) return made;
    if (!type.IsObject()) return {};
    SceneObject& object = SceneObject::NewRect("sample");
    if (engine::Object* part = object.StandIn(type)) return part;
    if (engine::Component* added = object.Add(type)) return added;
    for (const ClassInfo* derived : ClassInfo::All())
      if (derived->Base() == &type)
        if (Value made = Sample(*derived); !made.IsNone()) return made;
    return {};
  }

  engine::Lua* lua_ = nullptr;
  std::map<const ClassInfo*, Value> samples_;
};

TEST_F(ScriptsGiveNil, AndNoOperationCrashes) {
  ASSERT_NO_FATAL_FAILURE(Begin());
  for (const ClassInfo* type : ClassInfo::All()) TryClass(*type);
  // These floors keep the test from passing when hardly any call was made, for instance because
  // samples could no longer be created.
  EXPECT_GT(refused, 1000);
  EXPECT_GT(accepted, 500);
}

}  // namespace
