#pragma once

#include <string>
#include <string_view>

#include "engine/scene/SceneObject.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/Button.h"
#include "ui/core/UI_Base.h"

// Tells why the servers are closed and when they open again. It is part of the login screen and covers it.
class UI_System_Maintance_Notice : public UI_Base {
 public:
  enum class MaintanceType : int32_t {
    MT_NORMAL = 1,  // the notice comes from the content server
    MT_URGENT = 2   // the client's own words
  };

  // Call it only once the screen is active.
  void SetData(MaintanceType type);
  bool pro_Actice() const { return Owner()->ActiveSelf(); }

 private:
  friend void Describe(engine::Class<UI_System_Maintance_Notice>& type);

  void OnCreated() override;
  void OnStep() override { _updateLastTime(); }
  void OnDestroyed() override;

  void _onBtnGotoFB();
  void _onBtnConfirm();
  engine::Task _getVersion();
  engine::Task _getMaintanceDetail();
  void _parseMaintanceData(std::string_view json);
  void _setOffLineData();
  void _updateLastTime();
  void _setDetail(const std::string& text);
  void _showTimeLeft(const std::string& time);

  engine::Ref<engine::Button> m_kBtnGotoFB, m_kBtnConfirm;
  engine::Ref<engine::Text> m_kTitle;
  engine::Ref<engine::Text> m_kMaintanceDetail;  // its box grows with the text
  engine::Ref<engine::Text> m_kLastTime;
  MaintanceType m_eNoticeType = MaintanceType::MT_NORMAL;
  std::string m_sMaintanceRoot = "http://notice.varnmark.invalid/";  // unless the settings name another
  std::string m_sVersion;
  engine::TaskHandle m_sGetVersion, m_kGetMaintance;
  // In seconds of wall-clock time.
  double m_nMaintanceEndTime = 0;
  double m_nLastDeltaTime = 0, m_nCurDeltaTime = 0;
  bool m_bGetDataSuccess = false;
};
