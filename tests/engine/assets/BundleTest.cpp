/*
 * Writes small bundles into a temporary installation, opens them and checks which assets come out,
 * how long these live and what is logged. Loading is tested both at once and through requests that
 * finish in later frames. A Ref only watches an object and turns false when it is gone, while a
 * Held counts as a use; the tests on closing and releasing rest on that difference. The last test
 * damages single bytes of a good archive and expects one error for each damage.
 */
#include "engine/assets/ContentFixture.h"
#include "engine/platform/Files.h"
#include "support/WaitUntil.h"

namespace engine {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

struct BundleTest : ContentFixture {
  static std::vector<std::string> Names(const auto& assets) {
    std::vector<std::string> names;
    for (const auto& asset : assets) names.push_back(asset->Label());
    return names;
  }
  // Each try runs a frame, since requests advance with the frames. Failed requests become Done as
  // well, so this also serves for those that end without a result.
  void Await(const auto& request) {
    EXPECT_TRUE(WaitUntil([&] {
      Frames(1);
      return request->Done();
    }));
  }
};

TEST_F(BundleTest, GivesAssetsByExactNameAndClass) {
  const Ref<Bundle> bundle = Open(BundleWriter("built.bd")
                                      .Add("UI3Atlas", "sheet", "ok\ncancel\nUI3Atlas")
                                      .Add("main.lua", "text", std::string("return\0 1", 9))
                                      .Add("twin", "text", "text")
                                      .Add("twin", "sheet", "stamp")
                                      .Add("odd", "hologram", ""),
                                  "renamed.bd");
  ASSERT_TRUE(bundle);
  // The name comes from inside the bundle, not from the file, which is called renamed.bd here.
  EXPECT_EQ(bundle->Name(), "built.bd");
  EXPECT_EQ(Bundle::Find("built.bd"), bundle);
  EXPECT_THAT(bundle->AssetNames(), ElementsAre("UI3Atlas", "main.lua", "twin", "twin", "odd"));

  EXPECT_THAT(Names(bundle->LoadAll("UI3Atlas")), ElementsAre("UI3Atlas", "ok", "cancel", "UI3Atlas"));
  EXPECT_THAT(Names(bundle->LoadAll<Stamp>("UI3Atlas")), ElementsAre("ok", "cancel", "UI3Atlas"));
  EXPECT_EQ(bundle->Load("UI3Atlas"), bundle->Load<Sheet>("UI3Atlas"));
  // Without an index the first Stamp of the sheet is meant, "ok", although a later part has the
  // very name that is asked for.
  EXPECT_EQ(bundle->Load<Stamp>("UI3Atlas"), bundle->LoadAll<Stamp>("UI3Atlas")[0]) << "twice the same asset";
  EXPECT_TRUE(bundle->Load<TextAsset>("twin"));
  EXPECT_EQ(bundle->Load<Stamp>("twin")->Name(), "stamp");
  EXPECT_FALSE(bundle->Load("ui3atlas") || bundle->Load("none") || bundle->Load<Stamp>("main.lua"));
  EXPECT_THAT(log, IsEmpty());
  // An asset of an unknown kind is listed by name like the others; the error comes only when it is
  // asked for.
  EXPECT_FALSE(bundle->Load("odd"));
  EXPECT_THAT(log, ElementsAre(HasSubstr("hologram")));

  const Ref<TextAsset> script = bundle->Load<TextAsset>("main.lua");
  // The length is given because the text holds a zero byte, at which a plain C string would end.
  EXPECT_EQ(script->Bytes(), std::string("return\0 1", 9));
  DestroyNow(script);
  EXPECT_FALSE(script);
  EXPECT_EQ(bundle->Load<TextAsset>("main.lua")->Bytes().size(), 9u) << "asked for again, it is read again";
}

TEST_F(BundleTest, OpensEachBuiltNameOnce) {
  const Ref<Bundle> first = Open(BundleWriter("first.bd"), "a.bd");
  EXPECT_TRUE(Open(BundleWriter("lua/second.bd"), "b.bd"));
  // This is another file, but its built name is taken until the first bundle is closed.
  EXPECT_FALSE(Open(BundleWriter("first.bd"), "c.bd"));
  EXPECT_THAT(Names(Bundle::All()), ElementsAre("first.bd", "lua/second.bd"));
  first->Close(true);
  EXPECT_FALSE(first);
  EXPECT_TRUE(Bundle::Open(folder / "c.bd"));
  EXPECT_THAT(Names(Bundle::All()), ElementsAre("lua/second.bd", "first.bd"));

  BundleWriter("packed.bd").Save(folder / "package/Android/packed.bd");
  const Folders& folders = Folders::Current();
  EXPECT_TRUE(Bundle::Open(folders.PackageAddress("Android/packed.bd")));
  // An address in the package can't climb out of the package's folder.
  EXPECT_FALSE(Bundle::Open(folders.PackageAddress("../b.bd")));
}

TEST_F(BundleTest, OpensAndLoadsInLaterFrames) {
  BundleWriter("later.bd").Add("atlas", "sheet", "a\nb").Save(folder / "later.bd");
  const auto opening = Bundle::OpenLater(folder / "later.bd");
  const auto again = Bundle::OpenLater(folder / "later.bd");
  const auto missing = Bundle::OpenLater(folder / "missing.bd");
  EXPECT_FALSE(opening->Done()) << "not in the frame in which it was asked for";
  Await(opening);
  Await(again);
  Await(missing);
  const Ref<Bundle> bundle = opening->Result();
  ASSERT_TRUE(bundle);
  // Two requests for one file don't share the bundle: the first gets it, and the second finds the
  // built name taken and ends with null.
  EXPECT_FALSE(again->Result() || missing->Result());

  const auto stamps = bundle->LoadLater("atlas", classOf<Stamp>);
  const auto none = bundle->LoadLater("none");
  Await(stamps);
  Await(none);
  EXPECT_THAT(Names(stamps->All()), ElementsAre("a", "b"));
  EXPECT_EQ(stamps->Result(), bundle->Load<Stamp>("atlas"));
  EXPECT_FALSE(none->Result());

  const auto late = bundle->LoadLater("atlas");
  // Closing while a request is under way still lets it finish, without a result, so whoever waits
  // for it does not wait forever.
  bundle->Close(true);
  Await(late);
  EXPECT_FALSE(late->Result());
}

TEST_F(BundleTest, ClosesWithOrWithoutItsAssets) {
  const BundleWriter writer = BundleWriter("test.bd").Add("atlas", "sheet", "a").Add("box", "template", "{}");
  Ref<Bundle> bundle = Open(writer);
  Ref<Stamp> stamp = bundle->Load<Stamp>("atlas");
  Ref<SceneObject> box = bundle->Load<SceneObject>("box");
  bundle->Close(false);
  Frames(2);
  EXPECT_TRUE(stamp && box) << "left alive, though nobody holds it";
  // Closing with false has cut the assets loose from the bundle, so it takes this call to free
  // them. The work is done in the frames that follow.
  Content::ReleaseUnused();
  Frames(2);
  EXPECT_FALSE(stamp || box);

  bundle = Open(writer);
  const Held<Stamp> held = bundle->Load<Stamp>("atlas");
  box = bundle->Load<SceneObject>("box");
  SceneObject& copy = SceneObject::Copy(*box);
  // Closing with true destroys the assets even where a Held still points to them. The copy is an
  // object of its own and stays.
  bundle->Close(true);
  EXPECT_FALSE(held || box);
  EXPECT_TRUE(copy.ActiveInHierarchy());
}

TEST_F(BundleTest, ReleasesWhatNobodyUses) {
  const Ref<Bundle> bundle =
      Open(BundleWriter("test.bd")
               .Add("used", "sheet", "a\nb")
               .Add("free", "sheet", "a\nb")
               .Add("chained", "sheet", "c")
               .Add("badge", "template",
                    R"({"components": [{"$class": "Badge", "m_kStamp": {"$asset": "chained", "part": "c"},
                                   "m_kTemplate": {"$asset": "shot"}}]})")
               .Add("shot", "template", "{}"));
  // Only the second part, "b", is held. The first is merely watched by sibling and lives on
  // through the sheet they share.
  const Held<Stamp> held = bundle->LoadAll<Stamp>("used")[1];
  const Ref<Stamp> sibling = bundle->Load<Stamp>("used"), free = bundle->Load<Stamp>("free");
  const Ref<SceneObject> badge = bundle->Load<SceneObject>("badge");
  const Ref<Stamp> chained = bundle->Load<Stamp>("chained");
  SceneObject& copy = SceneObject::Copy(*badge);
  // Asked for before the release, which takes away the "free" that is already loaded; the request
  // must still deliver one.
  const auto request = bundle->LoadLater("free");

  Content::ReleaseUnused();
  Frames(3);
  EXPECT_TRUE(held && sibling) << "an asset and its sub-assets stay together";
  EXPECT_FALSE(free || badge);
  EXPECT_TRUE(chained) << "the copy shows it";
  EXPECT_TRUE(copy.Get<Badge>()->m_kTemplate) << "the copy may need it any time";

  DestroyNow(&copy);
  Content::ReleaseUnused();
  Frames(4);
  EXPECT_FALSE(chained);
  Await(request);
  EXPECT_TRUE(request->Result()) << "loaded anew";
}

