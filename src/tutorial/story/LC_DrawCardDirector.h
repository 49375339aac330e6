#pragma once

#include "engine/scene/Scene.h"

// The show around the drawing of a card: six timelines, of which one plays at a time. It begins with the
// robot's.
class LC_DrawCardDirector : public engine::Behaviour {
 public:
  static engine::Ref<LC_DrawCardDirector> Instance() { return engine::Single<LC_DrawCardDirector>(); }

  void OnPlayRobotIdle();  // in a loop
  void OnPlayDrawCardNormalPool() { _play(m_TimeLine_DrawCard_NormalPool); }
  void OnPlayDrawCardHighPool() { _play(m_TimeLine_DrawCard_HighPool); }
  void OnPlayDrawCardIdle() { _play(m_TimeLine_DrawCard_Idle); }
  void OnPlayDrawCardResult() { _play(m_TimeLine_DrawCard_Result); }
  void StopAnim();

  // For what the screens put on the stage.
  engine::Ref<engine::SceneObject> GetParent() const { return m_ParentNode; }

 private:
  friend void Describe(engine::Class<LC_DrawCardDirector>& type);

  // A hero may have joined in the very frame in which the show came; then his timeline plays already.
  void OnStarted() override {
    if (!m_bHasBegun) _play(m_TimeLine_Robot);
  }
  void _play(engine::Ref<engine::SceneObject> kTimeLine);

  // Each has a Sequence.
  engine::Ref<engine::SceneObject> m_TimeLine_Robot, m_TimeLine_Robot_Idle;
  engine::Ref<engine::SceneObject> m_TimeLine_DrawCard_NormalPool, m_TimeLine_DrawCard_HighPool;
  engine::Ref<engine::SceneObject> m_TimeLine_DrawCard_Idle, m_TimeLine_DrawCard_Result;
  engine::Ref<engine::SceneObject> m_ParentNode;
  bool m_bHasBegun = false;
};
