#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/platform/Desktop.h"
#include "engine/ui/Images.h"
#include "engine/ui/UiTest.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/Button.h"
#include "engine/ui/widgets/InputField.h"
#include "engine/ui/widgets/Slider.h"
#include "engine/ui/widgets/Toggle.h"

namespace engine {
namespace {

using testing::ElementsAre;

class Counter : public Behaviour {
 public:
  std::vector<std::string> calls;
  void Count(int by) { calls.push_back("layout " + std::to_string(by)); }
  void Switch(bool on) { calls.emplace_back(on ? "on" : "off"); }
};
void Describe(Class<Counter>& type) {
  type.Base<Behaviour>().Method<&Counter::Count>("Count").Method<&Counter::Switch>("Switch");
}

struct WidgetTest : UiTest {
  WidgetTest() { Register<Counter>("Counter"); }

  template <class T>
  T& AddWithImage(const Rect& area) {
    T& widget = Add<T>(area);
    widget.Owner()->template Add<Image>();
    return widget;
  }
};

TEST_F(WidgetTest, AButtonCallsTheLayoutFirst) {
  Counter& counter = SceneObject::New("counter").Add<Counter>();
  Button& button = AddWithImage<Button>({0, 0, 100, 50});
  button.Clicked.SetLayoutCalls({{&counter, "Count", 7}});
  button.Clicked.Add({&counter, [&] { counter.calls.emplace_back("added"); }});
  Step();
  Tap({50, 25});
  EXPECT_THAT(counter.calls, ElementsAre("layout 7", "added"));

  // A copy keeps what the layout says, and "remove all" leaves it.
  counter.calls.clear();
  SceneObject& copy = SceneObject::Copy(*button.Owner(), &canvas->GetTransform());
  copy.Get<Button>()->Click();
  DestroyNow(&copy);
  button.Clicked.RemoveAll();
  button.Click();
  EXPECT_THAT(counter.calls, ElementsAre("layout 7", "layout 7"));

  button.SetInteractable(false);
  Tap({50, 25});
  button.SetInteractable(true);
  CanvasGroup& group = canvas->Owner()->Add<CanvasGroup>();
  group.SetInteractable(false);
  Tap({50, 25});
  EXPECT_EQ(counter.calls.size(), 2);
  EXPECT_EQ(button.GetState(), Selectable::State::Disabled);
}

TEST_F(WidgetTest, AButtonSpringsBackUnderAFingerThatLeavesIt) {
  using State = Selectable::State;
  Button& button = AddWithImage<Button>({0, 0, 100, 50});
  Step();
  Press({50, 25});
  EXPECT_EQ(button.GetState(), State::Pressed);
  Move({300, 25});
  EXPECT_EQ(button.GetState(), State::Normal);
  Move({50, 25});
  EXPECT_EQ(button.GetState(), State::Pressed);
  Release();
  EXPECT_EQ(button.GetState(), State::Highlighted);
}

TEST_F(WidgetTest, AGroupHasOneToggleOn) {
  ToggleGroup& group = Add<ToggleGroup>({0, 0, 1, 1});
  std::vector<std::string> heard;
  std::vector<Toggle*> toggles;
  for (int i = 0; i < 3; ++i) {
    Toggle& toggle = AddWithImage<Toggle>({float(i) * 100, 0, 100, 50});
    Image& mark = Add<Image>({0, 0, 10, 10}, &toggle.GetTransform());
    toggle.SetOnGraphic(&mark);
    toggle.SetGroup(&group);
    toggle.Changed.Add(
        {&toggle, [&heard, i](bool on) { heard.push_back(std::to_string(i) + (on ? "+" : "-")); }});
    toggles.push_back(&toggle);
  }
  Step();
  Tap({50, 25});
  Tap({150, 25});
  Tap({150, 25});  // the last one stays on
  EXPECT_THAT(heard, ElementsAre("0+", "0-", "1+"));
  EXPECT_FALSE(toggles[0]->OnGraphic()->Enabled());
  EXPECT_TRUE(toggles[1]->OnGraphic()->Enabled());
  toggles[2]->SetIsOnQuietly(true);
  EXPECT_EQ(heard.size(), 3);
  EXPECT_EQ(group.TogglesOn(), std::vector<Ref<Toggle>>{toggles[2]});
  group.SetAllOff();
  EXPECT_FALSE(group.AnyOn());
}

TEST_F(WidgetTest, ASliderFollowsTheFinger) {
  Slider& slider = AddWithImage<Slider>({100, 0, 200, 20});
  Image& handle = Add<Image>({0, 0, 20, 0}, &slider.GetTransform());
  slider.SetMax(10);
  slider.SetHandle(&handle.GetRect());
  std::vector<float> heard;
  slider.Changed.Add({&slider, [&](float value) { heard.push_back(value); }});
  Step();
  Press({150, 10});
  EXPECT_FLOAT_EQ(slider.Value(), 2.5f);
  Move({400, 10});
  Release();
  EXPECT_EQ(slider.Value(), 10);
  slider.SetValueQuietly(4);
  slider.SetWholeNumbers(true);
  slider.SetValue(6.6f);
  slider.SetValue(7);
  EXPECT_THAT(heard, ElementsAre(2.5f, 10, 7));
  EXPECT_FLOAT_EQ(handle.GetRect().AnchorMin().x, 0.7f);
}

struct InputFieldTest : WidgetTest {
  InputFieldTest() : field(AddWithImage<InputField>({0, 0, 200, 30})) {
    Text& text = Add<Text>({0, 0, 200, 30}, &field.GetTransform());
    placeholder = &Add<Text>({0, 0, 200, 30}, &field.GetTransform());
    field.SetText(&text);
    field.SetPlaceholder(placeholder);
    field.Changed.Add({&field, [this](const std::string& content) { changes.push_back(content); }});
    field.Ended.Add({&field, [this](const std::string& content) { ended.push_back(content); }});
    field.Submitted.Add({&field, [this](const std::string& content) { submitted.push_back(content); }});
    Step();
  }
  ~InputFieldTest() override { field.EndEditing(); }

