#pragma once

#include <string>

#include "engine/ui/events/WidgetEvent.h"
#include "engine/ui/widgets/Slider.h"

class LC_LuaComponent;
class RD_ModelBase;

// On the picture of a model within a screen: drags turn the model, and it reacts where it is touched.
class UI_RendenderTextureListener : public engine::UiPart,
                                    public engine::PointerClickHandler,
                                    public engine::DragHandler {
 public:
  using ClickEvent = engine::WidgetEvent<>;

  void OnPointerClick(engine::PointerEvent& event) override;
  void OnDrag(engine::PointerEvent& event) override;
  // The part of the model, from 1 to 5, shows that it was touched.
  void PlayModelAnimation(int32_t part);

  bool m_bRaycast = false;             // touches are looked for on the model
  bool m_bRotate = true;               // by drags
  bool m_bClickShowAnimator = true;    // the model reacts
  float m_fDragCoefficient = 0.25f;    // degrees for each pixel
  ClickEvent m_kClickEvent;            // anywhere
  ClickEvent m_kClickEmptySpaceEvent;  // beside the model
  engine::Ref<LC_LuaComponent> m_luaCom;
  std::string m_luafuntionName;           // of the script; called with every click
  engine::Ref<engine::Slider> m_kSlider;  // for scripts

 protected:
  // Lets what was hit react; false when nothing was.
  virtual bool _raycast(engine::Vector2 screenPoint);

 private:
  friend void Describe(engine::Class<UI_RendenderTextureListener>& type);

  static engine::Ref<RD_ModelBase> Model();
  void CallScript() const;
};
