#include "app/pools/UT_PrefabPool.h"

#include <algorithm>

#include "engine/codecs/Text.h"
#include "engine/core/Asset.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "engine/scene/Restore.h"

using engine::Object;
using engine::Ref;
using engine::SceneObject;

void UT_PrefabPool::SetName(Object& kObject, const std::string& kName) {
  if (auto* object = dynamic_cast<SceneObject*>(&kObject)) object->SetName(kName);
  if (auto* asset = dynamic_cast<engine::Asset*>(&kObject)) asset->SetName(kName);
}

void UT_PrefabPool::SetPrefabObject(Object* kPrefab) {
  m_kPrefabObject = kPrefab;
  if (kPrefab) SetName(*kPrefab, m_bUseInstance ? m_kPrefabResName : m_kPrefabResName + "|");
}

Ref<Object> UT_PrefabPool::Alloc(bool bLoadAsync, engine::Transform* kParent, bool bAutoActive,
                                 bool bForceNotInstance) {
  if (!m_kPrefabObject) {
    if (bLoadAsync)
      engine::Log::Error(engine::Concat("Async Load Error ", m_kPrefabResPath));
    else
      SetPrefabObject(m_kLoadCallBack(m_kPrefabResName, m_kPrefabResPath, m_kResType));
  }
  if (bForceNotInstance || !m_bUseInstance) return m_kPrefabObject.Reference();

  Ref<Object> instance = _takeParked();
  const bool isNew = !instance;
  if (isNew) {
    const auto* original = dynamic_cast<const SceneObject*>(m_kPrefabObject.Get());
    if (!original) return {};
    SceneObject& copy = SceneObject::Copy(*original);
    copy.SetName(m_kPrefabResName + "|");
    instance = &copy;
  }
  m_kActiveInstanceList.push_back({instance});
  if (auto* object = dynamic_cast<SceneObject*>(instance.Get())) {
    if (bAutoActive || !isNew) object->GetTransform().SetParent(kParent, false);
    if (bAutoActive) object->SetActive(true);
  }
  return instance;
}

Ref<Object> UT_PrefabPool::_takeParked() {
  while (!m_kDeactiveInstanceList.empty()) {
    const Ref<Object> oldest = m_kDeactiveInstanceList.front();
    m_kDeactiveInstanceList.erase(m_kDeactiveInstanceList.begin());
    if (oldest && _restore(*oldest)) return oldest;
    if (oldest)
      DestroyNow(oldest);
    else
      engine::Log::Error("NULL Instance");  // destroyed by somebody else
  }
  return {};
}

// Effects change as they play. Other things keep what their code has made of them.
bool UT_PrefabPool::_restore(Object& kObject) const {
  using enum PrefabType;
  constexpr PrefabType effects[] = {PT_GFX, PT_GFX_WORLD, PT_GFX_RTS, PT_CUT_SCENE};
  const auto* original = dynamic_cast<const SceneObject*>(m_kPrefabObject.Get());
  auto* copy = dynamic_cast<SceneObject*>(&kObject);
  if (!original || !copy || !std::ranges::count(effects, m_kResType)) return true;
  return Restore(*copy, *original);
}

void UT_PrefabPool::Dealloc(Object* kObject) {
  if (!kObject) return engine::Log::Error("Dealloc NULL Object");
  if (!m_bUseInstance || m_kPrefabObject == kObject) return;

  bool isAnyGone = false;
  const auto entry = std::ranges::find_if(m_kActiveInstanceList, [&](const ActiveInstanceEntry& each) {
    isAnyGone |= !each.m_kInstance;
    return each.m_kInstance == kObject;
  });
  if (entry != m_kActiveInstanceList.end())
    m_kActiveInstanceList.erase(entry);
  else if (std::ranges::find(m_kDeactiveInstanceList, Ref<Object>(kObject)) != m_kDeactiveInstanceList.end())
    return;  // given back already
  if (isAnyGone)
    std::erase_if(m_kActiveInstanceList, [](const ActiveInstanceEntry& each) { return !each.m_kInstance; });

  if (std::ssize(m_kDeactiveInstanceList) >= m_iMaxDeactiveInstanceCount) return DestroyNow(kObject);
  m_kDeactiveInstanceList.push_back(kObject);
  if (auto* object = dynamic_cast<SceneObject*>(kObject)) {
    object->SetActive(false);
    const auto manager = UT_PrefabPoolManager::Instance();
    object->GetTransform().SetParent(manager ? manager->m_kPrefabPoolNode : nullptr, false);
  }
}

void UT_PrefabPool::ReleaseMemory(bool bUnloadPrefab, bool bUnloadActiveObj) {
  std::erase_if(m_kActiveInstanceList, [](const ActiveInstanceEntry& each) { return !each.m_kInstance; });
  // Taken out first: what is destroyed may give other objects back.
  std::vector<Ref<Object>> released = std::exchange(m_kDeactiveInstanceList, {});
  if (bUnloadActiveObj)
    for (const ActiveInstanceEntry& each : std::exchange(m_kActiveInstanceList, {}))
      released.push_back(each.m_kInstance);
  for (const Ref<Object>& each : released) DestroyNow(each);
  if (bUnloadPrefab && m_kActiveInstanceList.empty()) m_kPrefabObject = nullptr;
}

void UT_PrefabPool::ReleaseObject(const std::string& kName) {
  std::erase_if(m_kDeactiveInstanceList, [&](const Ref<Object>& each) {
    if (!each || each->Label() != kName) return false;
    Destroy(each);
    return true;
  });
}

void Describe(engine::Class<UT_PrefabPool::ActiveInstanceEntry>& type) {
  type.Field<&UT_PrefabPool::ActiveInstanceEntry::m_kInstance>();
}

void Describe(engine::Class<UT_PrefabPool>& type) {
  using T = UT_PrefabPool;
  type.Field<&T::m_kPrefabResName>()
      .Field<&T::m_kPrefabResPath>()
      .Field<&T::m_kResType>()
      .Field<&T::m_kPrefabObject>()
      .Field<&T::m_iMaxDeactiveInstanceCount>()
      .Field<&T::m_kActiveInstanceList>()
      .Field<&T::m_kDeactiveInstanceList>()
      .Field<&T::m_kLoadCallBack>()
      .Field<&T::m_bUseInstance>()
      .Method<&T::Alloc>()
      .AllowNil()
      .Method<&T::Dealloc>()
      .AllowNil()
      .Method<&T::ReleaseMemory>();
}
