#pragma once

#include "net/PendingRequest.h"
#include "world/alliance/LC_LeagueBoxObject.h"

class UI_Utility_FollowTransform;
namespace engine {
class Button;
class Image;
class RectTransform;
class Text;
}  // namespace engine

// Floats over a box of the alliance: its countdown, and the button for its next step.
class UI_LeagueBoxTitle : public engine::Behaviour {
 public:
  // Reads the box, and tells its object the state.
  void SetBoxId(uint64_t boxId);
  void SetState(LeagueBoxState state);

  engine::Ref<LC_LeagueBoxObject> BoxObject;
  engine::Ref<engine::RectTransform> m_kMainNode;
  engine::Ref<UI_Utility_FollowTransform> TopUIFollower, BottomUIFollower;

 private:
  friend void Describe(engine::Class<UI_LeagueBoxTitle>& type);

  void OnCreated() override;
  void OnStep() override;

  void RefreshTime();
  void SetTime(uint64_t seconds) const;

  void _onOpen();
  void _onSeekHelp();
  void _onClaim();
  void _onDetail();

  engine::Ref<engine::Button> BtnActive, BtnSeekHelp, BtnDetail, BtnGetReward;
  engine::Ref<engine::SceneObject> m_kDetailUI, TimeTextNode, ResourceAffordNode;
  engine::Ref<engine::Text> TimeText, TimeCountDown, ResourceNum;
  engine::Ref<engine::Image> EventTypeIcon;

  uint64_t _boxId = 0;
  LeagueBoxState _curState = LeagueBoxState::Unstart;
  PendingRequest m_kAsked;  // by the button that was pressed last, which is hidden until the box has changed
  double m_kLastRefreshTime = 0;
};
