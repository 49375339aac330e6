#include <gmock/gmock.h>

#include <asio.hpp>

#include "engine/core/Task.h"
#include "engine/net/HttpRequest.h"
#include "engine/platform/Files.h"
#include "engine/platform/Folders.h"
#include "engine/scene/App.h"
#include "support/LoopbackServer.h"
#include "support/WaitUntil.h"

namespace engine {
namespace {

using std::chrono::milliseconds;
using testing::HasSubstr;
using State = HttpRequest::State;
using RequestPtr = std::shared_ptr<HttpRequest>;

void Carry(const RequestPtr& request) {
  request->Send();
  ASSERT_TRUE(WaitUntil([&] { return request->Done(); }));
}

TEST(HttpForm, KeepsOrderAndRepeatsAndEncodesAllButPlainCharacters) {
  HttpForm form;
  EXPECT_EQ(form.Body(), "");
  form.Add("uid", "-5");
  form.Add("name", "a b+c&d=\xC3\xA9~");
  form.Add("uid", "");
  const std::string* body = &form.Body();
  EXPECT_EQ(*body, "uid=-5&name=a%20b%2Bc%26d%3D%C3%A9~&uid=");
  const char* kept = body->data();
  EXPECT_EQ(form.Body().data(), kept) << "encoded once";
  form.Add("ack", "CCo=");
  EXPECT_THAT(form.Body(), HasSubstr("&uid=&ack=CCo%3D"));
}

TEST(HttpRequest, PostsItsFormAndReadsTheWholeAnswer) {
  LoopbackServer server;
  const std::string bytes("\xAB\xAB\0\xCC", 4);
  server.On("/getdata", [&](const LoopbackServer::Request&) { return LoopbackServer::Answer{bytes}; });
  auto form = std::make_shared<HttpForm>();
  form->Add("skey", "a b");
  const RequestPtr request = HttpRequest::Post(server.Address("/getdata"), form);
  request->options.cache = request->options.keepAlive = false;
  EXPECT_FALSE(request->Done());
  EXPECT_EQ(request->Response(), nullptr);

  Carry(request);
  EXPECT_EQ(request->GetState(), State::Finished);
  EXPECT_TRUE(request->Succeeded());
  EXPECT_EQ(request->Response()->body, bytes);
  EXPECT_EQ(request->Progress(), 1);
  EXPECT_EQ(request->ErrorText(), "");

  const auto seen = server.Requests().at(0);
  EXPECT_EQ(seen.method, "POST");
  EXPECT_EQ(seen.path, "/getdata");
  EXPECT_EQ(seen.body, "skey=a%20b");
  EXPECT_EQ(seen.Field("skey"), "a b");
  EXPECT_EQ(seen.Header("content-type"), "application/x-www-form-urlencoded");
  EXPECT_EQ(seen.Header("Cache-Control"), "no-cache");
  EXPECT_EQ(seen.Header("Connection"), "close");

  const auto response = request->Response();
  request->Release();
  EXPECT_EQ(request->Response(), nullptr);
  EXPECT_EQ(response->body, bytes) << "whoever took the answer keeps it";
}

TEST(HttpRequest, SendsFilesAsMultipartData) {
  LoopbackServer server;
  auto form = std::make_shared<HttpForm>();
  form->Add("key", "avatar/${filename}");
  form->AddFile("file", "1.png", std::string("\0\r\n--", 5));
  Carry(HttpRequest::Post(server.Address(), form));
  const auto seen = server.Requests().at(0);
  const std::string type = seen.Header("Content-Type");
  ASSERT_TRUE(type.starts_with("multipart/form-data; boundary="));
  const std::string line = "--" + type.substr(type.find('=') + 1);
  EXPECT_EQ(seen.body,
            line + "\r\nContent-Disposition: form-data; name=\"key\"\r\n\r\navatar/${filename}\r\n" + line +
                "\r\nContent-Disposition: form-data; name=\"file\"; filename=\"1.png\"\r\n"
                "Content-Type: application/octet-stream\r\n\r\n" +
                std::string("\0\r\n--", 5) + "\r\n" + line + "--\r\n");
}

TEST(HttpRequest, RunsSeveralAtATimeAndReusesConnections) {
  LoopbackServer server;
  server.On("/slow", LoopbackServer::Answer::Silence());
  server.On("/fast", LoopbackServer::Answer{"done"});
  const RequestPtr slow = HttpRequest::Get(server.Address("/slow"));
  slow->Send();
  server.WaitForRequests(1);
  for (int i = 0; i < 3; ++i) Carry(HttpRequest::Get(server.Address("/fast")));
  EXPECT_FALSE(slow->Done());
  EXPECT_EQ(server.Connections(), 2);

  slow->Abort();
  EXPECT_EQ(slow->GetState(), State::Aborted) << "at once";
  slow->Send();
  EXPECT_EQ(slow->GetState(), State::Aborted);
}

// Or a message would be sent twice, and a price be paid twice, when an answer is lost on a kept connection.
TEST(HttpRequest, SendsAFormOnlyOnce) {
  LoopbackServer server;
  server.On("/order", LoopbackServer::Answer::HangUp());
  Carry(HttpRequest::Get(server.Address()));
  const RequestPtr order = HttpRequest::Post(server.Address("/order"), std::make_shared<HttpForm>());
  Carry(order);
  EXPECT_EQ(order->GetState(), State::Error);
  EXPECT_EQ(server.Requests().size(), 2u);
}

TEST(HttpRequest, TellsEachKindOfFailure) {
  LoopbackServer server;
  using Answer = LoopbackServer::Answer;
  server.On("/silent", Answer::Silence());
  server.On("/stalls", Answer{.body = "half", .announced = 8, .silent = true});
  server.On("/hangs-up", Answer::HangUp());
  server.On("/cuts", Answer{.body = "half", .announced = 8});
  server.On("/babbles", Answer{.body = "hello\r\n\r\n", .head = false});
  server.On("/elsewhere", Answer{.status = 302, .headers = {{"Location", "file:///etc/hostname"}}});
  server.On("/endless", Answer{std::string(17 << 20, 'x')});
  server.On("/unchanged", Answer::Error(304, "Not Modified"));
  const struct {
    std::string address;
    State state;
    bool success;
    std::string error;
    HttpRequest::Options options = {};
  } cases[] = {
      {server.Address("/unchanged"), State::Finished, true, ""},
      {server.Address("/missing"), State::Finished, false, "404 Not Found"},
      {server.Address("/silent"), State::TimedOut, false, "", {.timeout = milliseconds(50)}},
      {server.Address("/stalls"), State::TimedOut, false, "", {.stallTimeout = milliseconds(50)}},
      {server.Address("/hangs-up"), State::Error, false, ""},
      {server.Address("/endless"), State::Error, false, ""},
      {server.Address("/cuts"), State::Error, false, ""},
      {server.Address("/babbles"), State::Error, false, ""},
      {server.Address("/elsewhere"), State::Error, false, ""},
      {"http://127.0.0.1:1/", State::Error, false, ""},
      {"http://name.invalid/", State::Error, false, ""},
      {"file:///etc/hostname", State::Error, false, ""},
      {"", State::Error, false, ""},
  };
  for (const auto& each : cases) {
    SCOPED_TRACE(each.address);
    const RequestPtr request = HttpRequest::Get(each.address);
    request->options = each.options;
    Carry(request);
    EXPECT_STREQ(NameOf(request->GetState()), NameOf(each.state));
    EXPECT_EQ(request->Response() != nullptr, each.state == State::Finished);
    EXPECT_EQ(request->Succeeded(), each.success);
    EXPECT_EQ(request->ErrorText().empty(), each.success);
    EXPECT_THAT(request->ErrorText(), HasSubstr(each.error));
  }
}

TEST(HttpRequest, TellsAConnectionThatIsNotMadeFromAnAnswerThatDoesNotCome) {
  asio::io_context context;
  using asio::ip::tcp;
  tcp::acceptor full(context, tcp::endpoint(asio::ip::address_v4::loopback(), 0));
  full.listen(0);  // room for one, which nobody accepts
  tcp::socket first(context);
  first.connect(full.local_endpoint());
  const RequestPtr request =
      HttpRequest::Get("http://127.0.0.1:" + std::to_string(full.local_endpoint().port()) + "/");
  request->options.connectTimeout = milliseconds(50);
  Carry(request);
  EXPECT_STREQ(NameOf(request->GetState()), "ConnectionTimedOut");
}

TEST(HttpRequest, ShowsProgressWhileTheAnswerArrives) {
  LoopbackServer server;
  server.On("/", LoopbackServer::Answer{.body = std::string(3000, 'x'), .announced = 4000, .silent = true});
  const RequestPtr request = HttpRequest::Get(server.Address("/"));
  request->Send();
  EXPECT_TRUE(WaitUntil([&] { return request->Progress() == 0.75f; }));
  EXPECT_FALSE(request->Done());
  request->Release();
  EXPECT_TRUE(request->Done());
}

Task Fetch(RequestPtr request, std::string* body) {
  request->Send();
  co_await request;
  *body = request->Response()->body;
}

TEST(HttpRequest, IsWaitedForByATask) {
  LoopbackServer server;
  server.On("/", LoopbackServer::Answer{"done"});
  App app;
  Object host;
  std::string body;
  const TaskHandle task = Tasks::Start(&host, Fetch(HttpRequest::Get(server.Address("/")), &body));
  EXPECT_TRUE(task.IsRunning());
  EXPECT_TRUE(WaitUntil([&] {
    app.Step(0.01f);
    return !task.IsRunning();
  }));
  EXPECT_EQ(body, "done");
}

TEST(WebRequest, ReadsServersFilesAndThePackage) {
  const std::string folder = testing::TempDir() + "web-request";
  Files::CreateFolder(folder + "/package/lua");
  Files::Write(folder + "/package/lua/a b%20.txt", "packaged");
  Files::Write(folder + "/foreign.txt", "foreign");
  Folders::Set({.package = folder + "/package", .data = folder + "/data"});
  const std::string own = Folders::Current().Persistent();
  Files::Write(own + "/own.txt", "own");
  const std::string package = Folders::Current().PackageAddress("");
  LoopbackServer server;
  server.On("/list.txt", LoopbackServer::Answer{"served"});

  const struct {
    std::string address;
    const char* body;
  } cases[] = {
      {server.Address("/list.txt"), "served"},
      {"file://" + own + "/own.txt", "own"},
      {package + "lua/a b%20.txt", "packaged"},
      {server.Address("/missing"), nullptr},
      {"file://" + own + "/none", nullptr},
      {"file://" + own, nullptr},
      {"file://" + folder + "/foreign.txt", nullptr},
      {"file://" + own + "/../../foreign.txt", nullptr},
      {package + "none", nullptr},
      {package + "../foreign.txt", nullptr},
      {"jar:file:///etc!/assets/hostname", nullptr},
  };
  for (const auto& each : cases) {
    SCOPED_TRACE(each.address);
    const RequestPtr request = StartWebRequest(each.address);
    ASSERT_TRUE(WaitUntil([&] { return request->Done(); }));
    EXPECT_EQ(request->Succeeded(), each.body != nullptr);
    EXPECT_EQ(request->ErrorText().empty(), each.body != nullptr);
    if (each.body) {
      EXPECT_EQ(request->Response()->body, each.body);
    }
  }
}

TEST(HttpRequest, FollowsARedirectOnlyWithoutAForm) {
  LoopbackServer server, other;
  server.On("/", LoopbackServer::Answer{.status = 307, .headers = {{"Location", other.Address("/")}}});
  const RequestPtr post = HttpRequest::Post(server.Address("/"));
  Carry(post);
  EXPECT_FALSE(post->Succeeded());
  EXPECT_EQ(other.Connections(), 0);
  Carry(HttpRequest::Get(server.Address("/")));
  EXPECT_EQ(other.Requests().size(), 1u);
}

}  // namespace
}  // namespace engine
