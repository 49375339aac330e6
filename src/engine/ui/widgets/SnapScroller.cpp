#include "engine/ui/widgets/SnapScroller.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Ui.h"

namespace engine {

SnapScroller::Settings SnapScroller::defaults;

static std::vector<RectTransform*> Pages(const RectTransform* content) {
  std::vector<RectTransform*> pages;
  if (content)
    for (Transform* child : content->Children())
      if (auto* page = child->Owner()->GetRect(); page && child->Owner()->ActiveSelf()) pages.push_back(page);
  return pages;
}

int SnapScroller::PageCount() const {
  return static_cast<int>(Pages(Content()).size());
}

void SnapScroller::SetPage(int page) {
  page = std::clamp(page, 0, std::max(0, PageCount() - 1));
  if (std::exchange(page_, page) != page) PageChanged.Raise(page);
}

float SnapScroller::PlaceOf(int page) const {
  const std::vector<RectTransform*> pages = Pages(Content());
  if (page < 0 || page >= static_cast<int>(pages.size())) return 0;
  const Vector3 middle = pages[page]->ToWorld(Vector3(pages[page]->Area().Center()));
  return ViewArea().Center().x - View().ToLocal(middle).x;
}

void SnapScroller::OnBeginDrag(PointerEvent& event) {
  ScrollView::OnBeginDrag(event);
  ScreenToLocal(View(), event.pressPosition, event.camera, pressed_);
}

void SnapScroller::OnEndDrag(PointerEvent& event) {
  ScrollView::OnEndDrag(event);
  Vector2 released;
  ScreenToLocal(View(), event.position, event.camera, released);
  const float way = released.x - pressed_.x, speed = Velocity().x;
  int nearest = 0;
  for (int page = 1; page < PageCount(); ++page)
    if (std::abs(PlaceOf(page)) < std::abs(PlaceOf(nearest))) nearest = page;
  const bool isFast = way * speed > 0 && std::abs(way) > settings_.fastSwipeThreshold &&
                      std::abs(speed) > settings_.fastSwipeVelocity;
  SetPage(nearest == page_ && isFast ? page_ + (way < 0 ? 1 : -1) : nearest);
}

void SnapScroller::OnLateStep() {
  if (!IsDragged()) {
    SetVelocity({});
    const float way = PlaceOf(page_);
    MoveContent({std::abs(way) < 0.5f
                     ? way
                     : way * (1 - std::exp(-settings_.transitionSpeed * Clock::UnscaledDelta())),
                 0});
  }
  ScrollView::OnLateStep();
}

void Describe(Class<SnapScroller>& type) {
  type.Base<ScrollView>()
      .Scriptable()
      .Field<&SnapScroller::PageChanged>()
      .Property<&SnapScroller::Page, &SnapScroller::SetPage>()
      .Property<&SnapScroller::PageCount>()
      .Method<&SnapScroller::NextPage>()
      .Method<&SnapScroller::PreviousPage>();
}

}  // namespace engine
