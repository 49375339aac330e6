#pragma once

#include "engine/core/Event.h"
#include "engine/gestures/Gestures.h"
#include "engine/scene/Scene.h"

// Tells the scenes what fingers do to the world. Each handler is called once, in the order of registration.
class GesturesManager : public engine::Behaviour {
 public:
  using TapEvent = engine::Event<const engine::TapGesture&>;
  using DragEvent = engine::Event<const engine::DragGesture&>;
  using PinchEvent = engine::Event<const engine::PinchGesture&>;
  using LongPressEvent = engine::Event<const engine::LongPressGesture&>;

  static engine::Ref<GesturesManager> Instance() { return engine::Single<GesturesManager>(); }

  void AddTapCallBack(TapEvent::Listener handler) { m_kTapList.Add(std::move(handler)); }
  bool IsTapCallBackRegist(const TapEvent::Listener& handler) const { return m_kTapList.Has(handler); }
  void RemoveTapCallBack(const TapEvent::Listener& handler) { m_kTapList.Remove(handler); }

  // Before all others, unless it is to be called last.
  void AddDragCallBack(DragEvent::Listener handler, bool bottom);
  bool IsDragCallBackRegist(const DragEvent::Listener& handler) const { return m_kDragList.Has(handler); }
  void RemoveDragCallBack(const DragEvent::Listener& handler) { m_kDragList.Remove(handler); }

  void AddPinchCallBack(PinchEvent::Listener handler) { m_kPinchList.Add(std::move(handler)); }
  bool IsPinchCallBackRegist(const PinchEvent::Listener& handler) const { return m_kPinchList.Has(handler); }
  void RemovePincCallBack(const PinchEvent::Listener& handler) { m_kPinchList.Remove(handler); }

  void AddLongPressCallBack(LongPressEvent::Listener handler) { m_kLongPressList.Add(std::move(handler)); }
  bool IsLongPressCallBackRegist(const LongPressEvent::Listener& handler) const {
    return m_kLongPressList.Has(handler);
  }
  void RemoveLongPressCallBack(const LongPressEvent::Listener& handler) { m_kLongPressList.Remove(handler); }

  // ---- For the recogniser, which tells it before the cameras. A tap on the user interface goes no further;
  // whether they want a drag or pinch that began there, handlers decide for themselves.
  void _OnTap(const engine::TapGesture& gesture);
  void _OnDrag(const engine::DragGesture& gesture) { m_kDragList.Raise(gesture); }
  void _OnPinch(const engine::PinchGesture& gesture) { m_kPinchList.Raise(gesture); }
  void _OnLongPress(const engine::LongPressGesture& gesture) { m_kLongPressList.Raise(gesture); }

 private:
  friend void Describe(engine::Class<GesturesManager>& type);

  void OnCreated() override;

  TapEvent m_kTapList;
  DragEvent m_kDragList;
  PinchEvent m_kPinchList;
  LongPressEvent m_kLongPressList;
};
