#pragma once

#include <string>

#include "engine/ui/events/PointerEvents.h"
#include "engine/ui/widgets/ScrollView.h"

// Settings for dragging a copy of an item out of a list. No copy is ever made: drags belong to the list.
class UI_DragFollow : public engine::UiPart {
 public:
  engine::Ref<engine::SceneObject> m_kCloneSample;
  bool m_bVertical = true;

  void SetCloneParentNode(engine::Transform* parent, engine::ScrollView* scrollRect, engine::Rest args);

  // Scripts hand drags on to these.
  void OnBeginDrag(engine::PointerEvent&) {}
  void OnDrag(engine::PointerEvent&) {}
  void OnEndDrag(engine::PointerEvent&) {}

 private:
  friend void Describe(engine::Class<UI_DragFollow>& type);

  engine::Ref<engine::ScrollView> m_kScrollRect;
  engine::Ref<engine::Transform> m_kParentNode;
  engine::Rest m_kParameter;
};

// Which function of a screen's script hears of such drags.
class UI_DragListener : public engine::Component {
 public:
  engine::Ref<engine::Transform> m_kUIRoot;
  std::string m_kListenerLuaFuncName;

 private:
  friend void Describe(engine::Class<UI_DragListener>& type);
};
