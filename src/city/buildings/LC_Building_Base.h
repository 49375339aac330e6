#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "city/buildings/GroundMark.h"
#include "city/scene/IMovableCityObject.h"
#include "city/scene/PlaceRequest.h"
#include "config/Tables.h"
#include "net/PendingRequest.h"
#include "stores/city/AS_Building.h"

namespace engine {
class Renderer;
class WorldText;
}  // namespace engine
namespace Protocol {
enum class ActionType : int32_t;
}
class BuildingBubble;
class LC_LocalAction_Base;
class NW_Task;
class RD_Building_Base;
class RD_Gfx;
class UI_BuildingTitle;
class UI_BuildingTitleName_3D;

// A building as it stands in the city: it mirrors one record of the store. Its template decides the kind.
//
// Its id is below 0 while it is new and the server hasn't told of it, and 0 while it waits in the pool.
class LC_Building_Base : public IMovableCityObject {
 public:
  using ActionTypes = std::vector<Protocol::ActionType>;
  using Jobs = std::vector<engine::Ref<LC_LocalAction_Base>>;
  enum class EnumBuildingEffect { None = 0, BuildEmpty = 1, Upgrading = 2 };

  // ---- The record, the model and the selection (LC_Building_Base.cpp)

  // Once, when it has come from the pool.
  virtual void Init(const AS_Building::Entry& entry, bool bColliderEnable);
  virtual void SetData(const AS_Building::Entry& entry, bool bColliderEnable);
  // Lets go of all, before it goes back to the pool or is destroyed.
  virtual void ReUse();

  int32_t BuildingID() const { return m_iBuildingID; }
  void SetBuildingID(int32_t id) { m_iBuildingID = id; }
  int32_t BuildingTypeID() const { return m_iBuildingTypeID; }
  int32_t BuildingLevel() const { return m_iBuildingLevel; }
  bool IsActive() const { return m_bActive; }  // the player has activated it
  // Null when the tables have no such row.
  const CF_BuildingConfig::DataEntry* pro_BuildingConfig() const { return m_kBuildingConfig; }
  const CF_BuildingLevelUp::DataEntry* pro_LevelUpConfig() const { return m_kLevelUpConfig; }
  int32_t BuildintWidth() const { return m_kBuildingConfig ? m_kBuildingConfig->Width : 0; }
  int32_t BuildingHeight() const { return m_kBuildingConfig ? m_kBuildingConfig->Height : 0; }

  // The model comes in a later frame.
  virtual void LoadModel();
  // Whether there was one.
  virtual bool DestroyModel();
  engine::Ref<engine::SceneObject> GetMeshObject() const override { return m_kMeshObject; }
  // Switches the model's collider and obstacle off, whatever is asked.
  void SetDynamicObstacleEnable(bool enable);

  bool IsSelected() const override { return isSelected; }
  void SetIsSelected(bool value) override;
  void OnSelectBuilding();
  virtual void ChangeShaderToSelect() {}
  virtual void ChangeShaderToNormal() {}

  // Of the template. Any may be missing.
  engine::Ref<engine::SceneObject> m_kModelNode;
  engine::Ref<engine::Transform> m_kLevelNode, m_kEffectNode;
  engine::Ref<engine::SceneObject> m_kUITransform;  // bubbles follow it
  engine::Ref<engine::Transform> m_kDummyTop2;      // the bars of jobs follow it
  engine::Ref<engine::Transform> m_kDummyPoint2;    // the ring of actions follows it
  engine::Ref<engine::SceneObject> m_kPlane;        // for scripts
  engine::Ref<engine::Renderer> m_kPlaneRender;

  // ---- Its place (LC_Building_Base_Moving.cpp)

  bool IsBuildNew() const override { return m_iBuildingID < 0; }
  // Where it is drawn; while it is moved that isn't where the server has it.
  engine::Vector2 TilePos() const { return m_TilePos; }
  engine::Rect GetPosRect() const override { return m_PosRect; }
  void SetPos(engine::Vector2 tile) override;
  // Routes may lead through it.
  virtual bool PlaceOverMaze() const;
  // It is a road: the scene draws a plate under it.
  virtual bool ShowPanelMesh() const { return false; }

  bool IsMoving() const { return m_bMoving; }
  virtual void SetMovingState(bool moving);
  bool CanDrag() const override { return canDrag; }
  void SetCanDrag(bool value) override;
  bool CanDrop() const override { return canDrop; }
  void SetCanDrop(bool value) override;
  void ShowMovingArrow() override;
  void HideMovingArrow() override { m_kGroundMark.Hide(); }

  // False when the place is taken. A new or changed place is sent to the server.
  virtual bool ConfirmBuildingPos();
  // The same, but a building on a taken place goes back.
  bool TryConfirmPos() override;
  void CancelBuilding();
  void CancelMove() override;
  // A request about its present place is sent. Its callback keeps the result, which stands for it.
  std::shared_ptr<void> AwaitPlaceAnswer() { return m_kPlaceRequest.Begin(m_TilePos); }
  // A refused building goes back to where the server has it, unless the player has picked it up again.
  void TakePlaceAnswer(const std::shared_ptr<void>& request, bool isAccepted);
  static constexpr int32_t PlacedSound = 5;
  static constexpr const char* MoveRefusedError = "移动建筑请求返回错误, 客户端取消建筑移动请求";

