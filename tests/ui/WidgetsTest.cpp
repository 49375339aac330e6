#include "engine/animation/Animator.h"
#include "engine/physics/Collider.h"
#include "engine/ui/layout/Fitters.h"
#include "render/units/RD_ModelBase.h"
#include "ui/WidgetStage.h"
#include "ui/core/LayoutHelpers.h"
#include "ui/core/UI_FitterByOther.h"
#include "ui/widgets/Buttons.h"
#include "ui/widgets/TiledImage.h"
#include "ui/widgets/UI_PointerEventListener.h"
#include "ui/widgets/UI_RendenderTextureListener.h"
#include "ui/widgets/UI_Utility_SelectedState.h"

namespace {

using engine::Image;
using engine::SceneObject;
using engine::Text;
using engine::Vector2;

struct WidgetsTest : WidgetStage {
  Text& Label(const std::string& content, const engine::Rect& area = {0, 0, 100, 30}) {
    Text& text = Add<Text>(area);
    text.SetContent(content);
    return text;
  }
};

TEST_F(WidgetsTest, TellsWhatThePointerDoes) {
  Add<Image>({100, 100, 100, 100});
  auto& listener = canvas->GetTransform().ChildAt(0)->Owner()->Add<UI_PointerEventListener>();
  std::string told;
  const auto note = [&](const char* what) {
    return UI_PointerEventListener::PointerEvent::Listener(
        &listener, [&told, what](const engine::PointerEvent& event) {
          told += what + std::to_string(int(event.position.x)) + " ";
        });
  };
  listener.m_kPointerEnterEvent.Add(note("enter"));
  listener.m_kPointerDownEvent.Add(note("down"));
  listener.m_kPointerUpEvent.Add(note("up"));
  listener.m_kPointerExitEvent.Add(note("exit"));
  Press({150, 150});
  Move({250, 150});
  Release();
  EXPECT_EQ(told, "enter150 down150 exit250 up250 ");
}

struct Figure : RD_ModelBase {
  void PlayAnimation(AnimationName name, bool loops, bool isForced) override {
    *told += name == AnimationName::Hero_Head && !loops && !isForced ? "head " : "other ";
  }
  std::string* told = nullptr;
};

// A box with a head, as a screen's camera sees it from the middle.
struct ModelViewTest : WidgetsTest {
  ModelViewTest() {
    game.m_kUI3DRenderCamera = &SceneObject::New("view").Add<engine::Camera>();
    game.m_kUI3DRenderNode = &SceneObject::New("node").GetTransform();
    SceneObject& model = SceneObject::New("model", game.m_kUI3DRenderNode.Get());
    model.Add<Figure>().told = &told;
    model.GetTransform().SetPosition({0, 0, 10});
    model.Add<engine::BoxCollider>().SetSurface("Hero_Head (Instance)");
    Add<Image>({0, 0, 800, 600});
    listener = &canvas->GetTransform().ChildAt(0)->Owner()->Add<UI_RendenderTextureListener>();
    listener->m_kClickEvent.Add({listener, [this] { told += "click "; }});
    listener->m_kClickEmptySpaceEvent.Add({listener, [this] { told += "empty "; }});
    Step();
  }

