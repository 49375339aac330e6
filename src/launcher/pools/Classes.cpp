#include "launcher/pools/Classes.h"

#include "launcher/pools/UT_AutoDelloc.h"
#include "launcher/pools/UT_PrefabLoadingTask.h"
#include "launcher/pools/UT_PrefabPool.h"
#include "launcher/pools/UT_PrefabPoolManager.h"

using PrefabType = UT_PrefabPoolManager::PrefabType;

void Describe(engine::Class<UT_PrefabPoolManager::PrefabPoolConfig>& type) {
  using T = UT_PrefabPoolManager::PrefabPoolConfig;
  type.Field<&T::m_kResName>("m_kResName")
      .Field<&T::m_kResPathName>("m_kResPathName")
      .Field<&T::m_iMaxDeactiveInstanceCount>("m_iMaxDeactiveInstanceCount");
}

void Describe(engine::Class<UT_PrefabPoolManager>& type) {
  using T = UT_PrefabPoolManager;
  type.Base<engine::Behaviour>()
      .StaticProperty<&T::Instance>("Instance")
      .Static<&T::m_akDeactiveInstanceCount>("m_akDeactiveInstanceCount")
      .Field<&T::m_kPrefabPoolNode>("m_kPrefabPoolNode")
      .Field<&T::m_kLogicPrefabPoolConfigList>("m_kLogicPrefabPoolConfigList")
      .Field<&T::m_kGfxPrefabPoolConfigList>("m_kGfxPrefabPoolConfigList")
      .Field<&T::m_kModelPrefabPoolConfigList>("m_kModelPrefabPoolConfigList")
      .Field<&T::m_kUIPrefabPoolConfigList>("m_kUIPrefabPoolConfigList")
      .Field<&T::m_kAudioPrefabPoolConfigList>("m_kAudioPrefabPoolConfigList")
      .Field<&T::m_kTexturePrefabPoolConfigList>("m_kTexturePrefabPoolConfigList")
      .Field<&T::m_kTerrainPrefabPoolConfigList>("m_kTerrainPrefabPoolConfigList")
      .Field<&T::m_kSpritePrefabPoolConfigList>("m_kSpritePrefabPoolConfigList")
      .Field<&T::m_kDecoPrefabPoolConfigList>("m_kDecoPrefabPoolConfigList")
      .Field<&T::m_kArtWorldPrefabPoolConfigList>("m_kArtWorldPrefabPoolConfigList")
      .Field<&T::m_kArtCharacterArmsPrefabPoolConfigList>("m_kArtCharacterArmsPrefabPoolConfigList")
      .Field<&T::m_kArtCharacterHeroPrefabPoolConfigList>("m_kArtCharacterHeroPrefabPoolConfigList")
      .Field<&T::m_kAIPrefabPoolConfigList>("m_kAIPrefabPoolConfigList")
      .Field<&T::m_kTimeLinePrefabPoolConfigList>("m_kTimeLinePrefabPoolConfigList")
      .Field<&T::m_kMaterialPoolConfigList>("m_kMaterialPoolConfigList")
      .Field<&T::m_kArtCityPrefabPoolConfigList>("m_kArtCityPrefabPoolConfigList")
      .Field<&T::m_kWorldGfxPrefabPoolConfigList>("m_kWorldGfxPrefabPoolConfigList")
      .Field<&T::m_kRtsGfxPrefabPoolConfigList>("m_kRtsGfxPrefabPoolConfigList")
      .Field<&T::m_kGuidePrefabPoolConfigList>("m_kGuidePrefabPoolConfigList")
      .Field<&T::m_kSettingBattlePrefabPoolConfigList>("m_kSettingBattlePrefabPoolConfigList")
      .Field<&T::m_kResBattlePrefabPoolConfigList>("m_kResBattlePrefabPoolConfigList")
      .Property<[](T& manager) { return manager.m_kPrefabPoolMaps; }>("m_kPrefabPoolMaps")
      .Method<&T::Init>("Init")
      .Method<&T::InitForUI>("InitForUI")
      .Method<[](T& manager, PrefabType ePrefabType, const std::string& kResName, engine::Transform* kParent,
                 bool bAutoActive, bool bForceNotInstance) {
        return manager.Alloc(ePrefabType, kResName, kParent, bAutoActive, bForceNotInstance);
      }>("Alloc")
      .Method<&T::Dealloc>("Dealloc")
      .Method<&T::CreateAsyncLoadingTask>("CreateAsyncLoadingTask")
      .Method<&T::ReleaseAsyncLoadingTask>("ReleaseAsyncLoadingTask")
      .Method<&T::ReleaseMemory>("ReleaseMemory")
      .Method<&T::ReleaseObject>("ReleaseObject")
      .Method<&T::ReleaseAll>("ReleaseAll")
      .Method<&T::AddPrefabPool>("AddPrefabPool")
      .Method<&T::FindPool>("FindPool")
      .Method<[](T& manager, PrefabType ePrefabType) {
        const T::PoolMap* pools = manager.FindPoolMap(ePrefabType);
        return pools ? std::optional(*pools) : std::nullopt;
      }>("FindPoolMap")
      .Method<[](T& manager, PrefabType ePrefabType) {
        const T::PoolConfigList* configs = manager.FindPoolConfig(ePrefabType);
        return configs ? std::optional(*configs) : std::nullopt;
      }>("FindPoolConfig")
      .Method<&T::GetPrefabResPath>("GetPrefabResPath")
      .Static<&T::_loadResource>("_loadResource")
      .Method<&T::PreInitLoad>("PreInitLoad")
      .Method<&T::PreInitLoadHero>("PreInitLoadHero");
}

