#include <gmock/gmock.h>

#include "engine/codecs/Base64.h"
#include "engine/codecs/Compression.h"
#include "engine/codecs/Hash.h"
#include "engine/codecs/Json.h"
#include "engine/codecs/Text.h"
#include "engine/net/HttpRequest.h"
#include "engine/platform/Files.h"
#include "net/NW_DataForm.h"
#include "protocol/Chat.h"
#include "protocol/Item.h"
#include "protocol/Player.h"
#include "server/SandboxServer.h"
#include "support/BuildPaths.h"
#include "support/TemporaryFolder.h"
#include "support/WaitUntil.h"

namespace {

using namespace Protocol;
using engine::HttpRequest;
using Form = std::shared_ptr<NW_DataForm>;
using Fields = std::vector<std::pair<std::string, std::string>>;

struct Server : testing::Test {
  std::string Address(const std::string& path) const {
    return engine::Concat("http://127.0.0.1:", server->Port(), "/", path);
  }
  static std::shared_ptr<HttpRequest> Send(std::shared_ptr<HttpRequest> request) {
    request->Send();
    EXPECT_TRUE(WaitUntil([&] { return request->Done(); }));
    return request;
  }
  // The answer as the client reads it.
  Form Ask(const std::string& name, const Fields& fields) {
    const auto form = std::make_shared<engine::HttpForm>();
    for (const auto& [field, value] : fields) form->Add(field, value);
    const auto request = Send(HttpRequest::Post(Address(name), form));
    EXPECT_TRUE(request->Succeeded()) << request->ErrorText();
    std::string unpacked;
    const auto answer = NW_Helper::DecodeDataBuffer(request->Response()->body, unpacked);
    last = answer->messageId;
    const Form values = std::make_shared<NW_DataForm>();
    for (const auto& pair : answer->valueList) values->AddEntry(pair->key, pair->value);
    return values;
  }
  std::string Acknowledge(uint64_t id) {
    ST_Uint64List_PB read;
    read.list = {id};
    return engine::ToBase64(GamePBSerializer::Encode(read));
  }
  template <class M>
  std::shared_ptr<M> Value(const Form& form, const char* key) {
    return form->GetProtocolBuffWithVersion<M>(key, version);
  }
  // The session key.
  std::string Enter(const std::string& name = "Ann") {
    const Form login = Ask("quicklogin", {{"username", name}, {"password", ""}, {"logintype", "1"}});
    EXPECT_EQ(login->GetUint32("status"), 1u);
    EXPECT_EQ(login->GetString("host"), engine::Concat("127.0.0.1:", server->Port()));
    state = Ask("getdata", {{"uid", login->GetString("uid")}, {"language", "3"}});
    return state->GetString("skey");
  }
  void Start(SandboxServer::Options options = {}) {
    options.package = BuildPaths::Package();
    server.emplace(std::move(options));
    server->Start();
  }

