#include "app/scenes/UT_CoroutineManager.h"
#include "engine/core/Threads.h"
#include "engine/graphics/Texture.h"
#include "engine/platform/Files.h"
#include "engine/ui/Images.h"
#include "net/GameServerFixture.h"
#include "net/transfer/UT_CustomFileDownloadManager.h"

namespace {

using engine::TextureImage;
using testing::ElementsAre;
using testing::SizeIs;
using Answer = LoopbackServer::Answer;

// The size tells one picture from another.
std::string PictureOf(int width) {
  return engine::Picture{width, 1, std::vector<uint8_t>(width * 4, 200)}.EncodePng();
}

struct AvatarTest : GameServerFixture {
  AvatarTest() { UT_CustomFileDownloadManager::Clear(); }
  ~AvatarTest() override { UT_CustomFileDownloadManager::Clear(); }

  TextureImage& NewImage() { return engine::SceneObject::NewRect("image").Add<TextureImage>(); }
  void Ask(TextureImage& image, const std::string& address) {
    UT_CustomFileDownloadManager::Instance()->DownLoadTextureForHead(&image, address);
  }
  static int Shown(const TextureImage& image) { return image.GetTexture() ? image.GetTexture()->Width() : 0; }
  std::vector<std::string> Paths() {
    std::vector<std::string> paths;
    for (const auto& request : server.Requests())
      if (request.path != "/servertime") paths.push_back(request.path);  // asked now and then
    return paths;
  }
  std::vector<std::string> KeptFiles() {
    return engine::Files::List(folder / "data/files/Resources/CustomHead");
  }

