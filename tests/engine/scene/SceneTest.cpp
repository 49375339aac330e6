/*
 * Checks the scene tree: positions through parents, rectangles with anchors, copying, lookup by
 * path, layers, and scenes loaded through a source. Tree changes show at once, while loading and
 * unloading scenes wait for the next step of the app. The fixture registers the classes that the
 * tests look up or copy, and the app it holds lives as long as one test.
 */
#include <gtest/gtest.h>

#include "engine/core/Class.h"
#include "engine/scene/App.h"
#include "engine/scene/Classes.h"
#include "engine/scene/Layers.h"
#include "engine/scene/Scene.h"

namespace engine {
namespace {

void ExpectNear(const Vector3& a, const Vector3& b) {
  // Passes below a distance of 0.001, which leaves room for rounding in rotations; a failure
  // prints the actual value.
  EXPECT_LT(Distance(a, b), 1e-3f) << a.x << " " << a.y << " " << a.z;
}

struct Link {
  std::string alias;
  Ref<SceneObject> node;
};
// The copying test expects these fields in the copy, including the reference inside each list
// element.
void Describe(Class<Link>& type) {
  type.Field<&Link::alias>("alias").Field<&Link::node>("node");
}

class Panel : public Behaviour {
 public:
  Ref<Panel> m_kFriend;
  std::vector<Link> m_kLinks;
  int m_iCount = 1;
};
void Describe(Class<Panel>& type) {
  type.Base<Behaviour>()
      .Field<&Panel::m_kFriend>("m_kFriend")
      .Field<&Panel::m_kLinks>("m_kLinks")
      .Field<&Panel::m_iCount>("m_iCount");
}

struct SceneTest : testing::Test {
  SceneTest() {
    RegisterSceneClasses();
    Register<Panel>("Panel");
    Register<Link>("Link");
  }
  App app;
};

TEST_F(SceneTest, DetachedChildrenStayWhereTheyAre) {
  Transform& parent = SceneObject::New("parent").GetTransform();
  Transform& first = SceneObject::New("first", &parent).GetTransform();
  Transform& second = SceneObject::New("second", &parent).GetTransform();
  parent.SetPosition({1, 2, 3});
  parent.DetachChildren();
  EXPECT_EQ(parent.ChildCount(), 0);
  EXPECT_EQ(first.Parent(), nullptr);
  // Without a parent, local and world position are the same, so the parent's former offset now
  // appears here.
  ExpectNear(second.LocalPosition(), {1, 2, 3});
}

TEST_F(SceneTest, ShowsAWriteEverywhereAtOnce) {
  Transform& parent = SceneObject::New("parent").GetTransform();
  Transform& child = SceneObject::New("child", &parent).GetTransform();
  child.SetLocalPosition({0, 0, 2});
  ExpectNear(child.Position(), {0, 0, 2});
  parent.SetLocalAngles({0, 90, 0});
  parent.SetLocalScale({2, 2, 2});
  // Scaling turns (0, 0, 2) into (0, 0, 4), and a quarter turn about y carries that to (4, 0, 0).
  ExpectNear(child.Position(), {4, 0, 0});
  child.SetPosition({0, 1, 0});
  ExpectNear(child.Position(), {0, 1, 0});
  ExpectNear(child.Angles(), {0, 90, 0});

  // By default the place in the world is kept, so the parent's scale of 2 moves into the child's
  // own.
  child.SetParent(nullptr);
  ExpectNear(child.Position(), {0, 1, 0});
  ExpectNear(child.LocalScale(), {2, 2, 2});
  // With false the local values are kept instead: (0, 1, 0) under a scale of 2 lands at (0, 2, 0).
  child.SetParent(&parent, false);
  ExpectNear(child.LocalPosition(), {0, 1, 0});
  ExpectNear(child.Position(), {0, 2, 0});
  // The request is ignored rather than carried out, since a loop of parents would have no root.
  parent.SetParent(&child);
  EXPECT_EQ(child.Parent(), &parent) << "nothing becomes its own ancestor";

  const auto addLevels = [](Transform* top) {
    for (int i = 0; i < 10000; ++i) top = &SceneObject::New("level", top).GetTransform();
  };
  EXPECT_THROW(addLevels(&parent), std::runtime_error) << "whatever walks them would overflow the stack";
  // The levels made before the exception still hang there, as the second child after the one
  // attached earlier.
  DestroyNow(parent.ChildAt(1)->Owner());

  RectTransform& rect = parent.Owner()->Add<RectTransform>();  // takes the place of the plain one
  rect.SetLocalPosition({5, 0, 0});
  // The children, rotation and scale carry over to the new transform: the child's (0, 2, 0) plus
  // the offset of 5.
  ExpectNear(child.Position(), {5, 2, 0});
  EXPECT_FALSE(rect.Owner()->Add(*ClassInfo::Find("Transform"))) << "the rectangle stays";
  EXPECT_EQ(rect.Owner()->GetRect(), &rect);
}

TEST_F(SceneTest, RectanglesFollowTheirAnchors) {
  SceneObject& screen = SceneObject::NewRect("screen");
  screen.GetRect()->SetSizeDelta({1000, 600});
  RectTransform& bar = *SceneObject::NewRect("bar", screen.GetRect()).GetRect();
  bar.SetAnchorMin({0, 1});
  bar.SetAnchorMax({1, 1});
  bar.SetPivot({0.5f, 1});
  bar.SetAnchoredPosition({0, -10});
  bar.SetSizeDelta({-40, 50});
  // The anchors span the parent's width, so the width is 1000 - 40 = 960. Vertically they
  // coincide, so the height is the plain 50.
  EXPECT_EQ(bar.Size(), (Vector2{960, 50}));
  // The screen's top edge is at 300 and the pivot is the bar's top middle, so the bar reaches from
  // 290 down to 240.
  ExpectNear(bar.Corners()[0], {-480, 240, 0});
  ExpectNear(bar.Corners()[2], {480, 290, 0});
  screen.GetRect()->SetSizeDelta({2000, 800});
  // Only the parent changed: the width becomes 1960, half of it 980, and the top 400 - 10 = 390.
  ExpectNear(bar.Corners()[2], {980, 390, 0});
  bar.SetWidth(100);
  EXPECT_EQ(bar.Size().x, 100);
  bar.SetLocalPosition({5, 5, 0});
  ExpectNear(bar.Position(), {5, 5, 0});
  // Offsets run from the anchors to the bar's corners: left -1000 + 10 = -990, top 400 - 20 = 380,
  // height -20 + 60 = 40.
  bar.SetOffsetMin({10, -60});
  bar.SetOffsetMax({-10, -20});
  EXPECT_EQ(bar.Size(), (Vector2{1980, 40}));
  ExpectNear(bar.Corners()[1], {-990, 380, 0});
  // The two heights differ only in their last digits, and the comparison is exact: a rounding loss
  // on the way through the size delta would show.
  for (const float height : {328.853668f, 328.853729f}) {
    bar.SetHeight(height);
    EXPECT_EQ(bar.Size().y, height) << "a layout that sets it again must find no change";
  }
}

TEST_F(SceneTest, CopiesTreesWithTheirInnerReferences) {
  SceneObject& outside = SceneObject::New("outside");
  SceneObject& root = SceneObject::New("Screen");
  SceneObject& title = SceneObject::New("Title|1", &root.GetTransform());
  Panel& panel = root.Add<Panel>();
  panel.m_kFriend = &title.Add<Panel>();
  // Three cases: a node inside the tree, which the copy must replace by its own; one outside,
  // which stays shared; and an empty one.
  panel.m_kLinks = {{"title", &title}, {"outside", &outside}, {"none", nullptr}};
  panel.m_iCount = 7;
  title.GetTransform().SetLocalPosition({1, 2, 3});
  title.SetActive(false);

  SceneObject& copy = SceneObject::Copy(root);
  EXPECT_EQ(copy.Name(), "Screen(Clone)");
  const Ref<Panel> twin = copy.Get<Panel>();
  const Ref<Transform> twinTitle = copy.GetTransform().Child("Title|1");
  ASSERT_TRUE(twin && twinTitle);
  EXPECT_EQ(twin->m_iCount, 7);
  EXPECT_EQ(twin->m_kFriend, twinTitle->Get<Panel>());
  EXPECT_EQ(twin->m_kLinks[0].node, twinTitle->Owner());
  EXPECT_EQ(twin->m_kLinks[1].node, &outside);
  EXPECT_FALSE(twin->m_kLinks[2].node);
  // The original must still point to its own title after the copy was rewired.
  EXPECT_EQ(panel.m_kLinks[0].node, &title);
  ExpectNear(twinTitle->LocalPosition(), {1, 2, 3});
  EXPECT_FALSE(twinTitle->Owner()->ActiveSelf());

  // The new parent lies inside the tree being copied. The copied title must have no children, or
  // the copy would contain itself without end.
  SceneObject& inner = SceneObject::Copy(root, &title.GetTransform());
  EXPECT_EQ(inner.GetTransform().Parent(), &title.GetTransform());
  EXPECT_EQ(inner.GetTransform().Child("Title|1")->ChildCount(), 0) << "not a copy of itself as well";
}

TEST_F(SceneTest, FindsActiveObjectsByPath) {
  SceneObject& root = SceneObject::New("Screen");
  SceneObject& hidden = SceneObject::New("Title", &root.GetTransform());
  hidden.SetActive(false);
  EXPECT_FALSE(Scenes::FindObject("Screen/Title"));
  EXPECT_FALSE(Scenes::FindObject("/Title"));
  hidden.SetActive(true);
  EXPECT_EQ(Scenes::FindObject("/Screen/Title"), &hidden);
  // A leading slash ties the path to a root object; a bare name finds an object at any depth.
  // Either way, inactive objects are passed over.
  EXPECT_EQ(Scenes::FindObject("Title"), &hidden);
}

TEST_F(SceneTest, LayersGoByNumberAndName) {
  Layers::SetName(20, "Units");
  SceneObject& unit = SceneObject::New("unit");
  unit.SetLayer("Units");
  EXPECT_EQ(unit.Layer(), 20);
  // Unknown and empty names are ignored and leave the layer at 20.
  unit.SetLayer("Unknown");
  unit.SetLayer("");
  EXPECT_EQ(unit.Layer(), 20);
  unit.SetLayer("UI");
  EXPECT_EQ(unit.Layer(), 5);
}

TEST_F(SceneTest, ScenesComeAndGoBetweenFrames) {
  struct Source : SceneSource {
    std::string missing = "none";
    bool Has(const std::string& name) override { return name != missing; }
    void Build(const std::string& name) override { SceneObject::New("thing of " + name).Add<Panel>(); }
  } source;
  Scenes::SetSource(&source);
  EXPECT_FALSE(Scenes::Load("none"));

  // This only books the change: objects made now still belong to the old scene and go with it in
  // the next step, except the one that is kept.
  Scenes::Load("first");
  SceneObject& keeper = SceneObject::New("keeper");
  Scenes::Keep(keeper);
  const Ref<SceneObject> passing = &SceneObject::New("passing");
  EXPECT_TRUE(passing);
  app.Step(0.1f);
  EXPECT_FALSE(passing);
  EXPECT_EQ(Scenes::Active().Name(), "first");
  EXPECT_EQ(Scenes::FindObject("keeper"), &keeper);

  const auto more = Scenes::LoadMore("second");
  more->SetAllowActivation(false);
  for (int i = 0; i < 3; ++i) app.Step(0.1f);
  // Loading halts at 0.9 for as long as activation is held back, and the scene cannot be found
  // until then.
  EXPECT_EQ(more->Progress(), 0.9f);
  EXPECT_FALSE(Scenes::Find("second"));
  more->SetAllowActivation(true);
  app.Step(0.1f);
  EXPECT_TRUE(more->Done());
  EXPECT_TRUE(Scenes::FindObject("/thing of second"));
  EXPECT_EQ(Scenes::FindAll<Panel>().size(), 2u);

  EXPECT_TRUE(Scenes::SetActive(Scenes::Find("second")));
  // New objects join the active scene, so this one disappears when that scene is unloaded.
  EXPECT_EQ(SceneObject::New("new").GetScene()->Name(), "second");
  Scenes::Unload("second");
  app.Step(0.1f);
  EXPECT_FALSE(Scenes::FindObject("new"));
  EXPECT_EQ(Scenes::Active().Name(), "first");

  const auto lost = Scenes::LoadMore("second");
  // The scene vanishes after the request was accepted. The operation must still report that it is
  // done, or whoever waits for it would wait forever.
  source.missing = "second";
  app.Step(0.1f);
  EXPECT_TRUE(lost->Done());
  EXPECT_FALSE(Scenes::Find("second"));
  // The source is a local object, so the pointer to it must be cleared before it ends.
  Scenes::SetSource(nullptr);
}

}  // namespace
}  // namespace engine
