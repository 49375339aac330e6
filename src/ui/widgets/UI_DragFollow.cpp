#include "ui/widgets/UI_DragFollow.h"

#include "engine/core/Class.h"
#include "engine/scene/SceneObject.h"

void UI_DragFollow::SetCloneParentNode(engine::Transform* parent, engine::ScrollView* scrollRect,
                                       engine::Rest args) {
  m_kParentNode = parent;
  m_kScrollRect = scrollRect;
  m_kParameter = std::move(args);
}

void Describe(engine::Class<UI_DragFollow>& type) {
  using T = UI_DragFollow;
  type.Base<engine::UiPart>()
      .Scriptable()
      .Field<&T::m_kCloneSample>()
      .Field<&T::m_bVertical>()
      .Method<&T::SetCloneParentNode>()
      .AllowNil()
      .Method<&T::OnBeginDrag>()
      .Method<&T::OnDrag>()
      .Method<&T::OnEndDrag>();
}

void Describe(engine::Class<UI_DragListener>& type) {
  type.Base<engine::Component>()
      .Field<&UI_DragListener::m_kUIRoot>()
      .Field<&UI_DragListener::m_kListenerLuaFuncName>();
}
