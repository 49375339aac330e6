#include "app/pools/Classes.h"

#include "app/pools/UT_AutoDelloc.h"
#include "app/pools/UT_PrefabLoadingTask.h"
#include "app/pools/UT_PrefabPool.h"
#include "app/pools/UT_PrefabPoolManager.h"
#include "engine/core/Class.h"

void RegisterPoolsClasses() {
  engine::Register<UT_PrefabPoolManager::PrefabPoolConfig>();
  engine::Register<UT_PrefabPoolManager>();
  engine::Register<UT_PrefabPool::ActiveInstanceEntry>();
  engine::Register<UT_PrefabPool>();
  engine::Register<UT_PrefabLoadingTask>();
  engine::Register<UT_AutoDelloc>();
}
