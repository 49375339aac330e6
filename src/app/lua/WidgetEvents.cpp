#include "app/lua/WidgetEvents.h"

#include <vector>

#include "engine/core/Call.h"
#include "engine/core/ClassInfo.h"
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

void Tell(const LuaFunction& function, const WidgetEvent& event, engine::Component& widget,
          Arguments arguments) {
  SceneObject* object = widget.Owner();
  if (event.widget == "TweenAnimation")
    function(object, event.name);
  else if (event.widget == "Toggle")
    function(&widget, event.name, Value(DataOf(event, *object, arguments)));
  else
    function(object, event.name, Value(DataOf(event, *object, arguments)));
}

Value Listener(const LuaFunction& function, const WidgetEvent& event, engine::Component& widget) {
  const auto tell = [function, &event,
                     widget = engine::Ref<engine::Component>(&widget)](Arguments arguments) {
    if (widget) Tell(function, event, *widget, arguments);
    return Value::List();
  };
  return std::shared_ptr<engine::ScriptReference>(std::make_shared<engine::NativeFunction>(tell));
}

}  // namespace

void BindWidgetEvents(SceneObject& object, const LuaFunction& function) {
  for (const WidgetEvent& event : widgetEvents) {
    const ClassInfo* type = ClassInfo::Find(event.widget);
    engine::Component* widget = type ? object.Get(*type) : nullptr;
    if (!widget) continue;
    engine::Object* self = widget;
    const Value listener = function ? Listener(function, event, *widget) : Value();
    if (const ClassInfo::Event* raised = type->FindEvent(event.member)) {
      engine::ValueCall all({});
      if (!function || event.widget != "ScrollView") raised->remove.run(self, all);
      if (function) raised->add(self, listener);
    } else if (const ClassInfo::Field* callback = type->FindField(event.member)) {
      callback->write(self, listener);
    }
  }
}

void BindClicks(engine::Button& button, const LuaFunction& function) {
  button.Clicked.RemoveAll();
  if (!function) return;
  button.Clicked.Add(
      {&button, [function, object = engine::Ref<SceneObject>(button.Owner())] { function(object); }});
}
