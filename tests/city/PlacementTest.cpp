#include "city/CitySceneFixture.h"
#include "city/titles/UI_BuildingTitleName_3D.h"
#include "render/audio/AD_AudioManager.h"
#include "render/camera/CA_Controller_Base.h"

namespace {

using engine::Vector2;
using engine::Vector3;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using enum engine::GesturePhase;
using enum UT_PrefabPoolManager::PrefabType;

constexpr const char* panel = "UI_SYSTEM_BUILDING_CONFIRM";

struct Placement : CitySceneFixture {
  Building Moving() const { return dynamic_cast<LC_Building_Base*>(city->CurMovingCityObject().Get()); }
  Building PickUp(int32_t id, Vector2 to) {
    const Building building = city->GetBuildingBase(id);
    city->StartDraging(building);
    DragFromTo(building->GetPosRect().Center(), to + Vector2{0.5f, 0.5f});
    return building;
  }
  Building Place(int32_t type, float x, float z) {
    city->BuildNewBuilding(type, x, z);
    const Building building = Moving();
    city->OnPanelClickConfirm();
    return building;
  }
  bool Script(const std::string& variable) { return Run("return " + variable).Flag(); }
};

TEST_F(Placement, ADragKeepsToEvenTilesWithinTheCity) {
  const Building mine = city->GetBuildingBase(3);
  city->StartDraging(mine);
  EXPECT_TRUE(IsOpen(panel) && Script("canConfirm") && !Script("canBuild"));
  EXPECT_FLOAT_EQ(mine->GetTransform().Position().y, 0.1f);

  const auto* name = city->GetBuildingBase(2)->Owner()->GetBelow<UI_BuildingTitleName_3D>()->m_kTitleBg.Get();
  const auto showsNames = [&] { return name->LocalPosition().y > 0; };
  Drag(Started, 15, 15);
  EXPECT_TRUE(city->CanMoveCamera({}) && showsNames()) << "the finger is beside it";
  Drag(Ended, 15, 15);
  Drag(Started, 11, 11, true);
  EXPECT_TRUE(city->CanMoveCamera({}) && !showsNames()) << "a screen lies over it";
  Drag(Started, 11, 11);
  EXPECT_FALSE(city->CanMoveCamera({}) || game.GetMainCameraCtrl()->CanMove() || showsNames());
  const struct {
    Vector2 finger, tile;
    bool isFree;
  } steps[] = {{{7.9f, 8.2f}, {6, 8}, true},
               {{23.5f, 22.5f}, {22, 22}, false},
               {{24.5f, 22.5f}, {24, 22}, true},
               {{-5, 40}, {24, 22}, true},
               {{70, 64}, {59, 59}, false}};
  for (const auto& [finger, tile, isFree] : steps) {
    SCOPED_TRACE(finger.x);
    Drag(Updated, finger.x, finger.y);
    EXPECT_EQ(mine->TilePos(), tile);
    EXPECT_EQ(Script("canConfirm"), isFree);
    EXPECT_EQ(mine->m_kEffectNode->Child("FX_JianZhuXuanZe_1X1|")->Owner()->ActiveSelf(), isFree);
    EXPECT_EQ(mine->m_kEffectNode->Child("FX_JianZhuXuanZe_1X1_red|")->Owner()->ActiveSelf(), !isFree);
  }
  EXPECT_EQ(mine->m_kEffectNode->Child("FX_JianZhuXuanZe_1X1|")->LocalScale(), Vector3(4, 1, 4));
  Drag(Ended, 70, 64);
  EXPECT_TRUE(city->CanMoveCamera({}) && game.GetMainCameraCtrl()->CanMove());

  Receive(Start());
  EXPECT_EQ(mine->TilePos(), (Vector2{59, 59}))
      << "news of the server don't take it out of the player's hand";
}

TEST_F(Placement, AMoveIsSentOnce) {
  AD_AudioManager::Instance()->Init();
  Answer("actioncommand", 1, {{1, baseType, 30, 30}, {2, campType, 40, 10}, {3, mineType, 10, 10}});
  const Building camp = PickUp(2, {40, 10});
  city->OnPanelClickConfirm();
  EXPECT_EQ(camp->GetTransform().Position(), Vector3(40, 0, 10));
  EXPECT_TRUE(!IsOpen(panel) && Script("canBuild"));
  EXPECT_EQ(InUse(PT_GFX, "FX_JianZhuXuanZe_1X1"), 0u);
  EXPECT_EQ(InUse(PT_GFX, "FX_JianZhuFangZhi_2X2"), 1u);
  EXPECT_THAT(log, ElementsAre("Can't find bgm in config 5")) << "its sound, which these tables lack";
  EXPECT_THAT(Exchange("actioncommand", 1),
              ElementsAre(HasSubstr("&actiontype=1027&buildingid=2&tileid=2040")));
  EXPECT_EQ(camp->TilePos(), (Vector2{40, 10}));
}

TEST_F(Placement, PickingUpAnotherConfirmsTheFirst) {
  Answer("actioncommand", 1);
  PickUp(2, {40, 10});
  PickUp(3, {2, 2});
  EXPECT_THAT(Exchange("actioncommand", 1), ElementsAre(HasSubstr("buildingid=2")));
}

TEST_F(Placement, ABuildingGoesBack) {
  const Vector3 home(20, 0, 20);
  const Building camp = PickUp(2, {40, 10});
  city->OnPanelClickCancel();
  EXPECT_EQ(camp->GetTransform().Position(), home) << "cancelled";
  PickUp(2, {28, 28});
  city->OnPanelClickConfirm();
  EXPECT_EQ(camp->GetTransform().Position(), home) << "the place is taken";
  EXPECT_THAT(Exchange("actioncommand", 0), IsEmpty());

  Answer("actioncommand", 4);
  PickUp(2, {40, 10});
  city->OnPanelClickConfirm();
  Exchange("actioncommand", 1);
  EXPECT_EQ(camp->GetTransform().Position(), home) << "refused";
  EXPECT_THAT(log, Contains("移动建筑请求返回错误, 客户端取消建筑移动请求"));

  PickUp(2, {40, 10});
  city->OnPanelClickConfirm();
  PickUp(2, {44, 10});
  Exchange("actioncommand", 2);
  EXPECT_EQ(camp->TilePos(), (Vector2{44, 10})) << "refused after it was picked up again";
  EXPECT_TRUE(camp->IsMoving());
}

TEST_F(Placement, ANewBuildingBecomesTheOneThatTheServerTellsOf) {
  city->BuildNewBuilding(campType);
  city->BuildNewBuilding(mineType);
  EXPECT_EQ(InUse(PT_MODEL, "Camp"), 1u) << "the new camp has made way";
  const Building mine = Moving();
  city->BuildNewBuilding(mineType);
  city->StartDraging(city->GetBuildingBase(2));
  EXPECT_EQ(Moving(), mine);
  EXPECT_EQ(mine->BuildingID(), -4);
  EXPECT_EQ(mine->TilePos(), (Vector2{28, 28})) << "beside the base";
  EXPECT_EQ(city->GetBuildingBasePos(57), &mine->GetTransform());

  Answer("actionstart", 1, Start({{57, mineType, 28, 28, 0}}));
  city->OnPanelClickConfirm();
  EXPECT_FALSE(city->UnOverlapWithObjectByRect({28, 28, 1, 1})) << "its place is taken while it waits";
  EXPECT_THAT(Exchange("actionstart", 1),
              ElementsAre(HasSubstr("&actiontype=1&buildingtype=1030000&tileid=5628")));
  EXPECT_EQ(city->GetBuildingBase(57), mine);
  EXPECT_EQ(InUse(PT_MODEL, "Mine"), 2u);
}

TEST_F(Placement, NewBuildingsAreMatchedInTheirOrder) {
  network.m_eContentState = NetState::NS_NotContent;  // so nothing is answered
  const Building camp = Place(campType, 2, 2), mine = Place(mineType, 8, 2);
  Receive(Start({{5, mineType, 8, 2}}));
  EXPECT_FALSE(city->FindBuilding(5)) << "the camp is older";

  city->BuildNewBuilding(campType, 40, 2);
  city->OnPanelClickCancel();
  EXPECT_EQ(camp->BuildingID(), -4) << "only the cancelled one has gone";
  city->CancelBuildNew(camp);
  EXPECT_EQ(city->FindBuilding(5), mine) << "without waiting for further news";

  const Building lost = Place(mineType, 40, 2), next = Place(mineType, 44, 2);
  Receive(Start({{5, mineType, 8, 2}, {6, mineType, 44, 2}}));
  EXPECT_EQ(city->FindBuilding(6), next) << "it stands there";
  EXPECT_EQ(lost->TilePos(), (Vector2{40, 2}));
}

TEST_F(Placement, WhatTheServerGivesMeanwhileAppears) {
  city->BuildNewBuilding(campType, 2, 2);
  Receive(Start({{5, mineType, 8, 2}}));
  EXPECT_TRUE(city->FindBuilding(5)) << "the camp is still in the player's hand";

  Answer("actionstart", 1, Start({{5, mineType, 8, 2}, {6, mineType, 12, 2}, {7, campType, 2, 2, 0}}));
  const Building camp = Moving();
  city->OnPanelClickConfirm();
  Exchange("actionstart", 1);
  EXPECT_EQ(city->FindBuilding(7), camp);
  EXPECT_TRUE(city->FindBuilding(6)) << "a record before that of the camp";
}

TEST_F(Placement, ANewBuildingThatIsNotAcceptedGoes) {
  Place(campType, 28, 28);
  EXPECT_EQ(InUse(PT_MODEL, "Camp"), 1u) << "the place is taken";

  Answer("actionstart", 4);
  city->SetCurSelectCityObject(Place(campType, 2, 2));
  EXPECT_EQ(Exchange("actionstart", 1).size(), 1u);
  EXPECT_EQ(InUse(PT_MODEL, "Camp"), 1u) << "refused";
  EXPECT_FALSE(city->CurSelectCityObject());
}

TEST_F(Placement, WithoutAnAnswerAllIsAsTheServerHasIt) {
  network.m_eContentState = NetState::NS_NotContent;
  engine::Clock::LetRealTimeFollowFrames(true);
  Place(campType, 2, 2);
  const Building mine = PickUp(3, {40, 10});
  city->OnPanelClickConfirm();
  Receive(Start());
  EXPECT_EQ(mine->TilePos(), (Vector2{40, 10})) << "other news came first";
  PickUp(3, {50, 10});
  city->OnPanelClickCancel();
  EXPECT_EQ(mine->TilePos(), (Vector2{40, 10}));
  const auto pass = [&](int seconds) {
    for (int i = 0; i < seconds * 10; ++i) app.Step(0.1f);
  };
  pass(2);
  EXPECT_EQ(InUse(PT_MODEL, "Camp"), 2u) << "the news may still tell of it";
  pass(2);
  engine::Clock::LetRealTimeFollowFrames(false);
  EXPECT_EQ(InUse(PT_MODEL, "Camp"), 1u);
  EXPECT_EQ(mine->TilePos(), (Vector2{10, 10}));
}

}  // namespace
