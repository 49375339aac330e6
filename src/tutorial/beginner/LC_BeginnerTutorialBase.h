#pragma once

#include "tutorial/beginner/LC_BeginnerTutorialManager.h"

class LC_BeginnerTutorialSectionBase;
namespace engine {
class SceneObject;
}

// One run of a tutorial: it shows the overlay, plays the sections in turn, asks the server to record the
// finish, and ends when the store lists it.
class LC_BeginnerTutorialBase : public engine::Object {
 public:
  enum class TutorialState {
    TS_NONE = 0,
    TS_RUNNING = 1,
    TS_PAUSE = 2,    // what the section points at is hidden
    TS_HANG_UP = 3,  // it waits for the server
    TS_ERROR = 4,
    TS_CAN_FINISH = 5,
    TS_DEATH = 6
  };
  // How the overlay masks the screen. Nobody gets around a tutorial with more than FT_FREE.
  enum class ForceType { FT_NONE = -1, FT_FREE = 0, FT_FORCE_TRANSPARENT = 1, FT_FORCE_BLACK = 2 };
  using Entry = std::shared_ptr<LC_BeginnerTutorialManager::TutorialEntry>;

  // Throws when a section's row can't be read, or there is no section.
  LC_BeginnerTutorialBase(Entry kEntry, engine::Callback<void()> kEndCallback);
  ~LC_BeginnerTutorialBase() override;

  void Start();
  void UpdateLogic(double fProcessTime);
  void RequestFinish();
  // Ends all sections that haven't, finished or not.
  void End();

  TutorialState pro_State() const { return m_eState; }
  int32_t pro_CurSectionIndex() const { return static_cast<int32_t>(m_iCurSectionIndex); }
  int32_t pro_CurSectionID() const;  // -1 after the last one
  double pro_StartHangUpTime() const { return m_fStartHangUpTime; }
  bool pro_RadarWarning() const;

  const int32_t m_iID;

 private:
  friend void Describe(engine::Class<LC_BeginnerTutorialBase>& type);

  void _createTutorialUICallback(engine::SceneObject* kOverlay);
  bool _mayFinishAtThisSection() const;
  void _updateSection(LC_BeginnerTutorialSectionBase& kSection, double fProcessTime);
  void DoSpecialThing_Before(int32_t iSectionID) const;
  void DoSpecialThing_After() const;
  bool _requestCallback(NW_Task* kTask);
  void _syncAssetCallback();

  const Entry m_kTutorialEntry;
  const engine::Callback<void()> m_kEndCallback;
  std::vector<engine::Owned<LC_BeginnerTutorialSectionBase>> m_kSectionList;
  size_t m_iCurSectionIndex = 0;
  TutorialState m_eState = TutorialState::TS_NONE;
  double m_fStartTime = 0, m_fStartHangUpTime = 0;
  bool m_bCreatedUI = false;
};
