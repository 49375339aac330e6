#include "app/lua/WidgetEvents.h"

#include <vector>

#include "engine/core/Class.h"
#include "engine/ui/layout/LayoutGroups.h"

using engine::ClassInfo;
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
    {"UnderLineBtn", "Clicked", "Button_onClick"},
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

// What a widget calls.
Value Listener(const WidgetEvent& event, SceneObject& object, engine::Component& widget,
               const engine::LuaFunction& function) {
  const auto call = [&event, function, object = engine::Ref<SceneObject>(&object),
                     widget = engine::Ref<engine::Component>(&widget)](Arguments arguments) -> Value::List {
    if (!object) return {};
    if (event.widget == "TweenAnimation")
      function(object, event.name);
    else if (event.widget == "Toggle")
      function(widget, event.name, Value(DataOf(event, *object, arguments)));
    else
      function(object, event.name, Value(DataOf(event, *object, arguments)));
    return {};
  };
  return std::shared_ptr<engine::ScriptReference>(std::make_shared<engine::NativeFunction>(call));
}

// Calls the visitor with each event whose widget the object carries.
template <class Visitor>
void EachEvent(const SceneObject& object, const Visitor& visit) {
  for (const WidgetEvent& event : widgetEvents)
    if (const ClassInfo* type = ClassInfo::Find(event.widget))
      if (engine::Component* widget = object.Get(*type)) visit(event, *type, *widget);
}

void RemoveListeners(const WidgetEvent& event, const ClassInfo& type, engine::Component& widget) {
  engine::Object* self = &widget;
  if (const ClassInfo::Event* raised = type.FindEvent(event.member)) {
    engine::ValueCall all({});
    raised->remove.run(self, all);
  } else if (const ClassInfo::Field* callback = type.FindField(event.member)) {
    callback->write(self, Value());
  }
}

}  // namespace

void BindWidgetEvents(SceneObject& object, const engine::LuaFunction& function) {
  EachEvent(object, [&](const WidgetEvent& event, const ClassInfo& type, engine::Component& widget) {
    if (event.widget != "ScrollView") RemoveListeners(event, type, widget);  // others follow a view as well
    engine::Object* self = &widget;
    const Value listener = Listener(event, object, widget, function);
    if (const ClassInfo::Event* raised = type.FindEvent(event.member))
      raised->add(self, listener);
    else if (const ClassInfo::Field* callback = type.FindField(event.member))
      callback->write(self, listener);
  });
}

void UnbindWidgetEvents(SceneObject& object) {
  EachEvent(object, RemoveListeners);
}
