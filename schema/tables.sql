-- The tables of the game database. Rows are bound to CF_<Table>::DataEntry by position, so the order of the
-- columns is part of the format; new ones go to the end.
-- Columns are declared without a type: SQLite would otherwise turn digits in a text into numbers. The first word
-- of a column's comment is its kind: int (32 bits, signed), real (32 bits) or text. The key is always ID.

-- Timed activities.
CREATE TABLE Activity (
  ID,                      -- int
  ActivityName,            -- text
  LogicType,               -- int
  ActivityType,            -- int
  Cycle,                   -- int
  Random,                  -- int
  CrossService,            -- int
  OpenType,                -- int
  StartDate,               -- text
  ExtraFlag,               -- int
  TopListRefresh,          -- int
  OpenDelay,               -- int
  Time,                    -- text
  ActivityIcon,            -- text
  ActivityNoticePic,       -- text
  ActivityNoticeText,      -- text
  ActivityGroupID,         -- int
  ActivityDescriptionText, -- text
  HighValueReward,         -- text
  NoteText,                -- text
  Introduction,            -- text
  Details,                 -- text
  MailText,                -- text
  WorldSpawnID,            -- text
  MainUIPic,               -- text
  StartConditions          -- text
);

-- Score boxes of the activity tasks.
CREATE TABLE ActivityBoxReward (
  ID,      -- int
  Level,   -- int: highest main-city level the row serves
  Rewards  -- text: score boxes, "score rewards|..."
);

-- Contents of an activity.
CREATE TABLE ActivityContent (
  ID,                 -- int
  ActivityParentID,   -- int
  ActivityGroup,      -- int
  ActivityNameRemark, -- text
  ActivityTypeRemark, -- text
  ScoreID,            -- text
  BaseLevelSegement,  -- text
  StageScoreGoal,     -- text
  StageRewardValue,   -- text
  RankRewardValue     -- text
);

-- Activity groups.
CREATE TABLE ActivityGroup (
  ID,          -- int
  GroupIDRate  -- text
);

-- Scoring rules of activities.
CREATE TABLE ActivityScore (
  ID,             -- int
  Type,           -- int
  ActionPraValue, -- text: action parameters and points
  ActionName,     -- int
  ActionPictures  -- text
);

-- Tasks of activities.
CREATE TABLE ActivityTask (
  ID,              -- int
  Type,            -- int
  TaskCondition,   -- text
  Integral,        -- int
  Icon,            -- text
  Name,            -- text
  UnLockCondition, -- text
  JumpParams       -- text: parameters of the jump to the task's screen
);

-- What air drops hold.
CREATE TABLE Airdrop (
  ID,         -- int
  DropType,   -- int
  DropRate,   -- int
  DroplistID  -- int
);

-- Attribute types; the row id is the value of an AtttibuteType member.
CREATE TABLE BUFF (
  ID,                   -- int
  Buff,                 -- text
  LanguageID,           -- int: text id of the buff's display text
  LanguagetID,          -- int
  TechnologyID,         -- int: technology that grants the buff
  Quality,              -- text
  AdditionType,         -- int: 0 an amount, else a ratio in 1/10000
  Icon,                 -- text
  Name,                 -- int
  BuffGroup,            -- int
  Addition_information, -- int
  Oder,                 -- int: display order
  EffectUnitPosType     -- int: unit position type that the buff affects
);

-- Length of battle rounds, for the server.
CREATE TABLE BattleRoundTime (
  ID,   -- int
  Low,  -- int
  Up,   -- int
  Time  -- int
);

-- Guided tours of the chapter missions.
CREATE TABLE BeginnerMissionTutorial (
  ID,          -- int
  SectionList  -- text: step ids (IDs of BeginnerMissionTutorialSection), in order, separated by "|"
);

-- Chapters of the missions, numbered from 1 without gaps.
CREATE TABLE BeginnerMissionTutorialChapter (
  ID,            -- int
  TaskList,      -- text: the chapter's task ids (IDs of BeginnerMissionTutorialTask) separated by "|"
  ChapterName,   -- text
  ChapterDetail, -- text
  ChapterReward, -- text
  ChapterIcon,   -- text
  ChapterLimit,  -- int: main-city level at which the chapter opens
  NextChapter    -- int
);

-- Steps of a guided tour.
CREATE TABLE BeginnerMissionTutorialSection (
  ID,                   -- int
  Desc,                 -- text
  SectionType,          -- int: 1 talk, 3 focus on a building, 4 click, 5 click a building, 7 and 15 open a screen
  TalkContent,          -- text
  TalkModelInfo,        -- text
  UIType,               -- text: UI system id of the screen that holds the target, or of the screen to open
  TargetNode,           -- text: path of the screen element to click
  TargetBuildingTypeID, -- int: building type to focus on or to click
  GfxName,              -- text
  FingerDirection,      -- int
  LocationOffset,       -- text: offset of the click marker, handed on as text
  ScaleOffset,          -- text
  OtherParam,           -- text: a number handed to the opened screen
  OtherParamDetail      -- text
);

-- Tasks of the mission chapters.
CREATE TABLE BeginnerMissionTutorialTask (
  ID,              -- int
  TaskTab,         -- int: tab or group of the task
  TaskType,        -- int
  TaskObject,      -- text: "kind a b c"; for kind 1 building type, level, count
  ItemReward,      -- text
  ProvideExp,      -- int
  TaskDescription, -- text
  Tname,           -- text
  Tobject,         -- text
  TaskChapter      -- int
);

-- Forced and optional beginner tutorials.
CREATE TABLE BeginnerTutorial (
  ID,                -- int
  Desc,              -- text
  ForceType,         -- int: above 0 for a forced tutorial
  SectionList,       -- text: the tutorial's section ids in order, separated by "|"
  CheckFinishIndex,  -- int: index of the section from which on the finish conditions are checked
  StartCondition,    -- text: conditions, all of which must hold
  FinishedCondition, -- text: conditions, same language, that make the tutorial count as finished
  FinishCheckType    -- int: 1 all finish conditions, 2 any of them, else finished at once
);

-- Steps of a beginner tutorial.
CREATE TABLE BeginnerTutorialSection (
  ID,                   -- int
  Desc,                 -- text
  SectionType,          -- int: kind of step, a value of LC_BeginnerTutorialSectionBase.SectionType
  Description,          -- int
  TalkContent,          -- text: text ids of the lines, separated by "|"
  TalkModelInfo,        -- text: per line "Kind=model|name|colour|mask alpha|1 = left|animation", by ";"
  UIType,               -- text: UI system id of the screen that holds the target element
  CopyNode,             -- text: path of a second element that is shown with the target
  TargetNode,           -- text: path of the screen element to point at or click
  TargetBuildingTypeID, -- int: building type to focus on or click
  GfxName,              -- text
  AudioID,              -- int: sound configuration id played when the step starts
  TutorialLiveTime,     -- int: seconds after which the step completes by itself
  TutorialStartTime,    -- int: battle tutorial only: seconds after its start
  FingerDirection,      -- int
  LocationOffset,       -- text: offset of the focus frame, "x y z"
  RotateOffset,         -- text: rotation offset of the focus frame, same form
  ScaleOffset,          -- text: scale offset of the focus frame, same form
  OtherParam            -- text
);

