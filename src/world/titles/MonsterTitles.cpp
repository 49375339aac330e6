/*
 * Shows the level, health and time left of monsters, and a number that floats away when health is
 * lost. SetData keeps the highest health not yet accounted for in oldhp, and _showDamage later
 * compares it with the current health. The world title does this in OnStep, the canvas title in a
 * task that SetData starts; both write health and time into the same text.
 */
#include "world/titles/MonsterTitles.h"

#include "app/time/UT_TimeManager.h"
#include "engine/animation/Tweens.h"
#include "engine/codecs/Text.h"
#include "engine/core/Class.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/text/WorldText.h"
#include "engine/ui/widgets/Slider.h"
#include "protocol/Times.h"
#include "protocol/WorldEntries.h"
#include "ui/helpers/UI_Helper.h"
#include "ui/widgets/WorldTitles.h"

using engine::Clock;
using engine::Tweens;
using namespace title;

// Divides as a double to keep the fraction: 9876 becomes "98.76%".
static std::string Percent(int64_t hundredths) {
  return engine::FixedText(static_cast<double>(hundredths) / 100, 2) + "%";
}

// The part must carry a WorldText or a Text, as the second lookup is used without a test.
static engine::Tween& Fade(const TitlePart& text, float alpha, float seconds) {
  if (const auto inWorld = text->Get<engine::WorldText>()) return Tweens::Fade(inWorld.Get(), alpha, seconds);
  return Tweens::Fade(text->Get<engine::Text>().Get(), alpha, seconds);
}

void UI_WorldEntryTitle_lite_3D::SetData(SimpleInfo kData) {
  if (_takeData(std::move(kData))) SetText(WorldEntryLevel, engine::ToText(EntryLevel(*theSimpData)));
}

// ---------------------------------------------------------------- wild monsters

void MonsterTitle::SetData(SimpleInfo kData) {
  // Has to be read before the base stores the data, or a first monster would look like an update
  // of a former one. An update keeps the larger value: falls from 9000 to 8500 and then to 8000
  // are shown as one loss of 1000.
  const bool isNew = !theSimpData;
  UI_WorldEntryTitle_lite_3D::SetData(std::move(kData));
  // A loss stays to be shown.
  oldhp = isNew ? ShowHp() : std::max(oldhp, ShowHp());
}

// The running tweens move this title's part, and one calls back into it, so _endDamage has to stop
// them here. It also puts the number back for the next use.
void MonsterTitle::OnDealloc() {
  UI_WorldEntryTitle_lite_3D::OnDealloc();
  EndTasks();
  _endDamage();
}

int32_t MonsterTitle::ShowHp() const {
  return static_cast<int32_t>(theSimpData->hp);
}

int32_t MonsterTitle::ShowTime() const {
  // Capped before the cast, so that a very long wait can't turn negative.
  const uint64_t left =
      Protocol::SecondsUntil(theSimpData->stageEndTime, UT_TimeManager::Instance()->GetServerTime());
  return static_cast<int32_t>(std::min<uint64_t>(left, INT32_MAX));
}

std::string MonsterTitle::ShowTimeSting(int32_t RemainTime) {
  return RemainTime == 0 ? "00:00:00" : UI_Helper::GetTimeString(static_cast<float>(RemainTime));
}

void MonsterTitle::_writeHealth() const {
  SetText(HpTimetext, Percent(ShowHp()));
  SetTextColor(HpTimetext, {0.9f, 0.84f, 0.62f});
}

void MonsterTitle::_writeTime() const {
  SetText(HpTimetext, ShowTimeSting(ShowTime()));
  SetTextColor(HpTimetext, {0.57f, 0.75f, 0.78f});
}

void MonsterTitle::_showDamage(float fHeight) {
  if (ShowHp() >= oldhp) return;
  // A number still in flight is first put back at rest. Otherwise its position on the way would be
  // saved below as the resting place, and it would drift further with each hit.
  _endDamage();
  // From 9000 to 8500 this writes "-5.00%". Only then is oldhp lowered, so the same loss isn't
  // shown twice.
  SetText(Delhp, "-" + Percent(int64_t{oldhp} - ShowHp()));
  oldhp = ShowHp();
  Show(Delhp, true);
  pos = Delhp->GetTransform().LocalPosition();
  // The move takes 3 seconds. The fade waits 2 and lasts 2, so it ends last, at 4, and does the
  // cleaning up.
  moveHp = &Tweens::MoveLocal(&Delhp->GetTransform(), {pos->x, fHeight, pos->z}, 3);
  fadeHp = &Fade(Delhp, 0, 2).SetDelay(2).OnCompleted(engine::Bind<&MonsterTitle::_endDamage>(this));
}

