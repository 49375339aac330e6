#pragma once

#include "engine/ui/widgets/ScrollView.h"

namespace engine {

// Shows one page at a time: the active children of its content, side by side, each as wide as the view.
class SnapScroller : public ScrollView {
 public:
  struct Settings {
    float transitionSpeed = 7.5f;   // how fast it settles on a page
    float fastSwipeThreshold = 50;  // a drag this long turns the page, in units
    float fastSwipeVelocity = 100;  // and one this fast, in units a second
  };
  static Settings defaults;  // of those made from now on

  SnapScroller() { SetScrollsVertically(false); }

  WidgetEvent<int> PageChanged;

  int Page() const { return page_; }
  void SetPage(int page);  // glides there
  void NextPage() { SetPage(page_ + 1); }
  void PreviousPage() { SetPage(page_ - 1); }
  int PageCount() const;

  Settings& GetSettings() { return settings_; }

  void OnBeginDrag(PointerEvent& event) override;
  void OnEndDrag(PointerEvent& event) override;

 protected:
  void OnLateStep() override;

 private:
  friend void Describe(Class<SnapScroller>& type);
  float PlaceOf(int page) const;  // where the content must be for it, from where it is now

  Settings settings_ = defaults;
  int page_ = 0;
  Vector2 pressed_;
};

}  // namespace engine