-- When the black market appears.
CREATE TABLE BlackMarketConditions (
  ID,   -- int
  Cond, -- text
  Val   -- int
);

-- Opening and refreshing of the black market.
CREATE TABLE BlackMarketConfig (
  ID,              -- int
  Comment,         -- text
  AppearTime,      -- int
  Duration,        -- int
  RefreshCost,     -- text
  AutoRefreshLock, -- int
  BroadCast,       -- int
  OpenLevel        -- int
);

-- Goods of the black market by slot.
CREATE TABLE BlackMarketItems (
  ID,        -- int
  SlotID,    -- int
  cityLevel, -- int
  Items,     -- text
  Costs,     -- text
  Discounts  -- text
);

-- Entries of the welfare centre.
CREATE TABLE BoonCenter (
  ID,            -- int
  Name,          -- text
  LogicType,     -- int
  EntryIcon,     -- text
  FundGiftID,    -- int
  AutoOpen,      -- int
  BannerTexture, -- text
  BannerText     -- text
);

-- Daily gifts of the welfare centre.
CREATE TABLE BoonDaily (
  ID,         -- int
  Name,       -- text
  Type,       -- int
  Reward,     -- text
  BonusRew,   -- text
  GiftID,     -- int
  Duration,   -- int
  BonusNeed,  -- int
  Icon,       -- text
  TotalValue, -- text
  GM          -- int
);

-- Gifts that last for days.
CREATE TABLE BoonDuration (
  ID,         -- int
  Name,       -- text
  Duration,   -- int
  GiftID,     -- int
  Icon,       -- text
  TotalValue, -- text
  Reward      -- text
);

-- Growth funds.
CREATE TABLE BoonFunding (
  ID,         -- int
  Name,       -- text
  FundingID,  -- int
  CondType,   -- int
  CondVal,    -- int
  Reward,     -- text
  Icon,       -- text
  TotalValue  -- text
);

-- Gift for the first purchase.
CREATE TABLE BoonPayFirst (
  ID,               -- int
  Name,             -- text
  Reward,           -- text
  HeroTexture,      -- text
  ValueBg,          -- text
  ValueText,        -- text
  HeroFragment,     -- text
  HeroRewardDetail, -- text
  GM                -- int
);

-- Gift for the second purchase.
CREATE TABLE BoonPaySecond (
  ID,     -- int
  Name,   -- text
  GiftID  -- int
);

-- Building types.
CREATE TABLE BuildingConfig (
  ID,                  -- int
  Cname,               -- text
  TagType,             -- int: group of the build menu, 1 to 3, or 4 for ornaments
  MaxLevel,            -- int
  MaxCount,            -- int
  FuncType,            -- text
  Type,                -- int: building category, BuildingType
  Width,               -- int: footprint along the x axis of the city grid, in tiles
  Height,              -- int: footprint along the z axis of the city grid, in tiles
  Name,                -- int: text id of the building's name, resolved in the current language
  Descript,            -- text
  ResName,             -- text: name of the building's object template in the model pool (PT_MODEL)
  SpecialEffectsName,  -- text: scales of the effects, "BuildingFX=1;MoveEffect=1.5"
  IconName,            -- text: sprite name of the building's icon in the atlas "CommonAtlas"
  DispatchHero,        -- int
  Levelshow,           -- int: 1 shows the level badge
  UI3DRenderParameter, -- text
  ClickSoundFree,      -- int: sound played when the building is selected while it is idle
  ClickSoundWork,      -- int: the same while the building is working
  ClickSoundBuild,     -- int: the same while the building shows its construction or upgrade effect
  CID,                 -- text
  IsDisuse,            -- int: 1 for a retired type
  CanMove,             -- int
  CanRecycle           -- int
);

-- Levels of the building types; level 0 holds what building one costs. Each pair stands once.
CREATE TABLE BuildingLevelUp (
  ID,                  -- int
  BuildingType,        -- int
  BuildingLevel,       -- int
  AssetsRequire,       -- text: cost of the step to the next level, "kind id 0 amount|..."
  LevelUpCondition,    -- text: what the step requires, "3 type level 0|..."
  RequestTime,         -- int
  ProvideExp,          -- int
  Function,            -- text: values of the level; wall "Durable=n", energy tower "dir=1 2;buff=0.25"
  FuncDescript,        -- text
  LevelUpInfo,         -- text
  SpecModelRes,        -- text: model shown at this level while the building is not active
  ModelResource,       -- text: model; for the wall one for each of its four parts, separated by "|"
  GemCost,             -- int
  UI3DRenderParameter, -- text
  ModelScale           -- text: "x y z"
);

-- Card pools.
CREATE TABLE CardPool (
  ID,              -- int
  FreeTimes,       -- int
  FreeInterval,    -- text
  NomalCost,       -- text
  NomalDropID,     -- text
  NomalWeight,     -- text
  ExtraDropNumID,  -- int
  ExtraDropID,     -- text
  DropView,        -- text
  FirstDropMustID  -- text
);

-- Challenges.
CREATE TABLE Challenge (
  ID,                 -- int
  ChallengeType,      -- int
  lv,                 -- int
  ChallengeCondition, -- text
  ChallengeRewards,   -- int
  Integral,           -- int
  ChallengeIcon,      -- text
  ChallengeDes,       -- text
  ChallengeTitle      -- text
);

-- Score targets of the challenges by level.
CREATE TABLE ChallengeTarget (
  ID,            -- int
  lv,            -- int
  Target1,       -- int
  TargetReward1, -- int
  Target2,       -- int
  TargetReward2, -- int
  Target3,       -- int
  TargetReward3, -- int
  Target4,       -- int
  TargetReward4, -- int
  Target5,       -- int
  TargetReward5  -- int
);

-- Removal of idle players, for the server.
CREATE TABLE CleanLazyUser (
  ID,             -- int
  LogoutInterval, -- int
  ChargeAmount,   -- int
  Power           -- int
);

-- Portraits of the commander.
CREATE TABLE CommanderHead (
  ID,            -- int
  NameID,        -- int
  Name,          -- text
  ObtainDescID,  -- int: text id telling how the portrait is obtained
  ResourceName,  -- text: name of the portrait texture
  GfxEffectName, -- text: effect shown with the portrait
  ObtainType,    -- int: how the portrait is obtained
  Sort           -- int: display order in the portrait list, ascending
);

-- Commander levels, in ascending order.
CREATE TABLE CommanderLevelUp (
  ID,               -- int
  CommanderLevel,   -- int
  NeedEXP,          -- int: total experience at which the commander leaves this level
  TalentPoints,     -- int
  PrisonHoldTime,   -- int
  ResourceSpeed,    -- int
  ReviveTime,       -- int
  PrisonBuff,       -- text
  ResurrectionItem, -- text
  Upgrade_Award,    -- text
  Upgrade_power,    -- int
  ExpCoefficient,   -- int
  HeroLevelLimit    -- int: highest hero level at this commander level
);

