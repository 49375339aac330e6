#include "tutorial/story/LC_DrawCardDirector.h"

#include "engine/core/Class.h"
#include "engine/timeline/Sequence.h"

using engine::Ref;
using engine::SceneObject;
using engine::Sequence;

void LC_DrawCardDirector::StopAnim() {
  for (const Ref<SceneObject>& timeLine :
       {m_TimeLine_Robot, m_TimeLine_Robot_Idle, m_TimeLine_DrawCard_NormalPool, m_TimeLine_DrawCard_HighPool,
        m_TimeLine_DrawCard_Idle, m_TimeLine_DrawCard_Result})
    if (const Ref<Sequence> sequence = timeLine ? timeLine->Get<Sequence>() : nullptr) sequence->Stop();
}

void LC_DrawCardDirector::OnPlayRobotIdle() {
  StopAnim();
  m_TimeLine_Robot_Idle->Get<Sequence>()->PlayLooping();
}

void LC_DrawCardDirector::_play(Ref<SceneObject> kTimeLine) {
  StopAnim();
  m_bHasBegun = true;
  kTimeLine->Get<Sequence>()->Play();
}

void Describe(engine::Class<LC_DrawCardDirector>& type) {
  using T = LC_DrawCardDirector;
  type.Base<engine::Behaviour>()
      .Scriptable()
      .StaticProperty<&T::Instance>()
      .Field<&T::m_TimeLine_Robot>()
      .Field<&T::m_TimeLine_Robot_Idle>()
      .Field<&T::m_TimeLine_DrawCard_NormalPool>()
      .Field<&T::m_TimeLine_DrawCard_HighPool>()
      .Field<&T::m_TimeLine_DrawCard_Idle>()
      .Field<&T::m_TimeLine_DrawCard_Result>()
      .Field<&T::m_ParentNode>()
      .Method<&T::OnPlayRobotIdle>()
      .Method<&T::OnPlayDrawCardNormalPool>()
      .Method<&T::OnPlayDrawCardHighPool>()
      .Method<&T::OnPlayDrawCardIdle>()
      .Method<&T::OnPlayDrawCardResult>()
      .Method<&T::StopAnim>()
      .Method<&T::GetParent>();
}
