#include "ui/widgets/GesturesManager.h"

#include "engine/core/Class.h"
#include "engine/gestures/GestureRecognizer.h"
#include "ui/core/UI_Manager.h"

void GesturesManager::OnCreated() {
  using engine::Bind;
  auto& recognizer = engine::GestureRecognizer::Instance();
  recognizer.Tapped.AddFirst(Bind<&GesturesManager::_OnTap>(this));
  recognizer.Dragged.AddFirst(Bind<&GesturesManager::_OnDrag>(this));
  recognizer.Pinched.AddFirst(Bind<&GesturesManager::_OnPinch>(this));
  recognizer.LongPressed.AddFirst(Bind<&GesturesManager::_OnLongPress>(this));
}

void GesturesManager::AddDragCallBack(DragEvent::Listener handler, bool bottom) {
  if (bottom)
    m_kDragList.Add(std::move(handler));
  else
    m_kDragList.AddFirst(std::move(handler));
}

void GesturesManager::_OnTap(const engine::TapGesture& gesture) {
  // The button that was tapped may have closed its screen by now.
  if (!gesture.beganOnUi && !UI_Manager::Instance()->IsPointerOverUIObject()) m_kTapList.Raise(gesture);
}

void Describe(engine::Class<GesturesManager>& type) {
  type.Base<engine::Behaviour>();
}
