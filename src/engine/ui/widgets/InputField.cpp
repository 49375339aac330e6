#include "engine/ui/widgets/InputField.h"

#include <unicode/utf16.h>

#include <algorithm>
#include <cmath>

#include "engine/codecs/Unicode.h"
#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/input/Input.h"
#include "engine/platform/Desktop.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Ui.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/ScrollView.h"

namespace engine {

// Lies over the label and shows the caret and the selection.
class InputField::CaretGraphic : public Graphic {
 public:
  Ref<InputField> field;

 private:
  void BuildMesh(UiMesh& mesh) override {
    if (field) field->BuildCaret(mesh);
  }
};

// ---------------------------------------------------------------- content

static bool IsWithinCharacter(std::u16string_view units, int position) {
  return position > 0 && position < static_cast<int>(units.size()) && U16_IS_TRAIL(units[position]);
}

void InputField::Set(const std::string& content, bool tells) {
  std::u16string units = ToUtf16(content);
  if (characterLimit_ > 0 && units.size() > static_cast<size_t>(characterLimit_))
    units.resize(characterLimit_ - IsWithinCharacter(units, characterLimit_));
  Write(std::move(units), tells);
}

void InputField::Write(std::u16string units, bool tells) {
  if (units_ == units) return;
  units_ = std::move(units);
  content_ = ToUtf8(units_);
  const int length = static_cast<int>(units_.size());
  caret_ = std::min(caret_, length);
  selection_ = std::min(selection_, length);
  Show();
  if (tells) Changed.Raise(content_);
}

static bool IsDigit(char16_t unit) {
  return unit >= u'0' && unit <= u'9';
}
static bool IsLetter(char16_t unit) {
  return (unit >= u'a' && unit <= u'z') || (unit >= u'A' && unit <= u'Z');
}

bool InputField::Accepts(std::u16string_view units, int at, char16_t unit) const {
  const bool isFirst = at == 0;
  const auto hasNo = [&](char16_t other) { return units.find(other) == std::u16string_view::npos; };
  const auto isOneOf = [&](std::u16string_view others) {
    return others.find(unit) != std::u16string_view::npos;
  };
  switch (contentType_) {
    case ContentType::Integer:
      return IsDigit(unit) || (unit == u'-' && isFirst);
    case ContentType::Decimal:
      return IsDigit(unit) || (unit == u'-' && isFirst) || (unit == u'.' && hasNo(u'.'));
    case ContentType::Alphanumeric:
      return IsDigit(unit) || IsLetter(unit);
    case ContentType::Name:
      return unit > 127 || IsLetter(unit) || (!isFirst && isOneOf(u" '-"));
    case ContentType::Email:
      return IsDigit(unit) || IsLetter(unit) || isOneOf(u"!#$%&'*+-/=?^_`{|}~.") ||
             (unit == u'@' && hasNo(u'@'));
    case ContentType::Pin:
      return IsDigit(unit);
    case ContentType::Standard:
    case ContentType::Password:
      return unit >= u' ' || (unit == u'\n' && lineType_ == LineType::Several);
  }
  return true;
}

void InputField::SetText(Text* text) {
  text_ = text;
  Show();
}
void InputField::SetPlaceholder(Graphic* placeholder) {
  placeholder_ = placeholder;
  Show();
}
void InputField::SetContentType(ContentType type) {
  contentType_ = type;
  Show();
}
void InputField::SetLineType(LineType type) {
  lineType_ = type;
  Show();
}

// ---------------------------------------------------------------- editing

void InputField::Focus() {
  if (isFocused_ || !IsUsable()) return;
  isFocused_ = true;
  lastMove_ = Clock::Real();
  const auto corners = GetRect().Corners();
  Input::Current().StartTyping(
      {corners[0].x, corners[0].y, corners[2].x - corners[0].x, corners[2].y - corners[0].y});
  Show();
}

void InputField::EndEditing() {
  if (!std::exchange(isFocused_, false)) return;
  Input::Current().StopTyping();
  if (!composition_.empty()) Type(std::exchange(composition_, {}));  // the player takes it for written
  selection_ = caret_;
  edgePassed_ = 0;
  Show();
  Ended.Raise(content_);
}

void InputField::OnStep() {
  if (!isFocused_) return;
  const Input& input = Input::Current();
  for (const Touch& touch : input.Touches()) {
    if (touch.phase != Touch::Phase::Began) continue;
    const std::vector<Ref<Graphic>> hits = Ui::Pick(touch.position);
    if (hits.empty() || !hits.front()->GetTransform().IsBelow(&GetTransform())) return EndEditing();
  }
  for (const Input::Stroke& stroke : std::vector(input.Strokes())) {
    if (!isFocused_) return;
    if (stroke.key != Key::None) {
      PressKey(static_cast<int>(stroke.key), stroke.withControl, stroke.withShift);
    } else {
      Compose({});  // this is what has become of it
      Type(ToUtf16(stroke.text));
    }
  }
  constexpr float pace = 0.05f;  // seconds
  if (edgePassed_ != 0 && Clock::Real() - lastMove_ >= pace)
    Move(lineType_ == LineType::Several ? AboveOrBelow(edgePassed_) : Beside(caret_, edgePassed_), true);
  Compose(ToUtf16(input.Composition()));
  const bool isShown = std::fmod(Clock::Real() - lastMove_, 1.0) < 0.5f;
  if (std::exchange(isCaretShown_, isShown) != isShown && caretGraphic_) caretGraphic_->MarkVertices();
}

void InputField::Compose(const std::u16string& text) {
  if (std::exchange(composition_, text) != text) Show();
}

void InputField::Type(std::u16string_view text) {
  if (isReadOnly_) return;
  Erase(std::min(caret_, selection_), std::max(caret_, selection_));
  std::u16string units = units_;
  int at = caret_;
  for (char16_t unit : text) {
    if (unit == u'\n' && lineType_ == LineType::Single) unit = u' ';
    if (!Accepts(units, at, unit)) continue;
    if (characterLimit_ > 0 && static_cast<int>(units.size()) >= characterLimit_) break;
    units.insert(units.begin() + at++, unit);
  }
  // Half a character would be left where the limit falls into one.
  if (at > 0 && U16_IS_LEAD(units[at - 1])) units.erase(--at, 1);
  caret_ = selection_ = at;
  lastMove_ = Clock::Real();
  Write(std::move(units));
}

void InputField::Erase(int from, int to) {
  if (isReadOnly_ || from >= to) return;
  std::u16string units = units_;
  units.erase(from, to - from);
  caret_ = selection_ = from;
  Write(std::move(units));
}

int InputField::Beside(int position, int step) const {
  position += step;
  if (IsWithinCharacter(units_, position)) position += step;
  return std::clamp(position, 0, static_cast<int>(units_.size()));
}

int InputField::AboveOrBelow(int step) const {
  if (whole_.Units().size() <= static_cast<size_t>(caret_)) return caret_;
  const int line = whole_.LineOf(caret_) + step;
  if (line < 0) return 0;
  if (line >= std::ssize(whole_.Lines())) return static_cast<int>(units_.size());
  return whole_.UnitAt({whole_.Units()[caret_].cursor.x, whole_.Lines()[line].top - 1});
}

// Of the line with the caret. A wrapped one ends before its last unit: the place behind that begins the next
// line.
int InputField::EdgeOfLine(bool isEnd) const {
  const std::vector<TextGenerator::Line>& lines = whole_.Lines();
  const int line = whole_.LineOf(caret_) + isEnd;
  if (line >= std::ssize(lines)) return isEnd ? static_cast<int>(units_.size()) : 0;
  return isEnd ? Beside(lines[line].start, -1) : lines[line].start;
}

void InputField::PressKey(int key, bool withControl, bool withShift) {
  const int from = std::min(caret_, selection_), to = std::max(caret_, selection_);
  const int length = static_cast<int>(units_.size());
  switch (static_cast<Key>(key)) {
    case Key::Backspace:
      return Erase(from == to ? Beside(from, -1) : from, to);
    case Key::Delete:
      return Erase(from, from == to ? Beside(to, 1) : to);
    case Key::Left:
      return Move(from == to || withShift ? Beside(caret_, -1) : from, withShift);
    case Key::Right:
      return Move(from == to || withShift ? Beside(caret_, 1) : to, withShift);
    case Key::Up:
    case Key::Down:
      if (lineType_ == LineType::Several)
        Move(AboveOrBelow(static_cast<Key>(key) == Key::Up ? -1 : 1), withShift);
      return;
    case Key::Home:
      return Move(withControl ? 0 : EdgeOfLine(false), withShift);
    case Key::End:
      return Move(withControl ? length : EdgeOfLine(true), withShift);
    case Key::Enter:
      if (lineType_ == LineType::Several) return Type(u"\n");
      EndEditing();
      return Submitted.Raise(content_);
    case Key::Escape:
      Input::Current().Swallow(Key::Escape);  // or the screen would close, too
      return EndEditing();
    default:
      break;
  }
  if (!withControl) return;
  Desktop& desktop = Desktop::Current();
  if (key == 'a') return Select(0, length);
  if (key == 'v') return Type(ToUtf16(desktop.Clipboard()));
  if ((key != 'c' && key != 'x') || from == to || contentType_ == ContentType::Password) return;
  desktop.SetClipboard(ToUtf8(std::u16string_view(units_).substr(from, to - from)));
  if (key == 'x') Erase(from, to);
}

void InputField::Move(int to, bool selects) {
  Select(selects ? selection_ : to, to);
}

void InputField::Select(int from, int to) {
  const int length = static_cast<int>(units_.size());
  selection_ = std::clamp(from, 0, length);
  caret_ = std::clamp(to, 0, length);
  lastMove_ = Clock::Real();
  Show();
}

// ---------------------------------------------------------------- pointer

int InputField::UnitUnder(const PointerEvent& event) const {
  Vector2 point;
  if (!text_ || !ScreenToLocal(text_->GetRect(), event.position, event.camera, point)) return caret_;
  const int unit = text_->Generator().UnitAt(point * text_->PixelsPerUnit());
  return std::min(scroll_ + unit, static_cast<int>(units_.size()));
}

void InputField::OnPointerDown(PointerEvent& event) {
  Selectable::OnPointerDown(event);
  if (!composition_.empty()) EndEditing();  // or it would move with the caret; the click takes up from there
  constexpr float doubleClick = 0.5f;       // seconds; its second press leaves what the first has selected
  if (isFocused_ && (caret_ == selection_ || Clock::Real() - lastMove_ > doubleClick))
    SetCaret(UnitUnder(event));
}
void InputField::OnPointerClick(PointerEvent& event) {
  if (isFocused_ || !IsUsable()) return;
  using enum ContentType;
  const bool isNumber = contentType_ == Integer || contentType_ == Decimal || contentType_ == Pin;
  if (isNumber)  // most players want another one
    Select(0, static_cast<int>(units_.size()));
  else if (caret_ == selection_)  // or else code has selected what shall be typed anew
    caret_ = selection_ = UnitUnder(event);
  Focus();
}
void InputField::OnDrag(PointerEvent& event) {
  if (!isFocused_) return;
  // Up to an edge at once, and on from there letter by letter.
  const int before = std::exchange(edgePassed_, EdgePassed(event));
  if (edgePassed_ == 0 || edgePassed_ != before) Select(selection_, UnitUnder(event));
}
void InputField::OnEndDrag(PointerEvent&) {
  edgePassed_ = 0;
  lastMove_ -= 1;  // or a press soon afterwards would count as the second of a double click
}

int InputField::EdgePassed(const PointerEvent& event) const {
  Vector2 point;
  if (!text_ || !ScreenToLocal(text_->GetRect(), event.position, event.camera, point)) return 0;
  const Rect area = text_->GetRect().Area();
  if (lineType_ == LineType::Several) return point.y > area.Top() ? -1 : point.y < area.Bottom() ? 1 : 0;
  return point.x < area.Left() ? -1 : point.x > area.Right() ? 1 : 0;
}

// At its end the view around it goes on.
void InputField::OnWheel(PointerEvent& event) {
  const int before = scroll_;
  if (lineType_ == LineType::Several && text_) {
    const int line = whole_.LineOf(scroll_) - static_cast<int>(std::lround(event.wheel.y));
    scroll_ = whole_.Lines()[std::clamp(line, 0, static_cast<int>(whole_.Lines().size()) - 1)].start;
    Show(false);
  }
  const Ref<ScrollView> around = Owner()->GetAbove<ScrollView>();
  if (scroll_ == before && around) around->OnWheel(event);
}

// ---------------------------------------------------------------- what shows

void InputField::Enter() {
  Selectable::Enter();
  Show();
}
void InputField::Leave() {
  Guarded(*this, [this] { EndEditing(); });
  Selectable::Leave();
}

void InputField::Show(bool withCaret) {
  if (!text_ || !Owner()) return;
  std::u16string shown = units_;
  shown.insert(caret_, composition_);
  if (contentType_ == ContentType::Password || contentType_ == ContentType::Pin)
    shown.assign(shown.size(), u'*');
  if (placeholder_) placeholder_->SetEnabled(shown.empty());

  text_->SetIsRich(false);
  text_->SetWraps(lineType_ == LineType::Several);
  whole_.Generate(shown, text_->Settings());
  const int caret = caret_ + static_cast<int>(composition_.size());
  lineType_ == LineType::Several ? CutLines(shown, withCaret && isFocused_ ? caret : scroll_)
                                 : CutLine(shown, caret);
  text_->SetContent(ToUtf8(shown));

  if (!caretGraphic_ && isFocused_) {
    SceneObject& object = SceneObject::NewRect("Caret", &text_->GetTransform());
    object.GetRect()->SetAnchorMin({0, 0});
    object.GetRect()->SetAnchorMax({1, 1});
    object.GetRect()->SetSizeDelta({0, 0});
    object.GetRect()->SetPivot(text_->GetRect().Pivot());
    caretGraphic_ = &object.Add<CaretGraphic>();
    caretGraphic_->field = this;
    caretGraphic_->SetIsTarget(false);
  }
  isCaretShown_ = true;
  if (caretGraphic_) caretGraphic_->MarkVertices();
}

// To as much as the label holds, with the caret in it.
void InputField::CutLine(std::u16string& shown, int caret) {
  const float room = text_->GetRect().Size().x * text_->PixelsPerUnit();
  const auto place = [&](int unit) { return whole_.Units()[unit].cursor.x; };
  scroll_ = isFocused_ ? std::min(scroll_, caret) : 0;
  while (scroll_ < caret && place(caret) - place(scroll_) > room) ++scroll_;
  int end = static_cast<int>(shown.size());
  while (scroll_ > 0 && place(end) - place(scroll_ - 1) <= room) --scroll_;
  while (end > caret && end > scroll_ + 1 && place(end) - place(scroll_) > room) --end;
  for (int* cut : {&scroll_, &end})
    if (IsWithinCharacter(shown, *cut)) ++*cut;
  shown = shown.substr(scroll_, end - scroll_);
}

void InputField::CutLines(std::u16string& shown, int caret) {
  const std::vector<TextGenerator::Line>& lines = whole_.Lines();
  const float room = text_->GetRect().Size().y * text_->PixelsPerUnit() + 0.5f;
  const auto holds = [&](int from, int to) {
    return lines[from].top - lines[to].top + lines[to].height <= room;
  };
  const int last = static_cast<int>(lines.size()) - 1, wanted = whole_.LineOf(caret);
  int first = std::min(whole_.LineOf(scroll_), wanted);
  while (first < wanted && !holds(first, wanted)) ++first;
  while (first > 0 && holds(first - 1, last)) --first;
  int end = first;
  while (end < last && holds(first, end + 1)) ++end;
  scroll_ = lines[first].start;
  if (end < last) shown.resize(lines[end + 1].start);
  if (end < last && shown.back() == u'\n') shown.pop_back();  // or an empty line would follow
  shown.erase(0, scroll_);
}

// The label was laid out before: it comes earlier in the tree.
void InputField::BuildCaret(UiMesh& mesh) const {
  const std::vector<TextGenerator::Unit>& units = text_->Generator().Units();
  if (!isFocused_ || units.empty()) return;
  const float unit = 1 / text_->PixelsPerUnit();
  const int last = static_cast<int>(units.size()) - 1;
  const auto shown = [&](int position) { return std::clamp(position - scroll_, 0, last); };
  const auto add = [&](int from, float width, uint32_t color) {
    const TextGenerator::Line& line = text_->Generator().Lines()[text_->Generator().LineOf(from)];
    mesh.AddQuad({units[from].cursor.x * unit, (line.top - line.height) * unit, width, line.height * unit},
                 {}, color);
  };
  const Color& color = text_->GetColor();
  const int from = shown(std::min(caret_, selection_)), to = shown(std::max(caret_, selection_));
  for (int i = from; i < to; ++i) add(i, units[i].advance * unit, PaintColor({0.4f, 0.6f, 1, 0.4f}));
  const int caret = caret_ - scroll_;
  if (isCaretShown_ && caret >= 0 && caret <= last)  // the wheel may have taken it out of view
    add(shown(caret_ + static_cast<int>(composition_.size())), std::max(1.0f, 1 * unit), PaintColor(color));
}

void Describe(Class<InputField>& type) {
  using I = InputField;
  using enum InputField::ContentType;
  using enum InputField::LineType;
  type.Base<Selectable>()
      .Scriptable()
      .Enum<Standard, Integer, Decimal, Alphanumeric, Name, Email, Password, Pin>()
      .Enum<Single, Several>()
      .Field<&I::GetText, &I::SetText>("Text")
      .Field<&I::Placeholder, &I::SetPlaceholder>()
      .Field<&I::GetContentType, &I::SetContentType>("ContentType")
      .Field<&I::GetLineType, &I::SetLineType>("LineType")
      .Field<&I::CharacterLimit, &I::SetCharacterLimit>()
      .Field<&I::IsReadOnly, &I::SetIsReadOnly>()
      .Field<&I::Content, &I::SetAuthoredContent>()
      .Property<&I::Content, &I::SetContent>()  // for scripts
      .Field<&I::Changed>()
      .Field<&I::Ended>()
      .Field<&I::Submitted>()
      .Property<&I::IsFocused>()
      .Property<&I::Caret, &I::SetCaret>()
      .Method<&I::Select>()
      .Method<&I::Focus>()
      .Method<&I::EndEditing>();
}

}  // namespace engine