  UI_RendenderTextureListener* listener = nullptr;
  std::string told;
};

TEST_F(ModelViewTest, LetsTheModelReact) {
  Tap({400, 300});
  EXPECT_EQ(told, "click ");
  listener->m_bRaycast = true;
  Tap({400, 300});
  Tap({20, 20});
  EXPECT_EQ(told, "click head click empty click ");
}

TEST_F(ModelViewTest, TurnsTheModel) {
  Press({400, 300});
  Move({500, 300});
  EXPECT_NEAR(game.m_kUI3DRenderNode->LocalAngles().y, 335, 0.01f);
  Release();
  EXPECT_EQ(told, "") << "that was no tap";
  listener->m_bRotate = false;
  Press({400, 300});
  Move({500, 300});
  EXPECT_NEAR(game.m_kUI3DRenderNode->LocalAngles().y, 335, 0.01f);
}

TEST_F(WidgetsTest, PlacesIconsAndLabels) {
  Image& icon = Add<Image>({0, 0, 40, 20});
  Text& label = Label("Attack now");
  auto& adaption = Add<UIButtonAdaption>({0, 0, 300, 60});
  adaption.m_kIconRect = &icon.GetRect();
  adaption.m_kText = &label;
  adaption.m_fSpace = 10;
  Step();
  const float width = label.PreferredWidth();
  EXPECT_NEAR(label.GetRect().AnchoredPosition().x, 25, 0.01f);
  EXPECT_NEAR(icon.GetRect().AnchoredPosition().x, -5 - width / 2, 0.01f);
  EXPECT_EQ(label.GetRect().Size(), (Vector2{width + 10, 2 * 14 + 1}));

  label.SetContent("Go");
  EXPECT_NEAR(icon.GetRect().AnchoredPosition().x, -5 - label.PreferredWidth() / 2, 0.01f)
      << "it follows the text";
  adaption.m_fMaxTextWidth = 8;
  adaption.m_bRefresh = true;
  Step();
  EXPECT_EQ(label.GetRect().Size().x, 8);

  adaption.dirType = UIButtonAdaption::DirectionType::DT_Vertical;
  label.SetContent("");
  adaption.Refresh();
  EXPECT_EQ(icon.GetRect().AnchoredPosition().y, 0) << "an empty label takes no room";
}

TEST_F(WidgetsTest, UnderlinesTexts) {
  auto& button = Add<UnderLineBtn>({0, 0, 10, 10});
  const auto stretched = [&](auto& part) -> auto& {
    part.GetRect().SetAnchorMax({1, 1});
    return part;
  };
  button.TheBtnText = &stretched(Add<Text>({0, 0, 5, 5}, &button.GetTransform()));
  button.TheUnderLine = &Add<Image>({0, 0, 5, 5}, &button.GetTransform());
  button.TheUnderLine->GetRect().SetAnchorMax({1, 0});
  button.SetBtnText("Terms of use");
  const Vector2 size = button.GetRect().Size();
  EXPECT_EQ(size, (Vector2{button.TheBtnText->PreferredWidth(), button.TheBtnText->PreferredHeight()}));
  EXPECT_EQ(button.TheBtnText->GetRect().Size(), size);
  EXPECT_EQ(button.TheUnderLine->GetRect().Size(), (Vector2{size.x, 1}));
}

TEST_F(WidgetsTest, RepeatsATextureUpwards) {
  auto& image = Add<TiledImage>({0, 0, 30, 100});
  const auto texture = engine::MakeAsset<engine::Texture>(10, 20);
  image.SetTexture(texture.Get());
  Step();
  EXPECT_EQ(image.TextureArea(), (engine::Rect{0, 0, 1, 5}));
  image.GetRect().SetHeight(50);
  Step();
  EXPECT_EQ(image.TextureArea(), (engine::Rect{0, 0, 1, 2.5f}));
}

TEST_F(WidgetsTest, FitsToAText) {
  InlineText& text = Add<InlineText>({0, 0, 300, 40});
  auto& fitter = Add<UI_FitterByOther>({0, 0, 10, 10});
  fitter.m_kOtherRectTransform = &text.GetRect();
  fitter.m_kBoarder = {20, 4};
  const auto sizeFor = [&](const std::string& content) {
    text.SetContent(content);
    fitter.Fitter();
    return fitter.GetRect().Size();
  };
  EXPECT_EQ(sizeFor("x"), (Vector2{320, 44}));
  fitter.m_bDependTextLength = fitter.m_bDependTextWidth = true;
  EXPECT_EQ(sizeFor("x"), (Vector2{80, 34}));
  EXPECT_EQ(sizeFor(std::string(200, 'x')).x, 450);
  const Vector2 size = sizeFor("Some words, no more");
  EXPECT_EQ(size.x, text.PreferredWidth() + 20);
  fitter.m_kInlineText = nullptr;
  fitter.m_kOtherRectTransform = &Add<Image>({0, 0, 50, 12}).GetRect();
  fitter.Fitter();
  EXPECT_EQ(fitter.GetRect().Size(), (Vector2{70, 34})) << "without a text";
}

TEST_F(WidgetsTest, TellsTheLayoutHowLargeElementsAre) {
  auto& alignment = Add<UI_ElementAlignment>({0, 0, 300, 40});
  Text& text = Label("one");
  Image& sized = Add<Image>({0, 0, 30, 10});
  sized.Owner()->Add<engine::LayoutElement>().SetPreferredWidth(100);
  Image& pictured = Add<Image>({0, 0, 0, 10});
  const auto texture = engine::MakeAsset<engine::Texture>(64, 32);
  const auto sprite = engine::MakeAsset<engine::Sprite>(texture.Get());
  pictured.SetSprite(sprite.Get());
  alignment.SetEnabled(false);
  alignment.m_kElements = {&text, nullptr, &sized, &pictured};
  alignment.SetEnabled(true);
  text.SetContent("one two");
  const auto sizeOf = [](const engine::Component& part) {
    const auto layout = part.Get<engine::LayoutElement>();
    return Vector2{layout->PreferredWidth(), layout->PreferredHeight()};
  };
  EXPECT_EQ(sizeOf(text), (Vector2{text.PreferredWidth(), text.PreferredHeight()}));
  EXPECT_EQ(sizeOf(sized), (Vector2{100, 10}));
  EXPECT_EQ(sizeOf(pictured), (Vector2{64, 10}));
  Step();
}

TEST_F(WidgetsTest, ShowsAParentOnceItFitsItsChild) {
  Image& child = Add<Image>({0, 0, 200, 90});
  auto& adjust = Add<UI_AdjustParentSizeByChild>({0, 0, 100, 50});
  adjust.parGameObject = &adjust.GetRect();
  adjust.childGameObject = &child.GetRect();
  adjust.m_aType = UI_AdjustParentSizeByChild::AxisType::AT_Vertical;
  adjust.HeightSpace = 10;
  Step();
  EXPECT_EQ(adjust.GetRect().Size(), (Vector2{100, 100}));
  EXPECT_EQ(adjust.Get<engine::CanvasGroup>()->Alpha(), 0);
  Step();
  EXPECT_EQ(adjust.Get<engine::CanvasGroup>()->Alpha(), 1);
}

TEST_F(WidgetsTest, GreysOut) {
  Image& image = Add<Image>({0, 0, 200, 90});
  Text& text = Label("x");
  auto& state = Add<UI_Utility_SelectedState>({0, 0, 1, 1});
  state.SetSelectedState(true);
  state.m_kTargetImages = {&image};
  state.m_kTargetTexts = {&text};
  state.SetSelectedState(false);
  EXPECT_EQ(image.GetColor(), (engine::Color{0.5f, 0.5f, 0.5f, 1}));
  EXPECT_EQ(text.GetColor(), image.GetColor());
  state.SetSelectedState(true);
  EXPECT_EQ(text.GetColor(), engine::Color::White());

  canvas->Owner()->Add<UI_Invalid>();
  Step();
  EXPECT_EQ(image.GetColor(), engine::Color::Black());
  EXPECT_EQ(text.GetColor(), (engine::Color{0.5f, 0.5f, 0.5f, 1}));
}

}  // namespace
