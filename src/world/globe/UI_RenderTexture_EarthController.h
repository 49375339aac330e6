#pragma once

#include "ui/widgets/UI_RendenderTextureListener.h"

// On the picture of the globe: drags turn it, and a tap on a building leads to that city of the globe's
// server.
class UI_RenderTexture_EarthController : public UI_RendenderTextureListener,
                                         public engine::PointerDownHandler {
 public:
  void OnPointerDown(engine::PointerEvent& event) override;
  void OnBeginDrag(engine::PointerEvent& event) override;
  void OnDrag(engine::PointerEvent& event) override;
  void OnEndDrag(engine::PointerEvent& event) override;
  void OnPointerClick(engine::PointerEvent& event) override;

 private:
  friend void Describe(engine::Class<UI_RenderTexture_EarthController>& type);
};
