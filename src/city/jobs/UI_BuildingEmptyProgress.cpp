#include "city/jobs/UI_BuildingEmptyProgress.h"

#include "app/GameMain.h"
#include "app/pools/UT_PrefabPoolManager.h"
#include "app/scenes/LC_SceneManager.h"
#include "city/buildings/LC_Building_Base.h"
#include "city/jobs/JobProgress.h"
#include "city/jobs/LC_LocalAction_Base.h"
#include "city/scene/LC_Scene_MainCity.h"
#include "engine/animation/Tweens.h"
#include "engine/core/Class.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/Slider.h"
#include "protocol/March.h"
#include "render/camera/CA_GameCamera.h"
#include "ui/core/UI_Manager.h"
#include "ui/helpers/UI_Helper.h"
#include "ui/widgets/UI_Utility_FollowTransform.h"

using engine::Ref;
using engine::Slider;
using Protocol::ActionType;

static constexpr auto PT_UI = UT_PrefabPoolManager::PrefabType::PT_UI;

Ref<UI_BuildingEmptyProgress> UI_BuildingEmptyProgress::Show(const LC_LocalAction_Base& job,
                                                             LC_Building_Base* building) {
  const auto object =
      UT_PrefabPoolManager::Instance()->Alloc<engine::SceneObject>(PT_UI, "UI_BuildingEmptyProgress");
  if (!object) return {};
  object->GetTransform().SetParent(UI_Manager::Instance()->m_kLowScreenUIRoot, false);
  object->GetTransform().SetLocalPosition({});
  const Ref<UI_BuildingEmptyProgress> bar = object->Get<UI_BuildingEmptyProgress>();
  bar->InitData(static_cast<int32_t>(job.GetActionTotalTime()), job.m_iActionLeftTime, job.m_eActionType);
  bar->Follow(building);
  return bar;
}

void UI_BuildingEmptyProgress::GiveBack() {
  if (const auto pools = UT_PrefabPoolManager::Instance()) pools->Dealloc(PT_UI, Owner());
}

void UI_BuildingEmptyProgress::Follow(LC_Building_Base* building) {
  const auto follower = Get<UI_Utility_FollowTransform>();
  m_kBuilding = building;
  if (!building) return follower->Clear();
  follower->followCamera = GameMain::Instance()->m_kMainCamera->GetCityCamera();
  follower->m_kRelativeOffset = {0, -10, 0};
  follower->SetTargetTransform(building->m_kDummyTop2 ? building->m_kDummyTop2.Get()
                                                      : &building->GetTransform());
}

bool UI_BuildingEmptyProgress::IsFollowing() const {
  return Get<UI_Utility_FollowTransform>()->TargetTransform() != nullptr;
}

void UI_BuildingEmptyProgress::OnClick() {
  const auto city = LC_SceneManager::Instance()->GetMainCity();
  if (city && m_kBuilding && !city->HoldsSomething()) city->OnTapSelectable(m_kBuilding.Get());
}

void UI_BuildingEmptyProgress::InitData(int32_t total, int32_t left, ActionType type) {
  oldTotalTime = oldLeftTime = -1;
  SetData(total, left, type);
}

void UI_BuildingEmptyProgress::SetData(const LC_LocalAction_Base& job) {
  SetData(static_cast<int32_t>(job.GetActionTotalTime()), job.m_iActionLeftTime, job.m_eActionType);
}

void UI_BuildingEmptyProgress::SetData(int32_t total, int32_t left, ActionType type) {
  using enum ActionType;
  m_kUpgradeIcon->SetActive(type == AT_BUILD_EMPTY || type == AT_BUILD_LEVELUP);
  m_kRescueIcon->SetActive(type == AT_PRODUCTION_CURE);
  m_kRecruitIcon->SetActive(type == AT_PRODUCTION_UNIT || type == AT_PRODUCTION_PITFALL ||
                            type == AT_PRODUCTION_STATUE || type == AT_PRODUCTION_LEVELUP);
  m_kScienceIcon->SetActive(type == AT_RESEARCH_START);
  if (total == oldTotalTime && left == oldLeftTime) return;
  oldTotalTime = total;
  oldLeftTime = left;

  m_kTime->SetContent(UI_Helper::GetTimeString(float(left)));
  m_kUISlider_Progress->SetValue(JobProgress(float(total), float(left)));
  if (tc) tc->Kill();
  tc = &engine::Tweens::Property<&Slider::Value, &Slider::SetValue>(
            m_kUISlider_Progress.Get(), JobProgress(float(total), float(left) - 1), 1)
            .SetEase(engine::Ease::Linear);
}

// Bars lie below all else that floats over the city. They don't vie with each other for the first place,
// which would reorder the canvas in each frame.
void UI_BuildingEmptyProgress::OnStep() {
  engine::Transform& place = GetTransform();
  const int index = place.SiblingIndex();
  if (index > 0 && place.Parent() && !place.Parent()->ChildAt(index - 1)->Get<UI_BuildingEmptyProgress>())
    place.MakeFirst();
}

void Describe(engine::Class<UI_BuildingEmptyProgress>& type) {
  using T = UI_BuildingEmptyProgress;
  type.Base<engine::Behaviour>()
      .Field<&T::m_kUpgradeIcon>()
      .Field<&T::m_kRecruitIcon>()
      .Field<&T::m_kRescueIcon>()
      .Field<&T::m_kScienceIcon>()
      .Field<&T::m_kUISlider_Progress>()
      .Field<&T::m_kTime>()
      .Method<&T::OnClick>();
}
