#include "engine/ui/UiTest.h"
#include "engine/ui/layout/LayoutGroups.h"
#include "ui/widgets/UI_MainCitySkinScaleScroll.h"

namespace {

using engine::SceneObject;
using testing::ElementsAre;
using testing::FloatNear;

struct SkinList : engine::UiTest {};

TEST_F(SkinList, ShrinksTheSkinsTowardsItsEdges) {
  auto& list = Add<UI_MainCitySkinScaleScroll>({0, 0, 300, 100});
  auto& group = Add<engine::HorizontalGroup>({0, 0, 0, 100}, &list.GetTransform());
  group.SetExpandsWidth(false);
  list.SetContent(group.Owner()->GetRect());
  list.SetCreator([](int) {
    SceneObject& row = SceneObject::NewRect("skin");
    row.GetRect()->SetSizeDelta({100, 100});
    return &row;
  });
  list.SetCount(10);
  EXPECT_EQ(list.MiddleIndex(), -1);

  list.RefreshFrom(4);
  Step(2);
  std::vector<float> scales;
  for (int index = 4; index <= 6; ++index)
    scales.push_back(list.Rows().at(index - list.FirstIndex())->GetTransform().LocalScale().x);
  EXPECT_EQ(list.MiddleIndex(), 5);
  EXPECT_THAT(scales, ElementsAre(FloatNear(0.8f, 0.01f), FloatNear(1, 0.01f), FloatNear(0.8f, 0.01f)));
}

}  // namespace
