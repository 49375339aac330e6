#include "config/BuildingTypes.h"
#include "net/transfer/UT_CustomFileUploadManager.h"
#include "protocol/City.h"
#include "protocol/Player.h"
#include "support/BuildPaths.h"
#include "support/FakeProgram.h"
#include "ui/SandboxScreens.h"
#include "ui/helpers/UI_Helper.h"
#include "ui/screens/UI_Component_HeadItem.h"
#include "ui/screens/UI_System_CustomHead.h"

namespace {

using testing::Contains;
using testing::SizeIs;

constexpr const char* screenId = "UISYSTEM_CUSTOM_HEAD";
constexpr uint64_t now = 1'700'000'000;

// A player who owns the first two portraits, the second one for a while.
struct PortraitTest : SandboxScreens {
  PortraitTest() {
    time.SetServerTime(now);
    Protocol::ST_Asset_CommanderFashion_PB heads;
    for (const auto& [id, end] : {std::pair(1u, int64_t{-1}), std::pair(2u, int64_t{now + 100})}) {
      heads.iconSkins.push_back(std::make_shared<Protocol::ST_CommanderFashionInfo_PB>());
      heads.iconSkins.back()->id = id;
      heads.iconSkins.back()->endTime = end;
    }
    Receive("as_commanderfashion", heads);
    uploads.Init();
    storage.On("/", LoopbackServer::Answer{});
  }
  ~PortraitTest() override {
    uploads.Init();
    uploads.SetCustomHeadUploadState(false);
  }

  void BePlayer(const std::string& avatar, uint64_t nextUpload = 0, const char* portrait = "1") {
    Protocol::ST_CharBasic_PB player;
    player.uid = 42;
    player.lordIcon = portrait;
    player.avatar = avatar;
    player.nextUploadAvatarTimestamp = nextUpload;
    Receive("as_charbasic", player);
  }
  void HaveCity(uint32_t level) {
    Protocol::ST_BuildingAsset_PB city;
    city.buildings.push_back(std::make_shared<Protocol::ST_Building_PB>());
    city.buildings.back()->buildingID = 1;
    city.buildings.back()->activated = true;
    city.buildings.back()->buildingtype = BuildingTypes::MainBase;
    city.buildings.back()->buildinglevel = level;
    Receive("as_building", city);
  }
  bool IsOpen() { return screens.IsUIOpened(screenId); }
  // A screen on whose photo page a photo was taken.
  UI_System_CustomHead& OpenWithPhoto() {
    auto& screen = Open<UI_System_CustomHead>(screenId);
    if (!Find("Photo")) screen.OnClickChangeType();
    engine::Files::Write(folder / "me.png", engine::Picture{3, 3, std::vector<uint8_t>(36, 200)}.EncodePng());
    const FakeProgram dialog("zenity", "echo '" + folder / "me.png" + "'");
    Tap("Choose");
    Tap("Album");
    EXPECT_TRUE(StepUntil([&] { return !Find("Add"); }));
    return screen;
  }
  void Upload(UI_System_CustomHead& screen) {
    server.On("/handleUserUploadFile",
              {.body = Plain({{"status", NW_Helper::SerializeUint32(1)}, {"token", TokenFor(storage)}})});
    screen.StartUpload({});
  }
  bool UploadEnds() {
    return StepUntil([&] {
      uploads.Update();
      return !uploads.pro_CustomHeadUploading();
    });
  }

