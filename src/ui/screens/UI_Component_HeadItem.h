#pragma once

#include "config/Tables.h"
#include "engine/core/Callback.h"
#include "engine/ui/Images.h"
#include "engine/ui/text/Text.h"

// One of the portraits that the player can choose.
class UI_Component_HeadItem : public engine::Behaviour {
 public:
  using SelectItemCallBack = engine::Callback<void(int32_t id)>;

  void Init();
  void SetCallBack(SelectItemCallBack callBack) { m_kSelectCallBack = std::move(callBack); }
  void RefreshUI(int32_t id);
  // Bound in the layout. A second tap tells about the portrait.
  void OnClickSelect();

  int32_t ID() const { return m_iCurID; }
  bool IsSelect() const { return m_bIsSelect; }
  void SetIsSelect(bool bSelect);

 private:
  friend void Describe(engine::Class<UI_Component_HeadItem>& type);

  void OnStep() override;  // counts down

  SelectItemCallBack m_kSelectCallBack;
  engine::Ref<engine::TextureImage> m_kHeadTexture, m_kHeadBoxTexture;
  engine::Ref<engine::SceneObject> m_kSelectIcon, m_kInUseSign, m_kCountDownNode;
  engine::Ref<engine::Text> m_kCountDownTxt;
  int32_t m_iCurID = 0;
  bool m_bIsSelect = false;
  const CF_CommanderHead::DataEntry* m_kCurHeadData = nullptr;
  bool m_bHaveCountDown = false;
  double m_fLastCheckTime = 0;
  int64_t m_fEndTime = 0;  // by the server's clock
};