-- Models of the commander.
CREATE TABLE CommanderModel (
  ID,                     -- int
  NameID,                 -- int
  Name,                   -- text
  ObtainDescID,           -- int: text id telling how the model is obtained
  ResourceNode,           -- text
  ModelResource,          -- text
  LowModelResource,       -- text
  UI3DRenderParameter,    -- text: settings of the model's 3D view in screens
  UI3DFashionRenderParam, -- text: the same for the outfit screen
  CommanderBG,            -- text: background of the commander screen
  LightConfig_H,          -- text: light, "pos=x y z|rotate=x y z|color=RRGGBB|intensity=1"
  LightConfig_L,          -- text: light setting applied at low quality
  ObtainType,             -- int: how the model is obtained
  Sort                    -- int: display order
);

-- Daily sign-in rewards.
CREATE TABLE Dailylogin (
  ID,      -- int
  NextID,  -- int
  Day,     -- int
  GroupID, -- int
  Lv1,     -- int
  Lv2,     -- int
  Lv3,     -- int
  Lv4,     -- int
  Lv5,     -- int
  Lv6,     -- int
  Lv7      -- int
);

-- Compensation after a defeat, for the server.
CREATE TABLE DefeatRecoup (
  ID,       -- int
  Name,     -- text
  RewLimit, -- text
  Recoup    -- int
);

-- Retired tasks, for the server.
CREATE TABLE DiscardTask (
  ID  -- int
);

-- Heroes that can be dispatched by main-city level.
CREATE TABLE DispatchHeroNum (
  ID,               -- int
  MainCityLevel,    -- int
  MaxDispatchHeros  -- int
);

-- Dispatch tasks.
CREATE TABLE DispatchTask (
  ID,               -- int
  Name,             -- text
  Descript,         -- text
  Icon,             -- text
  RecommendHero,    -- text
  BasicReward,      -- text
  FinishedReward,   -- text
  FinishTime,       -- int
  LevelRequire,     -- text
  EventWeight,      -- int
  TaskQuality,      -- int
  TaskFinishedRate  -- int
);

-- Drop lists.
CREATE TABLE DropList (
  ID,       -- int
  DropType, -- int
  DropPR    -- text
);

-- Commander equipment and its materials. The next id is the next level; materials of one line end in 1 to 5.
CREATE TABLE Equipment (
  ID,            -- int
  MainType,      -- int
  SubType,       -- int: item sub-type, the slot kind
  Quality,       -- int
  Level,         -- int: commander level needed to wear it
  cehuabeizhu,   -- text
  Name,          -- text
  Desc,          -- text
  Icon,          -- text
  SeriationIcon, -- text: icon of the equipment set
  SeriationName, -- text
  FuncEffect,    -- text
  ComposeParam,  -- text: cost of making, "Compose=kind id 0 count|..."
  Convertion,    -- text: cost or yield of conversion, "kind id 0 count|..."
  Seriation,     -- int
  Equipspeed,    -- int
  Judgement,     -- int: 1 when it can become the next id
  SourceCity,    -- int: city where it is found
  ItemMark       -- text
);

-- Random events of the main city.
CREATE TABLE EventConfig (
  ID,                 -- int
  TYPE,               -- int
  EVENT_PRORITY,      -- int
  REWARDS,            -- text
  EXCUTE_REQUIRE,     -- text: requirements to start the event
  EXCUTE_COST,        -- text: cost to start the event
  REFREASH_COUNT,     -- text
  FORCE_SET,          -- int
  EXCUTE_TIME,        -- int
  COUNT_DOWN,         -- int
  LEVEL_REQUIRE,      -- text
  VIP_REQUIRE,        -- int
  MODLE,              -- text: name of the event's object template (kind PT_ART_CITY) placed in the main city
  SpecialEffectsName, -- text
  LANGUAGE,           -- int
  EventNumber,        -- int
  ClickSound,         -- int: sound played on a tap
  StartSound,         -- int
  FinishSound         -- int: sound played at the end
);

-- Chances of random events, for the server.
CREATE TABLE EventRate (
  ID,        -- int
  TYPE,      -- text
  TYPE_RATE  -- int
);

-- Results of explorations.
CREATE TABLE Explore (
  ID,       -- int
  Lv_range, -- int
  Type,     -- int
  Rate,     -- int
  Exp,      -- text
  Item,     -- text
  Dead,     -- int
  Lang      -- int
);

-- Battle buffs.
CREATE TABLE FightBuff (
  ID,        -- int
  Buff,      -- text
  NameStr,   -- text
  EffectStr, -- text
  BuffGroup, -- int
  BuffType,  -- int
  Now        -- int
);

-- Sensitive words; only row 1 is read.
CREATE TABLE FilterWords (
  ID,     -- int
  filter  -- text: words separated by ","
);

-- Numbered constants of the game.
CREATE TABLE GameConfig (
  ID,          -- int
  EnumName,    -- text: symbolic name
  ValueInt,    -- int
  ValueString, -- text: the value, when it is a text or a list
  _kDesc,      -- text
  Param1       -- int
);

-- Gift packs for sale.
CREATE TABLE GiftList (
  ID,                 -- int
  PackageName,        -- text
  ShortDescript,      -- int
  PackageDescription, -- int
  PackageID,          -- int
  ProductId,          -- text
  PackageArt,         -- text
  PackageLittleIcon,  -- text
  TitleShadowColor,   -- text
  NextPackageID,      -- int
  BuyNumber,          -- int
  DiamondNumber,      -- int
  PackageContent,     -- text
  PackageContent2,    -- text
  Gift,               -- int
  PackagePrice,       -- text
  BoonType,           -- int
  BeSubscription,     -- int
  HaveOpenAnimation,  -- int
  OpenIcon,           -- text
  FreeTime            -- int
);

-- When gift packs are offered.
CREATE TABLE GiftPackList (
  ID,                   -- int
  StartGiftID,          -- int
  GiftName,             -- text
  GiftSubType,          -- int
  Duration,             -- int
  ConditionTypeFrist,   -- int
  ConditionValueFirst,  -- text
  ConditionTypeSecond,  -- int
  ConditionValueSecond, -- text
  RandomGiftID,         -- int
  WeightValue,          -- int
  Reset,                -- int
  Oder                  -- int
);

-- Frames of the avatar.
CREATE TABLE HeadBox (
  ID,          -- int
  TextureName, -- text
  BoxName      -- text
);

-- Effects of hero skills that last.
CREATE TABLE HeroBuffSkillEffects (
  ID,                 -- int
  ActivityName,       -- text
  ActionUnit,         -- int
  Resources,          -- text
  Size,               -- text
  Offset,             -- text
  UnitIdentification  -- int
);

-- Buildings of heroes, for the server.
CREATE TABLE HeroBuilding (
  ID,   -- int
  Type, -- int
  Num   -- text
);

-- Events for heroes; each pair of Type and Num stands once.
CREATE TABLE HeroEvent (
  ID,           -- int
  Type,         -- int: with Num, a second key
  Num,          -- int
  BuildingType, -- int: building type id of the building whose dispatch event this row is
  Name,         -- int
  Descript,     -- int
  Tips,         -- text
  Award,        -- int
  Prob          -- text
);

