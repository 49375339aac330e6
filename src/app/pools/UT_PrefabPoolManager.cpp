#include "app/pools/UT_PrefabPoolManager.h"

#include "app/device/UT_PerformanceSettings.h"
#include "app/log/GS_GameLog.h"
#include "app/pools/UT_PrefabLoadingQueueManager.h"
#include "app/pools/UT_PrefabPool.h"
#include "engine/assets/Content.h"
#include "engine/codecs/Text.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "launcher/bundles/AssetBundleManager.h"

using engine::Concat;
using engine::Log;
using engine::Object;
using engine::Ref;
using enum UT_PrefabPoolManager::PrefabType;

namespace {

using T = UT_PrefabPoolManager;

constexpr T::PoolConfigList T::* configLists[] = {
    &T::m_kLogicPrefabPoolConfigList,
    &T::m_kGfxPrefabPoolConfigList,
    &T::m_kModelPrefabPoolConfigList,
    &T::m_kUIPrefabPoolConfigList,
    &T::m_kAudioPrefabPoolConfigList,
    &T::m_kTexturePrefabPoolConfigList,
    &T::m_kTerrainPrefabPoolConfigList,
    &T::m_kSpritePrefabPoolConfigList,
    &T::m_kDecoPrefabPoolConfigList,
    &T::m_kArtWorldPrefabPoolConfigList,
    &T::m_kArtCharacterArmsPrefabPoolConfigList,
    &T::m_kArtCharacterHeroPrefabPoolConfigList,
    &T::m_kAIPrefabPoolConfigList,
    &T::m_kTimeLinePrefabPoolConfigList,
    &T::m_kMaterialPoolConfigList,
    &T::m_kArtCityPrefabPoolConfigList,
    &T::m_kWorldGfxPrefabPoolConfigList,
    &T::m_kRtsGfxPrefabPoolConfigList,
    &T::m_kGuidePrefabPoolConfigList,
    &T::m_kSettingBattlePrefabPoolConfigList,
    &T::m_kResBattlePrefabPoolConfigList,
};
constexpr int kinds = static_cast<int>(PT_MAX_COUNT);
static_assert(std::size(configLists) == kinds);

bool IsKind(T::PrefabType type) {
  return static_cast<unsigned>(type) < kinds;
}

// Sounds and textures are shared.
bool HasInstances(T::PrefabType type) {
  return type != PT_AUDIO && type != PT_TEXTURE;
}

}  // namespace

std::string UT_PrefabPoolManager::NameOf(PrefabType ePrefabType) {
  const engine::EnumInfo* info = engine::enumOf<PrefabType>;
  const std::string* name = info ? info->NameOf(static_cast<int>(ePrefabType)) : nullptr;
  return name ? *name : engine::ToText(static_cast<int>(ePrefabType));
}

// ---------------------------------------------------------------- the pools

void UT_PrefabPoolManager::Init() {
  ReleaseAll();
  m_kPrefabPoolMaps.assign(kinds, {});
  for (int kind = 0; kind < kinds; ++kind)
    if (const auto type = static_cast<PrefabType>(kind); type != PT_AI) MakePools(type);
}

void UT_PrefabPoolManager::InitForUI() {
  m_kPrefabPoolMaps.assign(kinds, {});
  for (const PrefabType type : {PT_LOGIC, PT_UI, PT_AUDIO, PT_SPRITE}) MakePools(type);
}

void UT_PrefabPoolManager::MakePools(PrefabType ePrefabType) {
  for (const PrefabPoolConfig& config : *FindPoolConfig(ePrefabType)) {
    if (FindPool(ePrefabType, config.m_kResName)) continue;
    const auto pool =
        AddPrefabPool(ePrefabType, config.m_kResName, HasInstances(ePrefabType), &_loadResource);
    pool->m_kPrefabResPath = config.m_kResPathName;
    pool->m_iMaxDeactiveInstanceCount = config.m_iMaxDeactiveInstanceCount;
  }
}

