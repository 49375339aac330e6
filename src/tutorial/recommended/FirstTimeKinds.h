#pragma once

#include "config/BuildingTypes.h"
#include "protocol/Task.h"
#include "tutorial/recommended/LC_RecTutorialBase.h"

// Guides that introduce a feature when it first matters. The server counts how often each was shown.
// Nothing in the client starts them: LC_RecTutorialManager has no goal that leads to them.

// One that is counted when the player has gone through all its steps.
class CountedIntroduction : public LC_RecTutorialBase {
 public:
  explicit CountedIntroduction(Protocol::FirstTutorialType eCount) : m_eCount(eCount) {}
  bool Update(double fCurrentTime) override;

 private:
  // Until the server's next value tells.
  virtual void _clearFlags() const {}

  const Protocol::FirstTutorialType m_eCount;
};

// The repair station, while units are injured and none is being repaired.
class LC_RecTutorial_ArmCure : public CountedIntroduction {
 public:
  LC_RecTutorial_ArmCure() : CountedIntroduction(Protocol::FirstTutorialType::FTT_ARM_CURE) {}
  bool CanStart() override;
  bool Update(double fCurrentTime) override {
    return CountedIntroduction::Update(fCurrentTime) && !_inAction();
  }

 private:
  static constexpr int32_t m_iBuildingTypeID = BuildingTypes::CureCenter;

  void _addActions() override;
  void _actionComplete() override { _changeUIRenderLayer(m_iCurActionIndex < 4); }
  static bool _inAction();
};

class LC_RecTutorial_FirstTech : public CountedIntroduction {
 public:
  LC_RecTutorial_FirstTech() : CountedIntroduction(Protocol::FirstTutorialType::FTT_TECH) {}
  bool CanStart() override;

 private:
  void _addActions() override;
  void _clearFlags() const override;
};

class LC_RecTutorial_FirstHeroTalent : public CountedIntroduction {
 public:
  LC_RecTutorial_FirstHeroTalent() : CountedIntroduction(Protocol::FirstTutorialType::FTT_TALENT) {}
  bool CanStart() override;

 private:
  void _addActions() override;
  void _actionComplete() override;
  void _clearFlags() const override;
};

class LC_RecTutorial_FirstEnterBigMap : public CountedIntroduction {
 public:
  LC_RecTutorial_FirstEnterBigMap() : CountedIntroduction(Protocol::FirstTutorialType::FTT_BIG_MAP) {}
  bool CanStart() override;

 private:
  void _addActions() override;
  void _clearFlags() const override;
};

// The alliance's screen, and then its chat. It isn't counted.
class LC_RecTutorial_LeagueJoin : public LC_RecTutorialBase {
 public:
  void End(bool bUnloadUI) override;

 private:
  void _addActions() override;
  void _actionComplete() override { _changeUIRenderLayer(m_iCurActionIndex == 0); }
};

// Counted at its start.
class LC_RecTutorial_LeagueBox : public LC_RecTutorialBase {
 public:
  bool CanStart() override;
  void Start() override;

 private:
  void _addActions() override;
};

// Switched off: it never says that it can start. It can't be left by a tap beside it, and is counted at its
// end.
class LC_RecTutorial_SevenDayChallenge : public LC_RecTutorialBase {
 public:
  bool CanStart() override;
  bool Update(double fCurrentTime) override;
  void End(bool bUnloadUI) override;

 private:
  void _addActions() override;
};