-- Hero levels.
CREATE TABLE HeroLevel (
  ID,             -- int
  HeroExperience, -- int
  ExpCoefficient  -- int
);

-- Heroes.
CREATE TABLE HeroList (
  ID,                     -- int
  HeroName,               -- text
  HeroMainType,           -- int
  HeroType,               -- int
  HeroNameEx,             -- text
  HeroStory,              -- text
  ResourceNode,           -- text: object template of the hero in the model pool (PT_MODEL)
  HeroResName,            -- text: name of the hero's detail model
  LHeroResName,           -- text
  HeroIcon,               -- text: texture name of the hero's head icon
  HeroPortrait,           -- text
  UI3DRenderParameter,    -- text
  Power,                  -- int
  SkillAnimDelay,         -- text
  BattleUICameraParm,     -- text
  UnlockiModel,           -- int
  UnlockHead,             -- int
  SyntheticQuantity,      -- text: cost of recruiting, "2 item 0 count"
  HitCeHua,               -- text
  HeroBaseSkillList,      -- text
  HeroUnLockSkillList,    -- text
  HeroRankType,           -- int
  BranchBaseValue,        -- text
  LightConfig_H,          -- text: light, "pos=x y z|rotate=x y z|color=RRGGBB|intensity=1"
  LightConfig_L,          -- text: the same at the lowest quality
  HeroSound,              -- int
  HeroShoutingCameraParm, -- text
  FragmentDescription     -- int
);

-- Hero skills by level.
CREATE TABLE HeroNewSkills (
  ID,                 -- int
  SkillGroup,         -- int
  SkillLevel,         -- int: level of the skill within its group
  SkillName,          -- int
  HeroStrName,        -- text
  effectStr,          -- text
  SkillType,          -- int
  SkillEffect,        -- text
  DestineUnit,        -- int
  AttPos,             -- text: attack positions
  SkillBaseRatio,     -- int
  SkillRatio,         -- int
  LevelExp,           -- int: experience to the next level
  LastSkillID,        -- int
  NextSkillID,        -- int
  Probability,        -- int: chance of the skill firing
  PowerRadio,         -- int
  CD,                 -- int: cool-down
  Priority,           -- int: priority among skills
  SkillDescType,      -- int
  SkillPreviewDescID, -- int
  SkillIcon,          -- text
  SkillEffects        -- int: id of the HeroSkillEffects row that the battle replay plays for the skill
);

-- Hero events in the city.
CREATE TABLE HeroPlay (
  ID,                 -- int
  HeroID,             -- int
  MainType,           -- int
  REFREASH_COUNT,     -- text
  MODLE,              -- text
  SpecialEffectsName, -- text
  LANGUAGE,           -- text
  TxtCount,           -- text
  EventNumber,        -- int
  ClickSound,         -- int: sound id played on a tap
  StartSound,         -- int
  FinishSound         -- int: sound id played at the end
);

