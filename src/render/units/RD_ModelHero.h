#pragma once

#include "render/units/RD_ModelBase.h"

// Shows a hero or a commander. The arguments of Init: the hero's quality, a script's OnReady, another
// OnReady, and whether the id is a commander's.
class RD_ModelHero : public RD_ModelBase {
 public:
  // The simpler model for battles; before Init.
  void SetIsBattleModel(bool isBattleModel) { m_bIsBattleModel = isBattleModel; }
  void LoadDetailModel(int32_t iID, int32_t iLayer) override;
  void DestroyModel() override;

 private:
  friend void Describe(engine::Class<RD_ModelHero>& type);

  void _readArguments(const engine::Value::List& args) override;
  std::string _templateName() const override;
  void _onModelReady() override;

  int32_t m_iHeroQuailty = 0;
  OnReady m_LuaCallBack, m_CallBack;
  bool m_bIsCommanderModel = false;
  bool m_bIsBattleModel = false;
};
