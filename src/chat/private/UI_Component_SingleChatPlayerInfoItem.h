#pragma once

#include <string>

#include "engine/ui/Images.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/Toggle.h"
#include "protocol/Chat.h"
#include "ui/core/UI_Base.h"

// One conversation in the list. A tap opens it, or selects it while the list is being edited.
class UI_Component_SingleChatPlayerInfoItem : public UI_Base, public engine::PointerClickHandler {
 public:
  using OnToggleValueChangeCallBack =
      engine::Callback<void(UI_Component_SingleChatPlayerInfoItem*, bool isOn)>;

  void SetData(const Protocol::ST_PrivateChat_PB& pb, OnToggleValueChangeCallBack callback, bool bInEditMode,
               bool selected, bool locked);
  void SetEditMode(bool bEdit);
  void SetSelected(bool selected) { m_kToggleSelect->SetIsOn(selected); }
  void HideNewCountFlag();
  uint64_t GetUid() const { return m_nUid; }

  void OnBtnLock() { _setLockState(!m_bLocked); }  // bound in the layout
  void OnPointerClick(engine::PointerEvent& event) override;

 private:
  friend void Describe(engine::Class<UI_Component_SingleChatPlayerInfoItem>& type);

  void OnCreated() override;
  void _setLockState(bool bLock);

  engine::Ref<engine::Toggle> m_kToggleSelect;
  engine::Ref<engine::Image> m_kIconLockState;
  engine::Ref<engine::TextureImage> m_kHeadIcon, m_kHeadBox;
  engine::Ref<engine::SceneObject> m_kNewFlag;
  engine::Ref<engine::Text> m_kName, m_kLastMessage, m_kTime, m_kNewMessageCount;

  uint64_t m_nUid = 0;
  std::string m_sStrPlayerName, m_sStrLeaagueName;
  OnToggleValueChangeCallBack m_kToggleCallback;
  bool m_bInEditMode = false;
  bool m_bLocked = false;  // only its icon shows it
};