-- Ranks of a rank track.
CREATE TABLE HeroRank (
  ID,        -- int
  RankType,  -- int: rank track of the hero (the hero list's rank type)
  Star,      -- int
  Name,      -- int
  Rank,      -- int
  RankEquip, -- text: equipment by slot, "2 item 0 count|..."
  RankIcon,  -- text
  RankColor  -- int
);

-- Rewards of heroes, for the server.
CREATE TABLE HeroReward (
  ID,      -- int
  Type,    -- int
  Level,   -- text
  Quality, -- int
  Award    -- text
);

-- Effects that a battle replay plays for a skill.
CREATE TABLE HeroSkillEffects (
  ID,          -- int
  Name,        -- text
  Type,        -- int: 1, 2 or 3
  Resources,   -- text: "|"-separated effect resource names
  Buff,        -- text
  Fightspeed,  -- int: movement speed of the effect's pieces
  NumPerGroup, -- text: pieces of a group, "low high" without high
  Size,        -- text: ranges of scales, in pairs
  Offset,      -- text: "x y z"
  HitOffset,   -- text: lowest and highest "x y z" of the random offset
  Delay,       -- text: two ranges of delays
  MatrixRange  -- text: number of groups, "low high" without high
);

-- Stars of a hero.
CREATE TABLE HeroStar (
  ID,           -- int
  HeroID,       -- int
  Star,         -- int: star (quality) level the row describes
  LevelLimit,   -- int
  TalenSkill,   -- int
  StarMaterial, -- text: material for the next star, "2 item 0 count|..."
  StarRatio     -- text
);

-- Events on the city map: land to unlock, rewards to collect.
CREATE TABLE Initialization (
  ID,                 -- int
  TYPE,               -- int
  BuildingID,         -- int: building id the event belongs to
  REWARDS,            -- text
  EventMassif,        -- text: land piece of the event
  EXCUTE_REQUIRE,     -- text: requirement for starting the event
  EXCUTE_COST,        -- text: cost, "kind id 0 amount|..."
  FORCE_SET,          -- int
  EXCUTE_TIME,        -- int: duration of the event's execution
  MODLE,              -- text: name of the object template (kind city art) shown on the city map for the event
  SpecialEffectsName, -- text
  LANGUAGE,           -- int
  POINT,              -- text: rectangle on the city grid, "x z width depth"
  Visible,            -- int: 1 when it can be tapped from the start
  Tapable,            -- text: ids of the events that can be tapped next, separated by ","
  CameraLock,         -- text: camera bounds of the event
  OldCameraLock,      -- text: camera bounds in row 3000001, "low x, high x, low y, high y" without commas
  EventNumber,        -- int
  ClickSound,         -- int: sound id (SoundConfig) played on a tap
  StartSound,         -- int: sound id played when the event starts
  FinishSound,        -- int: sound id played when the event finishes
  COLLECT_CONFIG,     -- text: collecting settings of the event
  Desc,               -- int
  EventName,          -- int
  EventIcon           -- text
);

-- Items.
CREATE TABLE ItemList (
  ID,                        -- int
  ItemMainType,              -- int
  ItemSubType,               -- int
  ItemType,                  -- int
  ArticleQuality,            -- int: quality, which gives the item's colour
  ItemName,                  -- text: text id in digits
  ItemDes,                   -- text
  ItemMark,                  -- text
  ItemIcon,                  -- text: icon sprite name, looked up in the common atlas
  ItemPackMaxUseCount,       -- int: most uses at one time
  ItemPackMaxOverlapCount,   -- int: most items in one stack
  ItemFunction,              -- text: use parameters of the item
  WhetherShow,               -- int
  WhetherLeagueShow,         -- int: shown in the alliance shop
  WhetherItemShow,           -- int
  LeagueScoreRequire,        -- int: alliance score needed
  LeagueContributionRequire, -- int: alliance contribution needed
  SellPrice,                 -- text
  HeroID,                    -- int
  SyntheticCost,             -- text
  EquipLevelLimit,           -- int: hero level needed to equip the item
  Obtain,                    -- text: how the item is obtained
  AcquireWays                -- text
);

-- Experience for kills by range.
CREATE TABLE KillExp (
  ID,           -- int
  Low,          -- int: lower bound of the row's range
  Up,           -- int: upper bound of the row's range
  CommanderExp, -- real
  HeroExp,      -- real
  Parameter1,   -- real
  Parameter2,   -- real
  Parameter3,   -- real
  Parameter4    -- real
);

-- All languages side by side, for translators.
CREATE TABLE Language (
  ID,              -- int
  Text,            -- text
  EnText,          -- text
  CharacterLength, -- text
  JaText,          -- text
  DeText,          -- text
  EsText,          -- text
  FrText,          -- text
  KoText,          -- text
  PtText,          -- text
  RuText,          -- text
  ViText,          -- text
  IdText,          -- text
  ThText,          -- text
  TWText,          -- text
  StateMark,       -- text
  Use              -- text
);

-- The languages themselves.
CREATE TABLE LanguageCode (
  ID,           -- int
  Name,         -- text
  LanguageCode, -- text
  CurrencySign, -- text
  BaiduCode,    -- text
  LanguageName, -- text
  Remark        -- text
);

-- Texts in traditional Chinese.
CREATE TABLE Language_cht (
  ID,     -- int
  TWText  -- text
);

-- Texts in German.
CREATE TABLE Language_de (
  ID,     -- int
  DeText  -- text
);

-- Texts in English.
CREATE TABLE Language_en (
  ID,     -- int
  EnText  -- text
);

-- Texts in French.
CREATE TABLE Language_fra (
  ID,     -- int
  FrText  -- text
);

-- Texts in Indonesian.
CREATE TABLE Language_ind (
  ID,     -- int
  IdText  -- text
);

-- Texts in Japanese.
CREATE TABLE Language_jp (
  ID,     -- int
  JaText  -- text
);

-- Texts in Korean.
CREATE TABLE Language_kor (
  ID,     -- int
  KoText  -- text
);

-- Texts in Portuguese.
CREATE TABLE Language_pt (
  ID,     -- int
  PtText  -- text
);

-- Texts in Russian.
CREATE TABLE Language_ru (
  ID,     -- int
  RuText  -- text
);

-- Texts in Spanish.
CREATE TABLE Language_spa (
  ID,     -- int
  EsText  -- text
);

-- Texts in Thai.
CREATE TABLE Language_th (
  ID,     -- int
  ThText  -- text
);

-- Texts in Vietnamese.
CREATE TABLE Language_vie (
  ID,     -- int
  ViText  -- text
);

-- Texts in Chinese.
CREATE TABLE Language_zh (
  ID,   -- int
  Text  -- text
);

-- Kinds of alliance boxes.
CREATE TABLE LeagueBox (
  ID,                 -- int
  RefreshProbability, -- int: weight of the box when boxes are refreshed
  BaseLevel,          -- int: base level the box belongs to
  Reward,             -- int: reward of opening the box
  HelpReward,         -- int
  CostTime,           -- int
  Quality,            -- int
  BoxIcon,            -- text
  Name,               -- int
  BoxModel            -- text
);

-- Rules of the alliance boxes.
CREATE TABLE LeagueBoxConfig (
  ID,              -- int
  MaxNewBox,       -- int: most new boxes
  MaxOpenBox,      -- int: most boxes being opened
  MaxHelpBox,      -- int: most boxes being helped
  RefreshDuration, -- int
  MaxFreeRefresh,  -- int
  BaseRefreshCost, -- int: cost of the first paid refresh
  StepRefreshCost, -- int: cost added per further refresh
  MaxRefreshCost,  -- int
  OpenCost         -- int
);

-- Cities that alliances fight over.
CREATE TABLE LeagueCity (
  ID,                    -- int
  Mark,                  -- text
  CurrentCityGuard,      -- int
  CityBuff,              -- text
  Durabl,                -- int: full durability of the city's defence
  FirstPrize,            -- text
  FirstPrizeLanguage,    -- text
  FirstOccupyScore,      -- int
  ContinuousOccupyScore, -- int: score for holding the city
  Reinforcement,         -- int
  RecommendPower,        -- int
  WarTime                -- int
);

-- Levels of the alliance cup.
CREATE TABLE LeagueCupConfig (
  ID,                  -- int
  Name,                -- text
  Icon,                -- text
  Level,               -- int
  ScoreRanks,          -- text
  UserLevel,           -- int
  UserNum,             -- int: member count
  FreeTasks,           -- int
  CostTasks,           -- int
  CostValue,           -- int: price of a paid task
  GroupRule,           -- text
  UpgradeRule,         -- text
  DowngradeRule,       -- text
  TopListRewards,      -- text
  TopListRewardsLimit  -- int
);

-- Prizes of the alliance cup.
CREATE TABLE LeagueCupPrize (
  ID,          -- int
  RewardCase1, -- text
  RewardCase2, -- text
  RewardCase3  -- text
);

-- Tasks of the alliance cup.
CREATE TABLE LeagueCupTasks (
  ID,            -- int
  Name,          -- text
  Class,         -- int
  TaskType,      -- int
  TaskCond,      -- text
  TaskScore,     -- int
  TaskReward,    -- text
  TaskDuration,  -- int
  RefreshWeight, -- int
  TaskPictures   -- text
);

-- Rights of each alliance rank; the row id is the member level + 1.
CREATE TABLE LeagueRight (
  ID,                -- int
  Name,              -- text: text id in digits
  Number,            -- int
  ChangeRankName,    -- int
  ChangeFlag,        -- int
  ChangeLeagueName,  -- int
  Dissolution,       -- int
  Transfer,          -- int
  DriveOut,          -- int
  ChangeDeclaration, -- int
  ChangeRecruit,     -- int
  SetUpTechnology,   -- int
  StoreStock,        -- int
  OpenActivity,      -- int
  ChangeGrade,       -- int
  QuitLeague,        -- int
  ViewDistribution,  -- int: 1 when allies may be seen on the world map
  LeagueMail,        -- int
  Online,            -- int
  PermissionUp,      -- int
  SetLang,           -- int
  WhetherApply,      -- int: above 0 for the ranks that handle applications
  Invitation,        -- int
  ModifyrRankName,   -- int
  OpenDepot,         -- int
  DescardCity,       -- int
  ChangeNotice,      -- int
  DeleteMessage,     -- int
  DeleteCupsTask     -- int
);

-- Alliance technologies by level.
CREATE TABLE LeagueTechnology (
  ID,                     -- int
  LabelType,              -- int
  LabelIcon,              -- text
  LabelName,              -- int
  IconType,               -- text
  Name,                   -- int
  FuncType,               -- int
  NextLevelID,            -- int
  TechnologyHighestLevel, -- int
  TechnologyLevel,        -- int
  ExpRequire,             -- int
  LevelUpCondition,       -- text
  Function,               -- text
  ContributionRequire,    -- text
  ContributionIncome,     -- text
  DiamondRequire,         -- text
  DiamondIncome,          -- text
  Describe,               -- text
  Effect,                 -- text
  IconName                -- text
);

-- Tips on the loading screen, numbered from 1 without gaps.
CREATE TABLE LoadingTips (
  ID,         -- int
  LanguageID  -- int: text id of the tip, resolved in the current language
);

-- Supplies by main-city level.
CREATE TABLE Logistics (
  ID,                 -- int
  BaseLevel,          -- int
  MetalBase,          -- int
  MetalIncrement,     -- int
  GasBase,            -- int
  GasIncrement,       -- int
  ColaBase,           -- int
  ColaIncrement,      -- int
  CrystalBase,        -- int
  CrystalIncrement,   -- int
  DeuteriumBase,      -- int
  DeuteriumIncrement, -- int
  GemBase,            -- int
  GemIncrement,       -- int
  FreeTime            -- int
);

-- City skins; 0 and 1 are the default look.
CREATE TABLE MainCitySkin (
  ID,                        -- int
  SkinName,                  -- text
  SkinIcon,                  -- text
  MyWorldTitleIcon,          -- text: "atlas|sprite" of the own city on the world map
  OtherWorldTitleIcon,       -- text: "atlas|sprite" of others' cities
  MainCityModel,             -- text: model in the own city
  MapCityModel,              -- text: world-map model of a city that wears the skin
  CityWallModel,             -- text: model of the wall segments
  CityPillarModel,           -- text: models of the three kinds of pillars, separated by "|"
  CameraParam,               -- text
  SkinDescription,           -- text
  OwnBuff,                   -- text
  Buff,                      -- text
  SkinUseAttributesAndValue, -- text
  SkinOwnAttributesAndValue, -- text
  SkinGradeAndOther          -- text
);

-- Stages of the chapters.
CREATE TABLE MapList (
  ID,              -- int
  FightType,       -- int
  SceneID,         -- int: chapter, a row of SceneList
  MapType,         -- int
  NextID,          -- int
  OpenScene,       -- int
  Name,            -- int
  Descript,        -- int
  NotclearedIcon,  -- text
  Icon,            -- text
  Scene,           -- text: battle scene
  MonsterID,       -- int: defending army, a row of WorldMonsterConfig
  MonsterIcon,     -- text
  MonsterName,     -- int
  RecommandPower,  -- int
  RewardConfig,    -- text
  RewardShow,      -- text
  FarmReward,      -- text
  EnergyCost,      -- int
  FinishCondition, -- text
  BgmConfig,       -- text: music of the battle
  MapNumble,       -- text
  FirstPassReward, -- text
  FirstRewardShow  -- text
);

-- Gifts of the miracle wonders.
CREATE TABLE MiracleGift (
  ID,            -- int
  GrantNumber,   -- int
  WhetherRepeat  -- int: whether it can be granted again
);

-- Titles that the holder of a miracle grants.
CREATE TABLE MiracleTitle (
  ID,            -- int
  TitleName,     -- int
  xxxxx,         -- text
  TitleType,     -- int
  TitleiconType, -- text
  TitleIcon,     -- text: sprite of the title icon, in the atlas TitleiconType
  TitleCDTime,   -- int: cool-down of the title
  BuffEffect,    -- text
  Jurisdiction   -- text: rights of the title
);

-- Device settings by quality tier.
CREATE TABLE PhoneConfig (
  ID,     -- int
  Low,    -- int: value of the setting at the low quality tier
  Middle, -- int: value at the middle quality tier
  High,   -- int: value at the high quality tier
  BZ      -- text
);

-- Dates of monsters, for the server.
CREATE TABLE RefreshDate (
  ID,        -- int
  MonsterID  -- text
);

-- Numbers of new units by land level, for the server.
CREATE TABLE RefreshNum (
  ID,              -- int
  LandL,           -- int
  UnitType,        -- int
  RefreshInterval, -- int
  RefreshNum,      -- real
  MaxNum,          -- real
  RefreshCond      -- text
);

-- Chances of new units, for the server.
CREATE TABLE RefreshPR (
  ID,        -- int
  UnitType,  -- int
  UnitLv,    -- int
  LandLv,    -- int
  RefreshPR, -- int
  MaxNum,    -- real
  MinDay,    -- int
  MaxDay     -- int
);

-- Chances of new units by resource, for the server.
CREATE TABLE RefreshStar (
  ID,        -- int
  ResID,     -- int
  UnitType,  -- int
  UnitLv,    -- int
  RefreshPR  -- int
);

-- Daily awards.
CREATE TABLE Register (
  ID,            -- int
  RegisterGroup, -- int
  RewardNum,     -- int
  Time,          -- int: total time of the award
  Reward         -- text
);

-- Resource amounts by range.
CREATE TABLE ResourceCount (
  ID,        -- int
  ResType,   -- int
  Low,       -- int: lower bound of the row's range
  Up,        -- int: upper bound of the row's range
  Base,      -- real
  Parameter  -- real
);

-- Support and speed-ups of robot players, for the server.
CREATE TABLE RobotCommonAction (
  ID,                 -- int
  DailySupportType,   -- int
  BeginnerSupport,    -- text
  BeginnerGemSupport, -- int
  BuildRest,          -- int
  BuildSpeed,         -- int
  TechRest,           -- int
  TechSpeed,          -- int
  RecuitRest,         -- int
  RecuitSpeed,        -- int
  DailyGather         -- int
);

-- Robot players, for the server.
CREATE TABLE RobotConfig (
  ID,                      -- int
  RobotNamePrefix,         -- text
  RobotNumber,             -- int
  BuildQueueFillRate,      -- int
  TechnologyQueueFillRate, -- int
  ProduceQueueFillRate,    -- int
  DiamondCostsValue,       -- int
  LeagueMode               -- int
);

-- Alliance actions of robot players, for the server.
CREATE TABLE RobotLeagueAction (
  ID,       -- int
  Interval, -- int
  Act0,     -- text
  Act1,     -- text
  Act2,     -- text
  Act3,     -- text
  Act4,     -- text
  Act5,     -- text
  Act6,     -- text
  Act7,     -- text
  Act8,     -- text
  Act9,     -- text
  Act10,    -- text
  Act11,    -- text
  Act12,    -- text
  Act13,    -- text
  Act14,    -- text
  Act15,    -- text
  Act16,    -- text
  Act17,    -- text
  Act18,    -- text
  Act19,    -- text
  Act20,    -- text
  Act21,    -- text
  Act22,    -- text
  Act23     -- text
);

-- Robot players by city level, for the server.
CREATE TABLE RobotLevelConfig (
  ID,           -- int
  Type,         -- int
  CityLevel,    -- int
  DailySupport, -- text
  DailyGem,     -- int
  DailyAttack,  -- int
  DailyGather,  -- int
  DailySeige,   -- int
  TroopSize     -- int
);

-- Chapters of the chapter map; the id is difficulty * 100 + index - 1.
CREATE TABLE SceneList (
  ID,                -- int
  SceneReward,       -- text: star boxes, "stars rewards|..."
  NextScene,         -- int
  Difficulty,        -- int: 1 normal chapter, 2 elite chapter
  FirstMapID,        -- int
  MainCityLimit,     -- int
  Scene,             -- text
  MapType,           -- text
  Position,          -- text: position on the chapter map
  SceneName,         -- int
  Story,             -- int
  NormalChapter,     -- int: for an elite chapter, the normal chapter whose stars unlock it
  UnloclStarLimit,   -- int: stars of NormalChapter that an elite chapter needs
  CurScenceMaxMapId, -- int: last map of the chapter
  DependScenceId     -- int
);

-- Server-wide buffs.
CREATE TABLE ServerBuff (
  ID,           -- int
  Name,         -- int
  Describe,     -- int
  BUFFDescribe, -- int
  Icon,         -- text
  Info,         -- text
  Function,     -- text: effect parameters
  FunctionTime, -- int: duration of the effect
  Cost,         -- text
  SkillCD,      -- int: cool-down
  PublicCD      -- int: shared cool-down
);

-- Tasks of the seven-day event.
CREATE TABLE SevenDayTask (
  ID,           -- int
  Day,          -- int: day of the seven-day event
  TaskTypeName, -- text
  TaskType,     -- int
  Taskcontent,  -- text
  Condition,    -- text
  Reward,       -- int
  Score         -- int
);

-- Sounds and music.
CREATE TABLE SoundConfig (
  ID,        -- int
  Descript,  -- text
  SoundName, -- text: name of the audio clip that is played or stopped for this id
  Volume,    -- int: in 1/10000
  Mark       -- text
);

-- Statues of the city.
CREATE TABLE Statue (
  ID,                    -- int
  StatueType,            -- int
  StatueQuality,         -- int
  EffectType,            -- text
  SpecialEffectsName,    -- text
  HeroStatue,            -- int
  UI3DRenderParameter,   -- text: placement of the 3D view in the interface
  StatueRenderParameter, -- text: placement of the statue view
  FloorResName,          -- text: template of the object in the city
  BaseResName,           -- text: model of the base
  StatueTypeIcon,        -- text
  HeroResName,           -- text: model of the hero
  OrignModel,            -- text
  EffectPR,              -- int
  ParameterRange,        -- text
  GemNum,                -- text
  Scale,                 -- real
  Resolve,               -- text: what taking it down gives back, "2 item 0 count"
  BuildTime,             -- int
  Width,                 -- int: footprint width in city tiles
  Height,                -- int: footprint depth in city tiles
  EnhanceUse,            -- text
  EnhanceTime,           -- int
  Attribute,             -- int
  Illustrations,         -- text
  Model_making           -- text
);

-- Talents by level.
CREATE TABLE TalentLevelUp (
  ID,                   -- int
  LabelType,            -- int: tab of the talent tree
  TalentType,           -- int
  IconType,             -- text
  IconName,             -- text
  Name,                 -- int
  TalentDescribe,       -- int
  Info,                 -- text
  FuncType,             -- int
  NextLevelID,          -- int
  TalentHighestLevel,   -- int
  TalentLevel,          -- int
  LevelUpCondition,     -- text
  RequestPoint,         -- int: talent points needed
  Function,             -- text: effect parameters
  TalentPower,          -- int
  WhetherSkill,         -- int
  SkillCD,              -- int: cool-down of the skill
  PublicCD,             -- int: shared cool-down
  Children,             -- text: ids of the talents that follow
  Addition_information, -- int
  Oder                  -- int: display order
);

-- The player's tasks.
CREATE TABLE Task (
  ID,                -- int
  NextID,            -- int: id of the task that follows
  Start,             -- int
  TaskTab,           -- int
  TaskType,          -- int
  AchieveType,       -- int: kind of goal
  Effect,            -- int
  AchievementObject, -- text
  TaskObject,        -- text: "kind id level amount", as AchieveType reads it
  ResourceReward,    -- text
  ItemReward,        -- text
  ProvideExp,        -- int
  TriggerEvent,      -- text
  WhetherPush,       -- int: whether the task is recommended
  PushPriority,      -- int: priority among recommended tasks
  TaskDescription,   -- text
  Tname              -- text
);

-- Technologies by level; id / 10 groups the levels.
CREATE TABLE TechnologyLevelUp (
  ID,                     -- int
  LabelType,              -- int: tab of the technology tree, key of the derived lookups
  IconType,               -- text
  Name,                   -- int
  Fname,                  -- int
  Info,                   -- text
  FuncType,               -- int: function kind, key of the derived lookups
  NextLevelID,            -- int
  TechnologyHighestLevel, -- int
  TechnologyLevel,        -- int
  AssetsRequire,          -- text: cost, "1 resource 0 amount|..."
  LevelUpCondition,       -- text
  RequestTime,            -- int
  ProvideExp,             -- int
  Function,               -- text: effect parameters
  IconName,               -- text
  GemCost,                -- int
  Power,                  -- int
  Children,               -- text: ids of the technologies that follow
  Addition_information,   -- int
  Oder                    -- int: display order
);

-- Units, traps and monsters by level.
CREATE TABLE UnitConfig (
  ID,                      -- int
  Type,                    -- int: unit type, UnitType
  UnitPosType,             -- int: battle group: 1 to 4 units, 5 to 8 traps
  Name,                    -- int
  Descript,                -- text
  Quality,                 -- int
  UnitLevel,               -- int: level of the unit within its Type
  AssetsRequire,           -- text: cost of one unit, "1 resource 0 amount|..."
  UpgradeRequire,          -- text
  ProduceCondition,        -- text: "3 building level 0|..."
  RequestTime,             -- real
  UpgradeRequestTime,      -- real
  AssetsTreatment,         -- text: cost of healing
  TreatmentTime,           -- real
  ProvideExp,              -- int
  Power,                   -- int
  Attack,                  -- int: base attack, before buffs
  Defense,                 -- int: base defence, before buffs
  Hp,                      -- int: base hit points, before buffs
  Hit,                     -- int
  Dodge,                   -- int
  Critical,                -- int
  OpposeCritical,          -- int
  Restrain,                -- text: counter parameters against other unit groups
  AttackOrder,             -- text: order in which the unit picks target groups
  SpecialAttack,           -- int
  SpecialAttackRate,       -- real
  Weight,                  -- int: load carried per unit
  Speed,                   -- int
  ResourceNode,            -- text
  ResName,                 -- text: name of the unit's detail model
  IconType,                -- text
  IconName,                -- text: icon sprite name, looked up in the common atlas
  UnitTypeIcon,            -- text
  TalentName1,             -- int
  TalentDescript1,         -- int
  TalentIcon1,             -- text
  TalentName2,             -- int
  TalentDescript2,         -- int
  TalentIcon2,             -- text
  UI3DRenderParameter,     -- text: placement of the 3D view in the interface
  UI3DRenderParameterUnit, -- text: placement of the single-unit 3D view
  UnitLevelUpModelSpacing, -- text: model spacing in the upgrade view
  UnitLevelUpRenderCamera, -- text: camera of the upgrade view
  BattleResName,           -- text: stem of the sprites Red_<stem> and Blue_<stem>
  HighBattleResName,       -- text: stem of the models <stem>_Red and <stem>_Blue
  BattleUnitNum,           -- text: figures shown by troop count, "figures lowest highest|..."
  CollectNumber,           -- text: the same for gathering
  RTSUnitNum,              -- text: the same for battles
  MatrixResName,           -- text: formation resource name
  InletCoordinate,         -- text: city tile where new units enter, "x z"
  SquareCoordinate,        -- text: block on the city square, four numbers
  MatrixNumber,            -- text: formation on the city square, "columns rows"
  MiniMatrixNumber,        -- text: small formation, "columns rows"
  MiniMatrixSpacing,       -- text: spacing in a small formation, "x z"
  ModelZoom,               -- int
  SquareZoom,              -- int: scale of the figures on the city square, in ten-thousandths
  SquareHight,             -- int: height of the figures on the city square
  SquarDirection,          -- int: yaw of the figures on the city square, in degrees
  WMSquareZoom,            -- real: scale of the figures in a march on the world map
  WMSquareHight,           -- real: height of the figures in a march on the world map
  WMRowSpacing,            -- real: row spacing of a march on the world map
  WMColumnSpacing,         -- real: column spacing of a march on the world map
  WM3DScaling,             -- int: scale of the 3D figures on the world map, in 1/10000
  WM3DRowSpacing,          -- int: row spacing of the 3D figures on the world map
  WM3DSpacing,             -- int: spacing of the 3D figures on the world map
  LineMarchNumber,         -- int: figures per row of a march square
  WmMyColour,              -- text: colour of the player's own marches on the world map
  WmOtherColour,           -- text: colour of other players' marches
  SpriteRender,            -- text: object template name of the sprite renderer
  FireTimeMin,             -- real: lower bound of a figure's random firing interval
  FireTimeMax,             -- real: upper bound of a figure's random firing interval
  FireSpeed,               -- int: flight time is distance / FireSpeed
  FireHight,               -- real: arc height of a shot
  Bullet,                  -- text: projectile effect name
  Blast,                   -- text: impact effect name
  AttackSound,             -- int
  BlastSound,              -- int
  DisplayNumber,           -- text: the same for the city
  MarchNumber,             -- text: the same for marches
  GetSound,                -- int: sound id (SoundConfig) played when trained units are received
  RTS3DScaling,            -- int: scale of the unit's battle model, in ten-thousandths
  MiniIconName,            -- text
  DiamondIconName          -- text
);

-- Which units counter which, for the server.
CREATE TABLE UnitRestrain (
  ID,            -- int
  RestraionParm, -- text
  AtkOrder       -- int
);

-- What each main-city level unlocks.
CREATE TABLE Unlock (
  ID,             -- int
  BaseLevel,      -- int: main-city level of the row
  MassifID,       -- text: land pieces unlocked
  EventID,        -- int
  MaxCount,       -- text: most buildings of a type, "3 type 0 count|..."; a type that is not listed once
  DepartureQueue  -- int
);

-- VIP levels.
CREATE TABLE VIP (
  ID,                         -- int
  VIPLevel,                   -- int
  VIPName,                    -- int
  VIPcDescript,               -- text
  PointRequest,               -- int: VIP points needed
  LastID,                     -- int
  NextID,                     -- int
  IconType,                   -- text
  ItemIcon,                   -- text
  FreeTime,                   -- int: seconds below which a job is finished free
  Effect_1,                   -- text
  Effect_2,                   -- text
  Effect_3,                   -- text
  Effect_4,                   -- text
  Effect_5,                   -- text
  Effect_6,                   -- text
  Effect_7,                   -- text
  Effect_8,                   -- text
  Effect_9,                   -- text
  Effect_10,                  -- text
  Effect_11,                  -- text
  Effect_12,                  -- text
  Effect_13,                  -- text
  Effect_14,                  -- text
  Effect_15,                  -- text
  Effect_16,                  -- text
  Effect_17,                  -- text
  Effect_18,                  -- text
  Effect_19,                  -- text
  Effect_20,                  -- text
  Effect_21,                  -- text
  Effect_22,                  -- text
  Effect_23,                  -- text
  Effect_24,                  -- text
  Effect_25,                  -- text
  Effect_26,                  -- text
  AirShipEliteChallengeTimes  -- int: elite airship challenges per day
);

-- War cities; the id is also their EntryID in WorldEntryConfig.
CREATE TABLE WarCity (
  ID,                 -- int
  Mark,               -- text
  CurrentCityGuard,   -- int
  CityBuff,           -- text
  FirstPrize,         -- text
  FirstPrizeLanguage, -- text
  OccupyPrize,        -- text: prize for holding the city
  HoldSpeed,          -- int
  InsideSpeed,        -- int: march speed inside the city's area
  OutsideSpeed,       -- int: march speed outside the city's area
  MaxHold,            -- int: most holding points
  Reinforcement,      -- int
  RecommendPower,     -- int
  Time                -- text
);

-- What stands on the world map, by kind and level. Each pair of EntryID and EntryLevel stands once.
CREATE TABLE WorldEntryConfig (
  ID,                  -- int
  EntryID,             -- int
  Name,                -- int: text id of the entry's name, shown on titles and in march descriptions
  Descript,            -- int
  LevelBGArt,          -- text: atlas of the level plate on the entry's title
  LevelBG,             -- text: sprite of the level plate, in the atlas LevelBGArt
  NameBGArt,           -- text: atlas of the name plate on the entry's title
  NameBG,              -- text: sprite of the name plate, in the atlas NameBGArt
  Mark,                -- text
  ResourceNode,        -- text: template of the entry on the world map
  ResName,             -- text: model resource name
  UI3DRenderParameter, -- text: placement of the 3D view in the interface
  IconType,            -- text
  IconName,            -- text
  EntryType,           -- int: WorldEntryType
  MonsterID,           -- int
  EntryLevel,          -- int
  ModelZoom,           -- int
  ModelRotate,         -- int
  Width,               -- int: footprint width in world tiles (along x)
  Height,              -- int: footprint depth in world tiles (along the map's y)
  LandformsRange,      -- text
  AtkType,             -- int
  MassType,            -- int
  SpyType,             -- int
  ChooseFX,            -- text: name of the effect shown when the entry is selected
  EntryConfig,         -- text
  SoundID,             -- int
  PlayerBuff,          -- text
  GoodsBuff,           -- text
  SpecialLogic,        -- int
  HitReward,           -- int
  PhysicalExertion,    -- int: stamina cost of an attack
  ContinuityHurt,      -- text: continuous damage settings
  CharacterDescribe,   -- int
  MonsterFighting,     -- int
  AwardPreview,        -- text: rewards shown in the preview
  ColaFactory          -- int: not 0 when the title keeps refreshing time and hit points
);

-- Terrain blocks (ids below 100000) and border pieces.
CREATE TABLE WorldMapConfig (
  ID,       -- int
  Descript, -- text: description, shown in the map editor
  ResName,  -- text: name of the terrain object template (kind terrain) drawn for the block
  RotAngle, -- real: yaw of the terrain piece about the vertical axis, in degrees
  DecoArr   -- text
);

-- World monsters and their troops.
CREATE TABLE WorldMonsterConfig (
  ID,        -- int
  UpgradeID, -- int
  Level,     -- int
  Name,      -- text
  Descript,  -- text
  EntryID    -- text: troops, "4 unit 0 count|..."
);
