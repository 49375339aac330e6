// The full unload: everything goes, behind the scene "Loading", and the first scene starts anew.
#include "app/GS_ReStart.h"
#include "app/GameMain.h"
#include "app/device/UT_MemoryManager.h"
#include "app/lua/LC_LuaManager.h"
#include "app/scenes/LC_SceneBase.h"
#include "battle/replay/world/BattleController.h"
#include "config/LC_DBHelper.h"
#include "config/LC_DBManager.h"
#include "engine/animation/Tweens.h"
#include "engine/assets/Bundle.h"
#include "engine/core/Log.h"
#include "launcher/Launcher.h"
#include "launcher/bundles/AssetBundleManager.h"
#include "net/transfer/UT_CustomFileDownloadManager.h"
#include "ui/core/UI_Manager.h"
#include "ui/core/UI_SpriteManager.h"

using engine::Ref;
using engine::SceneObject;
using engine::Scenes;

static constexpr const char* loadingBundle = "loading.bd";

static void DestroyObject(const char* kName) {
  const Ref<SceneObject> object = Scenes::FindObject(kName);
  if (!object) return;
  object->SetActive(false);
  engine::Destroy(object);
}

// Such as the world map, shown or hidden: it outlives the loading of another scene.
static void DestroyKeptScenes() {
  for (const engine::Transform* root : std::vector(GameMain::Instance()->Owner()->GetScene()->Roots())) {
    if (!root->Get<LC_SceneBase>()) continue;
    root->Owner()->SetActive(false);
    engine::Destroy(root->Owner());
  }
}

static void UnloadBundles() {
  if (const Ref<AssetBundleManager> bundles = AssetBundleManager::Instance())
    for (const std::string& name : std::vector<std::string>(bundles->m_ScenesBundlesNameList))
      if (name != loadingBundle) bundles->UnloadSceneAssetBundleNoMatterReferenceCount(name);
  UT_MemoryManager::Instance()->UnInit();
  for (const Ref<engine::Bundle>& bundle : engine::Bundle::All()) {
    engine::Log::Info(bundle->Name());
    if (bundle->Name() != loadingBundle) bundle->Close(true);
  }
}

engine::Task GameMain::UnloadAll() {
  if (Instance()->m_bUnloading) co_return;
  Instance()->m_bUnloading = true;

  if (const Ref<BattleController> battle = engine::Single<BattleController>()) battle->ResetAllData();
  AssetBundleManager::Instance()->LoadAssetBundle(loadingBundle, false);
  Scenes::Load("Loading");
  while (Scenes::Active().Name() != "Loading") co_await engine::NextFrame();

  // All in one frame: the old game can't run without what is unloaded.
  Instance()->_initAssets();
  BattleController::SetScreenOrientation(false);  // a battle may have turned it
  UI_Manager::Instance()->UnLoadUI_ReLogin();
  LC_DBHelper::Instance()->SaveEquipFavorites();
  LC_DBManager::Instance()->UnInit();
  UI_SpriteManager::Instance()->UnLoadAllAtlas();
  UT_CustomFileDownloadManager::Clear();
  UnloadBundles();
  if (const Ref<Launcher> launcher = Instance()->m_kLauncher) launcher->SetEnabled(false);
  DestroyObject("SceneRoot");
  DestroyKeptScenes();
  DestroyObject("BattleController");
  DestroyObject("AssetBundleManager");
  AssetBundleManager::ClearInstance();
  DestroyObject("Scene_City_01");
  engine::Tweens::DropAll();
  LC_LuaManager::OnQuit();
  GS_ReStart::Instance()->CanStartLoading = true;
  if (const Ref<SceneObject> game = Scenes::FindObject("GameAPP")) engine::DestroyNow(game);
}
