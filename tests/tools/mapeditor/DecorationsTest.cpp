#include "engine/assets/Resources.h"
#include "engine/codecs/Json.h"
#include "engine/core/Random.h"
#include "tools/mapeditor/DecoEntity.h"
#include "tools/mapeditor/EditorFixture.h"
#include "tools/mapeditor/FileUtil.h"
#include "tools/mapeditor/QuadTree.h"

namespace MapEditorNS {
namespace {

using engine::Random;
using engine::Rect;
using engine::SceneObject;
using engine::Vector2;
using engine::Vector3;
using testing::Contains;
using testing::ElementsAre;

using DecorationsTest = EditorFixture;

TEST_F(DecorationsTest, ScatteredOnesNeverOverlap) {
  // So many that they fill the block up to the world's far edge; rocks may reach beyond it.
  engine::Resources::Load<DecoEntity>("MapEditor/DecoPrefab/Rock")->Lx = 3;
  Sql("UPDATE WorldMapConfig SET DecoArr = 'Rock=150 ZoomMin=0.05 ZoomMax=0.02|Tree=150' WHERE ID = 4");
  Random::Seed(1);
  Run("ReadWorldMapConfigLuaTable CreateDecoByData");
  const auto decos = editor->DecoFolder->GetAllBelow<DecoEntity>();
  ASSERT_GT(decos.size(), 20u);
  for (const auto& deco : decos) {
    EXPECT_TRUE((Rect{15, 15, 14, 14}).Contains({float(deco->Px), float(deco->Py)}));
    EXPECT_TRUE(deco->DecoName == "Rock" ? deco->Sx == 1000 && deco->ModelContent : deco->Sx >= 5000);
    const auto overlaps = [&](const auto& other) {
      return QuadTreeLib::Overlaps(deco->Rectangle(), other->Rectangle());
    };
    EXPECT_EQ(std::ranges::count_if(decos, overlaps), 1) << deco->Px << ", " << deco->Py;
  }
  EXPECT_THAT(log, Contains("try more than 10 times but fail!"));

  files.Commit();
  const std::string records = folder / "package/SaveData/";
  const auto record = engine::ReadJson(engine::Files::Read(records + engine::Files::List(records).at(0)));
  EXPECT_EQ(record.size(), decos.size());
  EXPECT_EQ(record[0], decos[0]->ToJsonData());

  Sql("UPDATE WorldMapConfig SET DecoArr = 'Rock=many' WHERE ID = 4");
  EXPECT_THAT(FaultOf("ReadWorldMapConfigLuaTable CreateDecoByData"),
              testing::HasSubstr("the recipe of 地块2_2"));
  Put(folder / "scene.json", scene->Text());
  Load();
  EXPECT_EQ(At("Decos").ChildCount(), std::ssize(record));
  EXPECT_EQ(At("Decos").ChildAt(0)->ChildCount(), 1) << "its model, once";

  Sql("UPDATE WorldMapConfig SET DecoArr = 'Rock=1' WHERE ID = 4");
  Run("ReadWorldMapConfigLuaTable coroCreateDecoByData");
  ASSERT_EQ(At("Decos").ChildCount(), 1);
  EXPECT_EQ(At("Decos").ChildAt(0)->LocalScale(), Vector3::One());
}

TEST_F(DecorationsTest, OneSnapsAndKeepsItsNumbers) {
  DecoEntity& deco = editor->addNewDeco(0, 0, "Rock");
  deco.ReadJsonData(engine::ReadJson(R"({"Lx": 3, "Ly": 2, "Sx": 7000, "DecoName": "Rock"})"));
  deco.GetTransform().SetPosition({8.9f, 4, 6.1f});
  app.Step(0);
  EXPECT_EQ(deco.Rectangle(), (Rect{7, 5, 3, 2}));
  EXPECT_EQ(deco.GetTransform().Position(), Vector3(8, 0, 6));
  for (deco.Rotate = 0; deco.Rotate < 360; ++deco.Rotate) {
    deco.SetPositionByData();
    ASSERT_EQ(MapEditor::SerializeProtocol(*deco.ToPB()),
              MapEditor::SerializeProtocol(*DecoEntity::JsonToPB(deco.ToJsonData())))
        << deco.Rotate;
  }
}

TEST_F(DecorationsTest, HandPlacedOnesGoOntoWholeTiles) {
  SceneObject& sample = SceneObject::New("Rock", &SceneObject::New("Deco", &At("ByHand")).GetTransform());
  SceneObject::New("Model", &sample.GetTransform()).GetTransform().SetLocalPosition({1, 0, 6});
  At("Rock #1").SetLocalPosition({3.5f, 1, 4});
  Run("DecoEditor.test");
  EXPECT_EQ(At("Hill_Deco/Rock").LocalPosition(), Vector3(2, 0, 0));
  EXPECT_TRUE(At("Hill_Deco").Child("Rock #1_ToDelete"));
  EXPECT_THAT(log, Contains("Unknown"));
}

TEST(MyQuadTree, FindsWhatAScanFinds) {
  using Item = MapEditor::testD;
  Random::Seed(2);
  const auto any = [](int size) {
    return Item(Random::Range(0, 64 - size), Random::Range(0, 64 - size), Random::Range(1, size),
                Random::Range(1, size));
  };
  std::vector<Item> items;
  for (int i = 0; i < 200; ++i) items.push_back(any(4));
  QuadTreeLib::MyQuadTree<Item> tree(Rect{0, 0, 64, 64});
  for (Item& item : items) tree.Insert(&item);
  Item onTheEdge(62, 0, 2, 2);
  tree.Insert(&onTheEdge);
  EXPECT_EQ(tree.Count(), 200);
  for (int i = 0; i < 100; ++i) {
    const Rect area = any(30).Border;
    std::set<Item*> expected;
    for (Item& item : items)
      if (QuadTreeLib::Overlaps(item.Border, area)) expected.insert(&item);
    const auto found = tree.Query(area);
    EXPECT_EQ(std::set(found.begin(), found.end()), expected);
  }
}

TEST(QuadTree, SplitsAndFindsPointsAgain) {
  orvikP::QuadTree tree(0, {0, 0, 8, 8});
  for (const Vector2 point : {Vector2{1, 1}, {4, 1}, {1, 5}, {9, 9}}) EXPECT_EQ(tree.insert(point), 0);
  EXPECT_EQ(tree.insert({5, 5}), 1);
  EXPECT_EQ(tree.insert({9, 1}), -1);
  EXPECT_THAT(tree.retrieve({7, 0}), ElementsAre(Vector2{4, 1}, Vector2{9, 9}));

  tree.nodes[0].objects[0] = {6, 6};
  tree.nodes[1].objects[0] = {-1, 0};
  tree.RefreshTree();
  std::vector<Vector2> points;
  tree.forEachCallback([&](Vector2 point, int) { points.push_back(point); });
  EXPECT_THAT(points, ElementsAre(Vector2{1, 5}, Vector2{5, 5}, Vector2{6, 6}));

  orvikNS::QuadTree deep(48, {0, 0, 8, 8});
  for (int i = 0; i < 9; ++i) deep.Insert({1, 1});
  EXPECT_EQ(deep.Insert({1, 1}), 50);
}

TEST(FileUtil, TakesPathsApart) {
  using orvikP::FileUtil;
  EXPECT_EQ(FileUtil::GetFilePostfix("a.b.c"), "c");
  EXPECT_EQ(FileUtil::GetFilePostfix("a"), "");
  EXPECT_EQ(FileUtil::GetFolderPath("a\\b//"), "a/");
  EXPECT_EQ(FileUtil::GetFolderPath("a"), "");
  EXPECT_EQ(FileUtil::GetFileName("a\\b.c", false), "b");
  EXPECT_EQ(FileUtil::GetFileName("a.d/b", false), "b");
}

}  // namespace
}  // namespace MapEditorNS
