#pragma once

#include <array>
#include <deque>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "app/scenes/LC_SceneBase.h"
#include "city/ground/Footprints.h"
#include "city/scene/IMovableCityObject.h"
#include "stores/city/AS_Building.h"

namespace engine {
class Material;
class MeshRenderer;
struct DragGesture;
struct LongPressGesture;
struct TapGesture;
enum class GesturePhase;
}  // namespace engine
namespace Protocol {
enum class ActionType : int32_t;
struct ST_MainCityEvent_PB;
struct ST_Statue_PB;
}  // namespace Protocol
class CityMaze;
class IAStarPoint;
class LC_Building_Base;
class LC_LeagueBoxObject;
class LC_MainCityEventObject;
class LC_Scene_MainCityPlane;
class LC_StatueObject;
class NavigationGrid;
class NW_Task;

// The player's city. While it is shown, its buildings, events and statues follow their stores.
//
// Three things are apart: the selection, which shows its ring of actions; the moving object, which is being
// placed and has a panel to confirm that; and the moving list, a column of roads with a panel of its own.
class LC_Scene_MainCity : public LC_SceneBase {
 public:
  using Selectables = std::vector<engine::Ref<ISelectableCityObject>>;
  using Movables = std::vector<engine::Ref<IMovableCityObject>>;
  using LeagueBoxMap = engine::OrderedMap<uint64_t, engine::Ref<LC_LeagueBoxObject>>;
  using ActionCallback = engine::Callback<bool(NW_Task*)>;
  using Path = std::vector<std::shared_ptr<IAStarPoint>>;

  LC_Scene_MainCity();
  ~LC_Scene_MainCity() override;

  // ---- Showing and hiding (LC_Scene_MainCity.cpp)

  void OnInit() override;
  void OnUnInit() override;
  void ShowScene() override;
  void HideScene() override;
  void ShowSmallMap() override;
  void HideSmallMap() override;
  // Whether the player sees it: neither another scene nor the small map is shown. What floats over the city
  // shows itself only then.
  bool IsInView() const;
  // Whether the small map is switched on, and whether all above it is, too.
  bool InSmallWorldMap() const;
  bool IsShowSmallMap() const;

  // The names of buildings and statues, which show while the view is dragged.
  void ShowBuildTitle();
  void HideBuildTitle();

  engine::Ref<engine::Transform> pro_SceneRoot() const;
  engine::Vector3 UnitFlagPos() const { return m_UnitFlagPos; }
  // The scene shares the map with its owner.
  void SetLaeagueBoxMap(std::shared_ptr<const LeagueBoxMap> boxMap);

  engine::Event<> reshowRD;  // at the end of each show
  const std::shared_ptr<CityMaze> m_kMaze;
  engine::Ref<engine::SceneObject> m_kMainCityNode;  // holds all that is seen
  engine::Held<engine::Material> m_kPlaneMaterial;   // of the roads
  engine::Ref<LC_Building_Base> m_kWall;             // stands in the scene from the start

  // ---- Seasons, details and the scene's own effects (LC_Scene_MainCity_Looks.cpp)

  void SummerIsComing();
  void WinterIsComing();
  void DesertIsComing();
  // Hides the details while the camera is far away.
  void CheckLod();
  // For the scene's author: lists the effects that stand in the scene.
  void RecordSceneGfx();

  // ---- Buildings (LC_Scene_MainCity_Buildings.cpp)

  // Brings the building objects in step with the store.
  void OnBuildingChange();
  // Null, with an error in the log, when there is none.
  engine::Ref<LC_Building_Base> GetBuildingBase(int32_t iBuildingID) const;
  // The same without the error.
  engine::Ref<LC_Building_Base> FindBuilding(int32_t iBuildingID) const;
  std::vector<engine::Ref<LC_Building_Base>> GetBuildingBaseByType(int32_t iBuildingTypeID) const;
  // For an unknown id that of the oldest new building, or else the scene's own.
  engine::Ref<engine::Transform> GetBuildingBasePos(int32_t iBuildingID) const;
  bool CanReceiveUnitInBuilding(int32_t iBuildingID) const;
  bool CanReceiveEquipInBuilding(int32_t iBuildingID) const;
  // Takes their models away.
  void UnLoadBuilding();
  void LookAtBuilding(int32_t buildID) const;
  void LookAtMainBuilding() const;
  void CheckMissionTutorial();

