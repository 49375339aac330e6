/*
 * Defines the guides for a player's first dealings with a feature: when they may start, their
 * steps in order, and what is recorded about them. _addActions builds the steps from the kinds in
 * Actions.h, and flags in AS_BeginnerTutorial let some of the guides start only while they are
 * set. A few methods test m_iCurActionIndex against fixed numbers, so adding, removing or
 * reordering steps changes what they do.
 */
#include "tutorial/recommended/FirstTimeKinds.h"

#include "app/lua/LC_LuaManager.h"
#include "chat/public/LC_ChatController.h"
#include "net/accounts/LC_SdkManager.h"
#include "protocol/Alliance.h"
#include "stores/AllStores.h"
#include "tutorial/recommended/Actions.h"
#include "ui/core/UI_Manager.h"

using namespace targets;
using enum Protocol::FirstTutorialType;
using Click = LC_RecTutorialAction_Click;
using FocusOn = LC_RecTutorialAction_FocusOn;
using Introduce = LC_RecTutorialAction_Introduce;
using Talk = LC_RecTutorialAction_Talk;

namespace {

// The speakers, with their gestures.
constexpr char heroTalks[] = "Hero=4500016|50000209|#4490c0|0|0|71";
constexpr char heroPoints[] = "Hero=4500016|50000209|#4490c0|0|0|73";
constexpr char heroGreets[] = "Hero=4500016|50000209|#4490c0|0|0|81";
constexpr char soldierTalks[] = "Arms=3102001|20000313|#4490c0|0|1|71";

AS_BeginnerTutorial& Firsts() {
  // Needs the store to be there; LC_RecTutorial_LeagueBox::Start tests for it first.
  return *Store<AS_BeginnerTutorial>();
}

void Count(Protocol::FirstTutorialType type) {
  LC_SdkManager::Instance()->SendTutorialAppsFlyerEventToGameServer(static_cast<int32_t>(type));
}

}  // namespace

bool CountedIntroduction::Update(double fCurrentTime) {
  if (GetCurTutorialAction()) return LC_RecTutorialBase::Update(fCurrentTime);
  // Reached only when no step is left. While steps remain, this method neither clears the flags
  // nor counts the guide.
  _clearFlags();
  Count(m_eCount);
  return false;
}

// ---------------------------------------------------------------- repairs

bool LC_RecTutorial_ArmCure::CanStart() {
  return Store<AS_InjuredUnit>()->HaveInjuredUnit() &&
         Firsts().CanTutorialByTimes(static_cast<uint32_t>(FTT_ARM_CURE)) && LC_RecTutorialBase::CanStart() &&
         !_inAction();
}

bool LC_RecTutorial_ArmCure::_inAction() {
  // Without the store it can't be told whether repairs are running, so that counts as busy and the
  // guide doesn't start.
  return !Store<AS_LocalAction>() ||
         Store<AS_LocalAction>()->GetActionCount(Protocol::ActionType::AT_PRODUCTION_CURE) > 0;
}

// The order matters: the camera selects the building and brings it into view before the player is
// asked to tap it, and Repair is pressed before the introductions, which point into the screen of
// repairs.
void LC_RecTutorial_ArmCure::_addActions() {
  _add<Talk>(mainScreen.id, 20001399, heroGreets);
  _add<FocusOn>(m_iBuildingTypeID);
  _add<LC_RecTutorialAction_3DClick>(m_iBuildingTypeID);
  _add<Click>(RingButton("Repair"));
  _add<Introduce>(repairs("Scroll View/Viewport/Content"), 20001401, heroGreets).m_eOffsetPositionType =
      LC_RecTutorialDefine::CirclePositionType::CPT_ARMCURE_UNITLIST;
  _add<Introduce>(repairs("BottomNode/Scroll View"), 20001400, heroGreets);
}

// ---------------------------------------------------------------- research

bool LC_RecTutorial_FirstTech::CanStart() {
  return LC_RecTutorialBase::CanStart() && Firsts().m_bFirstEnterTech;
}

void LC_RecTutorial_FirstTech::_addActions() {
  _add<Talk>(research.id, 35114, heroTalks);
  _add<Click>(ResearchTab(1));
  _add<Talk>(research.id, 35115, heroTalks);
}

void LC_RecTutorial_FirstTech::_clearFlags() const {
  Firsts().m_bFirstEnterTech = false;
}

// ---------------------------------------------------------------- the commander's talents

bool LC_RecTutorial_FirstHeroTalent::CanStart() {
  return LC_RecTutorialBase::CanStart() && Store<AS_CharBasic>()->IsCommanderAvailable();
}

void LC_RecTutorial_FirstHeroTalent::_addActions() {
  _add<Click>(player("BottomNode/BtnNode/SkillBtn"));
  _add<Talk>(talents.id, 35112, heroTalks);
  _add<Introduce>(talents("Background/GroupTogle"), 35113, heroGreets);
}

