#include "app/scenes/LC_SceneManager.h"
#include "city/scene/CA_Controller_MainCity.h"
#include "city/troops/UI_System_Building_UnitTotalInfo.h"
#include "protocol/Unit.h"
#include "render/camera/CA_GameCamera.h"
#include "stores/player/AS_UserInfo.h"
#include "ui/SandboxScreens.h"
#include "ui/core/UI_GlobalParameters.h"
#include "ui/screens/UI_WorldMapController.h"
#include "ui/widgets/UI_Component_UnitInfo.h"
#include "ui/widgets/UI_LeagueHelpAutoSize.h"
#include "ui/widgets/UI_TeamConfigButton.h"
#include "ui/widgets/UI_UnitNum.h"
#include "util/LC_Helper.h"
#include "world/data/LC_WorldManager.h"

namespace {

using engine::SceneObject;
using testing::ElementsAre;

struct UnitPartsTest : SandboxScreens {
  void Own(std::initializer_list<std::pair<uint32_t, uint64_t>> units) {
    Protocol::ST_UnitAsset_PB army;
    for (const auto& [id, count] : units) {
      army.units.push_back(std::make_shared<Protocol::ST_Unit_PB>());
      army.units.back()->unitid = id;
      army.units.back()->unitnum = count;
    }
    Receive("as_unit", army);
  }
};

TEST_F(UnitPartsTest, ShowTheUnitsOfOneLevel) {
  constexpr auto tank = Protocol::UnitType::UT_NORMAL_TANK;
  Own({{3101001, 20}, {3101002, 7}, {3102001, 5}});
  const auto panel = screens.LoadUIComponent<UI_Component_UnitInfo>("UI_COMPONENT_UNIT_INFO");
  panel->GetTransform().SetParent(&stage.overlay.GetTransform(), false);
  const auto shown = [&] {
    std::string texts;
    for (const auto& text : panel->Owner()->GetAllBelow<engine::Text>()) texts += text->Content() + " ";
    return texts;
  };
  panel->SetData(1, tank);
  EXPECT_EQ(shown(), "LV 1 20 ");
  panel->SetData(2, tank);
  EXPECT_EQ(shown(), "LV 2 7 ") << "nothing is left of the other level";
  EXPECT_EQ(panel->Height(), 382);

  for (const auto& row : LC_DBManager::Instance()->m_kCSVUnitConfig->m_kDataEntryTable)
    const_cast<CF_UnitConfig::DataEntry&>(row).UnitLevel = row.Type == 110 ? 1 : 9;
  for (const auto& row : LC_DBManager::Instance()->m_kCSVUnitConfig->m_kDataEntryTable)
    const_cast<CF_UnitConfig::DataEntry&>(row).Type = 110;
  Own({{3102001, 1}, {3102002, 1}, {3102003, 1}, {3103001, 1}});
  panel->SetData(9, tank);
  EXPECT_EQ(panel->Height(), 382);
  Own({{3102001, 1}, {3102002, 1}, {3102003, 1}, {3103001, 1}, {3103002, 1}});
  panel->SetData(9, tank);
  EXPECT_EQ(panel->Height(), 723);
  EXPECT_EQ(Find("Back")->GetRect()->Size().y, 723);
}

TEST_F(UnitPartsTest, OpenFormationsAndCountUnits) {
  auto& button = SceneObject::NewRect("team").Add<UI_TeamConfigButton>();
  auto& back = button.Owner()->Add<engine::Image>();
  Set(button, "m_kTeamConfigID", 3);
  Set(button, "m_kTeamConfigButtonBg", &back);
  auto& overview = SceneObject::NewRect("troops").Add<UI_System_Building_UnitTotalInfo>();
  Set(overview, "m_kUnitScrollViewNode", overview.Owner()->GetRect());
  Set(overview, "m_kTeamConfigButtonList", engine::Value(engine::Value::List{&button}));
  Steps(1);
  EXPECT_NE(back.GetColor(), engine::Color::White());
  Protocol::ST_TeamConfList_PB teams;
  teams.confList.push_back(std::make_shared<Protocol::ST_TeamConf_PB>());
  teams.confList.back()->confid = 3;
  teams.confList.back()->unitList = std::make_shared<Protocol::ST_UnitAsset_PB>();
  Receive("as_teamconf", teams);
  Steps(1);
  EXPECT_EQ(back.GetColor(), engine::Color::White());
  button.OnBtn_Click();
  EXPECT_EQ(engine::FromValue<int32_t>(UI_GlobalParameters::GetGlobalParameter("UnitConfigTeamID")), 3);

  auto& number = SceneObject::NewRect("units").Add<UI_UnitNum>();
  auto& text = number.Owner()->Add<engine::Text>();
  Set(number, "m_kNum", &text);
  number.SetUnitNum(-12, {1, 0, 0, 1});
  EXPECT_EQ(text.Content(), "-12");
  EXPECT_EQ(text.GetColor(), (engine::Color{1, 0, 0, 1}));
}

TEST_F(UnitPartsTest, GoWhereTheWorldMapIsTapped) {
  game.Owner()->Add<LC_SceneManager>();
  LC_WorldManager& world = *LC_WorldManager::Instance();
  Store<AS_UserInfo>()->SetServerID(1);
  world.SetSelectServer(1);
  world.SetCenterTileID(-1);
  auto& camera = SceneObject::New("camera").Add<CA_GameCamera>();
  auto& eye = camera.Owner()->Add<engine::Camera>();
  Set(camera, "m_kCityCamera", &eye);
  game.m_kMainCamera = &camera;
  screens.LoadUISystem("UI_SYSTEM_MAINCITYUI");
  ScreenStage::OpenTemplates(folder.Path(), {{"UI_System_WorldMap", "{}"}},
                             AssetBundleManager::GetHotUpdateBundleName("pt_ui.bd"));
  auto& picture = SceneObject::NewRect("picture").Add<UI_WorldMapController>();
  picture.Owner()->GetRect()->SetSizeDelta({1000, 800});
  Set(picture, "t", picture.Owner()->GetRect());
  Set(picture, "m_fStartPosy", 0.0);

  const auto tap = [&] {
    screens.LoadUISystem("UI_SYSTEM_WORLDMAP");
    EXPECT_TRUE(screens.IsUIOpened("UI_SYSTEM_WORLDMAP"));
    input.Press({135, 480});
    Steps(1);
    picture.OnClick();
    EXPECT_FALSE(screens.IsUIOpened("UI_SYSTEM_WORLDMAP"));
    input.Release();
  };
  tap();
  EXPECT_EQ(world.GetCenterTileID(), -1) << "the city isn't shown";
  camera.Owner()->Add<CA_Controller_MainCity>();
  camera.SetCameraControllerType(CA_GameCamera::ControllerType::CT_MAINCITY);
  tap();
  EXPECT_EQ(world.GetCenterTileID(), LC_Helper::ComputeWorldTileID(110, 495));
  world.SetCenterTileID(-1);
}

TEST_F(UnitPartsTest, KeepTheHelpScreenTogether) {
  const auto add = [&](const char* name, engine::Transform* parent) -> engine::RectTransform& {
    return *SceneObject::NewRect(name, parent).GetRect();
  };
  engine::RectTransform& rows = add("rows", &stage.overlay.GetTransform());
  auto& grid = rows.Owner()->Add<engine::GridGroup>();
  grid.SetCellSize({300, 60});
  for (const char* name : {"first", "second", "third"}) add(name, &rows);
  engine::RectTransform& list = add("list", &stage.overlay.GetTransform());
  engine::RectTransform& info = add("info", &stage.overlay.GetTransform());
  info.SetAnchoredPosition({0, -40});
  auto& sizes = rows.Owner()->Add<UI_LeagueHelpAutoSize>();
  Set(sizes, "m_kGrid", &grid);
  Set(sizes, "m_kScrollView", &list);
  Set(sizes, "m_kMyInfo", &info);
  const auto heights = [&] {
    Steps(1);
    return std::vector{rows.Size().y, info.Size().y, list.OffsetMax().y};
  };
  EXPECT_THAT(heights(), ElementsAre(195, 350, -390));
  Find("second")->SetActive(false);
  EXPECT_THAT(heights(), ElementsAre(130, 290, -330));

  log.clear();
  SceneObject::New("alone").Add<UI_LeagueHelpAutoSize>();
  Steps(2);
  EXPECT_THAT(log, ElementsAre("m_kGrid or m_kScrollView or m_kMyInfo is null or m_kRect is null!!!"));
}

}  // namespace
