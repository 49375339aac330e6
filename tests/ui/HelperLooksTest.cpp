/*
 * Checks the helpers that change how things look: pooled effects and their drawing order, shared
 * textures, button states, grey pictures, texts and colours. The fixture fills a prefab pool with
 * three small effect templates and the names of the textures, and the tests then ask UI_Helper for
 * them and look at the widgets, renderers or pixels that result. Effects are followed through
 * RD_GfxManager, which finds them by the handler number they get when attached and lets go of them
 * when they are freed or run out.
 */
#include "app/GameMain.h"
#include "app/time/UT_TimeManager.h"
#include "engine/core/Class.h"
#include "engine/effects/ParticleSystem.h"
#include "engine/graphics/MeshRenderer.h"
#include "engine/graphics/Screen.h"
#include "engine/ui/Images.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/Button.h"
#include "engine/ui/widgets/InputField.h"
#include "protocol/Player.h"
#include "render/camera/CA_GameCamera.h"
#include "render/effects/RD_Gfx.h"
#include "render/effects/RD_GfxLayer_DynamicPatch.h"
#include "render/effects/RD_GfxLayer_Mesh.h"
#include "render/effects/RD_GfxManager.h"
#include "support/BuildPaths.h"
#include "support/SandboxBundles.h"
#include "ui/HelperStage.h"
#include "ui/ScreenStage.h"
#include "ui/core/UI_SpriteManager.h"
#include "ui/helpers/UI_Grey.h"

namespace {

using engine::Color;
using engine::Image;
using engine::Ref;
using engine::SceneObject;
using engine::Text;
using testing::ElementsAre;
using testing::IsEmpty;
using H = UI_Helper;
using PrefabType = UT_PrefabPoolManager::PrefabType;
constexpr Color grey{0.5f, 0.5f, 0.5f, 1};

struct HelperLooksTest : HelperStage {
  // The members below are initialized before this body runs, so the pools exist already. Their
  // lists are filled ahead of Init, and the templates carry the same names. Sparks is a bare
  // RD_Gfx, Digits adds a layer for its number, and Stone has no RD_Gfx at all.
  HelperLooksTest() {
    pools.m_kPrefabPoolNode = &SceneObject::New("waiting").GetTransform();
    pools.m_kGfxPrefabPoolConfigList = {{"Sparks", "", 5}, {"Digits", "", 5}, {"Stone", "", 5}};
    for (const char* texture : textures) pools.m_kTexturePrefabPoolConfigList.push_back({texture});
    pools.Init();
    ScreenStage::OpenTemplates(folder.Path(),
                               {{"Sparks", R"({"components": [{"$class": "RD_Gfx"}]})"},
                                {"Digits", R"({"components": [{"$class": "RD_Gfx"},
                                                              {"$class": "RD_GfxLayer_DynamicPatch"}]})"},
                                {"Stone", "{}"}},
                               "pt_gfx.bd");
  }

  static constexpr const char* textures[] = {"face", "other", "icon_hero_captain", "icon_hero_Basics",
                                             "default_headbox"};
  UT_PrefabPoolManager& pools = SceneObject::New("pools").Add<UT_PrefabPoolManager>();
  UT_TimeManager& time = SceneObject::New("time").Add<UT_TimeManager>();
};

