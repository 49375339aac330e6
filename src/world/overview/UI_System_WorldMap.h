#pragma once

#include <memory>
#include <unordered_map>
#include <vector>

#include "ui/core/UI_Base.h"

class LC_SceneBase;
class LC_SmallWorldMapItemCity;
class LC_SmallWorldMapItemIcon;
class NW_Task;
class UT_TextTimer;
enum class LocationIconType;
namespace engine {
class Image;
class Outline;
class ScrollView;
class Sequence;
class Text;
}  // namespace engine
namespace Protocol {
struct ST_CharSimpleInfo;
}

// The overview of a whole server: the scene's small map with the cities that are fought over, the player and
// his allies on it, and how the alliance stands in that fight.
class UI_System_WorldMap : public UI_Base {
 public:
  void OnClose() override;

  // Those up to level 3.
  void ShowOrHideCaptionCity(bool show);

  void CloseBtnClick();
  void OnServerListButtonClick();
  void OnBtnLeagueAllyClick();
  void OnClickCaptionBtn();
  void OnBtnResourceClick();
  void OnBtnLowShowCityName();
  void OnBtnPopClick();
  void OnMapScroll(engine::Vector2 position);

 private:
  friend void Describe(engine::Class<UI_System_WorldMap>& type);

  enum Toggle { Allies, CaptionCities, Resources, CityNames };  // in the order of the buttons

  struct City {
    int32_t id, level;
    engine::Ref<LC_SmallWorldMapItemCity> item;
  };
  using Marker = engine::Ref<LC_SmallWorldMapItemIcon>;

  void OnStarted() override;
  void OnDestroyed() override;

  void LoadLocation();
  void _loadCityModel();
  void _loadResourceMap();
  void _requestAllies();
  void _onReceiveUserInfo(std::shared_ptr<Protocol::ST_CharSimpleInfo> info);
  void _setWorldDomination();
  void _requestCityWarInfo();
  bool _getCityWarInfoCallback(NW_Task* task);

  // With its pin, which is hidden.
  Marker _addMarker(const char* name, int32_t tileId, LocationIconType type);
  static void _showMarker(const Marker& marker, bool show);
  static void MoveToCenterOfView(const engine::Transform& target);
  void _showOrHideCurLocationGfx(bool show);
  void _showOrHideAllyPos(bool show);
  void _showOrHideLowCityName(bool show);
  void _setToggleLook(Toggle toggle, bool isOn);

  // ---- Set by the layout

  engine::Ref<engine::ScrollView> m_kScrollRect;
  engine::Vector2 m_kMinPos, m_kMaxPos{1, 1};  // of the scroll view's position
  std::vector<engine::Ref<engine::Image>> m_kButtonBg;
  std::vector<engine::Ref<engine::Text>> m_kBtnText;
  engine::Ref<engine::SceneObject> m_kServerListBtn;
  engine::Ref<engine::Sequence> m_kLocationInAnimation, m_kLocationOutAnimation;
  bool m_bNodeExpanding = false;  // the panel of the toggles is unfolded
  engine::Ref<engine::SceneObject> m_kWorldDominationCDNode;
  engine::Ref<UT_TextTimer> m_kWorldDominationCDTime;
  engine::Ref<engine::SceneObject> m_kOccupiedCityNode;
  engine::Ref<engine::Text> m_kOccupiedMiracle, m_kOccupiedBigCity, m_kOccupiedSmallCity;
  engine::Ref<engine::Outline> m_kOutlineMiracle, m_kOutlineCapital, m_kOutlineCommon;

  // ---- From the scene, unless the layout sets them

  engine::Ref<LC_SceneBase> m_kScene;
  engine::Ref<engine::SceneObject> m_kWorldPlane, m_kResourceMap;

  std::vector<City> m_kCities;
  std::unordered_map<uint64_t, Marker> m_kAllyItemMap;  // by user id
  Marker m_kCurLoc, m_kMyBaseLoc;
  std::vector<engine::Ref<engine::SceneObject>> m_kPins;  // they outlive markers that go with the map
  bool m_bAllyPosShow = false, m_bCaptionShow = false, m_bLowCityNameShow = false;
  bool m_bAllowOperation = false;  // once all is in its place
};