std::shared_ptr<UT_PrefabPool> UT_PrefabPoolManager::AddPrefabPool(PrefabType ePrefabType,
                                                                   const std::string& kResName,
                                                                   bool bUseInstance,
                                                                   LoadResource kLoadResourceCallBack) {
  PoolMap* pools = FindPoolMap(ePrefabType);
  if (!pools) return nullptr;
  std::shared_ptr<UT_PrefabPool>& pool = (*pools)[kResName];
  if (!pool) {
    pool = std::make_shared<UT_PrefabPool>();
    pool->m_kPrefabResName = kResName;
    pool->m_kResType = ePrefabType;
    pool->m_bUseInstance = bUseInstance;
    pool->m_kLoadCallBack = std::move(kLoadResourceCallBack);
  }
  return pool;
}

std::shared_ptr<UT_PrefabPool> UT_PrefabPoolManager::FindPool(PrefabType ePrefabType,
                                                              const std::string& kResName) {
  PoolMap* pools = FindPoolMap(ePrefabType);
  const std::shared_ptr<UT_PrefabPool>* pool = pools ? pools->Find(kResName) : nullptr;
  return pool ? *pool : nullptr;
}

UT_PrefabPoolManager::PoolMap* UT_PrefabPoolManager::FindPoolMap(PrefabType ePrefabType) {
  if (IsKind(ePrefabType)) return &m_kPrefabPoolMaps[static_cast<size_t>(ePrefabType)];
  Log::Error(Concat("Can't Find Pool Map : ", NameOf(ePrefabType)));
  return nullptr;
}

UT_PrefabPoolManager::PoolConfigList* UT_PrefabPoolManager::FindPoolConfig(PrefabType ePrefabType) {
  if (IsKind(ePrefabType) && ePrefabType != PT_AI)
    return &(this->*configLists[static_cast<size_t>(ePrefabType)]);
  Log::Error(Concat("Can't Find Pool Config List : ", NameOf(ePrefabType)));
  return nullptr;
}

std::optional<std::string> UT_PrefabPoolManager::GetPrefabResPath(PrefabType ePrefabType,
                                                                  const std::string& kResName) {
  if (kResName.empty() || !FindPoolMap(ePrefabType)) return std::nullopt;
  if (const auto pool = FindPool(ePrefabType, kResName)) return pool->m_kPrefabResPath;
  Log::Error(Concat("Can't Find Pool  : ", kResName));
  return std::nullopt;
}

// ---------------------------------------------------------------- taking and giving back

Ref<Object> UT_PrefabPoolManager::Alloc(PrefabType ePrefabType, const std::string& kResName,
                                        engine::Transform* kParent, bool bAutoActive,
                                        bool bForceNotInstance) {
  if (kResName.empty() || !FindPoolMap(ePrefabType)) return {};
  std::shared_ptr<UT_PrefabPool> pool = FindPool(ePrefabType, kResName);
  if (!pool) {
    // What only a hot update has brought needs no entry in the scene.
    const auto bundles = AssetBundleManager::Instance();
    if (!bundles || !bundles->HaveHotUpdateBundle(ePrefabType)) return {};
    pool = AddPrefabPool(ePrefabType, kResName, HasInstances(ePrefabType), &_loadResource);
  }
  if (UT_PerformanceSettings::Instance()->CurrentQuality() == UT_Helper::LOW_QUALITY)
    if (const auto simpler = FindPool(ePrefabType, kResName + "_Low")) pool = simpler;

  const Ref<Object> result = pool->Alloc(false, kParent, bAutoActive, bForceNotInstance);
  if (!result) Log::Error(Concat("Can't Alloc : ", kResName));
  if (auto* object = dynamic_cast<engine::SceneObject*>(result.Get())) {
    engine::Transform& transform = object->GetTransform();
    transform.SetLocalPosition({});
    transform.SetLocalRotation({});
    transform.SetLocalScale(engine::Vector3::One());
  }
  return result;
}

