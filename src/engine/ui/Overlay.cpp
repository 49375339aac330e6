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
class Aids : public Behaviour {
 public:
  enum class Kind { Label, Button, TextField };
  struct Aid {
    Kind kind;
    Rect area;
    Ref<SceneObject> object;
    Ref<Text> text;
    int frame = 0;
    bool isClicked = false;
  };

  static Aids& Current() {
    static Ref<Aids> current;
    if (!current) {
      SceneObject& object = SceneObject::NewRect("DeveloperOverlay");
      Scenes::Keep(object);
      object.Add<Canvas>().SetSortingOrder(INT16_MAX);
      current = &object.Add<Aids>();
    }
    return *current;
  }

  Aid& Ask(Kind kind, const Rect& area) {
    const auto isIt = [&](const std::unique_ptr<Aid>& each) {
      return each->kind == kind && each->area == area;
    };
    auto found = std::ranges::find_if(aids_, isIt);
    if (found == aids_.end()) found = aids_.insert(aids_.end(), Make(kind, area));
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

  std::unique_ptr<Aid> Make(Kind kind, const Rect& area) {
    SceneObject& object = SceneObject::NewRect("Aid", &GetTransform());
    RectTransform& rect = *object.GetRect();
    rect.SetAnchorMin({0, 1});
    rect.SetAnchorMax({0, 1});
    rect.SetPivot({0, 1});
    rect.SetAnchoredPosition({area.x, -area.y});
    rect.SetSizeDelta(area.Size());
    auto aid = std::make_unique<Aid>(Aid{kind, area, &object, &Write(rect, Color::White())});
    if (kind == Kind::Label) return aid;

    const float grey = kind == Kind::Button ? 0.35f : 0.1f;
    object.Add<Image>().SetColor({grey, grey, grey, 0.8f});
    aid->text->SetAlignment(kind == Kind::Button ? Anchor::MiddleCenter : Anchor::MiddleLeft);
    if (kind == Kind::Button)
      object.Add<class Button>().Clicked.Add({&object, [aid = aid.get()] { aid->isClicked = true; }});
    else
      object.Add<InputField>().SetText(aid->text);
    return aid;
  }

  void OnLateStep() override {
    std::erase_if(aids_, [](const std::unique_ptr<Aid>& aid) {
      const bool isWanted = aid->object && aid->frame >= Clock::Frame() - 1;
      if (!isWanted) Destroy(aid->object);
      return !isWanted;
    });
  }

  std::vector<std::unique_ptr<Aid>> aids_;
};

}  // namespace

void Overlay::Label(const Rect& area, const std::string& text, const Color& color) {
  const Aids::Aid& aid = Aids::Current().Ask(Aids::Kind::Label, area);
  aid.text->SetContent(text);
  aid.text->SetColor(color);
}

bool Overlay::Button(const Rect& area, const std::string& text) {
  Aids::Aid& aid = Aids::Current().Ask(Aids::Kind::Button, area);
  aid.text->SetContent(text);
  return std::exchange(aid.isClicked, false);
}

bool Overlay::TextField(const Rect& area, std::string& text) {
  const Aids::Aid& aid = Aids::Current().Ask(Aids::Kind::TextField, area);
  InputField& field = *aid.object->Get<InputField>();
  if (!field.IsFocused()) field.SetContent(text);
  if (field.Content() == text) return false;
  text = field.Content();
  return true;
}

}  // namespace engine
