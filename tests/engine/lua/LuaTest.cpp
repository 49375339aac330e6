#include <gmock/gmock.h>

#include <fstream>
#include <luajit-2.1/lua.hpp>

#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "engine/core/SharedRecords.h"
#include "engine/lua/Libraries.h"
#include "engine/lua/Lua.h"
#include "engine/lua/LuaLooper.h"
#include "engine/scene/App.h"
#include "engine/scene/Classes.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneObject.h"

namespace engine {
namespace {

using testing::HasSubstr;

enum class Rank { Private = 1, Captain = 3 };

struct Order : std::enable_shared_from_this<Order> {
  Order() = default;
  Order(int id, std::string text) : id(id), text(std::move(text)) {}
  int id = 0;
  std::string text;
  std::string TextAfter(const Callback<void()>& call) const {
    call();
    return text;
  }
};
void Describe(Class<Order>& type) {
  ShareRecords<Order>();
  type.New<>()
      .New<int, std::string>()
      .Field<&Order::id>("id")
      .Field<&Order::text>("text")
      .Method<&Order::TextAfter>();
}

class Army;

// Everything that a member can be.
class Unit : public Object {
 public:
  using Done = Callback<int(const std::string&)>;

  explicit Unit(int strength = 1) : strength(strength) { ++alive; }
  ~Unit() override { --alive; }

  int Add(int a, int b) { return a + b + strength; }
  std::string Form(int) { return "int"; }
  std::string Form(uint64_t) { return "id"; }
  std::string Form(const std::string&) { return "text"; }
  std::string Form(const Vector3&) { return "vector"; }
  std::string Form(Unit*) { return "unit"; }
  std::string Form(int, int) { return "two"; }
  std::string Raise(Rank to) { return to == Rank::Captain ? "captain" : "private"; }
  std::string Raise(Rank to, const std::string& by) { return Raise(to) + " by " + by; }
  bool Measure(int from, int& height, std::string& unit) {
    height = from * 2;
    unit = "m";
    return true;
  }
  uint64_t Next(uint64_t id) { return id + 1; }
  int64_t Negative(int64_t id) { return -id; }
  std::string Echo(const std::string& bytes) { return bytes; }
  uint64_t Last(const std::vector<uint64_t>& ids) { return ids.back(); }
  std::string Say(const std::vector<std::string>& words) {
    std::string all;
    for (const std::string& word : words) all += word + " ";
    return all;
  }
  std::vector<int> Twice(std::vector<int> numbers) {
    for (int& number : numbers) number *= 2;
    return numbers;
  }
  std::map<int, std::string> Names() { return {{7, "seven"}, {9, "nine"}}; }
  int CountAll(const std::string&, Rest rest) { return static_cast<int>(rest.size()); }
  Vector3 Move(Vector3 by) { return position = position + by; }
  Color Paint(Color color) { return color; }
  int Ask(Done done) { return done("question"); }
  Value Same(Value value) { return value; }
  Unit* Other() { return other; }
  Army* GetArmy() { return nullptr; }
  void Fail() { throw std::runtime_error("out of food"); }
  std::shared_ptr<Order> Give(std::shared_ptr<Order> order) { return last = order; }
  std::string TextOf(const Order& order) { return order.text; }
  void Show(const Callback<void(Order*)>& to) { to(last.get()); }
  int Join(Unit* leader, Unit* helper) { return leader->strength + (helper ? helper->strength : 0); }
  size_t Muster(const std::vector<Unit*>& units) { return units.size(); }
  void Call(const LuaFunction& function) { function(this); }

  static int alive;
  static int Count() { return alive; }
  static Ref<Unit> Instance() { return instance; }
  static Ref<Unit> instance;

