#pragma once

#include "engine/core/Callback.h"
#include "ui/core/UI_Base.h"

namespace engine {
class Image;
class Text;
}  // namespace engine
class UI_Utility_SelectedState;

// A type of building in a list to choose from.
class UI_Component_BuildingIconEntry : public UI_Base {
 public:
  using SelectHandler = engine::Callback<void(int32_t typeID)>;

  void SetData(int32_t typeID, SelectHandler handler);
  void SetSelectedState(bool isSelected);
  bool CheckSelected(int32_t typeID) const { return typeID == m_iBuildingID; }
  void OnSelect();

  engine::Ref<engine::Text> m_kBuildingName;
  engine::Ref<engine::Image> m_kBuildingImage;
  engine::Ref<UI_Utility_SelectedState> m_kSelectedComponent;  // optional

 private:
  friend void Describe(engine::Class<UI_Component_BuildingIconEntry>& type);

  int32_t m_iBuildingID = 0;  // of the type
  SelectHandler m_kBuildingEntrySelectHandler;
};
