#include "ui/widgets/UI_DragFollow.h"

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
      .Field<&T::m_kCloneSample>("m_kCloneSample")
      .Field<&T::m_bVertical>("m_bVertical")
      .Method<&T::SetCloneParentNode>("SetCloneParentNode")
      .Method<&T::OnBeginDrag>("OnBeginDrag")
      .Method<&T::OnDrag>("OnDrag")
      .Method<&T::OnEndDrag>("OnEndDrag");
}

void Describe(engine::Class<UI_DragListener>& type) {
  type.Base<engine::Component>()
      .Field<&UI_DragListener::m_kUIRoot>("m_kUIRoot")
      .Field<&UI_DragListener::m_kListenerLuaFuncName>("m_kListenerLuaFuncName");
}