void UT_PrefabPoolManager::Dealloc(PrefabType ePrefabType, Object* kObject) {
  if (!kObject || !FindPoolMap(ePrefabType)) return;
  const std::string name = kObject->Label();
  const std::string key = name.substr(0, name.ends_with('|') ? name.size() - 1 : name.find('|'));
  if (key.empty()) return;
  const auto pool = FindPool(ePrefabType, key);
  if (!pool) return Log::Error(Concat("Can't Find Pool  : ", key));
  if (pool->m_kPrefabObject != kObject) UT_PrefabPool::SetName(*kObject, key + "|");
  pool->Dealloc(kObject);
}

int UT_PrefabPoolManager::CreateAsyncLoadingTask(PrefabType ePrefabType, const std::string& kResName,
                                                 OnLoad kCallback, OnLoad kLuaCallback) {
  return UT_PrefabLoadingQueueManager::Instance()->Enqueue(ePrefabType, kResName, std::move(kCallback),
                                                           std::move(kLuaCallback));
}

void UT_PrefabPoolManager::ReleaseAsyncLoadingTask(int iTaskID) {
  UT_PrefabLoadingQueueManager::Instance()->Dequeue(iTaskID);
}

// ---------------------------------------------------------------- freeing memory

void UT_PrefabPoolManager::ReleaseMemory(PrefabType ePrefabType, bool bUnloadPrefab, bool bUnloadActiveObj) {
  if (PoolMap* pools = FindPoolMap(ePrefabType))
    for (const auto& [name, pool] : *pools) pool->ReleaseMemory(bUnloadPrefab, bUnloadActiveObj);
}

void UT_PrefabPoolManager::ReleaseObject(PrefabType ePrefabType, const std::string& sObjName) {
  if (PoolMap* pools = FindPoolMap(ePrefabType))
    for (const auto& [name, pool] : *pools) pool->ReleaseObject(sObjName + "|");
}

void UT_PrefabPoolManager::ReleaseAll() {
  for (int kind = 0; kind < kinds; ++kind) ReleaseMemory(static_cast<PrefabType>(kind), true, false);
  engine::Content::ReleaseUnused();
}

// ---------------------------------------------------------------- loading

Ref<Object> UT_PrefabPoolManager::_loadResource(std::string kPrefabResName, std::string /*kPrefabResPath*/,
                                                PrefabType kResType) {
  return AssetBundleManager::Instance()->LoadNewestAsset(kResType, kPrefabResName, nullptr);
}

Ref<Object> UT_PrefabPoolManager::PreInitLoad(const std::string& resName) {
  static const std::string common = "pt_common_character.bd";
  const auto bundles = AssetBundleManager::Instance();
  if (!bundles->GetLoadedAssetBundle(common)) {
    const std::string path = AssetBundleManager::GetBundlePath(common, false, false);
    const Ref<engine::Bundle> bundle = engine::Bundle::Open(path);
    bundles->OnBundleLoaded(bool(bundle), bundle, common);
    if (bundle) GS_GameLog::Log(Concat("BundleLoaded ", path));
  }
  return bundles->PreInitLoad(PT_ART_CHARACTER_SPLICE, resName);
}

void Describe(engine::Class<UT_PrefabPoolManager::PrefabPoolConfig>& type) {
  using T = UT_PrefabPoolManager::PrefabPoolConfig;
  type.Scriptable()
      .Field<&T::m_kResName>()
      .Field<&T::m_kResPathName>()
      .Field<&T::m_iMaxDeactiveInstanceCount>();
}