// An empty pos means that no number is moving, which makes a second call harmless. The tweens are
// killed before the part is placed, as they would move it again.
void MonsterTitle::_endDamage() {
  if (!pos) return;
  if (moveHp) moveHp->Kill();
  if (fadeHp) fadeHp->Kill();
  Show(Delhp, false);
  Place(Delhp, *std::exchange(pos, std::nullopt));
  Fade(Delhp, 1, 0);
}

void UI_WorldEntrySingleMonsterTitle_lite_3D::Init() {
  MonsterTitle::Init();
  oldTime = Clock::Now();
  ActiveHP = true;
  m_iWritten = -1;
}

void UI_WorldEntrySingleMonsterTitle_lite_3D::OnStep() {
  if (!theSimpData) return;
  const float health = engine::Clamp01(static_cast<float>(ShowHp()) / fullHealth);
  if (health != hpSlider->Percentage()) hpSlider->SetPercentage(health);
  _showDamage(-0.2f);

  if (Clock::Now() - oldTime > secondsOfATurn) {
    oldTime = Clock::Now();
    // Health always follows time, but time follows health only if _takesTurns; otherwise the line
    // stays with the health.
    ActiveHP = !ActiveHP || !_takesTurns();
    m_iWritten = -1;
  }
  const int32_t value = ActiveHP ? ShowHp() : ShowTime();
  // Stores the new value and compares it with the former one, so that text and layouts are touched
  // only on a change.
  if (value == std::exchange(m_iWritten, value)) return;
  ActiveHP ? _writeHealth() : _writeTime();
  MarkDirty(HpTimeTextAdapter, 1);
  MarkDirty(LevelAndNameLayout, 2);
}

void UI_WorldEntrySingleMonsterTitle_lite::SetData(SimpleInfo kData) {
  MonsterTitle::SetData(std::move(kData));
  // One task serves all later updates, as it reads theSimpData anew in each turn.
  if (WorldEntryLevel && !m_kRefresh.IsRunning()) m_kRefresh = RunTask(RefreshTimeAndHP());
}

engine::Task UI_WorldEntrySingleMonsterTitle_lite::RefreshTimeAndHP() {
  for (bool showsHealth = true;; showsHealth = !showsHealth || !_takesTurns()) {
    _showDamage(130);
    hpSlider->SetValue(static_cast<float>(ShowHp()) / fullHealth);
    if (showsHealth) _writeHealth();
    // The time is rewritten each second of its turn, while the health stands unchanged for all of
    // its own.
    for (int second = 0; second < secondsOfATurn; ++second) {
      if (!showsHealth) _writeTime();
      co_await engine::Seconds(1);
    }
  }
}

void Describe(engine::Class<UI_WorldEntryTitle_lite_3D>& type) {
  type.Base<UI_WorldEntryTitleBase>().Field<&UI_WorldEntryTitle_lite_3D::WorldEntryLevel>();
}

void Describe(engine::Class<UI_WorldEntryTitle_lite>& type) {
  type.Base<UI_WorldEntryTitle_lite_3D>();
}

void Describe(engine::Class<MonsterTitle>& type) {
  type.Base<UI_WorldEntryTitle_lite_3D>().Field<&MonsterTitle::HpTimetext>().Field<&MonsterTitle::Delhp>();
}

void Describe(engine::Class<UI_WorldEntrySingleMonsterTitle_lite_3D>& type) {
  using T = UI_WorldEntrySingleMonsterTitle_lite_3D;
  type.Base<MonsterTitle>()
      .Field<&T::hpSlider>()
      .Field<&T::LevelAndNameLayout>()
      .Field<&T::HpTimeTextAdapter>();
}

void Describe(engine::Class<UI_WorldEntrySingleMonsterTitle_lite>& type) {
  type.Base<MonsterTitle>().Field<&UI_WorldEntrySingleMonsterTitle_lite::hpSlider>();
}