TEST_F(HelperLooksTest, TakesEffectsOutOfTheirPool) {
  RD_GfxManager& effects = *RD_GfxManager::Instance();
  SceneObject& place = SceneObject::New("place");
  place.GetTransform().SetPosition({5, 5, 5});
  // The 0 is the playing time and means without end, so the effect is still attached 100 seconds
  // later.
  const Ref<RD_Gfx> sparks = H::AllocGFX("Sparks", &place.GetTransform(), 0, true);
  ASSERT_TRUE(sparks && sparks->IsGfxPlaying());
  EXPECT_EQ(sparks->GetTransform().Position(), place.GetTransform().Position());
  const int32_t id = sparks->m_iGfxHandler;
  EXPECT_EQ(effects.FindGfxAttachedData(id)->m_kGfx, sparks);
  app.Step(100);
  effects.Update();
  EXPECT_TRUE(effects.FindGfxAttachedData(id)) << "without a time it doesn't end by itself";
  H::DeallocGFX(sparks);
  H::DeallocGFX(nullptr);
  // Freeing gives the object back to the pool rather than destroying it. The reference therefore
  // stays usable, and a handler of -1 marks the effect as attached nowhere.
  EXPECT_FALSE(effects.FindGfxAttachedData(id) || sparks->IsGfxPlaying());
  EXPECT_EQ(sparks->m_iGfxHandler, -1);

  EXPECT_THAT(log, IsEmpty());
  // Nothing is in no pool list, while Stone is listed but has no RD_Gfx to return. Both end in
  // null and the same kind of message.
  EXPECT_FALSE(H::AllocGFX("Nothing", nullptr, 0, false));
  EXPECT_FALSE(H::AllocGFX("Stone", nullptr, 0, false));
  EXPECT_THAT(log, testing::Contains("Error! Cant alloc gfx, prefabName:Nothing"));
  EXPECT_THAT(log, testing::Contains("Error! Cant alloc gfx, prefabName:Stone"));
  // This one returns a handler instead of an object, so failure is -1.
  EXPECT_EQ(H::AttachGfxInUI("Nothing", nullptr, {}, {}, {}, false, 0, true, 1), -1);

  const float now = time.GetProcessTime();
  // The end is passed as a moment on the time manager's clock, one second from now, and not as a
  // duration.
  const int32_t attached =
      H::AttachGfx("Sparks", &place.GetTransform(), {1, 0, 0}, {2, 2, 2}, {0, 90, 0}, true, now + 1, 11, 1);
  const Ref<RD_Gfx> again = effects.FindGfxAttachedData(attached)->m_kGfx;
  EXPECT_EQ(again, sparks) << "it comes from the pool";
  EXPECT_EQ(again->Owner()->Layer(), 11);
  EXPECT_EQ(again->GetTransform().LocalPosition(), engine::Vector3(1, 0, 0));
  H::UnAttachGfx(attached);
  EXPECT_FALSE(effects.FindGfxAttachedData(attached));

  GameMain& game = SceneObject::New("GameAPP").Add<GameMain>();
  game.IsForUIView = true;
  auto& cameras = SceneObject::New("cameras").Add<CA_GameCamera>();
  game.m_kMainCamera = &cameras;
  auto& eye = SceneObject::New("eye").Add<engine::Camera>();
  eye.GetTransform().SetAngles({45, 45, 0});
  // The camera is written by name through the class's reflection data, so the string has to match
  // the field. The cast hands over the address of the component's engine::Object part.
  engine::ClassInfo::Of(cameras)
      ->FindField("m_kCityCamera")
      ->write(static_cast<engine::Object*>(&cameras), &eye);
  const int32_t number = H::AllocGfxUE("Digits", {3, 0, 3}, 1250, {1, 1, 1});
  const Ref<RD_Gfx> digits = effects.FindGfxAttachedData(number)->m_kGfx;
  EXPECT_EQ(digits->Get<RD_GfxLayer_DynamicPatch>()->Number(), 1250);
  // The digits are turned the way the city camera looks, so they can be read from its slanted
  // view.
  EXPECT_EQ(digits->GetTransform().Forward(), eye.GetTransform().Forward());
  // No end was given here, yet after 12 steps of 0.1 seconds Update has removed the effect.
  for (int i = 0; i < 12; ++i) app.Step(0.1f);
  effects.Update();
  EXPECT_FALSE(effects.FindGfxAttachedData(number));
}