  // ---- What stands where, and the selection (LC_Scene_MainCity_Selection.cpp)

  // All that overlaps: new buildings, buildings, events, statues, boxes. The next call overwrites the list.
  const Selectables& GetCityObjectListByRect(const engine::Rect& rect);
  bool UnOverlapWithObjectByRect(const engine::Rect& rect) const;
  // Whether the ground is free and nothing else stands there.
  bool CheckBuildingPosition(int32_t x, int32_t y, int32_t width, int32_t height) const;
  bool CheckBuildingPosition(const IMovableCityObject* object) const;
  bool CheckBuildingPosition(const Movables& objects) const;
  // What the player holds there, else what is drawn there, else what stands on the tile.
  engine::Ref<ISelectableCityObject> GetSelectCityObjectByMousePos(engine::Vector2 screenPos);

  engine::Ref<ISelectableCityObject> CurSelectCityObject() const { return curSelectCityObject; }
  void SetCurSelectCityObject(ISelectableCityObject* object);
  void OnSelectBuilding(int32_t buildID);
  int32_t SelectBuildingID() const;               // 0 unless a building is selected
  AS_Building::Entry GetCurBuildingData() const;  // null unless a building is selected
  int32_t CurSelectStatueActionID() const;        // -1 unless a statue is selected
  void MoveToViewCenter() const;                  // of the selected building

  void OnTap(const engine::TapGesture& gesture);
  void OnTapSelectable(ISelectableCityObject* target);
  void OnLongPress(const engine::LongPressGesture&) {}

  // ---- Placing and moving one object (LC_Scene_MainCity_Placement.cpp)

  engine::Ref<IMovableCityObject> CurMovingCityObject() const { return curMovingCityObject; }
  // The one before confirms its place, unless it is new.
  void SetCurMovingCityObject(IMovableCityObject* object);
  // Makes it the moving object, unless a new one is being placed.
  void StartDraging(ISelectableCityObject* target);
  // Whether the player is placing or moving anything, a column, too.
  bool HoldsSomething() const;
  void RemoveDraging(ISelectableCityObject* target);
  void OnDrag(const engine::DragGesture& gesture);
  bool CanMoveCamera(engine::Vector2 screenPos) const;

  // Begins to place one: near the main building, or at that tile.
  void BuildNewBuilding(int32_t iBuildingTypeID);
  void BuildNewBuilding(int32_t iBuildingTypeID, float x, float z);
  // Removes a building or statue that the server doesn't know.
  void CancelBuildNew(IMovableCityObject* object);
  engine::Ref<engine::SceneObject> LoadBuildingPrefab(int32_t iBuildingTypeID);

  void OnPanelClickConfirm();
  void OnPanelClickCancel();
  void SetMainCityBuildBtnState(bool active);
  // Hides those of the selection, whatever is asked.
  void SetBuildingMoveArrowVisible(bool visible);

  // ---- Columns of roads (LC_Scene_MainCity_Roads.cpp)

  // Empty while no column is moved. It turns about its first member, which has its panel.
  const Movables& CurMovingCityObjectList() const { return curMovingCityObjectList; }
  // The members of the one before confirm their places one by one.
  void SetCurMovingCityObjectList(Movables list);
  // Picks up the straight run of roads through that one.
  void SelectColumnRoad(int32_t buildingID);
  void StartDraging(ISelectableCityObject* target, Movables list);
  bool CheckSelectInMoveList(const ISelectableCityObject* object) const;
  // Moves the column so that the corner of the held member lies on the tile.
  void TryDragCityObjectListBySelect(IMovableCityObject* held, engine::Vector2 tile,
                                     engine::GesturePhase phase);
  void RotateColumnRoad();
  void RecyclingColumnRoad();
  void OnRoadPanelClickConfirm();
  void OnRoadPanelClickCancel();
  // Redraws the plate under the roads, if the object is one.
  void CancelPlane(ISelectableCityObject* object);
  bool CheckBuildingPositionIsRoad(int32_t x, int32_t y, int32_t width, int32_t height);

