#include "app/lua/WidgetEvents.h"

#include <algorithm>
#include <vector>

#include "engine/core/Class.h"
#include "engine/ui/layout/LayoutGroups.h"

using engine::ClassInfo;
using engine::LuaFunction;
using engine::SceneObject;
using engine::Value;
using Arguments = std::span<const Value>;

namespace {

// The position of the content's first group, and the sizes of it and of the view.
void AddScrollData(const SceneObject& view, Value::Map& data) {
  const auto addSize = [&](const SceneObject& of, const char* width, const char* height) {
    const engine::RectTransform* rect = of.GetRect();
    data[width] = rect ? rect->Size().x : 0;
    data[height] = rect ? rect->Size().y : 0;
  };
  if (const engine::Ref<engine::LayoutGroup> group = view.GetBelow<engine::LayoutGroup>()) {
    const engine::Vector3 position = group->GetTransform().LocalPosition();
    data["x"] = position.x;
    data["y"] = position.y;
    addSize(*group->Owner(), "w", "h");
  }
  addSize(view, "scrollWidth", "scrollHeight");
}

struct WidgetEvent {
  std::string_view widget;          // a component's class
  const char* member;               // its event, or the one callback that it has
  const char* name;                 // as the scripts know it
  std::vector<const char*> keys{};  // under which they find what the event tells
};

const WidgetEvent widgetEvents[] = {
    {"UI_PointerEventListener",
     "m_kPointerEnterEvent",
     "UI_PointerEventListener_Enter",
     {"PointerEventData"}},
    {"UI_PointerEventListener", "m_kPointerExitEvent", "UI_PointerEventListener_Exit", {"PointerEventData"}},
    {"UI_RendenderTextureListener", "onClick", "UI_RenderTexture"},
    {"UI_RendenderTextureListener", "onClickEmptyEvent", "UI_RenderTexture_ClickEmpty"},
    {"ScrollView", "Changed", "ScrollRect_OnValueChange"},
    {"ExProgressBar", "OnValueChange", "ExProgressBar_OnValueChange", {"max", "min", "cur"}},
    {"InlineText", "OnHrefClick", "HrefText_onClick", {"HreInfoData"}},
    {"PushSwitchBtn", "OnSwitch", "Switch_onClick", {"isSwitchOn"}},
    {"Button", "Clicked", "Button_onClick"},
    {"InputField", "Changed", "InputField_onValueChanged", {"value"}},
    {"InputField", "Ended", "InputField_onEndEdit", {"value"}},
    {"Slider", "Changed", "Slider_onValueChanged", {"sliderValue"}},
    {"Toggle", "Changed", "Toggle_onValueChanged", {"toggleValue"}},
    {"TweenAnimation", "Completed", "TweenAnimation_onComplete"},
};

Value::Map DataOf(const WidgetEvent& event, const SceneObject& object, Arguments arguments) {
  Value::Map data;
  for (size_t i = 0; i < event.keys.size() && i < arguments.size(); ++i) data[event.keys[i]] = arguments[i];
  if (event.widget == "ScrollView") AddScrollData(object, data);
  if (event.widget == "InlineText" && !arguments.empty())
    if (const auto* link = arguments[0].As<engine::Record>())
      if (const ClassInfo::Field* text = link->type->FindField("m_kParamStr"))
        data["hrefStr"] = text->read(link->data.get());
  return data;
}

// What a widget calls. All that scripts bind to an event are one and the same listener to it: the next one
// takes the place of the one before, and those of the program stay.
class Listener final : public engine::ScriptReference {
 public:
  Listener(const WidgetEvent& event, const void* binder, engine::Component& widget, LuaFunction function)
      : event_(event), binder_(binder), widget_(&widget), function_(std::move(function)) {}

  // Several may follow a view.
  const void* Identity() const override { return event_.widget == "ScrollView" ? binder_ : &event_; }
  bool IsFunction() const override { return true; }
  Value::List Call(Arguments arguments) const override {
    if (!widget_) return {};
    SceneObject* object = widget_->Owner();
    if (event_.widget == "TweenAnimation")
      function_(object, event_.name);
    else if (event_.widget == "Toggle")
      function_(widget_, event_.name, Value(DataOf(event_, *object, arguments)));
    else
      function_(object, event_.name, Value(DataOf(event_, *object, arguments)));
    return {};
  }

  Value Get(const Value&) const override { return {}; }
  void Set(const Value&, const Value&) const override {}
  const Value::List& Items() const override { return Value().Items(); }
  Value::Pairs Pairs() const override { return {}; }

 private:
  const WidgetEvent& event_;
  const void* binder_;
  engine::Ref<engine::Component> widget_;
  LuaFunction function_;
};

}  // namespace

void BindWidgetEvents(SceneObject& object, const LuaFunction& function, const void* binder) {
  for (const WidgetEvent& event : widgetEvents) {
    const ClassInfo* type = ClassInfo::Find(event.widget);
    engine::Component* widget = type ? object.Get(*type) : nullptr;
    if (!widget) continue;
    engine::Object* self = widget;
    const Value listener = std::shared_ptr<engine::ScriptReference>(
        std::make_shared<Listener>(event, binder, *widget, function));
    if (const ClassInfo::Event* raised = type->FindEvent(event.member)) {
      raised->remove(self, listener);
      if (function) raised->add(self, listener);
    } else if (const ClassInfo::Field* callback = type->FindField(event.member)) {
      callback->write(self, function ? listener : Value());
    }
  }
}

void BindClicks(engine::Button& button, const LuaFunction& function) {
  static const WidgetEvent& clicked = *std::ranges::find(widgetEvents, "Button", &WidgetEvent::widget);
  const auto listener = engine::Callback<void()>::WithIdentity(
      &clicked, [function, object = engine::Ref<SceneObject>(button.Owner())] { function(object); });
  button.Clicked.Remove(listener);
  if (function) button.Clicked.Add(listener);
}
