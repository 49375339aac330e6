#pragma once

#include "engine/graphics/Camera.h"
#include "engine/scene/Behaviour.h"
#include "render/camera/CA_Controller_Base.h"

// The cameras of the city and of the world map, of which one is in use.
class CA_GameCamera : public engine::Behaviour {
 public:
  enum class ControllerType { CT_NONE = 0, CT_MAINCITY = 1, CT_WORLD = 2, CT_WORLDMAP = 3 };

  static constexpr uint32_t CullingMask = ~(1u << 5);  // all layers but that of the screens

  ControllerType GetCameraControllerType() const { return m_eControllerType; }
  // The controller of that type moves its camera from now on; all others rest.
  void SetCameraControllerType(ControllerType eType);
  // Deactivates the objects of all controllers; the type stays.
  void SetCameraControllerTypeAllDisable();
  // None for CT_NONE.
  engine::Ref<CA_Controller_Base> GetCameraController() const {
    return GetCameraController(m_eControllerType);
  }
  engine::Ref<CA_Controller_Base> GetCameraController(ControllerType eType) const;

  engine::Ref<engine::Camera> GetCurCamera() const;
  engine::Ref<engine::Camera> GetCityCamera() const { return m_kCityCamera; }
  engine::Ref<engine::Camera> GetWorldCamera() const { return m_kWorldCamera; }

  // While a screen covers the world, the camera in use draws nothing of it.
  void HideScene();
  void ShowScene();

 private:
  friend void Describe(engine::Class<CA_GameCamera>& type);

  engine::Ref<engine::Camera> m_kCityCamera, m_kWorldCamera, m_kMapCamera;
  ControllerType m_eControllerType = ControllerType::CT_NONE;
};