void Describe(engine::Class<UT_PrefabPool::ActiveInstanceEntry>& type) {
  type.Field<&UT_PrefabPool::ActiveInstanceEntry::m_kInstance>("m_kInstance");
}

void Describe(engine::Class<UT_PrefabPool>& type) {
  using T = UT_PrefabPool;
  type.Field<&T::m_kPrefabResName>("m_kPrefabResName")
      .Field<&T::m_kPrefabResPath>("m_kPrefabResPath")
      .Field<&T::m_kResType>("m_kResType")
      .Field<&T::m_kPrefabObject>("m_kPrefabObject")
      .Field<&T::m_iMaxDeactiveInstanceCount>("m_iMaxDeactiveInstanceCount")
      .Field<&T::m_kActiveInstanceList>("m_kActiveInstanceList")
      .Field<&T::m_kDeactiveInstanceList>("m_kDeactiveInstanceList")
      .Field<&T::m_kLoadCallBack>("m_kLoadCallBack")
      .Field<&T::m_bUseInstance>("m_bUseInstance")
      .Method<&T::Alloc>("Alloc")
      .Method<&T::Dealloc>("Dealloc")
      .Method<&T::ReleaseMemory>("ReleaseMemory");
}

void Describe(engine::Class<UT_PrefabLoadingTask>& type) {
  using T = UT_PrefabLoadingTask;
  type.Field<&T::m_iID>("m_iID")
      .Field<&T::m_ePrefabType>("m_ePrefabType")
      .Field<&T::m_kPrefabResName>("m_kPrefabResName")
      .Field<&T::m_kPrefabInstantie>("m_kPrefabInstantie")
      .Method<&T::Init>("Init")
      .Method<&T::StartTask>("StartTask")
      .Method<&T::UpdateTask>("UpdateTask")
      .Method<&T::CancelTask>("CancelTask")
      .Method<&T::GetTaskState>("GetTaskState")
      .Method<&T::GetTaskStateInteger>("GetTaskStateInteger")
      .New<>();
}

void Describe(engine::Class<UT_AutoDelloc>& type) {
  using T = UT_AutoDelloc;
  type.Base<engine::Behaviour>()
      .Field<&T::m_fLifeTime>("m_fLifeTime")
      .Method<&T::OnAlloc>("OnAlloc")
      .Method<&T::OnDelloc>("OnDelloc");
}

void RegisterPoolsClasses() {
  engine::RegisterEnum<PrefabType>("UT_PrefabPoolManager.PrefabType", {{"PT_LOGIC", 0},
                                                                       {"PT_GFX", 1},
                                                                       {"PT_MODEL", 2},
                                                                       {"PT_UI", 3},
                                                                       {"PT_AUDIO", 4},
                                                                       {"PT_TEXTURE", 5},
                                                                       {"PT_TERRAIN", 6},
                                                                       {"PT_SPRITE", 7},
                                                                       {"PT_DECO", 8},
                                                                       {"PT_ART_WORLD", 9},
                                                                       {"PT_ART_CHARACTER_ARMS", 10},
                                                                       {"PT_ART_CHARACTER_SPLICE", 11},
                                                                       {"PT_AI", 12},
                                                                       {"PT_CUT_SCENE", 13},
                                                                       {"PT_MATERIAL", 14},
                                                                       {"PT_ART_CITY", 15},
                                                                       {"PT_GFX_WORLD", 16},
                                                                       {"PT_GFX_RTS", 17},
                                                                       {"PT_GUIDE_RTS", 18},
                                                                       {"PT_SETTING_BATTLE", 19},
                                                                       {"PT_RES_BATTLE", 20},
                                                                       {"PT_MAX_COUNT", 21}});
  engine::RegisterEnum<UT_PrefabLoadingTask::TaskState>(
      "UT_PrefabLoadingTask.TaskState",
      {{"TS_WAIT", 0}, {"TS_LOADING", 1}, {"TS_FINISH", 2}, {"TS_CANCEL", 3}, {"TS_DISPOSE", 4}});
  engine::Register<UT_PrefabPoolManager::PrefabPoolConfig>("UT_PrefabPoolManager.PrefabPoolConfig");
  engine::Register<UT_PrefabPoolManager>("UT_PrefabPoolManager");
  engine::Register<UT_PrefabPool::ActiveInstanceEntry>("UT_PrefabPool.ActiveInstanceEntry");
  engine::Register<UT_PrefabPool>("UT_PrefabPool");
  engine::Register<UT_PrefabLoadingTask>("UT_PrefabLoadingTask");
  engine::Register<UT_AutoDelloc>("UT_AutoDelloc");
}
