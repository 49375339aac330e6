#include "ui/widgets/GesturesManager.h"

#include "engine/core/Class.h"
#include "ui/core/UI_Manager.h"

void GesturesManager::AddDragCallBack(DragEvent::Listener handler, bool bottom) {
  if (bottom)
    m_kDragList.Add(std::move(handler));
  else
    m_kDragList.AddFirst(std::move(handler));
}

void GesturesManager::_OnTap(const engine::TapGesture& gesture) {
  if (!UI_Manager::Instance()->IsPointerOverUIObject()) m_kTapList.Raise(gesture);
}

void Describe(engine::Class<GesturesManager>& type) {
  type.Base<engine::Behaviour>();
}
