/*
 * Plays an animator's states by name and keeps its own clock for the running pass. Play picks the
 * entry of m_kAnims and starts the clock; OnStep moves it on, ends or repeats the pass, calls the
 * completion callback and then sends the fire events that are due. An animator speed of 0 halts
 * the clock and the events until Play sets it to 1 again.
 */
#include "render/animation/RD_Rts_Animator.h"

#include "app/log/GS_GameLog.h"
#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/input/Input.h"
#include "engine/scene/SceneObject.h"

namespace {

struct UsualState {
  const char* name;
  const char* inClipName;
  char developerKey;
  WrapMode mode;
};
constexpr UsualState usualStates[] = {{"Idle", "idle", 'q', WrapMode::Loop},
                                      {"Move", "move", 'w', WrapMode::Loop},
                                      {"die", "die", 'e', WrapMode::Once},
                                      {"attack", "attack", 'r', WrapMode::Once}};

}  // namespace

void RD_Rts_Animator::OnCreated() {
  m_kAnimator = Get<engine::Animator>();
}

RD_Rts_Animation* RD_Rts_Animator::_current() {
  // The bound is checked at each call, as m_kAnims is public and may have shrunk since Play.
  return m_kCurrentAnim && *m_kCurrentAnim < m_kAnims.size() ? &m_kAnims[*m_kCurrentAnim] : nullptr;
}

RD_Rts_Animator& RD_Rts_Animator::Play(const std::string& stateName, bool /*random*/, WrapMode mode) {
  // OnComplete has to follow Play, since each Play drops the callback before it looks for the
  // state.
  m_kOnComplete = nullptr;
  const auto found = std::ranges::find(m_kAnims, stateName, &RD_Rts_Animation::stateName);
  if (found == m_kAnims.end()) {
    m_kCurrentAnim.reset();
    GS_GameLog::Log("没有找到动画！");
    return *this;
  }
  m_kCurrentAnim = found - m_kAnims.begin();
  m_kMode = mode;
  _restart();
  m_kAnimator->Play(stateName);
  m_kAnimator->SetSpeed(1);
  return *this;
}

void RD_Rts_Animator::ForceToTime(const std::string& stateName, float time) {
  m_kAnimator->Play(stateName, time);
  m_kAnimator->SetSpeed(0);
}

void RD_Rts_Animator::_restart() {
  m_kTime = 0;
  lastFrameTime = engine::Clock::Now();
  // Needs a current animation; rearms its events for the new pass.
  for (RD_Rts_FireEvent& event : _current()->fireEvents) event.actived = false;
}

void RD_Rts_Animator::OnStep() {
  _playDeveloperKeys();
  if (!_current() || m_kAnimator->Speed() == 0) return;

  const float length = _current()->length;
  const auto passed = static_cast<float>(engine::Clock::Now() - lastFrameTime);
  // A single pass ends a frame late, so that its last events are still sent.
  const bool isOver = (m_kMode == WrapMode::Loop ? passed : m_kTime) >= length;
  // For a single pass of length 1, a frame at 1.02 still counts as running and sends what lies
  // before 1.02; the next frame sets the time to 1 and stops.
  if (!isOver) {
    m_kTime = passed;
  } else if (m_kMode == WrapMode::Loop) {
    _restart();
  } else {
    m_kTime = length;
    m_kAnimator->SetSpeed(0);
  }
  // Called through a copy, because the callback may call Play, which clears m_kOnComplete.
  if (const auto complete = isOver ? m_kOnComplete : nullptr) complete();
  _sendFireEvents();
}

// The receiver may play another animation.
void RD_Rts_Animator::_sendFireEvents() {
  for (size_t i = 0; _current() && i < _current()->fireEvents.size(); ++i) {
    RD_Rts_FireEvent& event = _current()->fireEvents[i];
    // An event counts as sent even without a receiver.
    if (event.time < m_kTime && !std::exchange(event.actived, true) && m_kReceiver)
      m_kReceiver->Send("FireEvent");
  }
}

void RD_Rts_Animator::_playDeveloperKeys() {
  for (const UsualState& state : usualStates)
    if (engine::Input::Current().IsPressed(engine::Key(state.developerKey)))
      Play(state.name, false, state.mode);
}

void RD_Rts_Animator::Reset() {
  for (const auto& clip : Get<engine::Animator>()->States()) {
    const auto state = std::ranges::find_if(usualStates, [&](const UsualState& each) {
      // The first row that fits wins, and case counts: "idle_01" becomes "Idle", while "Idle_01"
      // fits no row and gets an empty name.
      return clip->name.find(each.inClipName) != std::string::npos;
    });
    m_kAnims.push_back({state == std::end(usualStates) ? "" : state->name, clip->Length(), {}});
  }
}

void Describe(engine::Class<RD_Rts_FireEvent>& type) {
  type.Field<&RD_Rts_FireEvent::time>().Field<&RD_Rts_FireEvent::actived>();
}

void Describe(engine::Class<RD_Rts_Animation>& type) {
  using T = RD_Rts_Animation;
  type.Field<&T::stateName>().Field<&T::length>().Field<&T::fireEvents>();
}

void Describe(engine::Class<RD_Rts_Animator>& type) {
  using T = RD_Rts_Animator;
  type.Base<engine::Behaviour>().Field<&T::m_kAnims>().Field<&T::m_kReceiver>().Method<&T::Reset>();
}
