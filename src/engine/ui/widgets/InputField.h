#pragma once

#include <string>

#include "engine/ui/events/WidgetEvent.h"
#include "engine/ui/text/TextGenerator.h"
#include "engine/ui/widgets/Selectable.h"

namespace engine {

class Text;

// A text that the player types. Positions and limits count 16-bit units.
class InputField : public Selectable, public PointerClickHandler, public DragHandler, public WheelHandler {
 public:
  // What may be typed; a password shows as stars.
  enum class ContentType { Standard, Integer, Decimal, Alphanumeric, Name, Email, Password, Pin };
  // Enter ends a single line, and begins a new one otherwise.
  enum class LineType { Single, Several };

  // After each change, also when code writes a different text.
  WidgetEvent<std::string> Changed;
  // The player is done: by Enter, or by touching something else.
  WidgetEvent<std::string> Ended;
  // After that, if it was by Enter.
  WidgetEvent<std::string> Submitted;

  const std::string& Content() const { return content_; }
  void SetContent(const std::string& content) { Set(content, true); }

  // The label that shows it, and what shows while there is nothing.
  Text* GetText() const { return text_; }
  void SetText(Text* text);
  Graphic* Placeholder() const { return placeholder_; }
  void SetPlaceholder(Graphic* placeholder);

  ContentType GetContentType() const { return contentType_; }
  void SetContentType(ContentType type);
  LineType GetLineType() const { return lineType_; }
  void SetLineType(LineType type);
  int CharacterLimit() const { return characterLimit_; }  // 0: none
  void SetCharacterLimit(int limit) { characterLimit_ = limit; }
  bool IsReadOnly() const { return isReadOnly_; }
  void SetIsReadOnly(bool is) { isReadOnly_ = is; }

  bool IsFocused() const { return isFocused_; }
  void Focus();
  void EndEditing();

  // The text between the caret and the selection's other end is selected.
  int Caret() const { return caret_; }
  void Select(int from, int to);
  void SetCaret(int position) { Select(position, position); }

  void OnPointerDown(PointerEvent& event) override;
  void OnPointerClick(PointerEvent& event) override;
  void OnDrag(PointerEvent& event) override;
  void OnEndDrag(PointerEvent& event) override;
  void OnWheel(PointerEvent& event) override;

 private:
  friend void Describe(Class<InputField>& type);
  class CaretGraphic;

  void Enter() override;
  void Leave() override;
  void OnStep() override;
  void OnResized() override { Show(); }

  void SetAuthoredContent(const std::string& content) { Set(content, false); }  // as the layout has it
  void Set(const std::string& content, bool tells);
  void Write(std::u16string units, bool tells = true);
  void Compose(const std::u16string& text);
  void Type(std::u16string_view text);
  void PressKey(int key, bool withControl, bool withShift);
  void Erase(int from, int to);
  void Move(int to, bool selects);
  int Beside(int position, int step) const;  // whole characters only
  int AboveOrBelow(int step) const;
  int EdgeOfLine(bool isEnd) const;
  bool Accepts(std::u16string_view units, int at, char16_t unit) const;
  int UnitUnder(const PointerEvent& event) const;
  int EdgePassed(const PointerEvent& event) const;
  void Show(bool withCaret = true);
  void CutLine(std::u16string& shown, int caret);
  void CutLines(std::u16string& shown, int caret);
  void BuildCaret(UiMesh& mesh) const;

  std::string content_;
  std::u16string units_;  // the content in UTF-16
  std::u16string composition_;
  Ref<Text> text_;
  Ref<Graphic> placeholder_;
  Ref<CaretGraphic> caretGraphic_;
  ContentType contentType_ = ContentType::Standard;
  LineType lineType_ = LineType::Single;
  int characterLimit_ = 0;
  bool isReadOnly_ = false;

  bool isFocused_ = false;
  int caret_ = 0, selection_ = 0;
  int scroll_ = 0;       // the first unit that shows
  TextGenerator whole_;  // with what the label has no room for
  int edgePassed_ = 0;   // by a finger that selects: -1 the first, 1 the last
  double lastMove_ = 0;
  bool isCaretShown_ = false;  // it blinks
};

}  // namespace engine
