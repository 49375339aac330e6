#pragma once

#include <concepts>

#include "world/marches/LC_GlobalAction_Base.h"

// The kinds of marches. Each counts as shown while it has a line.
class LC_Action_WorldMap : public LC_GlobalAction_Base {
 public:
  void SetActionData(Entry kEntry) override;
  bool UpdateAction() override;
  void ShowAction() override;
  bool IsShowAction() const override;
  void _showWorldLine();

 protected:
  // A new line is made only on the way out and back, unless a kind says otherwise.
  virtual bool _hasLineInEveryStage() const { return false; }
  // "Attacking62000001 ( Lv.3 ) "; empty until the target's snapshot has come.
  std::string _targetText(std::string_view kPrefix) const;
  std::string _attackText() const;
  std::string _placeText() const;
};

// Also rallies and heroes' holds.
class LC_Action_WorldMap_Attack : public LC_Action_WorldMap {
 public:
  std::string GetActionDescribtion() const override { return _attackText(); }
};

class LC_Action_WorldMap_Station : public LC_Action_WorldMap {
 public:
  std::string GetActionDescribtion() const override { return _placeText(); }

 private:
  bool _hasLineInEveryStage() const override { return true; }
};

class LC_Action_WorldMap_Explore : public LC_Action_WorldMap {
 public:
  std::string GetActionDescribtion() const override { return _placeText(); }

 private:
  bool _hasLineInEveryStage() const override { return true; }
};

class LC_Action_WorldMap_Collect : public LC_Action_WorldMap {
 public:
  void SetActionData(Entry kEntry) override;
  std::string GetActionDescribtion() const override;
  int32_t GetUnitCapacity() const { return m_lUnitTotalCapacity; }
  void _requestWorldData() const;

 private:
  bool _hasLineInEveryStage() const override { return true; }

  int32_t m_lUnitTotalCapacity = 0;
};

class LC_Action_WorldMap_Garrison : public LC_Action_WorldMap {
 public:
  void EndAction() override;
  std::string GetActionDescribtion() const override { return _attackText(); }
};

class LC_Action_WorldMap_ResourcesTransport : public LC_Action_WorldMap {
 public:
  void HideAction() override;
  std::string GetActionDescribtion() const override { return _attackText(); }
};

class LC_Action_WorldMap_Spy : public LC_Action_WorldMap {};

// Scripts know every kind by the base class.
template <std::derived_from<LC_Action_WorldMap> Kind>
void Describe(engine::Class<Kind>& type) {
  type.template Base<LC_GlobalAction_Base>();
}