  bool IsClickOnByMousePos(engine::Vector2 screenPos) const;
  bool IsClickOnByTilePos(engine::Vector2 tile) const;
  // Of the footprint's far corner, in the user interface.
  engine::Vector3 GetScreenPosition() const;

  // ---- What waits to be done in it (LC_Building_Base_Actions.cpp)

  // Appends what its ring of actions offers.
  virtual void GetValidActionTypeList(ActionTypes& list);
  bool pro_CanUseFreeAcceleration() const { return m_bCanUseFreeAcceleration; }
  bool pro_CanHelp() const { return m_bCanHelp; }
  bool pro_CanCollectResource() const { return m_bCollectResource; }
  bool pro_CanMarketReceive() const { return m_bMarketCanRecieve; }
  bool pro_ShowFixCityBurable() const { return m_bShowFixCityDurable; }
  bool pro_CanReceiveUnit() const { return m_bReceiveUnit; }
  bool pro_CanReceiveEquip() const { return m_bReceiveEquipment; }
  bool pro_CanActive() const { return m_bCanActive; }
  bool IsInAccelerationTutorial() const;

  // For kinds that take part in their jobs.
  virtual void StartAction(LC_LocalAction_Base* /*job*/) {}
  virtual void UpdateAction(LC_LocalAction_Base* /*job*/) {}
  virtual void EndAction(LC_LocalAction_Base* /*job*/) {}
  virtual void PlayActionAnim_Start(LC_LocalAction_Base* /*job*/) {}
  virtual void PlayActionAnim_Update(LC_LocalAction_Base* /*job*/) {}
  virtual void PlayActionAnim_End(LC_LocalAction_Base* /*job*/) {}

  bool m_bReceiveEquipment = false;  // a finished piece waits

  // ---- Its titles and their buttons (LC_Building_Base_Buttons.cpp)

  // The titles and the bubbles.
  virtual void EnableAllTitle();
  virtual void DisableAllTitle();
  virtual void ShowProgress() {}
  virtual void HideProgress() {}
  // The name.
  void ShowTitle();
  void HideTitle();
  engine::Ref<engine::SceneObject> GetTitleUI() const { return m_kTitleUI; }
  // The bubble that activates the wall; null for other kinds.
  virtual engine::Ref<engine::SceneObject> GetActiveWallUI() const { return {}; }

  void OnButtonAcceleration();
  void RequestFreeAcceleration() { OnButtonAcceleration(); }
  void OnButtonHelper();
  void RequestHelp() { OnButtonHelper(); }
  void OnButtonCollectResource();
  void OnButtonMarketReceive();
  void OnButtonReceiveUnit(bool IsPlaySfx);
  void OnButtonReceiveEquip(bool IsPlaySfx);
  void OnButtonFixCityDurable();
  void OnButtonOpenStatuePage();
  void OnButtonActive();

  // ---- How work and construction look and sound (LC_Building_Base_Working.cpp)

  bool IsInWorking() const { return isInWorking; }
  void SetIsInWorking(bool value);
  EnumBuildingEffect CurBuildingEffect() const { return curBuildingEffect; }
  void SetCurBuildingEffect(EnumBuildingEffect value);
  // Shows that it has risen to its next level.
  void PlayUpgradNow();
  // The effect's id, or 0. The end is a process time.
  int32_t PlayGfx(const std::string& kName, bool bAutoDestory, double fDestoryTime);
  void PlayBeSelectedSound() const;

 protected:
  // ---- The record and the model
  void OnDestroyed() override;
  // Until ReUse.
  void _listenTo(AS_Base* store, const AS_Base::Listener& listener);
  // Copies the record and looks up its rows; false when one is missing.
  bool _takeEntry(const AS_Building::DataEntry& entry, bool bColliderEnable);
  virtual std::string _getBuildingModelName(int32_t level) const;
  virtual bool _checkNeedChangeModel() const;
  virtual void _loadModelCallback(engine::Object* object);
  // Whether selecting it opens the ring of actions.
  virtual bool _hasActionRing() const { return true; }
  // One of BuildingEffects, in the size that the building's row gives.
  engine::Ref<RD_Gfx> _playEffect(std::string_view name, float playTime);

  int32_t m_iBuildingID = 0;
  int32_t m_PosX = -1, m_PosY = -1;  // as the server has it
  int32_t m_iBuildingTypeID = 0;
  int32_t m_iBuildingLevel = -1;  // 0 until it is built
  uint32_t m_uiHeroID = 0;
  bool m_bActive = false;
  std::shared_ptr<Protocol::ST_CashAsset_PB> m_kCashAssetPB;
  std::shared_ptr<Protocol::ST_UnitAsset_PB> m_kUnitAssetPB;
  const CF_BuildingConfig::DataEntry* m_kBuildingConfig = nullptr;
  const CF_BuildingLevelUp::DataEntry* m_kLevelUpConfig = nullptr;

