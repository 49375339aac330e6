#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/Callback.h"
#include "engine/core/OrderedMap.h"
#include "engine/scene/Scene.h"

class UT_PrefabPool;

// Hands out copies of object templates, and takes them back to be used again:
//
//   const auto pools = UT_PrefabPoolManager::Instance();
//   m_kHouse = pools->Alloc<engine::SceneObject>(PT_MODEL, "House", &GetTransform());
//   ...
//   pools->Dealloc(PT_MODEL, m_kHouse);
//
// Sounds and textures are handed out themselves. A copy finds its pool by its name, "House|".
class UT_PrefabPoolManager : public engine::Behaviour {
 public:
  enum class PrefabType {
    PT_LOGIC = 0,
    PT_GFX = 1,
    PT_MODEL = 2,
    PT_UI = 3,
    PT_AUDIO = 4,
    PT_TEXTURE = 5,
    PT_TERRAIN = 6,
    PT_SPRITE = 7,
    PT_DECO = 8,
    PT_ART_WORLD = 9,
    PT_ART_CHARACTER_ARMS = 10,
    PT_ART_CHARACTER_SPLICE = 11,
    PT_AI = 12,
    PT_CUT_SCENE = 13,
    PT_MATERIAL = 14,
    PT_ART_CITY = 15,
    PT_GFX_WORLD = 16,
    PT_GFX_RTS = 17,
    PT_GUIDE_RTS = 18,
    PT_SETTING_BATTLE = 19,
    PT_RES_BATTLE = 20,
    PT_MAX_COUNT = 21
  };
  // A pool that the scene asks for.
  struct PrefabPoolConfig {
    std::string m_kResName;
    std::string m_kResPathName;
    int m_iMaxDeactiveInstanceCount = 0;  // how many returned copies are kept
  };
  using PoolMap = engine::OrderedMap<std::string, std::shared_ptr<UT_PrefabPool>>;
  using PoolConfigList = std::vector<PrefabPoolConfig>;
  using LoadResource = engine::Callback<engine::Ref<engine::Object>(
      std::string kPrefabResName, std::string kPrefabResPath, PrefabType kResType)>;
  using OnLoad = engine::Callback<void(engine::Object*)>;

  static engine::Ref<UT_PrefabPoolManager> Instance() { return engine::Single<UT_PrefabPoolManager>(); }

  // Makes the pools anew, of all kinds or of those that screens need.
  void Init();
  void InitForUI();

  // None when there is no such resource. Without bAutoActive a new copy stays where it was made.
  engine::Ref<engine::Object> Alloc(PrefabType ePrefabType, const std::string& kResName,
                                    engine::Transform* kParent = nullptr, bool bAutoActive = true,
                                    bool bForceNotInstance = false);
  template <class T>
  engine::Ref<T> Alloc(PrefabType ePrefabType, const std::string& kResName,
                       engine::Transform* kParent = nullptr, bool bAutoActive = true) {
    return dynamic_cast<T*>(Alloc(ePrefabType, kResName, kParent, bAutoActive, false).Get());
  }
  void Dealloc(PrefabType ePrefabType, engine::Object* kObject);

  // The copy comes in a later frame. The result is the task's id, which cancels it.
  int CreateAsyncLoadingTask(PrefabType ePrefabType, const std::string& kResName, OnLoad kCallback,
                             OnLoad kLuaCallback = {});
  void ReleaseAsyncLoadingTask(int iTaskID);

  // Destroys the copies that wait, and forgets templates of which none is in use.
  void ReleaseMemory(PrefabType ePrefabType, bool bUnloadPrefab, bool bUnloadActiveObj);
  void ReleaseObject(PrefabType ePrefabType, const std::string& sObjName);
  void ReleaseAll();

  // The pool of that name, made if need be.
  std::shared_ptr<UT_PrefabPool> AddPrefabPool(PrefabType ePrefabType, const std::string& kResName,
                                               bool bUseInstance, LoadResource kLoadResourceCallBack);
  std::shared_ptr<UT_PrefabPool> FindPool(PrefabType ePrefabType, const std::string& kResName);
  PoolMap* FindPoolMap(PrefabType ePrefabType);
  PoolConfigList* FindPoolConfig(PrefabType ePrefabType);
  std::optional<std::string> GetPrefabResPath(PrefabType ePrefabType, const std::string& kResName);

  // From the kind's bundle; what a hot update brought comes first.
  static engine::Ref<engine::Object> _loadResource(std::string kPrefabResName, std::string kPrefabResPath,
                                                   PrefabType kResType);
  // A character's model for the loading screen, at once and outside the pools.
  engine::Ref<engine::Object> PreInitLoad(const std::string& resName);
  engine::Ref<engine::Object> PreInitLoadHero(const std::string& resName) { return PreInitLoad(resName); }

  // The name of a kind in the log.
  static std::string NameOf(PrefabType ePrefabType);

  // By kind, for scripts that make pools.
  static inline std::vector<int> m_akDeactiveInstanceCount{3, 3, 50, 50, 5, 2, 10, 50, 0, 50, 5,
                                                           0, 0, 0,  3,  0, 5, 5,  0,  0, 0};

  engine::Ref<engine::Transform> m_kPrefabPoolNode;  // where returned copies wait
  std::vector<PoolMap> m_kPrefabPoolMaps =
      std::vector<PoolMap>(static_cast<size_t>(PrefabType::PT_MAX_COUNT));

  PoolConfigList m_kLogicPrefabPoolConfigList;
  PoolConfigList m_kGfxPrefabPoolConfigList;
  PoolConfigList m_kModelPrefabPoolConfigList;
  PoolConfigList m_kUIPrefabPoolConfigList;
  PoolConfigList m_kAudioPrefabPoolConfigList;
  PoolConfigList m_kTexturePrefabPoolConfigList;
  PoolConfigList m_kTerrainPrefabPoolConfigList;
  PoolConfigList m_kSpritePrefabPoolConfigList;
  PoolConfigList m_kDecoPrefabPoolConfigList;
  PoolConfigList m_kArtWorldPrefabPoolConfigList;
  PoolConfigList m_kArtCharacterArmsPrefabPoolConfigList;
  PoolConfigList m_kArtCharacterHeroPrefabPoolConfigList;
  PoolConfigList m_kAIPrefabPoolConfigList;
  PoolConfigList m_kTimeLinePrefabPoolConfigList;
  PoolConfigList m_kMaterialPoolConfigList;
  PoolConfigList m_kArtCityPrefabPoolConfigList;
  PoolConfigList m_kWorldGfxPrefabPoolConfigList;
  PoolConfigList m_kRtsGfxPrefabPoolConfigList;
  PoolConfigList m_kGuidePrefabPoolConfigList;
  PoolConfigList m_kSettingBattlePrefabPoolConfigList;
  PoolConfigList m_kResBattlePrefabPoolConfigList;

 private:
  friend void Describe(engine::Class<UT_PrefabPoolManager>& type);

  void MakePools(PrefabType ePrefabType);
};
void Describe(engine::Class<UT_PrefabPoolManager::PrefabPoolConfig>& type);