  void Type(const std::string& text) {
    input.Type(text);
    Step();
  }
  void Strike(Key key, bool withControl = false, bool withShift = false) {
    input.PressKey(key, withControl, withShift);
    input.ReleaseKey(key);
    Step(2);
  }

  InputField& field;
  Text* placeholder;
  std::vector<std::string> changes, ended, submitted;
};

TEST_F(InputFieldTest, TakesWhatIsTyped) {
  Type("lost");  // not focused
  EXPECT_EQ(field.Content(), "");
  EXPECT_TRUE(placeholder->Enabled());
  Tap({50, 15});
  EXPECT_TRUE(field.IsFocused());
  Type("Grüße 中");
  EXPECT_FALSE(placeholder->Enabled());
  EXPECT_EQ(field.Caret(), 7);
  Strike(Key::Backspace);
  Strike(Key::Home);
  Strike(Key::Right, false, true);
  Type("g");
  EXPECT_THAT(changes, ElementsAre("Grüße 中", "Grüße ", "rüße ", "grüße "));
  Strike(Key::Enter);
  EXPECT_FALSE(field.IsFocused());
  EXPECT_THAT(ended, ElementsAre("grüße "));
  EXPECT_EQ(submitted, ended);
  field.SetContent("grüße ");
  EXPECT_EQ(changes.size(), 4);  // the same
}

TEST_F(InputFieldTest, KeepsTheBackKeyThatEndsItToItself) {
  field.Focus();
  for (const bool isBackKey : {false, true}) {
    input.PressKey(Key::Back);
    input.ReleaseKey(Key::Back);
    Step();
    EXPECT_FALSE(field.IsFocused());
    Step();
    EXPECT_EQ(input.IsReleased(Key::Back), isBackKey);
  }
}

TEST_F(InputFieldTest, WritesWhatIsOpenInTheInputMethod) {
  field.Focus();
  Type("chào ");
  input.Compose("bán");
  Step();
  Tap({700, 500});  // a button that sends it
  EXPECT_THAT(ended, ElementsAre("chào bán"));
  field.Focus();
  input.Compose(" em");
  Step();
  input.Type(" em");  // the method finishes it for Enter
  Strike(Key::Enter);
  EXPECT_THAT(submitted, ElementsAre("chào bán em"));
  field.Focus();
  input.Compose(" nhé");
  Step();
  Tap({1, 15});
  EXPECT_EQ(field.Content(), "chào bán em nhé");
  EXPECT_TRUE(field.IsFocused());
  EXPECT_EQ(field.Caret(), 0);
}

TEST_F(InputFieldTest, CopiesAndPastes) {
  field.SetContent("one two");
  field.Focus();
  field.Select(4, 7);
  Strike(Key('x'), true);
  EXPECT_EQ(field.Content(), "one ");
  EXPECT_EQ(Desktop::Current().Clipboard(), "two");
  Strike(Key('v'), true);
  Strike(Key('v'), true);
  input.Type("!");
  Press({700, 500});  // somewhere else, within the same frame
  Step();
  EXPECT_EQ(field.Content(), "one twotwo!");
  EXPECT_FALSE(field.IsFocused());
  EXPECT_EQ(ended.size(), 1);
  EXPECT_TRUE(submitted.empty());
}

TEST_F(InputFieldTest, TakesOnlyWhatFits) {
  using Type = InputField::ContentType;
  const struct {
    Type type;
    std::string typed, taken;
  } cases[] = {{Type::Integer, "-1-2.5x", "-125"},         {Type::Decimal, "1.2.3", "1.23"},
               {Type::Alphanumeric, "a b-ü9", "ab9"},      {Type::Pin, "12ab34", "1234"},
               {Type::Email, "a b@c@d.e", "ab@cd.e"},      {Type::Standard, "a\nb", "a b"},
               {Type::Standard, "1234567890", "12345678"}, {Type::Standard, "1234567\U0001F600", "1234567"}};
  field.SetCharacterLimit(8);
  field.Focus();
  for (const auto& [type, typed, taken] : cases) {
    field.SetContent("");
    field.SetContentType(type);
    InputFieldTest::Type(typed);
    EXPECT_EQ(field.Content(), taken) << typed;
  }
  field.SetContent("1234567\U0001F600");
  EXPECT_EQ(field.Content(), "1234567");
  field.SetContentType(Type::Password);
  field.SetContent("secret");
  input.Compose("ly");
  Step();
  EXPECT_EQ(field.GetText()->Content(), "********");
}

TEST_F(InputFieldTest, ATapKeepsSelectedWhatIsTypedAnew) {
  const auto typeAfterATap = [&] {
    Tap({190, 15});
    Type("7");
    Strike(Key::Enter);
    return field.Content();
  };
  field.SetContent("Ann");
  EXPECT_EQ(typeAfterATap(), "Ann7");
  field.Select(0, 4);
  EXPECT_EQ(typeAfterATap(), "7");
  EXPECT_EQ(typeAfterATap(), "77");
  field.SetContentType(InputField::ContentType::Integer);
  EXPECT_EQ(typeAfterATap(), "7") << "a number";
  Tap({190, 15});
  EXPECT_EQ(typeAfterATap(), "7") << "a double click";
}

TEST_F(InputFieldTest, AClickSoonAfterADragPlacesTheCaret) {
  field.SetContent("one two");
  field.Focus();
  Press({1, 15});
  Move({25, 15});
  Release();
  Tap({190, 15});
  Type("!");
  EXPECT_EQ(field.Content(), "one two!");
}

TEST_F(InputFieldTest, KeepsTheCaretInView) {
  field.Focus();
  Type("what was as long, and has been sent meanwhile");
  field.SetContent("a text");
  EXPECT_EQ(field.GetText()->Content(), "a text");
  Type(" that is a good deal longer than the field is wide");
  EXPECT_THAT(field.GetText()->Content(), testing::EndsWith("is wide"));
  EXPECT_LE(field.GetText()->PreferredWidth(), 200);
  Strike(Key::Home);
  const std::string shown = field.GetText()->Content();
  EXPECT_THAT(shown, testing::StartsWith("a text"));
  Press({0, 15});
  Move({300, 15});  // a quick swipe past the edge
  Release();
  Strike(Key('c'), true);
  EXPECT_EQ(Desktop::Current().Clipboard(), shown);
  field.EndEditing();
  field.GetText()->GetRect().SetWidth(700);
  field.GetRect().SetWidth(700);
  Step();
  EXPECT_EQ(field.GetText()->Content(), field.Content());
}

TEST_F(InputFieldTest, CutsNoCharacter) {
  field.Focus();
  for (int i = 0; i < 40; ++i) Type("\U0001F600");
  EXPECT_THAT(field.GetText()->Content(), testing::StartsWith("\U0001F600"));
}

TEST_F(InputFieldTest, HomeAndEndKeepToTheLine) {
  field.SetLineType(InputField::LineType::Several);
  field.Focus();
  Type("one\ntwo\nthree");
  const auto caretAfter = [&](int from, Key key, bool withControl = false) {
    field.SetCaret(from);
    Strike(key, withControl);
    return field.Caret();
  };
  EXPECT_EQ(caretAfter(5, Key::Home), 4);
  EXPECT_EQ(caretAfter(5, Key::End), 7);
  EXPECT_EQ(caretAfter(5, Key::Home, true), 0);
  EXPECT_EQ(caretAfter(5, Key::End, true), 13);
  field.SetContent("a line that goes on below, as the field isn't wide enough for it");
  const int end = caretAfter(0, Key::End);
  EXPECT_EQ(field.Content()[end], ' ');
  EXPECT_EQ(caretAfter(end + 1, Key::Home), end + 1);
}

TEST_F(InputFieldTest, ReachesLinesThatItHasNoRoomFor) {
  Clock::LetRealTimeFollowFrames(true);
  field.SetLineType(InputField::LineType::Several);
  Text& label = *field.GetText();
  label.GetRect().SetHeight(std::ceil(label.PreferredHeight()) * 2);
  field.Focus();
  Type("1\n2\n3\n4\n5");
  EXPECT_EQ(label.Content(), "4\n5");
  for (int i = 0; i < 3; ++i) Strike(Key::Up);
  EXPECT_EQ(label.Content(), "2\n3");
  input.TurnWheel({0, -1});
  Step();
  EXPECT_EQ(label.Content(), "3\n4");
  Press({5, 20});
  Move({5, 100});
  Step(20);  // while the finger rests beyond the edge
  EXPECT_EQ(label.Content(), "1\n2");
  Release();
  field.EndEditing();
  EXPECT_EQ(label.Content(), "1\n2");
  Clock::LetRealTimeFollowFrames(false);
}

}  // namespace
}  // namespace engine
