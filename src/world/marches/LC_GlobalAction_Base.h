#pragma once

#include <memory>
#include <string>

#include "engine/core/Math.h"
#include "engine/core/Object.h"
#include "protocol/March.h"

namespace engine {
class SceneObject;
}
class CA_Controller_Base;
class RD_WorldLineBase;

// A march, or another timed action on the world map, as the server last told of it. The client never moves it
// on to the next stage by itself. Times are whole seconds of the server's clock.
class LC_GlobalAction_Base : public engine::Object {
 public:
  using Entry = std::shared_ptr<Protocol::ST_GlobalActionEntry_PB>;

  ~LC_GlobalAction_Base() override;

  virtual void SetActionData(Entry kEntry);
  virtual void StartAction() { ShowAction(); }
  virtual void EndAction();
  virtual void CancelAction() {}
  virtual bool UpdateAction();  // each frame
  virtual void ShowAction();
  virtual void HideAction() { _hideWorldLine(); }
  virtual bool IsShowAction() const { return false; }
  // While the own server's map is shown, and the route touches the polled window.
  virtual bool CanShowAction() const;
  virtual std::string GetActionDescribtion() const { return {}; }
  virtual void _hideWorldLine();

  uint64_t GetActionID() const { return m_ullActionID; }
  uint64_t GetParentID() const { return m_iParentID; }
  uint64_t GetWorldEntryID() const { return m_ullTargetWorldEntryID; }
  Protocol::ActionType GetActionType() const { return m_eActionType; }
  Protocol::MapStageType GetActionStage() const { return m_eActionStage; }
  uint32_t GetVersion() const { return m_kPB ? m_kPB->versionid : 0; }
  uint64_t GetUnitCount() const;
  std::string GetActionLuaBuffer() const;

  // ---- Of the present stage
  int32_t GetActionLeftTime() const { return m_iActionLeftTime; }
  int32_t GetActionTotalTime() const { return m_iActionRemainTime; }
  float GetProgress() const;
  uint64_t GetActionSpeedUpTime() const;
  bool ActionFinished() const;

  engine::SceneObject* GetWorldLineVisibleData() const;  // the line's tip, or null
  // Each frame while the view follows it. Without a line the view glides along the route by itself.
  void LookAtWorldLine(CA_Controller_Base* kCamera);

  uint64_t m_ullActionID = 0;
  uint64_t m_ullUserID = 0;
  Protocol::ActionType m_eActionType{};
  Protocol::ActionType m_eOriActionType{};  // as it began
  Protocol::MapStageType m_eActionStage = Protocol::MapStageType::MST_WORKING;
  uint64_t m_ullActionStartServerTime = 0;
  int32_t m_iActionRemainTime = 0;  // at that time
  int32_t m_iActionLeftTime = 0;    // now
  uint64_t m_ullTargetWorldEntryID = 0;
  int32_t m_iWorldTileID_Start = 0, m_iWorldTileID_End = 0;
  int32_t m_iHeroID_1 = -1, m_iHeroID_2 = -1, m_iHeroID_3 = -1;
  uint64_t m_iParentID = 0;
  uint64_t m_ullLeagueID = 0;
  std::shared_ptr<Protocol::ST_Vector2Int_PB> m_iStartScope, m_iEndScope;  // the footprints at both ends
  uint64_t m_ulTotalTime = 0;
  double m_fLastRequestEndTime = 0;  // for scripts
  std::string m_kAppendData;
  float m_iCollectSpeed = 0;
  std::shared_ptr<Protocol::ST_UnitAsset_PB> m_kAS_Unit;
  engine::Ref<RD_WorldLineBase> m_kWorldLine;  // while it is shown
  Entry m_kPB;

 private:
  friend void Describe(engine::Class<LC_GlobalAction_Base>& type);

  void _updateActionLeftTime();

  engine::Vector3 m_kPointCameraLookAt, m_kTargetTilePosition;  // of the glide
  engine::Ref<engine::SceneObject> m_kObejctCameraLookAt;
  bool m_kHasSetTargetTile = false;
};