TEST_F(HelperLooksTest, DrawsEffectsAboveTheirScreen) {
  canvas.Get<engine::Canvas>()->SetSortingOrder(10);
  SceneObject& panel = SceneObject::NewRect("panel", &canvas.GetTransform());
  RD_Gfx& effect = SceneObject::New("effect").Add<RD_Gfx>();
  engine::Renderer* flames[3];
  const int orders[]{0, 5, 5};
  for (int i = 0; i < 3; ++i) {
    flames[i] = &SceneObject::New("flame", &effect.GetTransform()).Add<engine::ParticleSystem>();
    flames[i]->SetSortingOrder(orders[i]);
  }
  SceneObject& model = SceneObject::New("model", &effect.GetTransform());
  auto& renderer = model.Add<engine::MeshRenderer>();
  renderer.SetSharedMaterial(engine::MakeAsset<engine::Material>("Particle Add"));
  auto& layer = model.Add<RD_GfxLayer_Mesh>();
  layer.m_iOrderInLayer = 3;
  // The canvas has 10 and the call adds 2, so numbering starts above 12. Each different order gets
  // one number and equal ones share it: 5 becomes 13, the layer's 3 becomes 14, and 0 becomes 15.
  // The mesh renderer and its layer end up with the same number.
  H::SetAboveUI(&effect, &panel.GetTransform(), 2);
  EXPECT_THAT((std::vector{flames[0]->SortingOrder(), flames[1]->SortingOrder(), flames[2]->SortingOrder(),
                           renderer.SortingOrder(), layer.m_iOrderInLayer}),
              ElementsAre(15, 13, 13, 14, 14));
  // The effect has no canvas among its parents, so there is nothing to count from and the orders
  // stay.
  H::SetAboveUI(&effect, &effect.GetTransform());
  EXPECT_EQ(flames[0]->SortingOrder(), 15) << "there is no canvas";

  auto& other = SceneObject::NewRect("other").Add<engine::Canvas>();
  // The panel itself has no canvas; the one above it supplies 10, and 10 + 4 = 14.
  H::SetCanvasSortingOrderDelta(&other, &panel, 4);
  EXPECT_EQ(other.SortingOrder(), 14);
}

TEST_F(HelperLooksTest, SharesTextures) {
  const engine::Picture picture{1, 1, {255, 0, 0, 255}};
  // The bundle must bear the name that the manager uses for pooled textures, or the pool wouldn't
  // find its pictures in it. One red pixel is enough for each, as the test compares textures and
  // not what they show.
  const std::string bundle = AssetBundleManager::getPrefabPoolBundleName(PrefabType::PT_TEXTURE);
  engine::BundleWriter writer(bundle);
  for (const char* name : textures) writer.Add(name, "texture", picture.EncodePng());
  writer.Save(folder / "textures");
  AssetBundleManager::Instance()->OnBundleLoaded(true, engine::Bundle::Open(folder / "textures"), bundle);

  auto& image = Widget<engine::TextureImage>("image");
  H::SetTexture(&image, "face", false);
  const engine::Texture* face = image.GetTexture();
  ASSERT_TRUE(face);
  for (const bool isForce : {false, true}) {
    // Asking again for the texture that is already shown gives the same object, forced or not.
    H::SetTexture(&image, "face", isForce);
    EXPECT_EQ(image.GetTexture(), face) << "all share it";
  }
  H::SetTexture(&image, "other", false);
  EXPECT_TRUE(image.GetTexture() && image.GetTexture() != face);

  const auto own = engine::MakeAsset<engine::Texture>(1, 1);
  // This texture never came from the pool. Giving it back is accepted without a message, and so is
  // null.
  H::DeallocTexture(own.Get());
  H::DeallocTexture(nullptr);
  EXPECT_FALSE(H::AllocTexture(""));
  EXPECT_THAT(log, IsEmpty());

  Text& name = Widget<Text>("name");
  Protocol::ST_CharSimpleInfo player;
  player.charName = "Ada";
  // Widgets that are null are skipped. Without a player nothing changes at all, so the name set
  // here survives the next call.
  H::SetPlayerInfo(&player, &name, nullptr, nullptr);
  H::SetPlayerInfo(nullptr, &name, &image, &image);
  EXPECT_EQ(name.Content(), "Ada");
  auto& frame = Widget<engine::TextureImage>("frame");
  // Commander 4500001 has the captain's face and 7 gets the basic one, while the frame is the
  // default in both cases. The bar at the end belongs to the texture's name.
  for (const auto& [commander, face] :
       {std::pair{4500001u, "icon_hero_captain|"}, {7u, "icon_hero_Basics|"}}) {
    player.commanderID = commander;
    H::SetPlayerInfo(&player, nullptr, &image, &frame);
    EXPECT_EQ(image.GetTexture()->Name(), face);
    EXPECT_EQ(frame.GetTexture()->Name(), "default_headbox|");
  }
  H::DownLoadPlayerHeadTexture(&image, "");
  EXPECT_THAT(log, ElementsAre("Player Head URL is Null or Empty."));
}

