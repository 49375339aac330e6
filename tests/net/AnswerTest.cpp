#include "net/GameServerFixture.h"
#include "stores/player/AS_UserInfo.h"

namespace {

using namespace std::string_literals;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

struct AnswerTest : GameServerFixture {};

// Notes when it is offered an answer.
struct NotingStore : AS_UserInfo {
  explicit NotingStore(std::string& notes) : notes(notes) {}
  bool _takeAnswer(const NW_DataForm& form) override {
    notes += "stores:" + form.GetString("text") + " ";
    return true;
  }
  std::string& notes;
};

TEST_F(AnswerTest, GoesToCallbackHandlerStoresAndScriptInThisOrder) {
  std::string notes;
  const auto store = engine::Make<NotingStore>(notes);
  currentStore<AS_UserInfo> = store.get();
  handlers._registerHandler(
      "ask", [&](NW_Task* task) { notes += "handler:" + task->kRequestCacheData()->GetString("x") + " "; });
  server.On("/ask", {.body = Plain({{"text", "hello"}})});

  network.SendMessageToGameServerWithCallback(
      "ask",
      [&](NW_Task* task) {
        notes += "callback:" + task->m_kResponseData->GetString("text") + " ";
        return false;
      },
      {NW_Param::String("x", "1")});
  ASSERT_TRUE(StepUntil([&] { return notes.ends_with("stores:hello "); }));
  EXPECT_EQ(notes, "callback:hello handler:1 stores:hello ");

  notes.clear();
  const auto note = std::make_shared<engine::NativeFunction>([&](std::span<const engine::Value> arguments) {
    const auto answer = engine::FromValue<std::shared_ptr<NW_DataForm>>(arguments[0]);
    const auto request = engine::FromValue<std::shared_ptr<NW_DataForm>>(arguments[1]);
    notes += "script:" + answer->GetString("text") + request->GetString("x");
    return engine::Value::List();
  });
  network.SendMessageToGameServerLuaCallback(
      "ask", engine::LuaFunction(std::shared_ptr<engine::ScriptReference>(note)),
      {NW_Param::String("x", "2")});
  ASSERT_TRUE(StepUntil([&] { return notes.find("script") != std::string::npos; }));
  EXPECT_EQ(notes, "handler:2 stores:hello script:hello2");
  EXPECT_THAT(log, IsEmpty());
}

TEST_F(AnswerTest, ReadsWhateverTheServerSends) {
  const Values values = {{"st", "\0\0\0\0\0\0\1\2"s}, {"text", std::string(100'000, 'x')}};
  std::string boastful = Packed(values);  // of 4 GB
  std::fill(boastful.end() - 4, boastful.end(), '\xFF');
  const struct {
    const char* name;
    std::string body;
    std::vector<std::string> keys;
    uint64_t received;  // the message that the next request acknowledges
  } cases[] = {
      {"plain", Plain(values, 7), {"st", "text"}, 7},
      {"packed", Packed(values, 8), {"st", "text"}, 8},
      {"bare", Message(values, 9), {"st", "text"}, 9},
      {"nothing", Plain({}), {}, 0},
      {"again", Plain({{"a", ""}}, 10), {"a"}, 10},
      {"empty", "", {}, 10},
      {"short", "\xAB\xAB", {}, 10},
      {"garbage", "<html>502</html>", {}, 10},
      {"twice", Plain({{"a", "1"}, {"a", "2"}}, 11), {}, 10},
      {"cut", Packed(values, 12).substr(0, 60), {}, 10},
      {"boastful", boastful, {}, 10},
      {"bomb", "\xAB\xAB\xAB\xAB" + engine::Pack(engine::Packing::Gzip, std::string(65 << 20, '\0')), {}, 10},
      {"last", Packed(values, 13), {"st", "text"}, 13},
  };
  for (const auto& each : cases) {
    server.On("/"s + each.name, {.body = each.body});
    const auto answer = Ask(each.name);
    ASSERT_TRUE(answer) << each.name;
    EXPECT_EQ(answer->GetAllKeys(), each.keys) << each.name;
    EXPECT_EQ(network.MessageId(), each.received) << each.name;
  }
  EXPECT_THAT(log, IsEmpty());
}

TEST_F(AnswerTest, ReadsValuesByName) {
  NW_DataForm form;
  form.AddEntry("short", "\1\2"s);
  form.AddEntry("long", "\0\0\0\1\0\0\0\2"s);
  form.AddEntry("message", "\0\0\0\5\x08\x2A"s);
  form.AddEntry("damaged", "\0\0\0\6\xFF"s);
  EXPECT_EQ(form.GetInt32("long"), 2);
  EXPECT_EQ(form.GetUint64("long"), (uint64_t{1} << 32) + 2);
  int32_t version = 0;
  const auto message = form.GetProtocolBuffWithVersion<Protocol::ST_Uint64List_PB>("message", version);
  EXPECT_THAT(message->list, ElementsAre(42u));
  EXPECT_EQ(version, 5);
  EXPECT_THAT(log, IsEmpty());

  EXPECT_FALSE(form.GetProtocolBuffWithVersion<Protocol::ST_Uint64List_PB>("damaged", version));
  EXPECT_EQ(version, 6);
  EXPECT_THAT(log, ElementsAre(HasSubstr("Can't Decode PB ")));

  // What is too short or has no value is as good as missing.
  log.clear();
  form.AddEntry("empty", std::nullopt);
  EXPECT_FALSE(form.GetProtocolBuffWithVersion<Protocol::ST_Uint64List_PB>("short", version));
  EXPECT_EQ(version, 6);
  EXPECT_EQ(form.GetUint32("short"), 0u);
  EXPECT_EQ(form.GetUint64("empty"), 0u);
  EXPECT_EQ(form.GetString("gone"), "");
  EXPECT_THAT(log, ElementsAre("ResponData Not Have short", "ResponData Not Have short",
                               "ResponData Not Have empty", "ResponData Not Have gone"));
}

TEST_F(AnswerTest, FailsQuietlyForTheCaller) {
  server.On("/error", LoopbackServer::Answer::Error(500, "Broken"));
  server.On("/hangup", LoopbackServer::Answer::HangUp());
  server.On("/silence", LoopbackServer::Answer::Silence());
  server.On("/fine", {.body = Plain({})});
  for (const std::string name : {"error", "hangup", "silence"}) {
    if (name == "silence") network.m_kTimeOut = std::chrono::milliseconds(50);
    EXPECT_FALSE(Ask(name)) << name;
    EXPECT_FALSE(network.m_bConnected);
  }
  EXPECT_THAT(log, ElementsAre("Request Error " + server.Address("/error") +
                               " Request finished Successfully, but the server sent an error. Status Code: "
                               "500-Broken Message: "));
  network.m_kTimeOut = std::chrono::seconds(10);
  EXPECT_TRUE(Ask("fine"));
  EXPECT_TRUE(network.m_bConnected);
}

TEST_F(AnswerTest, GoesOnAfterAnErrorInACallback) {
  server.On("/ask", {.body = Plain({{"text", "hello"}})});
  std::string notes;
  const auto store = engine::Make<NotingStore>(notes);
  currentStore<AS_UserInfo> = store.get();
  const auto fail = [](NW_Task*) -> bool { throw std::runtime_error("oh"); };
  handlers._registerHandler("ask", fail);
  network.SendMessageToGameServerWithCallback("ask", fail, {});
  ASSERT_TRUE(StepUntil([&] { return !notes.empty(); }));
  app.Step(0.01f);
  EXPECT_EQ(notes, "stores:hello ");
  EXPECT_EQ(handlers.GetTaskCount(), 0);
  EXPECT_THAT(log, ElementsAre(HasSubstr(": oh"), HasSubstr(": oh")));
}

TEST_F(AnswerTest, TakesTurns) {
  std::string notes;
  const auto add = [&](const char* address, const char* error) {
    const auto task = std::make_shared<NW_Task>();
    task->m_kNetAddress = address;
    if (error) task->m_kResponseError = error;
    task->m_callback = [&notes, address](NW_Task*) {
      notes += address + " "s;
      return true;
    };
    handlers.AddTask(task);
  };
  handlers._registerHandler("a", [&](NW_Task*) { notes += "handled "; });
  add("a", nullptr);
  add("x/a", "Aborted");
  add("x/a", nullptr);
  app.Step(0.01f);
  EXPECT_EQ(notes, "a handled ");
  app.Step(0.01f);
  EXPECT_EQ(notes, "a handled x/a ");
  EXPECT_THAT(log, ElementsAre("Http Error x/a/Aborted"));
  app.Step(0.01f);
  EXPECT_EQ(notes, "a handled x/a x/a handled ");
}

// All that scripts do with the game server.
TEST_F(AnswerTest, ReachesScripts) {
  Open("lua/lua_ui.lab", {{"ask.lua", R"(
    local pb = NW_Param_LuaPB.New("list", string.char(8, 42))
    NW_NetworkManager.Instance:SendMessageToGameServerLuaCallback("ask", function(answer, request)
      result = answer:GetString("text") .. " " .. tostring(answer:GetUint64("id")) .. " "
          .. request:GetInt32("int") .. " " .. #answer:GetBytes("id") .. " " .. seen
      missing = answer:GetBytes("gone") == nil and not answer:HaveKey("gone")
    end, {NW_Param_Int.New("int", -7), NW_Param_UInt.New("uint", 4000000000),
          NW_Param_ULong.New("ulong", 18446744073709551615ULL), NW_Param_String.New("text", "ä"), pb}))"}});
  server.On("/ask", {.body = Packed({{"text", "hello"}, {"id", std::string(8, '\xFF')}})});
  LC_LuaManager::Instance()->DoFile("ui/ask");
  ASSERT_TRUE(StepUntil([&] { return !Run("return result").IsNone(); }));
  EXPECT_EQ(Run("return result").Text(), "hello 18446744073709551615 -7 8 text id");
  EXPECT_TRUE(Run("return missing").Flag());
  EXPECT_EQ(LastBody("ask"),
            "int=-7&uint=4000000000&ulong=18446744073709551615&text=%C3%A4&list=CCo%3D&uid=0&versionid=0");

  Run(R"(
    NW_NetworkManager.Instance:SendMessageToGameServerWithCallback("ask", function(task)
      result = task.m_kResponseData:GetString("text") .. "!"
      sent = task.m_kPostForm.Body
      failed = task.m_kResponseError ~= nil
      return true
    end, {}))");
  ASSERT_TRUE(StepUntil([&] { return Run("return result").Text() == "hello!"; }));
  EXPECT_EQ(Run("return sent").Text(), "uid=0&versionid=0");
  EXPECT_FALSE(Run("return failed").Flag());
  EXPECT_TRUE(Run("return NW_NetworkManager.Instance.SessionKey == nil").Flag());

  // Without a list the request doesn't tell whose it is.
  log.clear();
  Run("NW_NetworkManager.Instance:SendMessageToGameServer('bare', nil)");
  app.Step(0);
  server.WaitForRequests(3);
  EXPECT_EQ(LastBody("bare"), "");
  EXPECT_THAT(log, ElementsAre(server.Address("/bare")));

  Run("request = NW_NetworkManager.Instance:SendMessageToGameServer_Immediate('ask', {})");
  ASSERT_TRUE(StepUntil([&] { return Run("return request.Done").Flag(); }));
  EXPECT_TRUE(Run("return request.Succeeded and request:GetBytes():byte(1) == 0xAB").Flag());

  server.On("/lost", LoopbackServer::Answer::HangUp());
  Run(R"(
    NW_NetworkManager.Instance:SendMessageToGameServerLuaCallback("lost", function() end, {},
      function() result = "lost" end))");
  EXPECT_TRUE(StepUntil([&] { return Run("return result").Text() == "lost"; }));
}

TEST_F(AnswerTest, LogsOnlyTheStartOfALongErrorText) {
  server.On("/error", {.body = std::string(100'000, 'x'), .status = 500});
  EXPECT_FALSE(Ask("error"));
  EXPECT_THAT(log, ElementsAre(testing::SizeIs(testing::Lt(2000u))));
}

}  // namespace
