#pragma once

#include <string>

#include "engine/core/Callback.h"
#include "engine/scene/SceneObject.h"
#include "tutorial/recommended/LC_RecTutorialBase.h"

// One step of a guide. It may be started long before its turn, so it takes the overlay only with its first
// Update. One that was ended gets a last Update.
class LC_RecTutorialActionBase : public engine::Object {
 public:
  using ActionCallBack = engine::Callback<void()>;
  using TutorialType = LC_RecTutorialBase::TutorialType;

  enum class ActionState {
    AS_IDLE = 0,
    AS_RUNNING = 1,
    AS_PAUSE = 2,      // its target is hidden
    AS_INTERRUPT = 3,  // the whole guide ends
    AS_END = 4
  };

  // The ids and the type are for the telemetry.
  void Start(double fCurrentTime, bool bCondition, ActionCallBack kCallback, int32_t iTutorialID,
             int32_t iTaskID, TutorialType eType);
  // False when it is to be ended.
  virtual bool Update(double fCurrentTime) = 0;
  virtual void End();
  // Undoes what it has done to screens. End does so, too, and reports the step.
  virtual void LetGo() {}

  ActionState State() const { return m_eActionState; }

  bool m_bShowMainNode = false;  // the overlay's pointer

 protected:
  virtual void _begin() {}  // at the end of Start
  // Takes the overlay, once. False without one, and after the end.
  bool _init();
  virtual void _chooseGroups() const;
  virtual void _focusClickCallBack() {}

  void Interrupt() { m_eActionState = ActionState::AS_INTERRUPT; }
  // What Update says once the step may be done; it ends one that is.
  bool _isStillOpen();
  // What holds the screen, and the paths of targets begin at; null while the screen isn't open.
  static engine::Ref<engine::Transform> _canvasRootOf(const std::string& kUIType);
  // Moves the overlay there, if it would lie behind. False when either isn't on a canvas.
  bool _joinCanvas(engine::Transform& kCanvasRoot) const;
  void _report(const std::string& kDetail) const;

  ActionState m_eActionState = ActionState::AS_IDLE;
  ActionCallBack m_kCallback;
  engine::Ref<UI_System_RecommendTutorial> m_kTutorialUI;
  double m_fStartTime = 0;
  bool m_bCondition = false;
  bool m_bComplete = false;

 private:
  TutorialType m_eType = TutorialType::TT_NONE;
  int32_t m_iTutorialID = 0, m_iRecTaskID = 0;
};