  // ---- Jobs in buildings (LC_Scene_MainCity_Actions.cpp)

  // Sends nothing while two jobs of that family run. A missing or mistyped parameter throws.
  void RequestStartActionOnBuildingSlot(int32_t iBuildingSlotID, Protocol::ActionType eActionType,
                                        const engine::Value::List& kParameter);
  void RequestStartActionOnBuildingSlot(int32_t iBuildingSlotID, Protocol::ActionType eActionType,
                                        ActionCallback callback, const engine::Value::List& kParameter);
  // The dust and noise of construction.
  void ShowBuildEmpty(int32_t buildingID);
  void HideBuildEmpty(int32_t buildingID);
  void ShowUpgradeBuild(int32_t buildingID);
  void HideUpgradeBuild(int32_t buildingID);
  void StopPlayBuildingSound(int32_t buildingID);
  void ReceiveUnit(int32_t buildingID);
  void ReceiveEquip(int32_t buildingID);

  // ---- Routes (LC_Scene_MainCity_Paths.cpp)

  // Between two tiles, in the path finder's coordinates; none when there is no way.
  const std::optional<Path>& FindPath(engine::Vector2 start, engine::Vector2 end);

  bool IsPathDirty = false;  // the routes found so far are out of date

  // ---- Events and land plots (LC_Scene_MainCity_Events.cpp)

  engine::Ref<LC_MainCityEventObject> GetCurrentSelectUnLockLand() const;
  // The tile of the one nearest to the middle of the screen; (-1, -1) when there is none.
  engine::Vector2 GetNearestEventObjectPos() const;
  void LookAtCityEvent(int32_t px, int32_t py) const;

  // ---- Statues (LC_Scene_MainCity_Statues.cpp)

  // Begins to place the one that was made last.
  void PlaceNewStatue();

 private:
  friend void Describe(engine::Class<LC_Scene_MainCity>& type);  // LC_Scene_MainCity_Scripts.cpp

  // ---- Showing and hiding
  void OnLateStep() override;
  void _makeRoots();
  void _followStores(bool follow);
  void _showTitlesWhileDragged(const engine::DragGesture& gesture);
  void _refreshTroops();
  void _enableTitles(bool enable);
  // Puts back what the player holds, and selects nothing.
  void _letGo();
  // All that floats over the city.
  void _showUI();
  void _hideUI();
  // Takes the present footprints of one kind of objects, and tells the maze what has changed.
  void _setObstacles(Footprints& kept, Footprints present);
  // A short move of the city's camera.
  static void _lookAt(const engine::Vector3& point);

  engine::Ref<engine::SceneObject> m_SceneRoot;
  engine::Ref<engine::Transform> m_kBuildingRoot, m_kStatueRoot, m_kEventObjectRoot;
  engine::Vector3 m_UnitFlagPos;
  engine::Ref<NavigationGrid> m_kGrid;
  std::shared_ptr<const LeagueBoxMap> m_kLeagueBoxObjectMap = std::make_shared<LeagueBoxMap>();
  // Only scripts use these.
  bool m_bShowMaze = false;
  bool m_bIsFight = false;
  float MovingBuildingSpeed = 0.1f;

  // ---- Seasons, details and effects
  void _changeSeason(const std::vector<std::string>& textures, const std::vector<std::string>& materials);
  void _startSceneGfx();

  // For each of these materials, the name of its texture in each season.
  std::vector<engine::Held<engine::Material>> m_kSeasonList;
  std::vector<std::string> m_kSummerTexList, m_kWinterTexList, m_kDesertTexList;
  // For each piece of terrain, the name of its material.
  std::vector<engine::Ref<engine::MeshRenderer>> m_kTerrainDataList;
  std::vector<std::string> m_kTerrainSummerTex, m_kTerrainWinterTex, m_kTerrainDesertTexList;
  std::vector<engine::Ref<engine::SceneObject>> m_kLodList;
  float m_fLodDistance = 0;
  bool m_bLodState = false;  // the details are hidden
  std::vector<engine::Ref<RD_Gfx>> m_kSceneGfxSet;
  bool m_bIsGfxInit = false;
  engine::Ref<RD_Gfx> sunshineGfx;

