#include "city/statues/UI_StatueTitle.h"

#include "city/statues/LC_StatueObject.h"
#include "config/LC_DBHelper.h"
#include "engine/core/Class.h"
#include "engine/scene/RectTransform.h"
#include "engine/ui/text/Text.h"
#include "protocol/City.h"
#include "render/RD_Helper.h"
#include "stores/city/AS_Statue.h"

using engine::Bind;
using engine::Vector3;

static void Flatten(engine::Transform& node) {
  const Vector3 position = node.LocalPosition();
  node.SetLocalPosition({position.x, position.y, 0});
}

void UI_StatueTitle::Init(LC_StatueObject* statue) {
  UnInit();
  m_kStatue = statue;
  Store<AS_Statue>()->AddNotify(Bind<&UI_StatueTitle::_refreshText>(this));
  _refreshText();
}

void UI_StatueTitle::UnInit() {
  if (const auto store = Store<AS_Statue>()) store->RemoveNotify(Bind<&UI_StatueTitle::_refreshText>(this));
  m_kStatue = nullptr;
}

void UI_StatueTitle::ShowTitle() {
  m_kBGTrans->SetAnchoredPosition({0, m_kBGTrans->AnchoredPosition().y});
}

void UI_StatueTitle::HideTitle() {
  m_kBGTrans->SetAnchoredPosition({10000, m_kBGTrans->AnchoredPosition().y});
}

void UI_StatueTitle::Enable() {
  Owner()->SetActive(true);
}

void UI_StatueTitle::Disable() {
  Owner()->SetActive(false);
}

void UI_StatueTitle::_refreshText() {
  if (!m_kStatue || !m_kStatue->Data()) return;
  // The statue itself may hear of the store's change only after its title.
  const auto& records = Store<AS_Statue>()->statuePBList;
  const auto newest =
      std::ranges::find(records, m_kStatue->Data()->actionID, &Protocol::ST_Statue_PB::actionID);
  const Protocol::ST_Statue_PB& statue = newest != records.end() ? **newest : *m_kStatue->Data();
  if (statue.funcKeyArr.empty() || statue.funcValueArr.empty()) return StatueNameText->SetContent("");

  const uint64_t factor = statue.EnhanceStartTime != 0 ? 2 : 1;
  std::vector<std::string> arguments{std::to_string(statue.funcValueArr[0] * factor)};
  StatueNameText->SetContent(
      LC_DBHelper::Instance()->GetBuffNameColor(statue.funcKeyArr[0], "44D566FF", arguments));
}

void UI_StatueTitle::OnLateStep() {
  const auto* row = m_kStatue ? m_kStatue->StatueConfig() : nullptr;
  if (!row) return;
  const Vector3 offset(2 * float(row->Width), 0, 2 * float(row->Height));
  GetTransform().SetPosition(RD_Helper::TransWorldPosToUIPos(m_kStatue->GetTransform().Position() + offset));
  Flatten(*m_kMainTrans);
  Flatten(GetTransform());
}

void Describe(engine::Class<UI_StatueTitle>& type) {
  using T = UI_StatueTitle;
  type.Base<engine::Behaviour>()
      .Field<&T::m_kMainTrans>()
      .Field<&T::m_kBGTrans>()
      .Field<&T::StatueNameText>();
}
