#include "net/login/UISystem_UserAgreenment.h"

#include "engine/core/Class.h"
#include "engine/platform/Preferences.h"
#include "engine/scene/App.h"
#include "engine/ui/layout/LayoutGroups.h"
#include "launcher/hotupdate/GS_GameStartLangauge.h"
#include "launcher/telemetry/UT_ReportManagerImpl.h"
#include "net/accounts/LC_AccountController.h"
#include "net/login/UI_System_Login.h"
#include "ui/core/UI_Manager.h"
#include "ui/helpers/UI_Helper.h"
#include "util/LC_Helper.h"
#include "util/UT_Helper.h"

void UISystem_UserAgreenment::OnShow(const engine::Value::List& args) {
  UI_Base::OnShow(args);
  Init();
}

void UISystem_UserAgreenment::Init() {
  GS_GameStartLangauge& texts = *GS_GameStartLangauge::Instance();
  m_kTitle->SetContent(texts.GetString(1014));
  m_kAcceptText->SetContent(texts.GetString(1015));
  m_kRefuseText->SetContent(texts.GetString(1016));
  // There is one text so far.
  m_iLanguageType = static_cast<int32_t>(UT_Helper::LanguageType::en);
  m_iContentType = 0;
  for (size_t i = 0; i < m_kScrollNode.size(); ++i)
    m_kScrollNode[i]->Owner()->SetActive(i == static_cast<size_t>(m_iContentType));
  ReSize(m_kContent.at(m_iContentType));
}

void UISystem_UserAgreenment::ReSize(engine::Transform* content) {
  for (const engine::Transform* child : content->Children()) {
    engine::RectTransform* rect = child->Owner()->GetRect();
    if (!rect) break;
    if (const auto text = child->Owner()->Get<engine::Text>()) rect->SetHeight(text->PreferredHeight());
  }
  if (const auto column = content->Owner()->Get<engine::VerticalGroup>())
    UI_Helper::ResetVerticalLayoutSize(column, false);
}

static void Report(FunnelDataType type, const char* name) {
  UT_ReportManagerImpl::Instance()->ReportCommonData(type, name, 0, "0", "0");
}

void UISystem_UserAgreenment::CloseClick() {
  engine::App::Current().Quit();
}

void UISystem_UserAgreenment::RefuseClick() {
  Report(FunnelDataType::FDT_DISAGREE_USERAGREEMENT, "AgreementUI_Refuse");
  engine::App::Current().Quit();
}

void UISystem_UserAgreenment::AcceptClick() {
  Report(FunnelDataType::FDT_AGREE_USERAGREEMENT, "AgreementUI_Agree");
  UI_Manager& screens = *UI_Manager::Instance();
  screens.UnLoadUISystem("UI_SYSTEM_USER_AGREENMENT");
  const auto screen = screens.GetUISystem("UI_SYSTEM_LOGIN");
  const engine::Ref<UI_System_Login> login = screen ? screen->Get<UI_System_Login>() : nullptr;
  if (!login) return;
  engine::Preferences::Shared().SetInt(LC_Helper::FIRSTLOGIN, 1);
  engine::Preferences::Shared().Save();
  LC_AccountController::Instance()->AccountLogin(
      engine::Bind<&UI_System_Login::_accountLoginCallback>(login));
}

void Describe(engine::Class<UISystem_UserAgreenment>& type) {
  using T = UISystem_UserAgreenment;
  type.Base<UI_Base>()
      .Field<&T::m_kTitle>()
      .Field<&T::m_kScrollNode>()
      .Field<&T::m_kContent>()
      .Field<&T::m_kRefuseText>()
      .Field<&T::m_kAcceptText>()
      .Method<&T::CloseClick>()
      .Method<&T::RefuseClick>()
      .Method<&T::AcceptClick>();
}
