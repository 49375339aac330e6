#pragma once

#include <vector>

#include "engine/graphics/Material.h"
#include "engine/scene/Behaviour.h"

namespace engine {
class Image;
class Text;
}  // namespace engine

// Greys out some images and texts, and gives them their colours back. Init comes first.
class UI_Grey : public engine::Behaviour {
 public:
  void Init();    // remembers the colours
  void UnInit();  // puts them back
  bool pro_Grey() const { return m_bGrey; }
  void Setpro_Grey(bool value);

  engine::Held<engine::Material> m_kGreyMaterial;
  std::vector<engine::Ref<engine::Image>> m_kImage;
  std::vector<engine::Ref<engine::Text>> m_kText;

 private:
  friend void Describe(engine::Class<UI_Grey>& type);

  bool m_bGrey = false;
  std::vector<engine::Color> m_kImageColor, m_kTextColor;
};