void Describe(engine::Class<UT_PrefabPoolManager>& type) {
  using T = UT_PrefabPoolManager;
  using enum T::PrefabType;
  type.Base<engine::Behaviour>()
      .Scriptable()
      .Enum<PT_LOGIC, PT_GFX, PT_MODEL, PT_UI, PT_AUDIO, PT_TEXTURE, PT_TERRAIN, PT_SPRITE, PT_DECO,
            PT_ART_WORLD, PT_ART_CHARACTER_ARMS, PT_ART_CHARACTER_SPLICE, PT_AI, PT_CUT_SCENE, PT_MATERIAL,
            PT_ART_CITY, PT_GFX_WORLD, PT_GFX_RTS, PT_GUIDE_RTS, PT_SETTING_BATTLE, PT_RES_BATTLE,
            PT_MAX_COUNT>()
      .StaticProperty<&T::Instance>()
      .Static<&T::m_akDeactiveInstanceCount>()
      .Field<&T::m_kPrefabPoolNode>()
      .Field<&T::m_kLogicPrefabPoolConfigList>()
      .Field<&T::m_kGfxPrefabPoolConfigList>()
      .Field<&T::m_kModelPrefabPoolConfigList>()
      .Field<&T::m_kUIPrefabPoolConfigList>()
      .Field<&T::m_kAudioPrefabPoolConfigList>()
      .Field<&T::m_kTexturePrefabPoolConfigList>()
      .Field<&T::m_kTerrainPrefabPoolConfigList>()
      .Field<&T::m_kSpritePrefabPoolConfigList>()
      .Field<&T::m_kDecoPrefabPoolConfigList>()
      .Field<&T::m_kArtWorldPrefabPoolConfigList>()
      .Field<&T::m_kArtCharacterArmsPrefabPoolConfigList>()
      .Field<&T::m_kArtCharacterHeroPrefabPoolConfigList>()
      .Field<&T::m_kAIPrefabPoolConfigList>()
      .Field<&T::m_kTimeLinePrefabPoolConfigList>()
      .Field<&T::m_kMaterialPoolConfigList>()
      .Field<&T::m_kArtCityPrefabPoolConfigList>()
      .Field<&T::m_kWorldGfxPrefabPoolConfigList>()
      .Field<&T::m_kRtsGfxPrefabPoolConfigList>()
      .Field<&T::m_kGuidePrefabPoolConfigList>()
      .Field<&T::m_kSettingBattlePrefabPoolConfigList>()
      .Field<&T::m_kResBattlePrefabPoolConfigList>()
      .Property<[](T& manager) { return manager.m_kPrefabPoolMaps; }>("m_kPrefabPoolMaps")
      .Method<&T::Init>()
      .Method<&T::InitForUI>()
      .Method<[](T& manager, T::PrefabType ePrefabType, const std::string& kResName,
                 engine::Transform* kParent, bool bAutoActive, bool bForceNotInstance) {
        return manager.Alloc(ePrefabType, kResName, kParent, bAutoActive, bForceNotInstance);
      }>("Alloc")
      .AllowNil()
      .Method<&T::Dealloc>()
      .AllowNil()
      .Method<&T::CreateAsyncLoadingTask>()
      .Method<&T::ReleaseAsyncLoadingTask>()
      .Method<&T::ReleaseMemory>()
      .Method<&T::ReleaseObject>()
      .Method<&T::ReleaseAll>()
      .Method<&T::AddPrefabPool>()
      .Method<&T::FindPool>()
      .Method<[](T& manager, T::PrefabType ePrefabType) {
        const T::PoolMap* pools = manager.FindPoolMap(ePrefabType);
        return pools ? std::optional(*pools) : std::nullopt;
      }>("FindPoolMap")
      .Method<[](T& manager, T::PrefabType ePrefabType) {
        const T::PoolConfigList* configs = manager.FindPoolConfig(ePrefabType);
        return configs ? std::optional(*configs) : std::nullopt;
      }>("FindPoolConfig")
      .Method<&T::GetPrefabResPath>()
      .Static<&T::_loadResource>()
      .Method<&T::PreInitLoad>()
      .Method<&T::PreInitLoadHero>();
}
