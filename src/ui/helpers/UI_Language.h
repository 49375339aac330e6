#pragma once

#include <vector>

#include "engine/scene/Behaviour.h"

namespace engine {
class Text;
class WorldText;
}  // namespace engine

// Shows the labels below it in the player's language once it starts. In the layout their texts are "id:" and
// the id of a text.
class UI_Language : public engine::Behaviour {
 public:
  // Looks for them anew. Throws std::invalid_argument for an id that is no number.
  void Refresh();
  void SetLanguage();

  std::vector<engine::Ref<engine::Text>> m_LangeuageTextList;
  std::vector<int32_t> m_LanguageIntList;  // the id of each

 private:
  friend void Describe(engine::Class<UI_Language>& type);
  void OnStarted() override;
};

// The same for labels that stand in the world.
class UI_TextMeshLanguage : public engine::Behaviour {
 public:
  void Refresh();
  void SetLanguage();

  std::vector<engine::Ref<engine::WorldText>> m_LangeuageTextList;
  std::vector<int32_t> m_LanguageIntList;

 private:
  friend void Describe(engine::Class<UI_TextMeshLanguage>& type);
  void OnStarted() override;
};
