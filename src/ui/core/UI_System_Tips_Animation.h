#pragma once

#include <vector>

#include "ui/core/UI_Component_TipsAnimation.h"
#include "ui/core/UI_TipManager.h"

// The screen of the floating tips. A new one pushes those that are shown on to their next animation. It
// closes itself once none is left.
class UI_System_Tips_Animation : public UI_Base {
 public:
  struct TipsEntry {
    int32_t m_iID = 0;
    bool m_bActiced = false;
    int32_t m_iComponentIndex = -1;
    int32_t m_iAnimationIndex = -1;
    std::string m_kContent;
    double m_fStartTime = 0;
    float m_fAnimationLength = 0;
    std::string m_kGfxName;
  };

  void OnShow(const engine::Value::List& args) override;
  void OnHide() override;

  bool Full() const;
  void AddTipsList(const std::vector<UI_TipManager::TipsData>& kTips);
  void AddTips(const std::string& kTips, const std::string& kGfxName);

 private:
  friend void Describe(engine::Class<UI_System_Tips_Animation>& type);

  void OnStep() override;
  void _pushOn(double fNow);
  void _show(TipsEntry& kEntry);

  std::vector<engine::Ref<UI_Component_TipsAnimation>> m_kComponents;  // three
  std::vector<float> m_kAnimationLength;                               // of the three animations
  engine::OrderedMap<int32_t, TipsEntry> m_kTipsEntryMap;
  int32_t INDEX = 0;  // the next id
  double m_fLastCheckTime = 0;
};