TEST_F(BundleTest, DamagedFilesAreErrorsInTheLog) {
  BundleWriter("good.bd").Add("text", "text", std::string(5000, 'x')).Save(folder / "good.bd");
  const std::string good = Files::Read(folder / "good.bd");
  const auto write = [&](const std::string& name, std::string bytes) { Files::Write(folder / name, bytes); };
  write("empty", "");
  // A ZIP archive ends with a record of at least 22 bytes that leads to its directory. Cutting 30
  // bytes removes it, so no entry can be found.
  write("cut", good.substr(0, good.size() - 30));
  write("text", "no archive at all");
  for (const std::string file : {"missing", "empty", "cut", "text"}) {
    log.clear();
    EXPECT_FALSE(Bundle::Open(folder / file)) << file;
    EXPECT_THAT(log, ElementsAre(HasSubstr("Can't open the bundle " + (folder / file)))) << file;
  }

  // The second entry of the central directory is the text: claim another size, checksum or place for it.
  const size_t entry = good.rfind("PK\x01\x02");
  // Offsets count from the start of the directory entry. As many bytes are replaced as are given,
  // so the file's length and all other positions stay the same.
  const auto damaged = [&](size_t offset, const std::string& by) {
    std::string bytes = good;
    bytes.replace(entry + offset, by.size(), by);
    return bytes;
  };
  // Numbers are stored with the lowest byte first: 89 13 00 00 is 0x1389 = 5001, one more than the
  // 5000 bytes of the text, and 10 00 00 00 is 16. Strings with zero bytes need their length
  // given, or they would be cut short.
  const std::pair<std::string, std::string> cases[] = {
      {"size, far too large", damaged(24, "\xFF\xFF\xFF\x7F")},
      {"size, too large", damaged(24, std::string("\x89\x13\0\0", 4))},
      {"size, too small", damaged(24, std::string("\x10\0\0\0", 4))},
      {"checksum", damaged(16, "\x01")},
      {"place", damaged(42, "\xFF\xFF")},
      {"packed in an unknown way", damaged(10, "\x63")},
      {"name", damaged(46, "T")},
  };
  for (const auto& [what, bytes] : cases) {
    write("damaged.bd", bytes);
    log.clear();
    // Damage may show on opening or only on loading. Either is accepted, as long as no asset comes
    // out and exactly one line is logged.
    if (const Ref<Bundle> bundle = Bundle::Open(folder / "damaged.bd")) {
      EXPECT_FALSE(bundle->Load("text")) << what;
      bundle->Close(true);
    }
    EXPECT_EQ(log.size(), 1u) << what;
  }
}

}  // namespace
}  // namespace engine
