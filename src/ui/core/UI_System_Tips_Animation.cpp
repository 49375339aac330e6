#include "ui/core/UI_System_Tips_Animation.h"

#include <algorithm>

#include "app/time/UT_TimeManager.h"
#include "engine/core/Class.h"
#include "ui/core/UI_Manager.h"

using Slot = engine::Ref<UI_Component_TipsAnimation>;

static bool IsBusy(const Slot& slot) {
  return slot->GetActiveState();
}

void UI_System_Tips_Animation::OnShow(const engine::Value::List& args) {
  UI_Base::OnShow(args);
  for (const Slot& slot : m_kComponents) slot->Deactive();
}

void UI_System_Tips_Animation::OnHide() {
  INDEX = 0;
  m_fLastCheckTime = 0;
}

bool UI_System_Tips_Animation::Full() const {
  return std::ranges::all_of(m_kComponents, IsBusy);
}

void UI_System_Tips_Animation::AddTipsList(const std::vector<UI_TipManager::TipsData>& kTips) {
  for (const UI_TipManager::TipsData& tip : kTips) AddTips(tip.m_kTipsContent, tip.m_kGfxName);
}

void UI_System_Tips_Animation::AddTips(const std::string& kTips, const std::string& kGfxName) {
  // An entry of before the screen was hidden may still have that id.
  while (m_kTipsEntryMap.Has(INDEX)) ++INDEX;
  m_kTipsEntryMap.Add(INDEX, {.m_iID = INDEX,
                              .m_iComponentIndex = INDEX % static_cast<int32_t>(m_kComponents.size()),
                              .m_iAnimationIndex = 0,
                              .m_kContent = kTips,
                              .m_fStartTime = UT_TimeManager::Instance()->GetProcessTime(),
                              .m_fAnimationLength = m_kAnimationLength.at(0),
                              .m_kGfxName = kGfxName});
  ++INDEX;
}

void UI_System_Tips_Animation::OnStep() {
  const double now = UT_TimeManager::Instance()->GetProcessTime();
  std::vector<int32_t> over;
  for (auto& [id, entry] : m_kTipsEntryMap) {
    if (now > entry.m_fStartTime + entry.m_fAnimationLength) {
      over.push_back(id);
    } else if (!entry.m_bActiced) {
      _pushOn(now);
      _show(entry);
    }
  }
  for (const int32_t id : over) m_kTipsEntryMap.Remove(id);

  if (m_fLastCheckTime > 0 && now <= m_fLastCheckTime + 0.5f) return;
  m_fLastCheckTime = now;
  if (std::ranges::none_of(m_kComponents, IsBusy))
    UI_Manager::Instance()->UnLoadUISystem("UI_SYSTEM_TIPS_ANIMATION");
}

// Each shown tip to its next animation.
void UI_System_Tips_Animation::_pushOn(double fNow) {
  for (const Slot& slot : m_kComponents) {
    TipsEntry* entry = IsBusy(slot) ? m_kTipsEntryMap.Find(slot->GetTipsID()) : nullptr;
    if (!entry) continue;
    if (entry->m_bActiced) {
      entry->m_iAnimationIndex = (entry->m_iAnimationIndex + 1) % static_cast<int32_t>(m_kComponents.size());
      entry->m_fStartTime = fNow;
      entry->m_fAnimationLength = m_kAnimationLength.at(entry->m_iAnimationIndex);
    }
    slot->Reactivate(entry->m_fAnimationLength, entry->m_iAnimationIndex);
  }
}

void UI_System_Tips_Animation::_show(TipsEntry& kEntry) {
  const Slot& slot = m_kComponents[kEntry.m_iComponentIndex];
  slot->Activate(kEntry.m_iID, kEntry.m_kContent, kEntry.m_fAnimationLength, kEntry.m_iAnimationIndex);
  slot->AttachGfx(kEntry.m_kGfxName);
  kEntry.m_bActiced = true;
}

void Describe(engine::Class<UI_System_Tips_Animation>& type) {
  using T = UI_System_Tips_Animation;
  type.Base<UI_Base>().Field<&T::m_kComponents>().Field<&T::m_kAnimationLength>();
}