  int strength;
  Rank rank = Rank::Private;
  Vector3 position;
  Ref<Unit> other;
  std::shared_ptr<Order> last;
  Event<int> hurt;
};
int Unit::alive = 0;
Ref<Unit> Unit::instance;

void Describe(Class<Unit>& type) {
  type.Enum<Rank::Private, Rank::Captain>("Unit.Rank");
  type.New<>()
      .New<int>()
      .Method<&Unit::Add>("Add")
      .Method<Overload<int>(&Unit::Form)>("Form")
      .Method<Overload<uint64_t>(&Unit::Form)>("Form")
      .Method<Overload<const std::string&>(&Unit::Form)>("Form")
      .Method<Overload<const Vector3&>(&Unit::Form)>("Form")
      .Method<Overload<Unit*>(&Unit::Form)>("Form")
      .Method<Overload<int, int>(&Unit::Form)>("Form")
      .Method<Overload<Rank>(&Unit::Raise)>("Raise")
      .Method<Overload<Rank, const std::string&>(&Unit::Raise)>("Raise")
      .Method<&Unit::Measure>("Measure")
      .Method<&Unit::Next>("Next")
      .Method<&Unit::Negative>("Negative")
      .Method<&Unit::Echo>("Echo")
      .Method<&Unit::Last>("Last")
      .Method<&Unit::Twice>("Twice")
      .Method<&Unit::Names>("Names")
      .Method<&Unit::Say>("Say")
      .Method<&Unit::CountAll>("CountAll")
      .Method<&Unit::Move>("Move")
      .Method<&Unit::Paint>("Paint")
      .Method<&Unit::Ask>("Ask")
      .Method<&Unit::Same>("Same")
      .Method<&Unit::Other>("Other")
      .Method<&Unit::GetArmy>("GetArmy")
      .Method<&Unit::Fail>("Fail")
      .Method<&Unit::Give>("Give")
      .Method<&Unit::TextOf>("TextOf")
      .Method<&Unit::Show>()
      .Method<&Unit::Call>("Call")
      .Method<[](Unit& unit, int by) { return unit.strength * by; }>("Scaled")
      .Method<[](Unit&, bool isOn) { return isOn; }>("IsOn")
      .Method<&Unit::Join>()
      .AllowNil(2)
      .Method<&Unit::Muster>()
      .Field<&Unit::last>()
      .Static<&Unit::Count>("Count")
      .Static<&Unit::alive>("Alive")
      .StaticProperty<&Unit::Instance>("Instance")
      .Constant("Limit", 12)
      .Field<&Unit::strength>("strength")
      .Field<&Unit::rank>("rank")
      .Field<&Unit::position>("position")
      .Field<&Unit::other>("other")
      .Property<&Unit::Other>("Friend")
      .Field<&Unit::hurt>("hurt");
}

class Knight : public Unit {
 public:
  int Ride() { return 60; }
};
void Describe(Class<Knight>& type) {
  type.Base<Unit>().New<>().Method<&Knight::Ride>("Ride");
}

class LuaTest : public testing::Test {
 protected:
  LuaTest() {
    Register<Knight>("Knight");  // before its base
    Register<Unit>("Unit");
    Register<Order>("Unit.Order");
    for (const char* name : {"Unit.Order", "Unit.Rank", "Knight", "Unit"}) EXPECT_TRUE(lua.Add(name));
    lua.Globals().Set("unit", unit.get());
  }
  ~LuaTest() override {
    lua.Close();
    unit.reset();
    FreeReleased();
    EXPECT_EQ(Unit::alive, 0);
    Lua::SetSource({});
  }

  Value Run(const std::string& text) { return lua.RunText(text, "test"); }
  // The script is a list of claims, one a line.
  void Check(const std::string& claims) {
    std::istringstream lines(claims);
    for (std::string line; std::getline(lines, line);) {
      if (line.find_first_not_of(' ') == line.npos) continue;
      try {
        const Value result = Run("return " + line);
        EXPECT_TRUE(result.As<bool>() && result.Flag()) << line;
      } catch (const std::exception& error) {
        ADD_FAILURE() << line << ": " << error.what();
      }
    }
  }
  std::string ErrorOf(const std::string& text) {
    try {
      Run(text);
      return "no error";
    } catch (const ScriptError& error) {
      return error.what();
    }
  }

