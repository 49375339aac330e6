/*
 * Makes the classes of the prefab pools known to the engine in one call, the nested config and
 * entry types included. A class left out here isn't registered by it.
 */
#include "launcher/pools/Classes.h"

#include "engine/core/Class.h"
#include "launcher/pools/UT_AutoDelloc.h"
#include "launcher/pools/UT_PrefabLoadingTask.h"
#include "launcher/pools/UT_PrefabPool.h"
#include "launcher/pools/UT_PrefabPoolManager.h"

void RegisterPoolsClasses() {
  engine::Register<UT_PrefabPoolManager::PrefabPoolConfig>();
  engine::Register<UT_PrefabPoolManager>();
  engine::Register<UT_PrefabPool::ActiveInstanceEntry>();
  engine::Register<UT_PrefabPool>();
  engine::Register<UT_PrefabLoadingTask>();
  engine::Register<UT_AutoDelloc>();
}
