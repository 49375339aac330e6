#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "city/scene/ISelectableCityObject.h"
#include "config/Tables.h"
#include "engine/core/Callback.h"

namespace Protocol {
struct ST_MainCityEvent_PB;
struct ST_Vector4Int_PB;
}  // namespace Protocol
class UI_MainCityEventTitle;
class UT_TreeAnima;

enum class EnumMainCityEventType {
  LandUnlockBattle = 300,
  LandUnlockClean = 301,
  LandUnlockCollect = 302,
  LandUnlockExplore = 303,
  RuinClean = 310,
  SupplyBox = 320,
  CureTroop = 330,
  Hire = 340,
  Battle = 350
};
enum class EnumMainCityEventState { Unstart = 1, Excuting = 2, CanReward = 3, End = 4 };

// An event in the city, or a plot of land that can be cleared. Its state follows the server's clock, and it
// has a title once it is selected or started.
class LC_MainCityEventObject : public ISelectableCityObject {
 public:
  using Record = std::shared_ptr<Protocol::ST_MainCityEvent_PB>;
  using Amounts = std::vector<std::shared_ptr<Protocol::ST_Vector4Int_PB>>;

  const Record& PBData() const { return m_kEventPB; }
  // The plot that is to be unlocked next selects itself.
  void SetPBData(Record record);
  // Both are 0 without a record.
  uint64_t EventID() const;
  uint64_t EventType() const;
  // Lets go of its record and title, for its pool.
  void Reuse();
  void PreDealloc();

  // Cells of its row in CF_Initialization; -1 and none without such a column or row.
  int32_t GetEventDataEntryInt(const std::string& paramName) const;
  std::optional<std::string> GetEventDataEntryString(const std::string& paramName) const;
  const Amounts& ExcuteCost();

  engine::Rect GetPosRect() const override { return m_kPosRect; }
  // Moves it to its footprint.
  void RefreshView();

  bool CanBeSelected() const;
  bool IsSelected() const override { return isSelected; }
  void SetIsSelected(bool value) override;
  // It has been tapped.
  void DoAnimaSelect();

  engine::Ref<UI_MainCityEventTitle> TitleUI() const { return m_kTitleUI; }
  void EnableAllTitle();
  void DisableAllTitle();
  // Any button of the title opens the event's panel, or collects the reward that waits.
  void On3DBtnClick(int32_t btnIndex);
  void _showProgress(float /*startPercent*/, float /*endPercent*/, float /*totalTime*/) {
    isShowProgress = true;
  }

  bool IsRandom = false;
  EnumMainCityEventState eventState = EnumMainCityEventState::Unstart;
  float m_fPercent = 0;  // of a started event, 0 to 1
  bool isShowProgress = false;

 private:
  friend void Describe(engine::Class<LC_MainCityEventObject>& type);

  void OnStep() override { _refreshUIProgress(); }
  void _refreshUIProgress();
  void _refreshUIState();
  void _loadTitleUI();
  void _initUI();
  void _unloadTitleUI();
  Amounts _rewards() const;

  void _dealEventStart();
  void _dealGetReward();
  static void _playGetReward(const Amounts& rewards);
  // Other ways to begin, for scripts: at once, by the screen that unlocks land, or by scouting.
  void _dealNormalStart();
  void _dealLandUnlock();
  void _dealBattleSpy();
  void _openScreen(const std::string& screen) const;
  void _request(uint32_t command, engine::Callback<void()> onAccepted) const;

  engine::Ref<engine::Transform> m_kDummyPoint, m_kDummyPoint2;  // of the title's upper and lower part
  engine::Ref<engine::Transform> m_kDummyPoint3;                 // shown while it can't be selected
  engine::Ref<UT_TreeAnima> kTreeAnima;

  Record m_kEventPB;
  const CF_Initialization::DataEntry* _staticEventDataEntry = nullptr;
  engine::Rect m_kPosRect;
  std::optional<Amounts> m_kVec4PBList;  // the cost, once it was asked for
  bool isSelected = false;
  engine::Ref<UI_MainCityEventTitle> m_kTitleUI;
};