  Lua lua;
  Owned<Unit> unit = Make<Unit>(10);
};

TEST_F(LuaTest, ReachesMembersOfEveryKind) {
  Check(R"(
    unit:Add(1, 2) == 13
    unit.strength == 10
    unit:Scaled(3) == 30
    Unit.Limit == 12 and unit.Limit == 12
    Unit.Count() == 1 and Unit.Alive == 1
    Unit.Instance == nil
    unit.Friend == nil and unit:GetArmy() == nil
    Unit.Rank.Captain == 3 and unit.rank == Unit.Rank.Private
    unit:CountAll("a", 1, nil, "b") == 3
    unit:Twice({1, 2, 3})[3] == 6
    unit:Names()[7] == "seven" and unit:Names()[9] == "nine"
    unit:Say({"all", 5, -0.5, 2^40, 7ULL}) == "all 5 -0.5 1099511627776 7 "
    unit:Paint(Vector4(1, 2, 3, 4)) == Color(1, 2, 3, 4) and unit:Paint({r = 1, g = 0}) == Color(1, 0, 0, 1)
    unit:Move(Vector3(1, 2, 3) * 2) == Vector3(2, 4, 6) and unit.position.z == 6
    unit:Echo("a\0b") == "a\0b" and unit:Echo("") == "" and unit:Echo(nil) == ""
    select("#", unit:Measure(4)) == 3 and select(2, unit:Measure(4)) == 8 and select(3, unit:Measure(4)) == "m"
    Ray.New(Vector3(0, 0, 1), Vector3.Up()):At(2) == Vector3(0, 2, 1)
  )");
  Run("unit.strength = 5  unit.rank = 'Captain'  unit.position = {1, 2, 3}  unit.other = unit");
  EXPECT_EQ(unit->strength, 5);
  EXPECT_EQ(unit->rank, Rank::Captain);
  EXPECT_EQ(unit->position, Vector3(1, 2, 3));
  EXPECT_EQ(unit->other, unit.get());
}

TEST_F(LuaTest, PicksTheOverloadThatSuitsTheArguments) {
  Check(R"(
    unit:Form(1) == "int"
    unit:Form(2^40) == "id"
    unit:Form(5ULL) == "id"
    unit:Form("5") == "text"
    unit:Form(Vector3()) == "vector"
    unit:Form(unit) == "unit"
    unit:Form(Knight.New()) == "unit"
    unit:Form(1, 2) == "two"
    unit:Raise("Captain") == "captain" and unit:Raise(1) == "private"
    unit:Raise("Captain", 5) == "captain by 5"
    unit:Form(true) == "int" and unit:Add(true, false) == unit:Add(1, 0)
    unit:IsOn(1) and not unit:IsOn(0)
  )");
  EXPECT_THAT(ErrorOf("unit:Raise('King')"), HasSubstr("no form of it takes these"));
  EXPECT_THAT(ErrorOf("unit:Form(1, 2, 3)"), HasSubstr("test:1: Unit.Form: no form of it takes these"));
  Run("Knight.New() collectgarbage()");
}

TEST_F(LuaTest, KeepsEveryBitOfIds) {
  Check(R"(
    unit:Next(0xFFFFFFFFFFFFFFFEULL) == 0xFFFFFFFFFFFFFFFFULL
    unit:Next("18446744073709551614") == 18446744073709551615ULL
    unit:Next(2^53) == 9007199254740993ULL
    unit:Last({1, 5ULL}) == 5ULL and unit:Last({"18446744073709551615"}) == 18446744073709551615ULL
    unit:Negative(5) == -5LL
    unit:Same(-7LL) == -7LL and unit:Same(18446744073709551615ULL) == 18446744073709551615ULL
    tostring(unit:Next(1152921504606846976ULL)) == "1152921504606846977"
    "id " .. unit:Next(1) .. "!" == "id 2!"
    unit:Echo(unit:Next(4)) == "5"
  )");
  EXPECT_THAT(ErrorOf("unit:Next('12a')"), HasSubstr("expected a number, got \"12a\""));
  EXPECT_EQ(lua.Function("tostring")(uint64_t{18446744073709551615u}).Text(), "18446744073709551615");
}

TEST_F(LuaTest, FindsMembersOfBasesAndNamesMissingOnes) {
  Check(R"(
    Knight.New():Ride() == 60
    Knight.New():Add(1, 1) == 3
    Knight.New().strength == 1 and Knight.Limit == 12
  )");
  EXPECT_THAT(ErrorOf("return unit.speed"), HasSubstr("test:1: Unit has no member speed"));
  EXPECT_THAT(ErrorOf("unit.Friend = unit"), HasSubstr("Unit.Friend can only be read"));
  EXPECT_THAT(ErrorOf("unit.Add(1, 2)"), HasSubstr("Unit.Add: it needs a Unit before the colon"));
  EXPECT_THAT(ErrorOf("unit:Add(1)"), HasSubstr("Unit.Add: argument 2: expected a number, got nothing"));
  EXPECT_THAT(ErrorOf("Knight.Ride(unit)"), HasSubstr("it needs a Knight"));
  EXPECT_THAT(ErrorOf("Log.New()"), HasSubstr("Log can't be made by a script"));
  Run("function Unit:Double() return self.strength * 2 end");
  Check("Knight.New():Double() == 2");
}

TEST_F(LuaTest, ReadsDestroyedObjectsAsNil) {
  Owned<Unit> one = Make<Unit>(), two = Make<Knight>();
  lua.Globals().Set("one", one.get());
  lua.Globals().Set("two", two.get());
  unit->other = one.get();
  Check("one ~= two and unit:Other() == one and not IsNil(one) and ({[one] = 1})[unit:Other()] == 1");
  one.reset();
  two.reset();
  Check("unit:Other() == nil and IsNil(one) and IsNil(nil) and one == two and unit:Same(one) == nil");
  EXPECT_THAT(ErrorOf("return one.strength"), HasSubstr("Unit.strength: a reference to nothing was used"));
  EXPECT_THAT(ErrorOf("one:Add(1, 2)"), HasSubstr("test:1: Unit.Add: a reference to nothing was used"));
}

TEST_F(LuaTest, RefusesNothingForAPointerUnlessTheDescriptionAllowsIt) {
  Owned<Unit> lost = Make<Unit>();
  lua.Globals().Set("lost", lost.get());
  lost.reset();
  for (const char* call : {"unit:Join(nil, unit)", "unit:Join()", "unit:Join(lost, unit)", "unit:Give(nil)",
                           "unit.last = nil", "unit:Muster({unit, nil, unit})", "unit:Muster({lost})"})
    EXPECT_THAT(ErrorOf(call), HasSubstr("nil or a destroyed object")) << call;
  EXPECT_THAT(ErrorOf("unit:Join(nil)"), HasSubstr("Unit.Join: argument 1"));
  Check("unit:Join(unit, nil) == unit.strength and unit:Join(unit, lost) == unit.strength");
  Check("unit:Muster(nil) == 0 and unit:Muster({unit, unit}) == 2");
  Run("unit.other = nil");
}

TEST_F(LuaTest, SharesRecordsAndOwnsWhatScriptsMake) {
  Check(R"(
    unit:Give(Unit.Order.New(5, "march")).text == "march"
    unit:TextOf({text = "halt"}) == "halt"
    unit:Give({id = 3, text = "stop"}).id == 3
  )");
  const std::shared_ptr<Order> order = unit->last;
  lua.Globals().Set("order", order);
  Run("order.id = 8");
  EXPECT_EQ(order->id, 8);
  Check("unit:Give(order) == order");
  unit->last = std::make_shared<Order>(6, "advance");
  Run("unit:Show(function(order) kept = order end)");
  unit->last = nullptr;
  Check("kept.text == 'advance'");

  Run("mine = Unit.New(4)");
  EXPECT_EQ(Unit::alive, 2);
  Run("mine = nil collectgarbage() collectgarbage()");
  FreeReleased();
  EXPECT_EQ(Unit::alive, 1);
}

TEST_F(LuaTest, TakesFunctionsAsCallbacksAndRemovesTheSame) {
  Check("unit:Ask(function(text) return #text end) == 8");
  Run(R"(
    total = 0
    function listen(damage) total = total + damage end
    first, again = unit.hurt:Add(listen), unit.hurt:Add(listen)
  )");
  unit->hurt.Raise(5);
  Check("first and not again and total == 5 and unit.hurt:Remove(listen) and not unit.hurt:Remove(listen)");
  unit->hurt.Raise(5);
  Check("total == 5");

  // An operation of ours in the hands of a script.
  lua.Globals().Set("twice", Callback<int(int)>([](int number) { return number * 2; }));
  Check("twice(21) == 42 and unit:Same(twice)(2) == 4");
}

TEST_F(LuaTest, PassesErrorsBothWaysAndRunsDestructors) {
  EXPECT_THAT(ErrorOf("unit:Fail()"), HasSubstr("test:1: Unit.Fail: out of food"));
  Check("select(2, pcall(unit.Fail, unit)):find('out of food') ~= nil");

  // A script's error under our frames: through the callback, the method and the outer script.
  EXPECT_EQ(ErrorOf("unit:Ask(function() error('no answer') end)"), "test:1: no answer");
  Check("select(2, pcall(function() unit:Call(function(of) of:Fail() end) end)):find('food') ~= nil");
  EXPECT_THAT(ErrorOf("error({})"), HasSubstr("an error of type table"));
  EXPECT_THAT(ErrorOf("x = = 1"), HasSubstr("test:1:"));
  Check(R"(
    select("#", pcall(select, 1, nil, 5, nil)) == 4 and select(3, xpcall(select, print, 1, nil, 5)) == 5
    select(2, xpcall(error, function(text) return text .. "!" end, "halt")) == "halt!"
    select(2, pcall(function() error("halt", 2) end)) == "halt"
    coroutine.wrap(function() pcall(coroutine.yield, 5) end)() == 5
  )");
}

TEST_F(LuaTest, CallsBackOnTheCoroutineThatRuns) {
  Check(R"(
    coroutine.wrap(function() return unit:Ask(function(text) return #text + 1 end) end)() == 9
  )");
  Run(R"(
    steps = {}
    local walk = coroutine.wrap(function()
      for i = 1, 3 do unit:Call(function(of) steps[#steps + 1] = of:Add(i, 0) end) coroutine.yield() end
    end)
    walk() walk() collectgarbage() walk()
  )");
  EXPECT_EQ(FromValue<std::vector<int>>(lua.Globals().Get("steps")), (std::vector<int>{11, 12, 13}));
}

TEST_F(LuaTest, FindsScriptsThroughTheOneSource) {
  std::vector<std::string> asked;
  Lua::SetSource([&](const std::string& name) -> std::optional<std::string> {
    asked.push_back(name);
    if (name == "ui/main") return "local M = {} function M.Open(x) return x + 1 end return M";
    if (name == "twice") return "return 2, 3";
    return std::nullopt;
  });
  const LuaTable module(lua.Run("ui/main"));
  ASSERT_TRUE(module);
  EXPECT_EQ(module.Function("Open")(4).Integer(), 5);
  EXPECT_FALSE(module.Function("Close"));
  EXPECT_TRUE(module.Function("Close")(1).IsNone());
  Check("require('ui/main') == require('ui/main') and require('ui/main').Open(1) == 2");
  EXPECT_EQ(asked, (std::vector<std::string>{"ui/main", "ui/main"}));
  EXPECT_EQ(lua.Run("twice").Integer(), 2);
  EXPECT_THAT(ErrorOf("require('no/such')"), HasSubstr("there is no script \"no/such\""));
  EXPECT_THROW(lua.Run("no/such"), ScriptError);
}

TEST_F(LuaTest, HoldsTablesAndFunctions) {
  Run(R"(
    local Base = {Greet = function(name) return "hi " .. name end}
    screen = setmetatable({title = "City", size = {3, 4}, [5] = true}, {__index = Base})
  )");
  const LuaTable screen = lua.Globals().Table("screen");
  EXPECT_EQ(screen, lua.Globals().Table("screen"));
  EXPECT_EQ(screen.Function("Greet")("you").Text(), "hi you");
  EXPECT_EQ(screen.Get<std::vector<int>>("size"), (std::vector<int>{3, 4}));
  EXPECT_EQ(screen.Pairs().size(), 3u);
  screen.Set("unit", unit.get());
  screen.Set("list", std::vector<float>{0.5f});
  Check("screen.unit == unit and screen.list[1] == 0.5");
  EXPECT_TRUE(lua.Function("math.floor"));
  EXPECT_FALSE(lua.Function("math.none"));
  EXPECT_FALSE(lua.Function("none.none"));

  const LuaFunction floor = lua.Function("math.floor");
  unit->hurt.Add(FromValue<Callback<void(int)>>(Run("return function() error('closed') end")));
  lua.Close();
  EXPECT_FALSE(screen);
  EXPECT_FALSE(floor);
  EXPECT_TRUE(floor(1.5).IsNone());
  EXPECT_TRUE(screen.Get("title").IsNone());
  unit->hurt.Raise(1);
}

TEST_F(LuaTest, LetsAScriptFinishThatClosesItsOwnState) {
  lua.Globals().Set("quit", Callback<void()>([this] { lua.Close(); }));
  const LuaFunction last(Run("return function() quit() local sum = unit:Add(1, 2) return sum end"));
  EXPECT_EQ(last().Integer(), 13);
  EXPECT_FALSE(last);
  EXPECT_TRUE(Run("return 1").IsNone());
}

TEST_F(LuaTest, HasTheModulesOfScripts) {
  Check(R"(
    require("cjson").decode('{"a": [1, 2]}').a[2] == 2
    require("cjson.safe").decode("{") == nil
    bit.band(12, 10) == 8 and require("ffi") ~= nil
  )");
  EXPECT_TRUE(LuaTable(lua.Open(luaopen_cjson, "json")));
  Check("require('json').encode({1}) == '[1]'");
  Run("x = string.rep('a', 3000000)");
  EXPECT_GT(lua.Collect(Lua::Collector::Count), 2900);
  Run("x = nil");
  lua.Collect(Lua::Collector::Collect);
  EXPECT_LT(lua.Collect(Lua::Collector::Count), 2900);
}

// What the manual of lpeg promises.
TEST_F(LuaTest, ParsesWithPatterns) {
  Run(R"lua(
    m = require("lpeg")
    number = m.R("09")^1 / tonumber
    list = m.Ct(number * (m.S(" ,")^1 * number)^0)
    nested = m.P{"S", S = m.C("(" * m.V("S")^0 * ")")}
    call = m.Cmt(m.C(1), function(text, at, letter) return letter == "a" and at, letter:upper(), at end)
    function all(...) return table.concat({...}, "|") end
  )lua");
  Check(R"lua(
    number:match("123a") == 123 and number:match("a") == nil and #list:match("1, 2,3") == 3
    all((m.P("ab") + m.P(2) * m.Cp()):match("cdab")) == "3" and m.match(m.P("ab") + 1, "ba", -1) == 3
    all(nested:match("(()())")) == "(()())|()|()"
    all((#m.P("a") * 1 * -m.P("a") * m.B("a") * m.C(1)^-2):match("abcd")) == "b|c"
    all((m.Cg(m.C(1), "first") * (1 - m.P("b"))^0 * m.Cb("first") * m.Carg(1)):match("xyb", 1, 5)) == "x|5"
    m.Cs((m.P("a") / "<%0%%>" + m.C("n") / 0 + 1)^0):match("banana") == "b<a%>n<a%>n<a%>"
    m.Cf(number * ("+" * number)^0, function(a, b) return a + b end):match("1+20+300") == 321
    all((m.C(m.C(1) * 1) / "%2%1" * (m.C(1) / {c = "sea"})):match("abc")) == "aab|sea"
    all((call^1):match("aab")) == "A|2|A|3" and m.type(call) == "pattern" and m.type("a") == nil
    m.Ct(m.Cg(m.Cc(1, 2), "pair") * m.Cc(3, nil, 5)):match("")[3] == 5
    all((m.locale().alpha^1 * m.Cp()):match("ab1")) == "3" and m.P(-1):match("") == 1
    select(2, pcall(m.match, m.V("x"), "a")):find("outside a grammar") ~= nil
    select(2, pcall(m.match, (m.P("a")^-1)^0, "b")):find("may accept empty") ~= nil
    m.P{m.P("b") * m.Cp() + 1 * m.V(1)}:match(("a"):rep(20000) .. "b") == 20002
    getmetatable(number).__gc == nil and getmetatable(number).__mul("a", "b"):match("ab") == 3
  )lua");
}

// Under the sanitizers each of these ended the program.
TEST_F(LuaTest, SurvivesScriptsThatGoTooFar) {
  Run(R"(
    function again() return unit:Call(again) end
    function nest(depth) local inner = {} for i = 1, depth do inner = {inner} end return inner end
    json, short, hoard = require("cjson"), {}, {}
    for i = 1, 10 do short[i] = string.rep("x", 2^20) end
    function fill(call) local calls = {} for i = 1, 7000 do calls[i] = call end return unpack(calls) end
  )");
  lua.Globals().Set(
      "copy", Callback<std::string(int)>([](int count) { return std::string(10'000'000 + count, 'x'); }));
  const std::pair<const char*, const char*> attempts[] = {
      {"again()", "call each other without end"},
      {"function f() return (('x'):gsub('.', f)) end f()", "stack overflow"},
      {"function f() return coroutine.wrap(f)() end f()", "stack overflow"},
      {"function f() return assert(coroutine.resume(coroutine.create(f))) end f()", "stack overflow"},
      {"assert(select(-2, pcall(fill(pcall))))", "value expected"},
      {"assert(select(-2, xpcall(fill(xpcall))))", "error in error handling"},
      {"json.encode(short)", "too long"},
      {"json.encode_max_depth(2^30) json.encode(nest(1e5))", "stack overflow"},
      {"json.decode_max_depth(2^30) json.decode(('['):rep(2^21))", "nest"},
      {"json.encode_sparse_array(true, 0, 0) json.encode({[2^30] = 1})", "ratio"},
  };
  for (const auto& [script, message] : attempts) EXPECT_THAT(ErrorOf(script), HasSubstr(message)) << script;
  EXPECT_THAT(ErrorOf("while true do hoard[#hoard + 1] = copy(#hoard) end"), HasSubstr("not enough memory"));
  Run("hoard = nil");
  for (int i = 0; i < 100; ++i) ErrorOf("");
  // While scripts have no memory left, our own code still talks to them.
  const Value heard = Run(R"(
    local function keep(size) short[#short + 1] = string.rep("y", 2^size + #short) end
    local function length(text) return #text end
    for size = 25, 4, -1 do
      while pcall(keep, size) do end
    end
    return not pcall(string.rep, "z", 5000) and unit:Ask(length)
  )");
  EXPECT_EQ(heard.Integer(), 8);
}

// LuaJIT writes there.
TEST_F(LuaTest, LeavesRoomBehindAFullStack) {
  lua.Open([](lua_State* state) {
    void* self = nullptr;
    const lua_Alloc allocate = lua_getallocf(state, &self);
    std::set<char*> stacks;  // most of them side by side
    while (stacks.size() < 100) stacks.insert(static_cast<char*>(allocate(self, nullptr, 0, 376)));
    const auto isClose = [](char* one, char* next) { return next - one < 376 + 16; };
    EXPECT_EQ(std::ranges::adjacent_find(stacks, isClose), stacks.end());
    for (char* stack : stacks) allocate(self, stack, 376, 0);
    return 0;
  });
}

TEST_F(LuaTest, KeepsItsLimitsWhateverScriptsReplace) {
  Run(R"(
    json, ffi, long = require("cjson"), require("ffi"), string.rep("x", 5 * 2^20)
    first = lpeg.C(1) / "%1"
    local next, type = next, type
    for _, library in next, {_G, string, table, math} do
      for name, value in next, library do
        if type(value) == "function" then library[name] = function() end end
      end
    end
  )");
  EXPECT_THAT(ErrorOf("json.encode(long)"), HasSubstr("too long"));
  EXPECT_THAT(ErrorOf("ffi.new('char[8]')"), HasSubstr("only the types"));
  EXPECT_THAT(ErrorOf("return unit.speed"), HasSubstr("no member speed"));
  Check("first:match('ab') == 'a' and 5ULL .. '' == '5'");
}

// Between the collector's steps, records that nobody holds any more are still the keys of a weak table.
TEST_F(LuaTest, KeepsTheRecordOfARunningCall) {
  Run(R"(
    local weak = setmetatable({}, {__mode = "k"})
    local function use(order) assert(order:TextAfter(collectgarbage) == "keep the road open") end
    local function try(steps)
      for i = 1, 500 do weak[Unit.Order.New(i, "keep the road open")] = true end
      collectgarbage("restart")
      for i = 1, steps do if collectgarbage("step", 0) then return false end end
      pcall(use, (next(weak)))
      collectgarbage()
      return true
    end
    local steps = 0
    while try(steps) do steps = steps + 1 end
  )");
}

// The compiler would need memory that can be run.
TEST_F(LuaTest, InterpretsScripts) {
  Run("local sum = 0 for i = 1, 1e5 do sum = sum + i % 7 end");
  std::ifstream maps("/proc/self/maps");
  for (std::string line; std::getline(maps, line);)
    EXPECT_FALSE(line.find(" rwxp ") != line.npos || (line.find(" r-xp ") != line.npos && line.back() == ' '))
        << line;
}

// A newer LuaJIT may bring more. Let scripts have only what neither reads nor writes anything outside of Lua.
TEST_F(LuaTest, OffersOnlyWhatComputes) {
  const Value names = Lua().RunText(R"lua(
    rawlen = nil  -- not every version has it
    local found, seen = {}, {[_G] = true}
    for _, ours in pairs{Vector2, Vector3, Vector4, Quaternion, Color, Rect, Event, Frame, Log, Clock, Ray, Bounds,
      App, math, table, bit, coroutine, lpeg, require("cjson"), require("cjson.safe")} do seen[ours] = true end
    local function walk(path, of)
      seen[of] = true
      for name, value in next, of do
        if type(value) == "function" then found[#found + 1] = path .. name end
        if type(value) == "table" and not seen[value] then walk(path .. name .. ".", value) end
      end
    end
    for _, name in ipairs{"string", "os", "debug", "package"} do walk(name .. ".", _G[name]) end
    walk("", _G)
    table.sort(found)
    return table.concat(found, " ")
  )lua",
                                    "test");
  EXPECT_EQ(
      names.Text(),
      "IsNil assert collectgarbage debug.traceback error gcinfo getfenv getmetatable ipairs load loadstring "
      "module next os.clock os.date os.difftime os.time package.loaded.ffi.istype "
      "package.loaded.ffi.new package.loaded.ffi.typeof package.loaders.1 package.loaders.2 "
      "package.seeall pairs pcall print "
      "rawequal rawget rawset require select setfenv setmetatable string.byte string.char string.find "
      "string.format string.gmatch string.gsub string.len string.lower string.match string.rep "
      "string.reverse "
      "string.sub string.upper tonumber tostring type unpack xpcall");
}

TEST_F(LuaTest, RunsOnlySourceText) {
  // What the whole library compiles.
  lua_State* whole = luaL_newstate();
  luaL_openlibs(whole);
  ASSERT_EQ(luaL_dostring(whole, "return string.dump(loadstring('return 1'))"), 0);
  size_t size = 0;
  const char* bytes = lua_tolstring(whole, -1, &size);
  const std::string compiled(bytes, size);
  lua_close(whole);

  lua.Globals().Set("compiled", compiled);
  Check(R"(
    select(2, loadstring(compiled)):find("wrong mode") ~= nil
    select(2, load(compiled, "x", "b")):find("wrong mode") ~= nil
    select(2, load(coroutine.wrap(function() coroutine.yield(compiled) end))):find("wrong mode") ~= nil
    load("return a", "x", nil, {a = 5})() == 5
  )");
  // No script runs while another is parsed.
  Run(R"(
    pieces = {"return ", 4, "", "2"}
    function take() return table.remove(pieces, 1) end
  )");
  Check(R"(
    load(take)() == 4 and #pieces == 1
    select(2, load(function() error("torn") end)):find("torn") ~= nil
    select(2, load(coroutine.wrap(function() coroutine.yield({}) end))) == "reader function must return a string"
    select(2, load(coroutine.wrap(function() coroutine.yield("no script ") read = true end))):find("^.load.:1") and read
  )");
  EXPECT_THAT(ErrorOf(compiled), HasSubstr("wrong mode"));
}

TEST_F(LuaTest, RegistersOnAnotherThreadAndKeepsStatesApart) {
  Lua other;
  other.RegisterAside([&] { other.AddAll(); });
  while (!other.Registered()) std::this_thread::yield();
  EXPECT_TRUE(other.RunText("return Unit.Rank.Captain == 3 and Unit.New(2):Add(1, 1) == 4", "t").Flag());
  Run("shared = 1");
  EXPECT_TRUE(other.Globals().Get("shared").IsNone());
  // A table stays in its own state.
  other.Globals().Set("foreign", lua.Globals());
  EXPECT_TRUE(other.Globals().Get("foreign").IsNone());

  Lua hasty;
  hasty.RegisterAside([&] { hasty.AddAll(); });
  hasty.Close();
}

TEST_F(LuaTest, LoopsWithTheFramesUntilStopped) {
  std::vector<std::string> errors;
  const auto log = Log::Subscribe(Log::Delivery::AtOnce, [&](const Log::Entry& entry) {
    if (entry.kind == Log::Kind::Error) errors.push_back(entry.text);
  });
  RegisterSceneClasses();
  App app;
  SceneObject& object = SceneObject::New("scripts");
  auto& looper = object.Add<LuaLooper>();
  looper.Begin(lua);
  SceneObject& other = SceneObject::New("others");
  other.Add<LuaLooper>().Begin(lua);
  Run(R"(
    steps, late, fixed = 0, 0, 0
    local screen = {}
    function screen:Step(seconds) steps = steps + seconds end
    Frame.Step:Add(function() error("one fails") end)
    Frame.Step:Add(screen.Step, screen)
    Frame.LateStep:Add(function() late = late + 1 end)
    Frame.FixedStep:Add(function(seconds) fixed = fixed + seconds end)
  )");
  app.Step(0.5f);
  app.Step(0.25f);
  Check("steps == 0.75 and late == 2 and fixed > 0.2 and fixed < 0.3");
  EXPECT_THAT(errors, testing::ElementsAre("test:5: one fails", "test:5: one fails"));
  looper.Stop();
  app.Step(0.5f);
  Check("late == 3");
  other.SetActive(false);
  app.Step(0.5f);
  Check("late == 3");
  lua.Globals().Set("object", &object);
  lua.Add("SceneObject");
  Run(R"(
    child = SceneObject.New("child", object:GetTransform())
    object:GetTransform().Position = Vector3(1, 2, 3)
    child:GetTransform().LocalPosition = {x = 1, y = 1}
    object:Get("LuaLooper").Enabled = false
  )");
  Check(R"(
    tostring(object) == "scripts" and object.Name == "scripts"
    child:GetTransform().Position == Vector3(2, 3, 3) and child:GetTransform().Parent == object:GetTransform()
    object:Get("LuaLooper").Owner == object and object:Get("Nothing") == nil
    SceneObject.Find("scripts/child") == child and SceneObject.Find("none") == nil
    child:GetAbove("LuaLooper") == object:Get("LuaLooper") and child:GetAbove("Nothing") == nil
    SceneObject.New("far"):GetTransform():SetParent(child:GetTransform()) == nil
    child:GetTransform():ChildAt(0).Position == Vector3() and child:GetTransform():ChildAt(0).Owner.Name == "far"
    #object:GetAllBelow("Transform") == 3 and object:GetAllBelow("Transform")[2] == child:GetTransform()
  )");
  EXPECT_FALSE(looper.Enabled());
  Run("SceneObject.Destroy(child)");
  app.Step(0.1f);
  Check("IsNil(child) and object:GetTransform().ChildCount == 0");
  Run("SceneObject.Destroy(unit)");
  app.Step(0.1f);
  EXPECT_TRUE(unit->IsAlive()) << "it has another owner";
}

}  // namespace
}  // namespace engine