  LoopbackServer storage;
  UT_CustomFileUploadManager& uploads = *UT_CustomFileUploadManager::Instance();
};

TEST_F(PortraitTest, IsChosenFromTheList) {
  BePlayer("");
  Open<UI_System_CustomHead>(screenId);
  const auto cells = screens.GetUISystem(screenId)->GetAllBelow<UI_Component_HeadItem>();
  ASSERT_THAT(cells, SizeIs(4));
  EXPECT_TRUE(cells[0]->IsSelect());
  Tap("Save");
  EXPECT_THAT(Tips(), Contains(Say(71153)));

  cells[2]->OnClickSelect();
  EXPECT_TRUE(cells[2]->IsSelect() && !cells[0]->IsSelect());
  Tap("Save");
  EXPECT_THAT(Tips(), Contains(Say(71154)));
  EXPECT_TRUE(IsOpen());

  Steps(11);
  EXPECT_EQ(TextOf("CountDown/Left"), UT_TimeManager::ParseTimeOffset(now + 100 - time.GetServerTime()));
  time.SetServerTime(uint64_t{1} << 63);  // such as a damaged answer tells
  Steps(11);
  EXPECT_EQ(TextOf("CountDown/Left"), Say(20000981));

  Run("lua_ui_helper = {ShowItemTipsWithTime = function(...) shown = {...} end}");
  cells[1]->OnClickSelect();
  cells[1]->OnClickSelect();
  EXPECT_EQ(Run("return shown[2] .. #shown").Text(), Say(65000002) + "5");
  server.On("/changecommanderfashion", {.body = Plain({{"status", NW_Helper::SerializeInt32(1)}})});
  Tap("Save");
  EXPECT_FALSE(IsOpen());
  EXPECT_EQ(server.WaitForRequests(1, "/changecommanderfashion").at(0).Field("id"), "2");
  EXPECT_TRUE(StepUntil([&] { return screens.IsUIOpened("UI_SYSTEM_TIPS_ANIMATION"); }));
}

TEST_F(PortraitTest, MayBeTheFormerOneAgain) {
  BePlayer("");
  Open<UI_System_CustomHead>(screenId);
  BePlayer("", 0, "2");  // the last change is answered only now
  Tap("Save");
  EXPECT_EQ(server.WaitForRequests(1, "/changecommanderfashion").at(0).Field("id"), "1");
}

TEST_F(PortraitTest, IsGreyWhileItIsNotOwned) {
  std::filesystem::copy_file(BuildPaths::Package() + "/resources.bd", folder / "package/resources.bd");
  UI_Helper::InitStatic();
  HaveCity(2);
  BePlayer(server.Address("/me.png"));
  Open<UI_System_CustomHead>(screenId);
  Tap("Page");  // the photo came first
  const auto cells = screens.GetUISystem(screenId)->GetAllBelow<UI_Component_HeadItem>();
  const auto isGrey = [&](size_t i) {
    return cells.at(i)->Owner()->GetBelow<engine::TextureImage>()->GetMaterial() != nullptr;
  };
  EXPECT_FALSE(isGrey(1));
  EXPECT_TRUE(isGrey(2));
}

TEST_F(PortraitTest, MayBeAPhotoOfGrownPlayersNowAndThen) {
  BePlayer("");
  Open<UI_System_CustomHead>(screenId);
  HaveCity(1);
  Tap("Page");
  EXPECT_THAT(Tips(), Contains(Say(11000485, {"2"})));
  HaveCity(2);
  BePlayer("", now + 3700);
  Tap("Page");
  EXPECT_FALSE(Find("Photo"));
  BePlayer("", now);
  Tap("Page");
  EXPECT_TRUE(Find("Photo"));
  EXPECT_FALSE(Part<engine::Button>("Save").Enabled());
  Tap("Choose");
  EXPECT_EQ(TextOf("Notice"), Say(20001165, {"100"}));
  EXPECT_FALSE(Find("Camera"));
  Tap("ChooserPanel/Close");
  EXPECT_FALSE(Find("Notice"));
}

TEST_F(PortraitTest, KeepsThePhotoWhenAnotherOneCannotBeRead) {
  HaveCity(3);
  BePlayer("");
  auto& screen = Open<UI_System_CustomHead>(screenId);
  screen.OnClickChangeType();
  engine::Files::Write(folder / "text.png", "no picture");
  for (const char* file : {"missing.png", "text.png"}) {
    log.clear();
    screen.TakeRectClipPhoto(folder / file);
    EXPECT_TRUE(StepUntil([&] { return !log.empty(); }));
    EXPECT_TRUE(Find("Add")) << "there is still no photo";
    EXPECT_FALSE(Part<engine::Button>("Save").Enabled());
  }
  screen.MainCloseClick();
  OpenWithPhoto().TakeRectClipPhoto(folder / "missing.png");
  log.clear();
  EXPECT_TRUE(StepUntil([&] { return !log.empty(); }));
  EXPECT_EQ(Part<engine::TextureImage>("NewHead").GetTexture()->Width(), 3);
  EXPECT_TRUE(Part<engine::Button>("Save").Enabled());
}

TEST_F(PortraitTest, IsPaidForAndSent) {
  HaveCity(3);
  BePlayer("");
  auto& screen = OpenWithPhoto();
  screen.MainSaveClick();
  EXPECT_THAT(screens.GetUISystem("UI_SYSTEM_COMMON_TIPS_CSHARPE")->GetBelow<engine::Text>()->Content(),
              Say(11000377));
  screens.UnLoadUISystem("UI_SYSTEM_COMMON_TIPS_CSHARPE");
  Protocol::ST_CashAsset_PB cash;
  cash.cash100 = 100;
  Receive("as_resource", cash);
  screen.MainSaveClick();
  EXPECT_THAT(screens.GetUISystem("UI_SYSTEM_COMMON_TIPS_CSHARPE")->GetBelow<engine::Text>()->Content(),
              Say(11000376, {"100"}));
  screens.UnLoadUISystem("UI_SYSTEM_COMMON_TIPS_CSHARPE");

  Upload(screen);
  Steps(1);
  EXPECT_FALSE(Part<engine::Button>("Save").Enabled());
  EXPECT_TRUE(UploadEnds());
  EXPECT_FALSE(IsOpen());
  EXPECT_THAT(Tips(), Contains(Say(11000375)));
  const auto requests = server.WaitForRequests(2, "/handleUserUploadFile");
  EXPECT_EQ(requests.at(1).Field("ctrl_type"), "2");
  EXPECT_EQ(requests.at(1).Field("file_name"), requests.at(0).Field("file_name"));
}

TEST_F(PortraitTest, IsNotClosedByTheAnswerToAnEarlierScreen) {
  HaveCity(3);
  BePlayer("");
  storage.On("/", LoopbackServer::Answer::Error(403, "Forbidden"));
  Upload(OpenWithPhoto());
  screens.UnLoadUISystem(screenId);
  OpenWithPhoto();
  EXPECT_FALSE(Part<engine::Button>("Save").Enabled()) << "one at a time";
  EXPECT_TRUE(UploadEnds());
  EXPECT_THAT(Tips(), Contains(Say(20001334)));
  EXPECT_TRUE(IsOpen());
  EXPECT_TRUE(Part<engine::Button>("Save").Enabled());

  uploads.SetCustomHeadUploadState(true);
  uploads.SetCustomHeadUploadStartTime();
  const uint64_t start = time.GetServerTime();
  time.SetServerTime(start + 20);
  Steps(1, 0.01f);
  EXPECT_TRUE(uploads.pro_CustomHeadUploading());
  time.SetServerTime(start + 21);
  EXPECT_THAT(Tips(), Contains(Say(20001335)));
  EXPECT_TRUE(Part<engine::Button>("Save").Enabled());
}

}  // namespace