  std::optional<SandboxServer> server;
  Form state;  // all that the last login brought
  uint64_t last = 0;
  int32_t version = 0;
};

TEST_F(Server, KnowsEachPlayer) {
  Start();
  Enter();
  EXPECT_EQ(state->GetUint32("status"), 1u);
  EXPECT_GT(state->GetUint64("st"), state->GetUint64("serverinittime"));
  const auto ann = Value<ST_CharBasic_PB>(state, "as_charbasic");
  EXPECT_EQ(ann->charname, "Ann");
  EXPECT_GE(Value<ST_CashAsset_PB>(state, "as_resource")->cash1, 5000u);
  EXPECT_TRUE(state->HaveKey("as_building") && state->HaveKey("as_unit") && state->HaveKey("as_hero"));

  Enter("Bob");
  EXPECT_NE(Value<ST_CharBasic_PB>(state, "as_charbasic")->uid, ann->uid);
  Enter();
  EXPECT_EQ(Value<ST_CharBasic_PB>(state, "as_charbasic")->uid, ann->uid);
}

TEST_F(Server, SendsNewsUntilTheyAreRead) {
  Start();
  const std::string key = Enter();
  const std::string read = Acknowledge(last);
  const auto before = Value<ST_Asset_ItemPack_PB>(state, "as_itempack");
  const int32_t first = version;

  const Fields box = {{"skey", key}, {"ackArray", read}, {"itemid", "5200003"}};
  Form answer = Ask("useitem", box);
  EXPECT_EQ(answer->GetUint32("status"), 1u);
  EXPECT_FALSE(answer->HaveKey("as_building"));
  EXPECT_EQ(Value<ST_Asset_ItemPack_PB>(answer, "as_itempack")->itemList[0]->itemNum,
            before->itemList[0]->itemNum - 1);
  EXPECT_GT(version, first);
  EXPECT_GE(Value<ST_CashAsset_PB>(answer, "as_resource")->cash1, 6000u);

  answer = Ask("getdirtydata", {{"skey", key}, {"ackArray", read}});
  EXPECT_TRUE(answer->HaveKey("as_itempack")) << "the answer before was lost";
  answer = Ask("getdirtydata", {{"skey", key}, {"ackArray", Acknowledge(last)}});
  EXPECT_FALSE(answer->HaveKey("as_itempack"));

  EXPECT_EQ(Ask("useitem", {{"skey", key}, {"itemid", "7"}})->GetUint32("status"), 2u);
  EXPECT_GT(Ask("servertime", {{"skey", key}})->GetUint64("st"), 0u);
}

TEST_F(Server, KeepsPicturesOfPlayers) {
  const TemporaryFolder folder;
  Start({.accounts = folder / "accounts"});
  const std::string key = Enter();
  const Form permission = Ask("handleUserUploadFile", {{"skey", key}, {"ctrl_type", "1"}});
  EXPECT_EQ(engine::ReadJson(permission->GetString("token")).at("host"),
            engine::Concat("127.0.0.1:", server->Port()));
  const auto bring = [&](const std::string& name) {
    const auto form = std::make_shared<engine::HttpForm>();
    form->AddFile("file", name, "a picture");
    Send(HttpRequest::Post(Address(""), form));
  };
  bring("me.png");
  bring("../elsewhere");
  const Form told = Ask("handleUserUploadFile", {{"skey", key}, {"ctrl_type", "2"}, {"file_name", "me.png"}});
  const std::string address = Value<ST_CharBasic_PB>(told, "as_charbasic")->avatar;
  EXPECT_EQ(address, Address("uploads/me.png"));
  EXPECT_EQ(Send(HttpRequest::Get(address))->Response()->body, "a picture");
  EXPECT_EQ(Send(HttpRequest::Get(Address("uploads/elsewhere")))->Response()->body, "");

  server->Game().WithAccount("Ann", [](Account& ann) {
    const auto player = ann.Get<ST_CharBasic_PB>("as_charbasic");
    player->avatar = "http://127.0.0.1:1/uploads/me.png";
    ann.Set("as_charbasic", *player);
  });
  constexpr const char* alliance = "2";
  Ask("addchattitle", {{"skey", key}, {"channel", alliance}, {"chatcontent", "Hello"}});
  const std::string ann = engine::ToText(Value<ST_CharBasic_PB>(state, "as_charbasic")->uid);
  Ask("addPrivateChat", {{"skey", Enter("Bob")}, {"targetuid", ann}, {"content", "Hello"}});
  server->Stop();
  server->Start();
  Enter();
  EXPECT_EQ(Value<ST_CharBasic_PB>(state, "as_charbasic")->avatar, address) << "the port has changed since";
  const std::string bob = Enter("Bob");
  EXPECT_EQ(Value<ST_Asset_Chat_PB>(state, "as_chat")->PrivateChatList.back()->avatar, address);
  const Form chat = Ask("getchattitlelist", {{"skey", bob}, {"channel", alliance}, {"maxcount", "9"}});
  EXPECT_THAT(chat->GetProtocolBuff<ST_Chat_TitleList_PB>("chattitlelist")->titleList,
              testing::Contains(testing::Pointee(testing::Field(&ST_Chat_Title_PB::avatar, address))));
}

TEST_F(Server, EndsSessions) {
  Start();
  const std::string first = Enter(), second = Enter();
  EXPECT_EQ(Ask("getdirtydata", {{"skey", first}})->GetUint32("errno"), 3u);
  EXPECT_FALSE(Ask("getdirtydata", {{"skey", second}})->HaveKey("errno"));
  server->Stop();
  server->Start();
  EXPECT_EQ(Ask("getdirtydata", {{"skey", second}})->GetUint32("errno"), 2u);
}

TEST_F(Server, KeepsAccountsInAFile) {
  const TemporaryFolder folder;
  Start({.accounts = folder / "accounts"});
  const std::string key = Enter();
  EXPECT_EQ(Ask("changename", {{"skey", key}, {"name", "Anna"}})->GetUint32("status"), 1u);
  server->Stop();
  server->Start();
  Enter();
  EXPECT_EQ(Value<ST_CharBasic_PB>(state, "as_charbasic")->charname, "Anna");

  ST_ResponForm_PB older;
  AddTo(older, "version", "6");
  const std::string bytes = GamePBSerializer::Encode(older);
  engine::Files::Write(folder / "accounts", bytes);
  testing::internal::CaptureStderr();
  Start({.accounts = folder / "accounts"});
  const std::string copy = folder / engine::Files::List(folder.Path()).at(0);
  EXPECT_THAT(testing::internal::GetCapturedStderr(), testing::HasSubstr(copy));
  Enter();
  EXPECT_EQ(Value<ST_CharBasic_PB>(state, "as_charbasic")->charname, "Ann");
  EXPECT_TRUE(engine::Files::Read(copy) == bytes);

  engine::Files::Write(folder / "accounts", "no accounts");
  EXPECT_THAT([&] { Start({.accounts = folder / "accounts"}); },
              testing::ThrowsMessage<std::runtime_error>(testing::HasSubstr(folder / "accounts")));
}

TEST_F(Server, OffersAHotUpdate) {
  const TemporaryFolder folder;
  engine::Files::CreateFolder(folder / "Android/lua");
  engine::Files::Write(folder / "initialization.txt", "RemoteVersion=1.2.4\n");
  engine::Files::Write(folder / "Android/lua/lua_1.2.4.lab", "scripts");
  Start({.content = folder.Path()});
  EXPECT_EQ(Send(HttpRequest::Get(Address("content/initialization.txt")))->Response()->body,
            "RemoteVersion=1.2.4\n");
  const std::string file =
      Send(HttpRequest::Get(Address("content/1.2.4/lua/lua_1.2.4.lab")))->Response()->body;
  EXPECT_EQ(engine::Unpack(engine::Packing::Brotli, file, 100), "scripts");
  EXPECT_EQ(Send(HttpRequest::Get(Address("content/1.2.4/list.txt")))->Response()->body,
            engine::Concat("lua/lua_1.2.4.lab|", file.size(), "|", engine::Md5Text(file), "\n"));
  EXPECT_EQ(Send(HttpRequest::Get(Address("content/other")))->Response()->status, 404);

  std::filesystem::remove_all(folder / "Android");
  Start({.content = folder.Path()});
  EXPECT_EQ(Send(HttpRequest::Get(Address("content/1.2.4/list.txt")))->Response()->body, "\n")
      << "the client refuses an empty file";
}

TEST_F(Server, MisbehavesWhenTold) {
  Start({.drop = 2, .corrupt = 3});
  const auto ask = [&] { return Send(HttpRequest::Post(Address("quicklogin"))); };
  const std::string whole = ask()->Response()->body;
  EXPECT_FALSE(ask()->Succeeded());
  const std::string damaged = ask()->Response()->body;
  EXPECT_EQ(damaged.size(), whole.size());
  EXPECT_NE(damaged, whole);

  SandboxServer other({.port = server->Port()});
  EXPECT_THROW(other.Start(), std::runtime_error);
}

TEST_F(Server, TellsWhyItFails) {
  Start();
  const auto form = std::make_shared<engine::HttpForm>();
  form->Add("skey", Enter());
  form->Add("dataidlist", engine::ToBase64("no message"));
  testing::internal::CaptureStderr();
  const auto request = Send(HttpRequest::Post(Address("getworldsimple"), form));
  EXPECT_EQ(request->Response()->status, 500);
  EXPECT_THAT(testing::internal::GetCapturedStderr(), testing::HasSubstr("/getworldsimple: "));
}

}  // namespace