TEST_F(HelperLooksTest, ShowsWhichButtonsWork) {
  OpenSandboxBundles({"uicommonatlas.bd", "ui3atlas.bd"});
  SceneObject::New("sprites").Add<UI_SpriteManager>();
  auto& button = Widget<engine::Button>("button");
  Image& face = button.Owner()->Add<Image>();
  Image& icon = Widget<Image>("icon", &button.GetTransform());
  Text& label = Widget<Text>("label", &button.GetTransform());

  // Switching off greys the pictures below the button as well. A label takes the colour passed in,
  // and grey if there is none.
  H::SetButtonState(&button, false, H::ButtonType::BT_OTHER, {1, 0, 0, 1});
  EXPECT_FALSE(button.Enabled());
  EXPECT_EQ(label.GetColor(), (Color{1, 0, 0, 1}));
  EXPECT_EQ(icon.GetColor(), grey);
  H::SetButtonState(&button, false);
  EXPECT_EQ(label.GetColor(), grey);
  // Switching on goes back to plain white without a material, not to the colours from before.
  H::SetButtonState(&button, true);
  EXPECT_TRUE(button.Enabled());
  for (engine::Graphic* each : {static_cast<engine::Graphic*>(&face), static_cast<engine::Graphic*>(&icon),
                                static_cast<engine::Graphic*>(&label)}) {
    EXPECT_EQ(each->GetColor(), Color::White());
    EXPECT_EQ(each->GetMaterial(), nullptr);
  }

  EXPECT_FALSE(face.GetSprite()) << "it keeps its own";
  H::SetButtonState(&button, true, H::ButtonType::BT_NORMAL_RED);
  EXPECT_EQ(face.GetSprite()->Label(), "UI_button_new_r");
  // A button of a known type shows that it's off by another sprite, so its own picture stays white
  // instead of being tinted.
  H::SetButtonState(&button, false, H::ButtonType::BT_NORMAL_RED);
  EXPECT_EQ(face.GetSprite()->Label(), "UI_button_new_g");
  EXPECT_EQ(face.GetColor(), Color::White());
}

TEST_F(HelperLooksTest, DrawsPicturesInGrey) {
  std::filesystem::copy_file(BuildPaths::Package() + "/resources.bd", folder / "package/resources.bd");
  H::InitStatic();
  const engine::Screen screen{engine::Screen::Kind::OffScreen, 64, 64};
  engine::Ui ui;
  Image& image = Widget<Image>("image");
  image.SetColor({1, 0, 0, 1});
  // Plays two steps and returns red, green and blue of the pixel in the middle. The frame is rows
  // of 64 pixels with 4 bytes each, so row 32, column 32 starts at byte (32 * 64 + 32) * 4 = 8320.
  const auto middle = [&] {
    app.Step(0.1f);
    app.Step(0.1f);
    const engine::Picture frame = screen.LastFrame();
    const uint8_t* pixel = &frame.pixels[(32 * 64 + 32) * 4];
    return std::vector<int>(pixel, pixel + 3);
  };
  EXPECT_THAT(middle(), ElementsAre(255, 0, 0));
  H::SetGrey(&canvas);
  // Pure red weighs about 0.3 in brightness, and 255 * 0.3 is about 76. A plain average of the
  // three channels would be 85 and fail.
  EXPECT_THAT(middle(), testing::Each(testing::AllOf(testing::Gt(70), testing::Lt(83))));
  H::SetColorFul(&canvas);
  EXPECT_THAT(middle(), ElementsAre(255, 0, 0));
}