  // ---- Buildings
  engine::Ref<LC_Building_Base> _takeObjectFor(const AS_Building::Entry& record);
  engine::Ref<LC_Building_Base> _allocBuilding(int32_t iBuildingTypeID, int32_t iLevel);
  void _releaseBuilding(LC_Building_Base* building);

  engine::OrderedMap<int32_t, engine::Ref<LC_Building_Base>> m_kBuildingList;  // those that the server knows
  std::deque<engine::Ref<LC_Building_Base>> m_kUnfinishedBuildingList;         // new ones, the oldest first
  Footprints m_kBuildingObstacle;
  // A record got no object, because a new building of another type is older.
  bool m_bHasWaitingRecord = false;

  // ---- The selection
  template <class F>
  bool _anyObjectIn(const engine::Rect& rect, F test) const;
  bool checkTapBuildingCanSelect(LC_Building_Base* building);

  engine::Ref<ISelectableCityObject> curSelectCityObject;
  Selectables objlist;

  // ---- Placing and moving
  // Makes way for something new: a new moving object is removed, another confirms its place.
  void _endPlacement();
  void _replaceMovingObject(IMovableCityObject* object);
  void _putDown(IMovableCityObject* object);
  void _buildNew(int32_t iBuildingTypeID, std::optional<engine::Vector2> tile);
  void _beginDrag(engine::Vector2 screenPos);
  void _dragTo(engine::Vector2 screenPos);
  void _endDrag();
  void setBuildingConfirmPanelVisible(bool visible);
  void refreshPanelBtnState();
  void refreshPanelPosition();

  engine::Ref<IMovableCityObject> curMovingCityObject;
  engine::Ref<engine::SceneObject> buildingConfirmPanel;

  // ---- Columns of roads
  void _reDrawRoadPanelMesh();
  // Its members stay where they are drawn, and nothing is sent for them.
  Movables _letColumnGo();
  void _setRoadConfirmPanelVisible(bool visible);
  void _refreshRoadPanelBtnState();
  void _refreshRoadPanelPosition();
  // The corners and arrows around what is moved.
  void _refreshRoadGfx(const Movables& list);
  void _clearMovingRoadGfx();

  const std::unique_ptr<LC_Scene_MainCityPlane> m_kPlane;
  Movables curMovingCityObjectList;
  engine::Ref<IMovableCityObject> _selectMovableCityObject;  // the member that a finger holds
  engine::Ref<engine::SceneObject> roadConfirmPanel;
  std::array<engine::Ref<RD_Gfx>, 4> m_kMovingRoadGfxEdgeDic, m_kMovingRoadGfxArrowDic;

  // ---- Jobs in buildings
  void _playBuildingSound(int32_t buildingID);

  std::map<int32_t, int32_t> buildingBuildSoundDic;  // clip ids, by building

  // ---- Routes
  std::map<RectInt, std::optional<Path>, RectOrder> cachedPath;  // by start and end

  // ---- Events and land plots
  void _refreshCityEventObjectView();
  void createEventObject(std::shared_ptr<Protocol::ST_MainCityEvent_PB> pb, bool IsRandom);
  void deleteEventObject(LC_MainCityEventObject* eventObject);

  engine::OrderedMap<uint64_t, engine::Ref<LC_MainCityEventObject>> CityEventObjectDic;
  Footprints m_kMainCityEventObstacle;

  // ---- Statues
  void refreshStatue();
  engine::Ref<LC_StatueObject> createStatue(std::shared_ptr<Protocol::ST_Statue_PB> pb);
  void removeStatue(uint32_t id);

  engine::OrderedMap<uint32_t, engine::Ref<LC_StatueObject>> statueObjectDic;  // by action id
  Footprints m_kStatueObstacle;
};
