#pragma once

#include <string>

#include "config/Tables.h"
#include "engine/scene/SceneObject.h"

class LC_Building_Base;

// One step of a tutorial. It runs once: Start, UpdateLogic in each frame, End. End may also come without a
// start.
class LC_BeginnerTutorialSectionBase : public engine::Object {
 public:
  using Row = CF_BeginnerTutorialSection::DataEntry;

  enum class SectionState { SS_IDLE = 0, SS_RUNNING = 1, SS_PAUSE = 2, SS_INTERRUPT = 3, SS_END = 5 };
  enum class SectionType {
    ST_NONE = 0,
    ST_TALK = 1,
    ST_OPEN_UI_NODE = 2,
    ST_FOUCS_ON_MAINCITY_BUILDING = 3,
    ST_CLICK_UI = 4,
    ST_CLICK_MODEL = 5,
    ST_TRANSFORM = 6,
    ST_PLAY_GFX = 7,
    ST_PLAY_AUDIO = 8,
    ST_CLICK_BUILD_TITLE_UI = 9,
    ST_SHOW_SYSTEM_UI = 10,
    ST_FOUCS_ON_MAINCITY_UNLOCK_LAND = 11,
    ST_FIGHTING = 12,
    ST_CLICK_UNLOCK_LAND_UI = 13,
    ST_RADAR_WARNING = 14,
    ST_WALL = 15,
    ST_OPEN_NEW_UI = 16,
    ST_CLICK_UI_EFFECT = 17,
    ST_CLICK_ACTIVE_UI = 18,
    ST_CLICK_PUSHMAP_UI = 19,
    ST_CLICK_RECEIVE_UI = 20
  };

  // Of the row's kind. Null, with a line in the log, when there is no such kind; throws when a cell can't be
  // read.
  static engine::Owned<LC_BeginnerTutorialSectionBase> Create(const Row& kRow);

  explicit LC_BeginnerTutorialSectionBase(const Row& kRow) : m_kRow(kRow) {}

  virtual void Start();
  // False when it is to be ended.
  virtual bool UpdateLogic(double fProcessTime) = 0;
  virtual void End();

  SectionState State() const { return m_eSectionState; }
  SectionType Type() const { return static_cast<SectionType>(m_kRow.SectionType); }

  const Row& m_kRow;
  int32_t m_iIndex = -1;  // among those of its tutorial

 protected:
  static constexpr float searchPatience = 5;  // seconds in which a target must turn up

  // The three offsets of a row, as the overlay takes them.
  struct Offsets {
    explicit Offsets(const Row& kRow);
    engine::Vector3 position, rotation, scale = engine::Vector3::One();
  };

  void Pause() { m_eSectionState = SectionState::SS_PAUSE; }
  void Resume() { m_eSectionState = SectionState::SS_RUNNING; }
  // What it is about has gone: the whole tutorial counts as finished.
  void Interrupt() { m_eSectionState = SectionState::SS_INTERRUPT; }

  bool _hasRunFor(float fSeconds, double fProcessTime) const {
    return fProcessTime > m_fStartTime + fSeconds;
  }
  bool _hasLivedItsTime(double fProcessTime) const;  // never without a live time

  // What the row names; null while it isn't there. Of buildings it is the highest one of the type.
  engine::Ref<engine::SceneObject> _findScreen() const;
  engine::Ref<engine::SceneObject> _findNode(const engine::SceneObject* kRoot) const;
  engine::Ref<LC_Building_Base> _findBuilding() const;
  // Logs, once, when the player has no building of the type.
  bool _needBuilding();

  // As the player would. False when the object is neither a button nor a toggle.
  static bool _press(const engine::SceneObject& kObject);

  // To the telemetry: the type's name, and what follows it.
  void _report(const std::string& kDetail) const;

  bool m_bComplete = false;
  double m_fStartTime = 0;

 private:
  friend void Describe(engine::Class<LC_BeginnerTutorialSectionBase>& type);

  SectionState m_eSectionState = SectionState::SS_IDLE;
  bool m_bToldOfMissingBuilding = false;
};
