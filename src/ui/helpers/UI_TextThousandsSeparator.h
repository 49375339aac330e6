#pragma once

#include "engine/scene/Behaviour.h"

namespace engine {
class Text;
}

// Keeps the number in its object's text readable, whoever writes it.
class UI_TextThousandsSeparator : public engine::Behaviour {
 public:
  enum class ShowType {
    ST_THOUSANDS_SEPARATOR = 1,  // 1,234,567
    ST_BYTE = 2                  // 1.2M
  };

  void Refresh();

  ShowType m_eType = ShowType::ST_THOUSANDS_SEPARATOR;

 private:
  friend void Describe(engine::Class<UI_TextThousandsSeparator>& type);

  void OnEnabled() override;
  void OnDisabled() override;

  engine::Ref<engine::Text> m_kText;
};