  UT_CoroutineManager& tasks = engine::SceneObject::New("tasks").Add<UT_CoroutineManager>();
  TextureImage &first = NewImage(), &second = NewImage(), &third = NewImage();
};

TEST_F(AvatarTest, FetchesAPictureOnceForAllWhoWantIt) {
  server.On("/a", {.body = PictureOf(3)});
  server.On("/b", {.body = PictureOf(5)});
  Ask(first, server.Address("/a"));
  TextureImage& other = NewImage();
  Ask(other, server.Address("/b"));
  Ask(second, server.Address("/a"));
  TextureImage& gone = NewImage();
  Ask(gone, server.Address("/a"));
  engine::Destroy(gone.Owner());
  server.WaitForRequests(1);
  Ask(third, server.Address("/a"));
  ASSERT_TRUE(StepUntil([&] { return Shown(other); }));
  EXPECT_EQ(Shown(first), 3);
  EXPECT_EQ(Shown(second), 3);
  EXPECT_EQ(Shown(third), 3);
  EXPECT_THAT(Paths(), ElementsAre("/a", "/b"));

  Ask(other, server.Address("/a"));
  EXPECT_EQ(Shown(other), 3) << "at once";
  UT_CustomFileDownloadManager::Clear();
  Ask(other, server.Address("/b"));
  EXPECT_TRUE(StepUntil([&] { return Shown(other) == 5; })) << "from its file";
  EXPECT_THAT(Paths(), SizeIs(2));
}

TEST_F(AvatarTest, ShowsThePictureThatWasAskedForLast) {
  server.On("/slow", {.body = PictureOf(3)});
  server.On("/b", {.body = PictureOf(5)});
  Ask(second, server.Address("/b"));
  ASSERT_TRUE(StepUntil([&] { return Shown(second); }));
  Ask(first, server.Address("/slow"));
  Ask(first, server.Address("/b"));
  TextureImage& reused = NewImage();
  engine::Texture* portrait = engine::Texture::White();
  reused.SetTexture(portrait);
  Ask(reused, server.Address("/slow"));
  reused.SetTexture(portrait);
  Ask(third, server.Address("/slow"));
  ASSERT_TRUE(StepUntil([&] { return Shown(third); }));
  EXPECT_EQ(Shown(first), 5);
  EXPECT_EQ(reused.GetTexture(), portrait) << "of another player, who has no picture";
}

TEST_F(AvatarTest, TriesSixTimesAndLetsOthersGoFirst) {
  server.On("/b", {.body = PictureOf(5)});
  Ask(first, server.Address("/missing"));
  Ask(second, server.Address("/b"));
  ASSERT_TRUE(StepUntil([&] { return server.Requests("/missing").size() == 6; }));
  for (int i = 0; i < 50; ++i) app.Step(0.1f);
  EXPECT_THAT(Paths(),
              ElementsAre("/missing", "/b", "/missing", "/missing", "/missing", "/missing", "/missing"));
  EXPECT_EQ(Shown(first), 0);
}

TEST_F(AvatarTest, IsNotWaitedForWhenTheGameEnds) {
  std::atomic<bool> isFree = false;
  std::vector<engine::Job> others;
  for (unsigned i = 0; i < std::thread::hardware_concurrency(); ++i)
    others.push_back(engine::Job::Schedule([&] { isFree.wait(false); }));
  server.On("/a", {.body = PictureOf(3)});
  Ask(first, server.Address("/a"));
  ASSERT_TRUE(StepUntil([&] { return !server.Requests("/a").empty(); }));
  for (int i = 0; i < 50; ++i) {  // the answer comes, and its picture waits for a free worker
    app.Step(0.1f);
    std::this_thread::sleep_for(std::chrono::milliseconds(2));
  }
  UT_CustomFileDownloadManager::Clear();
  engine::DestroyNow(tasks.Owner());
  isFree = true;
  isFree.notify_all();
}

TEST_F(AvatarTest, TakesOnlyPicturesFromTheWeb) {
  engine::Files::Write(folder / "own.png", PictureOf(3));
  Ask(first, "file://" + folder / "own.png");
  Ask(first, "");
  server.On("/page", {.body = "<html>Sign in</html>"});
  server.On("/endless", {.body = std::string(9 << 20, 'x')});
  server.On("/large", {.body = PictureOf(4000)});
  server.On("/b", {.body = PictureOf(5)});
  for (const char* path : {"/page", "/large", "/endless"}) Ask(first, server.Address(path));
  Ask(second, server.Address("/b"));
  ASSERT_TRUE(StepUntil([&] { return Shown(second) && server.Requests("/endless").size() == 6; }));
  EXPECT_EQ(Shown(first), 0);
  EXPECT_THAT(KeptFiles(), SizeIs(1)) << "that of the one picture";
}

TEST_F(AvatarTest, KeepsPicturesSmallAndFew) {
  server.On("/a", {.body = PictureOf(2000)});
  const auto show = [&](int number) {
    first.SetTexture(nullptr);
    Ask(first, server.Address("/a?" + std::to_string(number)));
    EXPECT_TRUE(StepUntil([&] { return Shown(first); }));
    return engine::Ref<engine::Texture>(first.GetTexture());
  };
  const auto favourite = show(0), forgotten = show(1);
  EXPECT_EQ(Shown(first), 300);
  for (int number = 2; number < 130; ++number) {
    show(number);
    show(0);
  }
  EXPECT_TRUE(favourite);
  EXPECT_FALSE(forgotten);
}

TEST_F(AvatarTest, FindsTheFilesOfEarlierVersions) {
  const std::pair<const char*, const char*> files[] = {
      {"http://pictures.example/1700000000.png", "-644665607"},
      {"https://pictures.example/ü.png", "-1836382248"}};
  int width = 2;
  for (const auto& [address, name] : files) {
    engine::Files::CreateFolder(folder / "data/files/Resources/CustomHead");
    engine::Files::Write(folder / "data/files/Resources/CustomHead/" + name, PictureOf(++width));
    Ask(first, address);
    EXPECT_TRUE(StepUntil([&] { return Shown(first) == width; })) << address;
  }
}

}  // namespace
