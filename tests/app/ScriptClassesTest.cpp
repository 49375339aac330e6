// The published scripts rely on these names: one that goes breaks them.
#include <gtest/gtest.h>

#include <sstream>

#include "app/lua/GameClasses.h"
#include "app/lua/LC_LuaHelper.h"
#include "engine/core/ClassInfo.h"
#include "engine/lua/Lua.h"
#include "engine/scene/App.h"

namespace {

using engine::ClassInfo;

// Splits the text at whitespace, so the line breaks and indentation inside the raw strings below
// don't matter: "UI_Base UI_Grey" gives two words wherever the gap falls. Empty text gives an
// empty list. The {} is a default-made stream iterator, which marks the end of input.
std::vector<std::string> Words(const std::string& text) {
  std::istringstream stream(text);
  return {std::istream_iterator<std::string>(stream), {}};
}

// Looks for the name among fields, statics and methods, then climbs to the base class and asks the
// same there. Statics and methods are listed per class, so without the climb an inherited one
// would count as missing.
bool HasMember(const ClassInfo* type, const std::string& name) {
  const auto isNamed = [&](const auto& member) { return member.name == name; };
  // A null type answers false before anything is read from it. That ends the climb when Base()
  // gives null, and lets callers hand over the result of a lookup unchecked.
  return type && (type->FindField(name) || std::ranges::any_of(type->OwnStatics(), isNamed) ||
                  std::ranges::any_of(type->OwnMethods(), isNamed) || HasMember(type->Base(), name));
}

// Each test gets a fresh Lua state with the game's classes exposed to it, so nothing a script sets
// can leak into the next test. The registration runs again for each test, so it has to bear
// repeated calls within one process.
struct ScriptClasses : testing::Test {
  ScriptClasses() {
    RegisterGameClasses();
    lua = std::make_unique<engine::Lua>();
    ExposeClasses(*lua);
  }

  // Evaluates the condition inside pcall, so that a raising expression counts as false instead of
  // stopping the run. select(2, ...) skips pcall's status and takes the value. After an error that
  // value is the message, and a message is not equal to true. The condition has to yield exactly
  // true: a merely truthy value such as 1 gives false.
  bool Holds(const std::string& condition) {
    return lua->RunText("return select(2, pcall(function() return " + condition + " end)) == true", "check")
        .Flag();
  }

