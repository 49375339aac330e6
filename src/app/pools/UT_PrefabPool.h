#pragma once

#include "app/pools/UT_PrefabPoolManager.h"

// One object template with its copies, or one asset that everybody shares.
class UT_PrefabPool {
 public:
  using PrefabType = UT_PrefabPoolManager::PrefabType;
  using LoadResource = UT_PrefabPoolManager::LoadResource;
  struct ActiveInstanceEntry {
    engine::Ref<engine::Object> m_kInstance;
  };

  // With bLoadAsync the template must be there already.
  engine::Ref<engine::Object> Alloc(bool bLoadAsync, engine::Transform* kParent, bool bAutoActive,
                                    bool bForceNotInstance);
  // Also takes objects that it didn't hand out.
  void Dealloc(engine::Object* kObject);
  void ReleaseMemory(bool bUnloadPrefab, bool bUnloadActiveObj);
  // Destroys the idle copies of that name.
  void ReleaseObject(const std::string& kName);

  void SetPrefabObject(engine::Object* kPrefab);
  // Names a scene object or an asset.
  static void SetName(engine::Object& kObject, const std::string& kName);

  std::string m_kPrefabResName;
  std::string m_kPrefabResPath;
  PrefabType m_kResType = PrefabType::PT_LOGIC;
  engine::Held<engine::Object> m_kPrefabObject;  // the template
  int m_iMaxDeactiveInstanceCount = 0;
  std::vector<ActiveInstanceEntry> m_kActiveInstanceList;            // handed out
  std::vector<engine::Ref<engine::Object>> m_kDeactiveInstanceList;  // waiting, the oldest first
  LoadResource m_kLoadCallBack;
  bool m_bUseInstance = true;  // off: the template itself is handed out

 private:
  engine::Ref<engine::Object> _takeParked();
  // Makes it what it was authored as. False when it can't be used again.
  bool _restore(engine::Object& kObject) const;
};
void Describe(engine::Class<UT_PrefabPool::ActiveInstanceEntry>& type);
void Describe(engine::Class<UT_PrefabPool>& type);
