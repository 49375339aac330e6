#include "app/GameMain.h"
#include "app/lua/LC_LuaComponent.h"
#include "app/scenes/LC_SceneManager.h"
#include "city/scene/CA_Controller_MainCity.h"
#include "config/LC_DBHelper.h"
#include "engine/core/Log.h"
#include "net/NW_Helper.h"
#include "protocol/World.h"
#include "render/RD_Helper.h"
#include "render/camera/CA_GameCamera.h"
#include "tutorial/chapter/CA_Controller_Chapter.h"
#include "tutorial/chapter/Lc_Scene_Chapter.h"
#include "ui/core/UI_Manager.h"
#include "ui/core/UI_TipManager.h"
#include "util/LC_Helper.h"
#include "world/data/LC_WorldManager.h"
#include "world/entries/LC_WorldEntryBase.h"
#include "world/scene/LC_Scene_World.h"

using engine::Ref;
using engine::SceneObject;
using engine::Vector3;

namespace {

constexpr int32_t serverCannotBeVisited = 20001877;  // a text

Ref<Lc_Scene_Chapter> ShownChapters() {
  const Ref<LC_SceneManager> scenes = LC_SceneManager::Instance();
  if (scenes->GetCurrentShowSceneType() != SceneType::ST_3D_CHAPTER) return {};
  return scenes->GetScene<Lc_Scene_Chapter>(SceneType::ST_3D_CHAPTER);
}

template <class Controller>
Vector3 MoveCamera(Controller* controller, const Vector3& point, float distance, float seconds,
                   bool isClosed) {
  if (!controller) return {};
  const Vector3 former = controller->GetTransform().Position();
  if (isClosed)
    controller->DisableMove();
  else
    controller->EnableMove();
  controller->CameraMoveTo(point, distance, seconds);
  return former;
}

}  // namespace

void LC_Helper::GoToPos(int32_t iTilePos) {
  const Ref<LC_Scene_World> world = LC_SceneManager::Instance()->GetWorldScene();
  if (world) world->ClearFollowID();

  LC_WorldManager* map = LC_WorldManager::Instance();
  const int32_t server = iTilePos >> 20;
  if (!map->CheckServerIdLegal(server))
    return UI_TipManager::Instance()->RegisterTipTask(LC_DBHelper::GetString(serverCannotBeVisited));
  if (server != map->GetSelectServerID()) map->SetSelectServer(server);

  const Ref<SceneObject> screen = UI_Manager::Instance()->GetUISystem("UI_SYSTEM_MAINCITYUI");
  const Ref<LC_LuaComponent> script = screen ? screen->Get<LC_LuaComponent>() : nullptr;
  if (!script) return;
  script->CallLuaFunction(server == map->GetMyServerID() ? "HideGoBackServer" : "ShowGoBackServer");

  const Vector3 position = GetWorldTilePosition(iTilePos);
  if (const auto camera = GameMain::Instance()->m_kMainCamera->GetCameraController())
    camera->LookAt(position, true);
  map->RequestGotoPosWorldDataList(iTilePos);
  if (!world) return;
  world->m_iGotoWorldTileID = iTilePos;
  world->CloseMapAction();
}

Vector3 LC_Helper::GoToPosAndSetDistance(const Vector3& vec, float lookDistance, float moveTime,
                                         bool isClosed) {
  const auto camera =
      GameMain::Instance()->m_kMainCamera->GetCameraController(CA_GameCamera::ControllerType::CT_MAINCITY);
  const float height = isClosed ? RD_Helper::GetTerrainHeight(vec.x, vec.z) : vec.y;
  return MoveCamera(dynamic_cast<CA_Controller_MainCity*>(camera.Get()), {vec.x, height, vec.z}, lookDistance,
                    moveTime, isClosed);
}

Vector3 LC_Helper::GotoChapterPosAndSetDistance(const Vector3& vec, float lookDistance, float moveTime,
                                                bool isClosed) {
  return MoveCamera(GameMain::Instance()->GetChapterCameraController().Get(), vec, lookDistance, moveTime,
                    isClosed);
}

void LC_Helper::SetChapterMapDifficulty(int32_t difficulty) {
  if (const Ref<Lc_Scene_Chapter> chapters = ShownChapters())
    chapters->SetDifficulty(difficulty);
  else
    engine::Log::Error("failed to set chapter scene difficulty, it may cause data error, please resolve it ");
}

void LC_Helper::SetChapterMapDefaultIndex(int32_t index, int32_t difficulty) {
  if (const Ref<Lc_Scene_Chapter> chapters = ShownChapters()) chapters->SetDefaultIndex(index, difficulty, 0);
}

void LC_Helper::SelectChapterIndex(int32_t index, int32_t difficulty) {
  if (const Ref<Lc_Scene_Chapter> chapters = ShownChapters()) chapters->SelectChapter(index, difficulty, 0);
}

Ref<SceneObject> LC_Helper::GetChapterObjectByIndex(int32_t index) {
  const Ref<Lc_Scene_Chapter> chapters = ShownChapters();
  if (!chapters || index < 1 || index > static_cast<int32_t>(chapters->m_kChapterIndexUIList.size()))
    return {};
  return chapters->m_kChapterIndexUIList[index - 1];
}

bool LC_Helper::SelectWildMonster(uint64_t ulEntryID) {
  const auto* world =
      dynamic_cast<LC_Scene_World*>(LC_SceneManager::Instance()->GetScene(SceneType::ST_WORLD).Get());
  if (!world) return false;
  for (const auto& [entry, shown] : world->m_kEntryModelMap) {
    if (entry->m_ullID != ulEntryID) continue;
    shown->OnTap({});
    return true;
  }
  return false;
}

engine::Value LC_Helper::GetWorldEntrySimpleDataInfoByID(uint64_t id) {
  const auto* entry = LC_WorldManager::Instance()->GetWorldDataMap().Find(id);
  if (!entry || !(*entry)->m_kSimpleDataInfo) return {};
  return engine::ToValue(NW_Helper::SerializeProtocol(*(*entry)->m_kSimpleDataInfo));
}
