#include "ui/anim/UI_GetAssetAnimationGroup.h"

#include <algorithm>

#include "engine/core/Class.h"
#include "engine/core/Random.h"
#include "ui/helpers/UI_Helper.h"

using engine::Ref;
using engine::SceneObject;

void UI_GetAssetAnimationGroup::OnCreated() {
  for (const auto& anchor : {p0, p1, p2})
    if (anchor) anchor->Owner()->SetActive(false);
}

void UI_GetAssetAnimationGroup::Play3DIcon(int32_t iconNum, AllocIcon alloc3DIcon,
                                           DeallocIcon dealloc3DIcon) {
  IconNumber = iconNum;
  Create3DIcon = true;
  Alloc3DIcon = std::move(alloc3DIcon);
  Dealloc3DIcon = std::move(dealloc3DIcon);
  MinX = -150;
  MaxX = 150;
  MinY = -20;
  MaxY = 20;
  Play();
}

void UI_GetAssetAnimationGroup::PlayOneItem(const engine::Vector3& startPoint) {
  IconNumber = 1;
  Create3DIcon = false;
  MinX = MaxX = MinY = MaxY = 0;
  GetTransform().SetPosition(startPoint);
  p2->SetPosition(engine::FromValue<engine::Vector3>(UI_Helper::CallMainUIFunc("GetBagPos")()));
  Play();
}

void UI_GetAssetAnimationGroup::Play() {
  for (size_t i = 0; i < _3dIconList.size(); ++i) _giveBackIcon(i);
  _matchItems();
  _3dIconList.assign(AnimaList.size(), {});
  m_kIsFlying.assign(AnimaList.size(), true);
  for (size_t i = 0; i < AnimaList.size(); ++i) {
    UI_GetAssetAnimation2& item = *AnimaList[i];
    item.Delay = IntervalTime * static_cast<float>(i);
    if (const auto tween = item.TarImage->Get<engine::TweenAnimation>()) tween->delay = item.Delay;
    item.TarImage->SetEnabled(!Create3DIcon);
    if (Create3DIcon) _3dIconList[i] = Alloc3DIcon(&item);
  }
  for (size_t i = 0; i < AnimaList.size(); ++i) {
    const engine::Vector3 bias{static_cast<float>(engine::Random::Range(MinX, MaxX)),
                               static_cast<float>(engine::Random::Range(MinY, MaxY)), 0};
    AnimaList[i]->OnDing = {this, [this, i] { _onDing(i); }};
    AnimaList[i]->PlayAnima(bias, p0, p1, p2);
  }
}

// As many items as icons are wanted, within reason.
void UI_GetAssetAnimationGroup::_matchItems() {
  const size_t count = std::clamp(IconNumber, 0, 100);
  while (AnimaList.size() > count) {
    engine::Destroy(AnimaList.back()->Owner());
    AnimaList.pop_back();
  }
  while (AnimaList.size() < count) {
    SceneObject& copy = SceneObject::Copy(*FirstOne->Owner(), FirstOne->GetTransform().Parent());
    copy.SetActive(true);
    AnimaList.push_back(copy.Get<UI_GetAssetAnimation2>());
  }
}

void UI_GetAssetAnimationGroup::_giveBackIcon(size_t iIndex) {
  if (const Ref<SceneObject> icon = std::exchange(_3dIconList[iIndex], {})) Dealloc3DIcon(icon);
}

void UI_GetAssetAnimationGroup::_onDing(size_t iIndex) {
  if (iIndex >= m_kIsFlying.size() || !m_kIsFlying[iIndex]) return;
  m_kIsFlying[iIndex] = false;
  _giveBackIcon(iIndex);
  OnDing(static_cast<int32_t>(iIndex));
  if (std::ranges::count(m_kIsFlying, true) > 0) return;
  const engine::Callback<void()> done = OnDone;  // it may play again
  done();
}

void UI_GetAssetAnimationGroup::CopyFromFirstEaseCurve() {
  for (const auto& item : AnimaList)
    for (const auto leg : {&UI_GetAssetAnimation2::Tween1, &UI_GetAssetAnimation2::Tween2}) {
      ((*item).*leg)->ease = ((*AnimaList[0]).*leg)->ease;
      ((*item).*leg)->curve = ((*AnimaList[0]).*leg)->curve;
    }
}

void UI_GetAssetAnimationGroup::CopyFromFirstDuration() {
  for (const auto& item : AnimaList)
    for (const auto leg : {&UI_GetAssetAnimation2::Tween1, &UI_GetAssetAnimation2::Tween2})
      ((*item).*leg)->duration = ((*AnimaList[0]).*leg)->duration;
}

void Describe(engine::Class<UI_GetAssetAnimationGroup>& type) {
  using T = UI_GetAssetAnimationGroup;
  type.Base<engine::Behaviour>()
      .Field<&T::IntervalTime>()
      .Field<&T::IconNumber>()
      .Field<&T::MaxX>()
      .Field<&T::MinX>()
      .Field<&T::MaxY>()
      .Field<&T::MinY>()
      .Field<&T::AnimaList>()
      .Field<&T::FirstOne>()
      .Field<&T::p0>()
      .Field<&T::p1>()
      .Field<&T::p2>()
      .Method<&T::Play>()
      .Method<&T::CopyFromFirstEaseCurve>()
      .Method<&T::CopyFromFirstDuration>();
}
