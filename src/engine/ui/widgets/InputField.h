#pragma once

#include <string>

#include "engine/ui/events/WidgetEvent.h"
#include "engine/ui/widgets/Selectable.h"

namespace engine {

class MeshGraphic;
class Text;

// A line or more of text that the player types. Positions and limits count 16-bit units.
class InputField : public Selectable, public PointerClickHandler, public DragHandler {
 public:
  enum class ContentType { Standard, Integer, Decimal, Alphanumeric, Name, Email, Password, Pin };
  enum class LineType { Single, MultiSubmit, MultiNewline };  // what Enter does: submit, submit, a new line

  // After each change, also when code writes a different text.
  WidgetEvent<std::string> Changed;
  // The player is done: Enter, or the focus went elsewhere.
  WidgetEvent<std::string> Ended;

  const std::string& Content() const { return content_; }
  void SetContent(const std::string& content) { Set(content, true); }
  void SetContentQuietly(const std::string& content) { Set(content, false); }

  // The label that shows the text, and what is shown while there is none.
  Text* GetText() const { return text_; }
  void SetText(Text* text);
  Graphic* Placeholder() const { return placeholder_; }
  void SetPlaceholder(Graphic* placeholder);

  ContentType GetContentType() const { return contentType_; }
  void SetContentType(ContentType type);
  LineType GetLineType() const { return lineType_; }
  void SetLineType(LineType type);
  int CharacterLimit() const { return characterLimit_; }  // 0: none
  void SetCharacterLimit(int limit);
  bool IsReadOnly() const { return isReadOnly_; }
  void SetIsReadOnly(bool is) { isReadOnly_ = is; }
  const Color& SelectionColor() const { return selectionColor_; }
  void SetSelectionColor(const Color& color) { selectionColor_ = color; }

  bool IsFocused() const { return isFocused_; }
  void Focus();
  void EndEditing();

  int Caret() const { return caret_; }
  void SetCaret(int position);  // nothing is selected then
  // The selection lies between the caret and this.
  int SelectionStart() const { return selection_; }
  void Select(int from, int to);
  void SelectAll();

  void OnPointerDown(PointerEvent& event) override;
  void OnPointerClick(PointerEvent& event) override;
  void OnBeginDrag(PointerEvent& event) override;
  void OnDrag(PointerEvent& event) override;

 private:
  friend void Describe(Class<InputField>& type);
  void OnStep() override;
  void Leave() override;
  void Set(const std::string& content, bool tells);
  void Edit();  // what was typed in this frame
  void Insert(std::u16string_view text);
  void Erase(int from, int to);
  void MoveCaret(int to, bool selects);
  bool Accepts(std::u16string_view before, char16_t unit) const;
  void ShowText();
  void ShowCaret();
  int UnitUnder(const PointerEvent& event);

  std::string content_;
  std::u16string units_;  // the same
  Ref<Text> text_;
  Ref<Graphic> placeholder_;
  Ref<MeshGraphic> caretGraphic_;
  ContentType contentType_ = ContentType::Standard;
  LineType lineType_ = LineType::Single;
  int characterLimit_ = 0;
  bool isReadOnly_ = false;
  Color selectionColor_{0.66f, 0.81f, 1, 0.75f};

  bool isFocused_ = false;
  int caret_ = 0, selection_ = 0;
  float lastMove_ = 0;  // the caret blinks from then on
  int scroll_ = 0;      // the first unit that shows
};

}  // namespace engine