void LC_RecTutorial_FirstHeroTalent::_actionComplete() {
  // The player's screen is needed for the first click. It is unloaded when the index is 1, as the
  // other steps are about the talents.
  if (m_iCurActionIndex == 1) UI_Manager::Instance()->UnLoadUISystem(player.id);
}

void LC_RecTutorial_FirstHeroTalent::_clearFlags() const {
  Firsts().m_bFirstEnterHeroTalent = false;
}

// ---------------------------------------------------------------- the world map

bool LC_RecTutorial_FirstEnterBigMap::CanStart() {
  return LC_RecTutorialBase::CanStart() && Firsts().m_bNeedShowFirstEnterBigMapInterduce;
}

void LC_RecTutorial_FirstEnterBigMap::_addActions() {
  for (const int32_t text : {35108, 35109, 35110}) _add<Talk>(mainScreen.id, text, heroTalks);
  _add<Talk>(mainScreen.id, 35111, soldierTalks);
}

void LC_RecTutorial_FirstEnterBigMap::_clearFlags() const {
  // CanStart reads the second flag; both are cleared together.
  Firsts().m_bFirstEnterBigMapInterduce = Firsts().m_bNeedShowFirstEnterBigMapInterduce = false;
}

// ---------------------------------------------------------------- the alliance

void LC_RecTutorial_LeagueJoin::_addActions() {
  _add<Talk>(league.id, 38000, heroGreets);
  _add<Introduce>(league("Background/ChoseNode/MemberBtn"), 38001, heroGreets);
  _add<Introduce>(league("Background/ChoseNode/ManageBtn"), 38002, heroGreets);
  _add<Introduce>(league("Background/MainNode/Scroll View/Viewport/Content/LeagueShop_7"), 38003, heroGreets);
  _add<Talk>(league.id, 38004, heroGreets);
}

void LC_RecTutorial_LeagueJoin::End(bool bUnloadUI) {
  // The five steps have the indices 0 to 4, so only the last one passes. The index is read before
  // the base ends the guide, so nothing done there can change the answer.
  const bool cameToLastTalk = m_iCurActionIndex > 3;
  LC_RecTutorialBase::End(bUnloadUI);
  if (cameToLastTalk)
    LC_ChatController::Instance()->SetDefaultMessage(Protocol::ChatChannelType::CT_ALLIANCE);
}

bool LC_RecTutorial_LeagueBox::CanStart() {
  return LC_RecTutorialBase::CanStart() && Firsts().m_bNeedShowFirstGetLeagueBoxInterduce &&
         Store<AS_LeagueBox>()->GetMyBoxCount() > 0;
}

void LC_RecTutorial_LeagueBox::_addActions() {
  _add<Talk>(mainScreen.id, 35106, soldierTalks);
  FocusOn& focus = _add<FocusOn>();
  focus.m_bLeagueBox = true;
  // The first box in the list is taken, with its position cut to whole numbers. Without a box the
  // position stays (0, 0).
  if (const auto boxes = Store<AS_LeagueBox>(); boxes && boxes->GetMyBoxCount() > 0) {
    focus.m_bLeagueBox_posX = static_cast<int32_t>(boxes->GetMyBoxList()[0]->posX);
    focus.m_bLeagueBox_posY = static_cast<int32_t>(boxes->GetMyBoxList()[0]->posY);
  }
  _add<Talk>(mainScreen.id, 35107, heroTalks);
}

void LC_RecTutorial_LeagueBox::Start() {
  LC_RecTutorialBase::Start();
  // Cleared at the start, not after the last step, so a guide that is broken off doesn't pass
  // CanStart again while the flag stays unset.
  if (Store<AS_BeginnerTutorial>()) Firsts().m_bNeedShowFirstGetLeagueBoxInterduce = false;
  Count(FTT_LEAGUE_BOX);
}

// ---------------------------------------------------------------- the first week

bool LC_RecTutorial_SevenDayChallenge::CanStart() {
  // Both script functions are called, but their results aren't used here. The answer is false in
  // every case, so CanStart alone doesn't let this guide begin.
  for (const char* question :
       {"lua_UT_Helper.CheckIsSevenDayChallengeStart", "lua_UT_Helper.CheckIsMainUICreate"})
    LC_LuaManager::Instance()->GetFunction(question)();
  return false;
}

void LC_RecTutorial_SevenDayChallenge::_addActions() {
  _add<Talk>(mainScreen.id, 38006, heroPoints);
  _add<Click>(mainScreen("LeftBottomPanel/SevenDay"));
}

bool LC_RecTutorial_SevenDayChallenge::Update(double fCurrentTime) {
  // Until isUICreated is true the steps are held back and the result stays true; without a current
  // step it is false.
  return GetCurTutorialAction() && (!isUICreated || _runAction(fCurrentTime));
}

void LC_RecTutorial_SevenDayChallenge::End(bool bUnloadUI) {
  LC_RecTutorialBase::End(bUnloadUI);
  // Counted on each call of End, whether or not all steps were done.
  Count(FTT_SEVEN_DAY_CHALLENGE);
}
