#pragma once

#include "app/scenes/LC_SceneBase.h"
#include "engine/gestures/Gestures.h"
#include "world/data/LC_WorldManager.h"

namespace engine {
class Camera;
class Material;
}  // namespace engine
namespace Protocol {
enum class ActionType : int32_t;
struct ST_UnitAsset_PB;
}  // namespace Protocol
class LC_LineMat;
class LC_MoveCityProxy;
class LC_WorldEntryBase;
class RD_WorldMap;
class RD_WorldTileGrid;

// The map that all players share. It takes the taps and drags, and knows what is selected and which march the
// view follows. Once loaded, it is only shown and hidden.
class LC_Scene_World : public LC_SceneBase {
 public:
  enum class EnumMoveCityType { Normal = 1, LeagueMove = 2, ServerMove = 3 };

  void OnInit() override;
  void OnUnInit() override { _stopListening(); }
  void ShowScene() override;  // it appears once its bundles are open
  void HideScene() override;
  void ShowSmallMap() override;
  void HideSmallMap() override;

  void FocusOnMainCity(bool bFast);
  // Makes the tile in the middle of the camera's picture the one that is polled around.
  static void UpdateCenterTile(const engine::Camera* kCamera);
  void ShowOrHideUIWorldTitles(bool bShow) const;
  void ShowSunShine();
  void HideSunShine();
  engine::Material* GetLineMat(int32_t speedLevel) const;  // 1, 2, 4 or 8; else null

  // ---- Selecting (LC_Scene_World_Input.cpp)
  void OnTap(const engine::TapGesture& kGesture);
  void OnDrag(const engine::DragGesture& kGesture);

  int32_t SelectWorldTileID() const { return m_iSelectWorldTileID; }
  void SetSelectWorldTileID(int32_t iTileID) { m_iSelectWorldTileID = iTileID; }
  uint64_t SelectWorldEntryID() const { return m_ullSelectWorldEntryID; }  // 0: none
  void SetSelectWorldEntryID(uint64_t ulID) { m_ullSelectWorldEntryID = ulID; }
  uint64_t SelectGlobalActionID() const { return m_iSelectGlobalActionID; }  // 0: none
  // Selects a march, which the view then follows until the player drags it or taps the ground.
  void SetFollowID(uint64_t ulActionID);
  void ClearFollowID();
  void UnSelectLastEntry() {}  // scripts call it; an entry has no selected look

  // The marker of what was chosen; no name means the usual effect.
  void SetTileGridPos(const engine::Vector3& pos, const std::string& chooseEffectName);
  void HideWorldTileGrid();
  // The menu of what can be done with a tile. False if it wasn't open.
  bool CloseMapAction();
  // For a tile beside a city that is fought over; false for any other. The station may be 0.
  static bool OpenCityWarPanel(int32_t iTileID, uint64_t ulStationEntryID);
  // Sends troops from the player's city.
  static void RequestStartActionOnWorldTile(int32_t iWorldTileID, Protocol::ActionType eActionType,
                                            std::shared_ptr<Protocol::ST_UnitAsset_PB> kAsset,
                                            engine::Callback<bool(NW_Task*)> callback = {});

  // ---- The player chooses a new place for the city, from the selected tile on (LC_Scene_World_MoveCity.cpp)
  void OpenMoveCityPanel() { _beginMove(EnumMoveCityType::Normal); }
  void OpenLeagueMoveCityPanel() { _beginMove(EnumMoveCityType::LeagueMove); }
  void OpenServerMovePanel() { _beginMove(EnumMoveCityType::ServerMove); }
  void OnPanelClickConfirm();
  void OnPanelClickCancel();
  void RequestMoveCity() const;
  bool MoveCityState() const { return m_bMoveCityState; }
  void SetMoveCityState(bool bState);  // it stays off if there is no ghost of the city to show
  int32_t CurMoveTileID() const { return curMoveTileID; }
  void SetCurMoveTileID(int32_t iTileID);
  bool IsOnProxy(const engine::Gesture& kGesture) const;  // whether it began on the ghost

  engine::Ref<engine::SceneObject> m_kBigWorldMapRoot;    // below it are the ground and
  engine::Ref<engine::SceneObject> m_kLayer2, m_kLayer3;  // these, which hold the entries
  int32_t m_iGotoWorldTileID = 0;                         // is marked once its data are there
  // What is shown for each entry.
  engine::OrderedMap<LC_WorldManager::Entry, engine::Ref<LC_WorldEntryBase>> m_kEntryModelMap;

 protected:
  bool m_bMoveCityState = false;

 private:
  friend void Describe(engine::Class<LC_Scene_World>& type);

  static constexpr float rayLength = 1000;
  static constexpr const char* menuScreen = "UI_SYSTEM_MAP_ACTION";

  void OnStep() override;
  engine::Task _show();
  void _closePanels();  // those that float over the map, and would float over what comes next
  void _stopListening();
  void _closeSmallMap();
  void _releaseResources();

  static std::optional<engine::Vector3> _pointUnder(engine::Vector2 kScreenPoint);
  static std::optional<int32_t> _tileAt(const engine::Vector3& kPoint);  // none outside the world
  void _tapObject(const engine::TapGesture& kGesture);
  void _tell(const engine::SceneObject& kObject, const engine::TapGesture& kGesture);  // that it was tapped
  void _pickTerrain(const engine::Vector3& kPoint);

  void _beginMove(EnumMoveCityType eType);
  bool _createProxy();
  void _endMove();
  void _attachConfirmPanel();
  bool _fits() const;  // the ghost, where it is now
  void _checkPlacement();
  void _dragProxy(const engine::DragGesture& kGesture);
  void _placeProxyUnder(engine::Vector2 kScreenPoint);
  void _stopDraggingProxy();

  engine::Ref<RD_WorldMap> m_kWorldMapVisibleData;
  engine::Ref<RD_WorldTileGrid> m_kWorldTileGrid;
  engine::Ref<LC_LineMat> m_kLineMat;
  engine::Ref<RD_Gfx> m_kSunshineGfx;
  engine::TaskHandle m_kShowTask;
  bool m_bHoldsBundles = false, m_bHoldsAtlases = false;
  bool isInSmallMap = false;

  int32_t m_iSelectWorldTileID = 0;
  uint64_t m_ullSelectWorldEntryID = 0;
  uint64_t m_iSelectGlobalActionID = 0;
  bool m_bFollowMarchUnit = false;

  engine::Ref<LC_MoveCityProxy> _moveCityProxy;
  EnumMoveCityType m_kMoveCityType = EnumMoveCityType::Normal;
  int32_t curMoveTileID = -1;
  bool isDragingCity = false;

  // Kept for scripts.
  engine::Vector3 m_kMoveCityPos;
  uint32_t m_uiLocalBuildEntry = 0;
};