TEST_F(HelperLooksTest, ChangesWidgets) {
  SceneObject& panel = SceneObject::NewRect("panel", &canvas.GetTransform());
  H::SetActive(&panel, false);
  H::SetActive(nullptr, false);
  EXPECT_FALSE(H::GetActive(&panel));
  H::SetActive(&panel, true);
  Text& title = Widget<Text>("title", &panel.GetTransform());
  Text& note = Widget<Text>("note", &panel.GetTransform());
  // The name is a path from the given transform: a grandchild is found only with its parent in
  // front.
  EXPECT_EQ(H::FindRecursiveUI(&canvas.GetTransform(), "panel/note"), note.Owner());
  EXPECT_FALSE(H::FindRecursiveUI(&canvas.GetTransform(), "note"));
  H::SetChildText(&panel, "title", "Castle", std::nullopt);
  EXPECT_EQ(title.Content() + note.Content(), "Castle");
  // Without a child's name the text goes to both labels, hence two x. A missing colour, as in the
  // call before, leaves the label's own.
  H::SetChildText(&panel, std::nullopt, "x", "#ff0000");
  EXPECT_EQ(title.Content() + note.Content(), "xx");
  EXPECT_EQ(note.GetColor(), (Color{1, 0, 0, 1}));

  Image& image = Widget<Image>("image", &panel.GetTransform());
  H::SetImageColor(&image, "#00ff00");
  // Text that isn't a colour is ignored, so the green from the line above stays.
  H::SetImageColor(&image, "green as grass");
  EXPECT_EQ(image.GetColor(), (Color{0, 1, 0, 1}));
  auto& input = Widget<engine::InputField>("input");
  // The field has no placeholder yet, so the text has nowhere to go and is dropped.
  H::SetInputFieldDefaultText(&input, "nobody reads it");
  input.SetPlaceholder(&note);
  H::SetInputFieldDefaultText(&input, "Your name");
  EXPECT_EQ(note.Content(), "Your name");

  const size_t before = panel.Components().size();
  H::AddComponent(&panel, "VerticalLayoutGroup");
  EXPECT_EQ(panel.Components().size(), before);
  H::AddComponent(&panel, "HorizontalLayoutGroup");
  EXPECT_EQ(panel.Components().size(), before + 1);
}

TEST_F(HelperLooksTest, GreysOutAndBack) {
  const auto material = engine::MakeAsset<engine::Material>("Flat");
  Image& image = Widget<Image>("image");
  Text& text = Widget<Text>("text");
  image.SetColor({0.1f, 0.2f, 0.3f, 0.4f});
  text.SetColor({1, 1, 0, 1});
  auto& switcher = canvas.Add<UI_Grey>();
  switcher.m_kGreyMaterial = material;
  switcher.m_kImage = {&image};
  switcher.m_kText = {&text};
  // The material and the lists are filled in before Init. The colours the widgets have by now are
  // the ones that must come back.
  switcher.Init();
  // UnInit restores the looks but leaves the flag at true. It has to be the second round: a
  // switcher that already counts as grey would make a poor start for another one.
  for (const bool byUnInit : {false, true}) {
    switcher.Setpro_Grey(true);
    EXPECT_EQ(image.GetMaterial(), material.Get());
    EXPECT_EQ(image.GetColor(), Color::Black());
    EXPECT_EQ(text.GetColor(), grey);
    if (byUnInit)
      switcher.UnInit();
    else
      switcher.Setpro_Grey(false);
    EXPECT_EQ(switcher.pro_Grey(), byUnInit);
    EXPECT_EQ(image.GetMaterial(), nullptr);
    EXPECT_EQ(image.GetColor(), (Color{0.1f, 0.2f, 0.3f, 0.4f}));
    EXPECT_EQ(text.GetColor(), (Color{1, 1, 0, 1}));
  }
}

}  // namespace