  // Declared before lua, so it exists when the constructor's body registers the classes, and is
  // destroyed only after the Lua state is gone.
  engine::App app;
  std::unique_ptr<engine::Lua> lua;
};

// Checks both directions: the long list has to be visible to scripts, and three names have to stay
// hidden from them. A dotted name stands for a class or enum nested in another class's table.
TEST_F(ScriptClasses, AreFoundByTheirNames) {
  const auto names = Words(R"(
    AS_Base AS_League AS_UserInfo LC_AccountController LC_BattleManager LC_BeginnerMissionManager
    LC_BeginnerTutorialManager LC_Building_Base LC_ChatController LC_ChatTitle LC_CutSceneManager
    LC_CutScene_Base LC_CutScene_LuaScript LC_CutScene_TimeLine LC_DBHelper LC_DBManager LC_DrawCardDirector
    LC_ECSBattleManager LC_Earth_Controller LC_GlobalActionManager LC_GlobalAction_Base LC_Helper
    LC_HotRemindManager LC_LeagueBoxManager LC_LeagueIndependDataManager LC_LeagueInfoManager
    LC_LuaComponent LC_MainCityEventObject LC_RTSBattleManager LC_RecTutorialManager LC_SceneBase
    LC_SceneManager LC_Scene_MainCity LC_Scene_World LC_Semaphore LC_SemaphoreGroup LC_SemaphoreManager
    LC_StatueObject LC_StoryTalkSection LC_TutorialSectionData LC_UserInfoManager LC_WebManager
    LC_WorldManager LC_WorldStaticObjectManager UI_Base UI_DragFollow UI_GlobalParameters UI_Grey UI_Helper
    UI_IncreaseAssetAnimation UI_Manager UI_RendenderTextureListener UI_SelectionEntry UI_SpriteManager
    UI_TipManager UI_ZireraIcon ExProgressBar InlineText PushSwitchBtn ScrollController UnderLineBtn
    NW_DataForm NW_NetworkManager NW_Param_Base NW_Param_Int NW_Param_LuaPB NW_Param_String NW_Param_UInt
    NW_Param_ULong NW_Task UT_AnimaManager UT_ClipboardTools UT_Helper UT_Math UT_PerformanceSettings
    UT_PrefabLoadingTask UT_PrefabPoolManager UT_ReportManagerImpl UT_SimpleAnimation UT_SystemInformation
    UT_TextTimer UT_TimeManager Util RD_Gfx RD_Helper RD_VisibleBase RD_Visible_Animator AD_AudioManager
    ApplicationManager AnimationName FW_Manager HotRemindDefine Protocol.BuildingType Protocol.CashType
    Protocol.TipType Protocol.ChatChannelType Protocol.WorldChannelType Protocol.ChatContentType
    Protocol.ST_Vector2Int_PB Protocol.ST_Vector3Int_PB Protocol.ST_Vector4Int_PB
    Protocol.ST_Vector4IntList_PB Protocol.ST_Vector2Int64_PB Protocol.ST_CashAsset_PB
    Protocol.ST_WorldDataSimpleInfo_PB Protocol.ST_WorldDataDetailInfo_PB Protocol.ST_CharSimpleInfo
    Protocol.ST_Statue_PB Protocol.ST_Server_PB LC_ChatController.ShareType LC_WorldManager.WorldEntryData
    LC_LeagueInfoManager.DataEntry UI_Helper.ButtonType RD_ModelBase.ResourcesQuality
    LC_SceneManager.SceneType UT_SimpleAnimation.TweenType LC_HotRemindManager.RemindGroupData
    HotRemindDefine.NotifyType HotRemindDefine.RemindLogicStandard HotRemindDefine.RemindLogicType
    LC_DBHelper.TaskSimpleEntry UI_MainCitySkinScaleScroll)");
  // For "Protocol.CashType" the expression becomes "Protocol.CashType ~= nil". If Protocol itself
  // were missing, indexing it would raise, Holds would give false, and only the names under it
  // would fail. EXPECT rather than ASSERT lets one run report every missing name.
  for (const std::string& name : names) EXPECT_TRUE(Holds(name + " ~= nil")) << name;
  // An undefined global reads as nil in Lua without an error, so the comparison is true just when
  // the name isn't exposed. C++ code can still use such a class, as the last test does with
  // LC_LuaHelper.
  for (const std::string name : {"LC_LuaManager", "LC_LuaHelper", "LC_LuaLoader"})
    EXPECT_TRUE(Holds(name + " == nil")) << name;
}

// The list holds bare table names. The loop adds the prefix and the nested row class, so a new
// table needs just its name here.
TEST_F(ScriptClasses, IncludeTheRowsOfTheTables) {
  const auto tables = Words(R"(
    Activity ActivityBoxReward ActivityContent ActivityGroup ActivityScore ActivityTask Airdrop
    BattleRoundTime BeginnerMissionTutorial BeginnerMissionTutorialChapter BeginnerMissionTutorialSection
    BeginnerMissionTutorialTask BeginnerTutorial BeginnerTutorialSection BlackMarketConditions
    BlackMarketConfig BlackMarketItems BoonCenter BoonDaily BoonDuration BoonFunding BoonPayFirst
    BoonPaySecond BUFF BuildingConfig BuildingLevelUp CardPool Challenge ChallengeTarget CleanLazyUser
    CommanderHead CommanderLevelUp CommanderModel Dailylogin DefeatRecoup DiscardTask DispatchHeroNum
    DispatchTask DropList Equipment EventConfig EventRate Explore FightBuff FilterWords GameConfig GiftList
    GiftPackList HeadBox HeroBuffSkillEffects HeroBuilding HeroEvent HeroLevel HeroList HeroNewSkills
    HeroPlay HeroRank HeroReward HeroSkillEffects HeroStar Initialization ItemList KillExp Language
    LanguageCode Language_cht Language_de Language_en Language_fra Language_ind Language_jp Language_kor
    Language_pt Language_ru Language_spa Language_th Language_vie Language_zh LeagueBox LeagueBoxConfig
    LeagueCity LeagueCupConfig LeagueCupPrize LeagueCupTasks LeagueRight LeagueTechnology LoadingTips
    Logistics MainCitySkin MapList MiracleGift MiracleTitle PhoneConfig RefreshDate RefreshNum RefreshPR
    RefreshStar Register ResourceCount RobotCommonAction RobotConfig RobotLeagueAction RobotLevelConfig
    SceneList ServerBuff SevenDayTask SoundConfig Statue TalentLevelUp Task TechnologyLevelUp UnitConfig
    UnitRestrain Unlock VIP WarCity WorldEntryConfig WorldMapConfig WorldMonsterConfig)");
  // "Task" becomes "CF_Task.DataEntry.New() ~= nil". This asks for more than the class's presence:
  // its row type has to be nested under that name and be constructible from a script without
  // arguments.
  for (const std::string& table : tables)
    EXPECT_TRUE(Holds("CF_" + table + ".DataEntry.New() ~= nil")) << table;
}

// Compares names only, not signatures or behaviour. It reads the C++ class descriptions directly
// and so doesn't run any Lua for the members.
TEST_F(ScriptClasses, KeepTheirMembers) {
  const std::pair<const char*, const char*> classes[] = {
      {"LC_LuaComponent", R"(
        AddLuaLooper DestroyLuaLooper Initilize CallLuaFunction GetLuaFunction AddClick RemoveClick
        AddTweenerCallback RemoveTweenerCallback RemoveAllEventListener RemoveEventListener AddEventListener
        OnClose SetUpdateFrameInterval LuaModule)"},
      {"UT_TimeManager", R"(
        Instance GetProcessTime GetRealTimeSinceStartUp SetServerTime GetLocalTotalSeconds GetServerTime
        GetServerTimeLua AddProcessDebugTime GetDateBySeconds ParseTimeToString ParseGMTTimeToLocalTime
        SecondsToString GetLocalGMTOffset ParseTimeOffsetWithState ParseTimeDeltaWithState ParseTimeOffset
        GetLocalTimeString)"},
      {"UT_TextTimer", R"(
        Reset SetReminingTime m_bDefalutServerTime m_fUpdateFrequency pro_AttackText)"},
      {"NW_NetworkManager", R"(
        Init InitConfig SendMessageToLoginServer_Immediate SendMessageToGameServer_Immediate
        SendMessageToGameServer_ImmediateWeb SendMessageToGameServer SendMessageToGameServerBlock
        SendMessageToGameServerWithCallback SendMessageToGameServerWithCallbackBlock
        SendMessageToGameServerLuaCallback UpdataLuaAssets GetTaskFromPool ReleaseTask ApplyJob
        DecodeAssetInLua OnDataRecived ClearInterfaceLatency GetUnFinishList m_kUserID m_kPassworld
        m_eContentState m_kDecodeEndBytesBuffer m_kDecodeEndByteSizeBuffer m_DecodeDataArray m_ulMessageId
        m_bSending m_kInterfaceCallCount m_kInterfaceLatency SessionKey GameServerUrl IsNetBusy Instance
        LoginServerUrl)"},
      {"Util", R"(
        Int Float Long Random Uid GetTime Child Peer md5 md5file ClearChild GetRelativePath GetFileText
        AppContentPath Log LogWarning LogError CheckRuntimeFile CheckEnvironment LuaClientProtocolPath
        DataPath NetAvailable IsWifi)"},
      {"AS_Base", R"(
        ReUse ParseResponData AddNotify RemoveNotify)"},
      {"UI_Base", R"(
        OnSpawn OnShow OnHide UpdateLogic OnClose Visible)"},
  };
  // An inherited member satisfies the check too, because HasMember climbs the bases. So a member
  // may move to a base class without failing here, while a rename fails and is printed as class,
  // dot, member.
  for (const auto& [type, members] : classes)
    for (const std::string& member : Words(members))
      EXPECT_TRUE(HasMember(ClassInfo::Find(type), member)) << type << '.' << member;
}

// No script could call an operation that takes an unknown type.
TEST_F(ScriptClasses, KnowAllThatTheyTake) {
  // The parameter array carries no length: an entry of kind None ends it, and a description
  // without that entry would be read past its end. The type is a pointer to a class pointer. Null
  // means the parameter names no class; otherwise the inner pointer has to be set by now, after
  // the fixture's registration.
  for (const ClassInfo* type : ClassInfo::All())
    for (const ClassInfo::Method& method : type->OwnMethods())
      for (const engine::Parameter* each = method.parameters; each->kind != engine::Kind::None; ++each)
        EXPECT_TRUE(!each->type || *each->type) << type->Name() << '.' << method.name;
}

// One text, a text with a number, and three texts each have to raise an error. The number case
// matters because Lua readily converts numbers to text, and here 2 must not pass as the second
// text. pcall gives false for a raised error, so "not pcall" is true for a refusal.
TEST_F(ScriptClasses, MakeLinesOfTalksOnlyFromTwoTexts) {
  for (const std::string given : {"'1'", "'1', 2", "'1', 'Dc=Ann|0||0|1|0', '3'"})
    EXPECT_TRUE(Holds("not pcall(LC_StoryTalkSection.New, " + given + ")")) << given;
}

TEST_F(ScriptClasses, ServeEveryTypeOfExportNode) {
  // The first entry is left out, so the list must not be empty and its first place is reserved for
  // one that needs no class. Any type added after it needs a class from ClassOfExportType, or this
  // test fails.
  for (const std::string_view type : LC_LuaHelper::ms_ExportNodeType.subspan(1))
    EXPECT_TRUE(LC_LuaHelper::ClassOfExportType(type)) << type;
}

}  // namespace
