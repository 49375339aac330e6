/*
 * Registers the managers, the store base and the building entry one by one, then leaves the stores
 * themselves to RegisterStores.
 */
#include "stores/Classes.h"

#include "engine/core/Class.h"
#include "stores/AS_Base.h"
#include "stores/ClientStores.h"
#include "stores/LC_SemaphoreManager.h"
#include "stores/LC_UserInfoManager.h"
#include "stores/city/AS_Building.h"

void RegisterStoresClasses() {
  engine::Register<LC_SemaphoreManager>();
  engine::Register<LC_Semaphore>();
  engine::Register<LC_SemaphoreGroup>();
  engine::Register<LC_UserInfoManager>();
  // Goes ahead of the stores, which name it as their base.
  engine::Register<AS_Base>();
  engine::Register<AS_Building::DataEntry>();
  RegisterStores();
}