  // What the record changes; they hold until SetData ends.
  bool m_bBuildingTypeChange = false;
  bool m_bBuildingLevelChange = false;
  bool m_bActiveChange = false;
  bool m_bResNameChanged = false;
  bool m_bBuildingVisibleDataChange = false;  // the model was thrown away

  engine::Ref<engine::SceneObject> m_kMeshObject;
  engine::Ref<RD_Building_Base> m_kBuildingRenderModel;

  // ---- Its place
  bool _isOnOwnTile() const;
  // The server has answered the request for a new building's place, or for another place. The stores don't
  // know the answer yet.
  virtual void _onBuildAnswer(const NW_Task& task);
  virtual void _onMoveAnswer(const NW_Task& task);

  // ---- What waits to be done
  virtual void _onBuildingAssetChange();
  void _onActionAssetChange();
  // Whenever the jobs change, and twice a second.
  virtual void _refreshAction();

  std::shared_ptr<const Jobs> m_kCurbuildingActionList;  // follows the store; null without one
  bool m_bCanUseFreeAcceleration = false;
  bool m_bCanHelp = false;
  bool m_bCollectResource = false;
  bool m_bMarketCanRecieve = false;
  bool m_bShowFixCityDurable = false;
  bool m_bReceiveUnit = false;
  bool m_bCanActive = false;
  PendingRequest m_bReceiveUnitNow;
  PendingRequest m_bReceiveEquipmentNow;

  // ---- Its titles; null before Init and after ReUse
  engine::Ref<UI_BuildingTitle> m_kUI_BuildingTitle;
  engine::Ref<UI_BuildingTitleName_3D> m_kUI_BuildingTitleName;

  // ---- How work looks
  // When its model has come or a job has ended. Some kinds do it at each refresh, too.
  virtual void _checkWorkingState();
  virtual void _playAnimation();  // in each frame
  bool _hasAnimatedModel() const;
  bool _hasStillModel() const;
  // For models without an animator.
  virtual void _playWorkingEffect();
  virtual void _stopWorkingEffect();
  virtual Protocol::ActionType _getPlayEffectAction() const;

 private:
  friend class BuildingBubble;
  friend void Describe(engine::Class<LC_Building_Base>& type);  // LC_Building_Base_Scripts.cpp

  // ---- The record and the model
  void OnStep() override;
  void _placeNodes();
  void _refreshLevelBadge();
  void _onLevelBadgeLoaded(engine::Object* object);
  void _clearChanges();

  std::vector<std::pair<engine::Ref<AS_Base>, AS_Base::Listener>> m_kSubscriptions;
  bool m_bColliderEnable = false;
  std::string m_kBuildResName;
  int32_t m_iAsyncTaskID = 0;             // of the model that is on its way
  bool m_bHasOldMeshPendingFlag = false;  // it replaces the one from before an activation
  engine::Ref<engine::WorldText> m_kBuildingLevelUI;
  int32_t m_iLevelBadgeTaskID = 0;
  bool isSelected = false;
  double m_fLastCheckActionTime = 0;

  // ---- Its place
  void _sendPlace();
  void _onPlaceUnanswered();
  // Where it belongs while nobody moves it; none for a new building.
  std::optional<engine::Vector2> _ownTile() const;
  void _returnToOwnTile();
  void _resetMoving();  // for ReUse

  engine::Vector2 m_TilePos;
  engine::Rect m_PosRect;
  bool m_bMoving = false;
  bool canDrag = false;
  bool canDrop = false;
  PlaceRequest m_kPlaceRequest;
  GroundMark m_kGroundMark;

  // ---- What waits to be done
  void _refreshHelpButton();
  void _refreshRepairButton();
  void _refreshUnitsButton();
  void _resetActions();  // for ReUse
  const Jobs& _jobs() const;
  // These are ids, or 0.
  uint32_t _findJobToHasten() const;
  int32_t _findBuildingWithUnits() const;  // of its type

  // ---- Its titles
  void _createTitles();   // for Init
  void _releaseTitles();  // for ReUse; the bubbles, too
  bool _onUnitsAnswer(NW_Task* task);
  bool _onEquipmentAnswer(NW_Task* task);

  engine::Ref<engine::SceneObject> m_kTitleUI, m_kTitleNameUI;
  std::vector<BuildingBubble*> m_kBubbles;  // the members of its kind, shown or not

  // ---- How work looks
  void _stopConstructionSound() const;
  void _resetWorking();  // for ReUse: without the effect and sound of a finished job

  bool isInWorking = false;
  bool hasWorkGfxInit = false;  // the present model shows whether it works
  size_t m_iJobCount = 0;       // at the last refresh
  EnumBuildingEffect curBuildingEffect = EnumBuildingEffect::None;
  engine::Ref<RD_Gfx> m_kBuildingBuildEmptyEffect, m_kBuildingUpgradeEffect;
  int32_t levelBeforeUpgrade = 0;
};
