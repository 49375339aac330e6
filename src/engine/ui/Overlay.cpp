/*
 * Lets code ask for labels, buttons and text fields by rectangle on every frame, while lasting
 * widgets stand behind the calls. Request finds a widget by kind and area, or makes one, and
 * stamps it with the frame. OnLateStep destroys those whose stamp has grown too old, so a caller
 * removes a widget by no longer asking for it. Clicks arrive through a callback between calls and
 * wait in the widget until the next call reads them.
 */
#include "engine/ui/Overlay.h"

#include <algorithm>

#include "engine/core/Clock.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Images.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/Button.h"
#include "engine/ui/widgets/InputField.h"

namespace engine {
namespace {

// Keeps the widgets from one frame to the next, and drops those that nobody asked for again.
class OverlayWidgets : public Behaviour {
 public:
  enum class Kind { Label, Button, TextField };
  struct Widget {
    Kind kind;
    Rect area;
    Ref<SceneObject> object;
    Ref<Text> text;
    int frame = 0;
    bool isClicked = false;
  };

  static OverlayWidgets& Current() {
    // Filled at the first request, and again whenever the reference has become empty.
    static Ref<OverlayWidgets> current;
    if (!current) {
      SceneObject& object = SceneObject::NewRect("DeveloperOverlay");
      Scenes::Keep(object);
      object.Add<Canvas>().SetSortingOrder(INT16_MAX);
      current = &object.Add<OverlayWidgets>();
    }
    return *current;
  }

  Widget& Request(Kind kind, const Rect& area) {
    const auto isIt = [&](const std::unique_ptr<Widget>& each) {
      // Kind and exact area are the whole identity. Two calls with the same ones share a widget
      // and the later text wins; an area that moves gets a new widget at each step.
      return each->kind == kind && each->area == area;
    };
    auto found = std::ranges::find_if(widgets_, isIt);
    if (found == widgets_.end()) found = widgets_.insert(widgets_.end(), Make(kind, area));
    (*found)->frame = Clock::Frame();
    return **found;
  }

 private:
  static Text& Write(Transform& parent, const Color& color) {
    SceneObject& object = SceneObject::NewRect("Text", &parent);
    object.GetRect()->SetAnchorMin({0, 0});
    object.GetRect()->SetAnchorMax({1, 1});
    object.GetRect()->SetSizeDelta({-8, 0});
    Text& text = object.Add<Text>();
    text.SetColor(color);
    text.SetFontSize(16);
    text.SetIsRich(false);
    text.SetIsTarget(false);
    return text;
  }

  std::unique_ptr<Widget> Make(Kind kind, const Rect& area) {
    SceneObject& object = SceneObject::NewRect("Widget", &GetTransform());
    RectTransform& rect = *object.GetRect();
    rect.SetAnchorMin({0, 1});
    rect.SetAnchorMax({0, 1});
    rect.SetPivot({0, 1});
    // Areas count downwards from the top left, anchored positions upwards: a y of 20 becomes -20.
    rect.SetAnchoredPosition({area.x, -area.y});
    rect.SetSizeDelta(area.Size());
    auto widget = std::make_unique<Widget>(Widget{kind, area, &object, &Write(rect, Color::White())});
    if (kind == Kind::Label) return widget;

    const float grey = kind == Kind::Button ? 0.35f : 0.1f;
    object.Add<Image>().SetColor({grey, grey, grey, 0.8f});
    widget->text->SetAlignment(kind == Kind::Button ? Anchor::MiddleCenter : Anchor::MiddleLeft);
    // The click is just noted here, since the caller learns of it as the result of its next call.
    if (kind == Kind::Button)
      object.Add<class Button>().Clicked.Add(
          {&object, [widget = widget.get()] { widget->isClicked = true; }});
    else
      object.Add<InputField>().SetText(widget->text);
    return widget;
  }

  void OnLateStep() override {
    std::erase_if(widgets_, [](const std::unique_ptr<Widget>& widget) {
      // A widget last asked for in frame 10 stays through the late step of frame 11 and goes in
      // that of 12. This leaves time for callers that run after the late step.
      const bool isWanted = widget->object && widget->frame >= Clock::Frame() - 1;
      if (!isWanted) Destroy(widget->object);
      return !isWanted;
    });
  }

  // Held by pointer because the click callback keeps a widget's address, which must not change
  // when the vector grows or closes a gap.
  std::vector<std::unique_ptr<Widget>> widgets_;
};

}  // namespace

void Overlay::Label(const Rect& area, const std::string& text, const Color& color) {
  const OverlayWidgets::Widget& widget = OverlayWidgets::Current().Request(OverlayWidgets::Kind::Label, area);
  widget.text->SetContent(text);
  // Colour is no part of the identity, so it may change from call to call on the same widget.
  widget.text->SetColor(color);
}

bool Overlay::Button(const Rect& area, const std::string& text) {
  OverlayWidgets::Widget& widget = OverlayWidgets::Current().Request(OverlayWidgets::Kind::Button, area);
  widget.text->SetContent(text);
  // Reading resets the mark, so a click is reported once; several between two calls count as one.
  return std::exchange(widget.isClicked, false);
}

bool Overlay::TextField(const Rect& area, std::string& text) {
  const OverlayWidgets::Widget& widget =
      OverlayWidgets::Current().Request(OverlayWidgets::Kind::TextField, area);
  InputField& field = *widget.object->Get<InputField>();
  // While the field has the focus, what is typed leads and the caller's text is not written over
  // it. Otherwise the caller's text goes in first.
  if (!field.IsFocused()) field.SetContent(text);
  if (field.Content() == text) return false;
  // The caller's string is the lasting copy; it has to pass it in again on the next frame.
  text = field.Content();
  return true;
}

}  // namespace engine
