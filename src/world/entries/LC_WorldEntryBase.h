#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "config/Tables.h"
#include "engine/scene/Behaviour.h"
#include "render/ILOD.h"
#include "render/animation/AnimationName.h"
#include "ui/widgets/IGestureTap.h"

namespace Protocol {
enum class ActionType : int32_t;
struct ST_WorldDataDetailInfo_PB;
struct ST_WorldDataSimpleInfo_PB;
}  // namespace Protocol
class RD_Visible_Animator;
class UI_WorldEntryTitleBase;

// Something that stands on the world map, as it is shown: a model, a title, and what a tap does. Its owner
// takes it from the pool and calls RefreshSimpleData, ResetPosition and Init; at the end PreDealloc and
// UnInit.
class LC_WorldEntryBase : public engine::Behaviour, public IGestureTap, public ILOD {
 public:
  using SimpleInfo = std::shared_ptr<Protocol::ST_WorldDataSimpleInfo_PB>;
  using Actions = std::vector<Protocol::ActionType>;

  virtual void Init();
  virtual void UnInit();
  virtual void PreDealloc();
  // Does nothing between two scenes.
  virtual void RefreshSimpleData(const SimpleInfo& kSimple);
  virtual void RefreshDetailData(const std::shared_ptr<Protocol::ST_WorldDataDetailInfo_PB>& /*kDetail*/) {}
  const SimpleInfo& GetSimpleData() const { return m_kSimpleData; }

  // Selects it, and shakes it. The kinds go on from there.
  void OnTap(const engine::TapGesture& kGesture) override;
  virtual void GetValidActionTypeList(Actions& /*kActions*/) const {}
  std::string GetChooseEffect() const;  // empty without a row
  // Its title, which is hidden while its menu is open.
  void HideUI();
  void ShowUI();

  // Into the middle of the footprint that begins at the tile, unless the position is locked.
  void ResetPosition(int32_t tileID);
  // Its record is known, but its tile is free ground for the player.
  virtual bool IsPutAway() const { return false; }
  // From its corner to its middle, both included.
  bool CheckTiledPosContain(int32_t iTileID) const;
  // Far from the view, the model is moved out of the way and stands still.
  void SetEnableWithDistance(bool enable) override;
  virtual engine::Ref<engine::Transform> GetDummyPointTop() const { return m_kDummyPointTop; }
  virtual engine::Ref<engine::Transform> GetDummyPointBottom() const { return m_kDummyBottom; }

  // While there is no model, the last one asked for waits for it.
  virtual void PlayAnimation(AnimationName eName, bool bForce, bool bLoop);
  // For the troops that fight it: in each frame of the fight, and at its end. Only monsters do anything here.
  virtual void PlayAttack(const engine::Vector3& /*faceTo*/) {}
  virtual void PlayIdle() {}
  virtual void PlayDeath() {}

  uint64_t m_ullID = 0;
  const CF_WorldEntryConfig::DataEntry* m_kWorldEntryConfig = nullptr;
  engine::Ref<UI_WorldEntryTitleBase> m_kUI_WorldEntryBaseTitle;
  bool m_bPositionLock = false;

 protected:
  enum class Guide { Enemy, Mine, Monster, City };

  virtual void UpdateLogic() {}  // in each frame while it is near the view
  virtual void _refreshMesh();
  virtual void _onMeshLoaded(engine::SceneObject* kMesh);
  virtual void _preMeshUnloaded() {}
  virtual void _onMeshUnloaded() {}
  void _useMesh(const std::string& kResName);  // unless that was the last one asked for
  void _loadNewMesh(const std::string& kResName);
  void _unloadMesh();

  // ---- For the kinds' taps
  SimpleInfo _currentInfo() const;  // null once the world manager has forgotten the entry
  void _openMenu(const Actions& kActions, uint64_t ulUserID = 0, bool bHavePrisoner = false) const;
  // The first tap on a kind opens a window that explains it; the result tells whether this was it.
  static bool _showGuide(Guide eGuide);
  static bool _hasMyMarch(const Protocol::ST_WorldDataSimpleInfo_PB& kInfo);

  engine::Ref<engine::Transform> m_kMainRoot;  // below it are effects and further models
  engine::Ref<engine::SceneObject> m_kMesh;
  SimpleInfo m_kSimpleData;

 private:
  friend void Describe(engine::Class<LC_WorldEntryBase>& type);

  struct AnimationRequest {
    AnimationName name;
    bool isForced, loops;
  };

  void OnStep() override;
  void _updateAnimation();
  void _allocTitle(const std::string& kTemplate);
  engine::Vector3 _halfFootprint() const;

  engine::Ref<engine::Transform> m_kDummyPointTop, m_kDummyBottom;  // where the title's parts go
  engine::Ref<engine::Transform> m_kModelNode;                      // a grandchild of the root
  engine::Vector3 m_kOldPos;                                        // its place

  int32_t m_kLoadingTaskID = -1;
  std::optional<std::string> m_kLastLoadingResName;
  std::vector<engine::Ref<RD_Visible_Animator>> m_kAnimaArr;
  std::optional<AnimationRequest> cachedAnimaToPlay;

  bool m_bInit = false;
  bool m_bEnable = false;  // it is near the view
};
