/*
 * Drives the title that floats over a city event. Texts, progress and visibility are pushed in
 * from outside through SetMessage, SetTime and SetBtnState, while clicks travel the other way, as
 * an index handed to EventObject. SetMessage has to come before SetBtnState, because the latter
 * reads isEmptyMessage to decide whether the message node shows.
 */
#include "city/events/UI_MainCityEventTitle.h"

#include "city/events/LC_MainCityEventObject.h"
#include "config/LC_DBHelper.h"
#include "engine/core/Class.h"
#include "engine/scene/RectTransform.h"
#include "engine/ui/Images.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/Button.h"
#include "ui/helpers/UI_Helper.h"
#include "ui/widgets/UI_Utility_FollowTransform.h"

void UI_MainCityEventTitle::OnCreated() {
  const std::pair<engine::Button*, int32_t> buttons[] = {{BtnA, 0}, {BtnB, 1}, {BtnC, 2}, {NewButton, 0}};
  for (const auto& entry : buttons) {
    if (!entry.first) continue;
    // Drops listeners that are already attached, so that one click isn't reported twice if this
    // runs again.
    entry.first->Clicked.RemoveAll();
    entry.first->Clicked.Add({this, [this, index = entry.second] { _onBtnClick(index); }});
  }
}

void UI_MainCityEventTitle::_onBtnClick(int32_t btnIndex) {
  if (EventObject) EventObject->On3DBtnClick(btnIndex);
}

void UI_MainCityEventTitle::SetTime(float time, float percent) {
  const std::string text = UI_Helper::GetTimeString(time);
  TimeText->SetContent(text);
  TimeCountDown->SetContent(text);
  ProgressCircle->SetFillAmount(percent);
}

void UI_MainCityEventTitle::SetMessage(int32_t languageID) {
  // With 0 the old text stays in MessageText; the node disappears only at the next SetBtnState.
  isEmptyMessage = languageID == 0;
  if (!isEmptyMessage) MessageText->SetContent(LC_DBHelper::GetString(languageID));
}

void UI_MainCityEventTitle::SetBtnState(int32_t eventStatue, int32_t /*eventType*/, bool showRes,
                                        bool isResourceAfford, bool isSelected) {
  using enum EnumMainCityEventState;
  TimeTextNode->SetActive(false);
  ResourceNum->SetColor(isResourceAfford ? m_kColor1 : m_kColor2);
  const auto state = static_cast<EnumMainCityEventState>(eventStatue);
  // A number outside 1 to 4 leaves the buttons, cost and message as they were; only the time node
  // and the cost's colour have changed by then.
  if (state < Unstart || state > End) return;
  // An unstarted event shows its message until it is selected, then BtnA and, with showRes, the
  // cost instead. State 2 leaves just NewButton of these five parts, 3 just BtnC, and 4 hides them
  // all.
  ResourceAffordNode->SetActive(state == Unstart && showRes && isSelected);
  BtnA->Owner()->SetActive(state == Unstart && isSelected);
  NewButton->Owner()->SetActive(state == Excuting);
  BtnC->Owner()->SetActive(state == CanReward);
  MessageNode->SetActive(state == Unstart && !isSelected && !isEmptyMessage);
}

void Describe(engine::Class<UI_MainCityEventTitle>& type) {
  using T = UI_MainCityEventTitle;
  type.Base<engine::Behaviour>()
      .Field<&T::TopUIFollower>()
      .Field<&T::BottomUIFollower>()
      .Field<&T::m_kMainNode>()
      .Field<&T::BtnA>()
      .Field<&T::BtnB>()
      .Field<&T::BtnC>()
      .Field<&T::RewardItemIcon>()
      .Field<&T::TimeTextNode>()
      .Field<&T::TimeText>()
      .Field<&T::TimeCountDown>()
      .Field<&T::ProgressCircle>()
      .Field<&T::MessageNode>()
      .Field<&T::MessageText>()
      .Field<&T::NewButton>()
      .Field<&T::ResourceAffordNode>()
      .Field<&T::ResourceIcon>()
      .Field<&T::ResourceNum>();
}
