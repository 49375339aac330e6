#include "walks/WorldMapWalk.h"

#include "app/GameMain.h"
#include "app/scenes/LC_SceneManager.h"
#include "engine/gestures/GesturePicker.h"
#include "engine/ui/Ui.h"
#include "engine/ui/text/WorldText.h"
#include "protocol/Player.h"
#include "protocol/WorldEntries.h"
#include "render/camera/CA_Controller_Base.h"
#include "util/LC_Helper.h"
#include "world/entries/LC_WorldEntryBase.h"
#include "world/marches/LC_GlobalActionManager.h"

using engine::Vector3;

static bool IsShown(SceneType type) {
  return bool(LC_SceneManager::Instance()->GetScene(type));
}

WorldMapWalk::WorldMapWalk() {
  OnServer([](Account& account) {
    const auto wall = account.Get<Protocol::ST_DefenseAsset_PB>("as_defense");
    wall->burningStartTime = 1;
    account.Set("as_defense", *wall);
  });
}

void WorldMapWalk::EnterWorld(Where where) {
  Tap({mainScreen, "MapButton", where});
  WaitUntil([] { return IsShown(SceneType::ST_WORLD); }, 30, where);
  Pass(3);
}

void WorldMapWalk::EnterCity(Where where) {
  Tap({mainScreen, "MapButton", where});
  WaitUntil([] { return IsShown(SceneType::ST_MAIN_CITY); }, 30, where);
  Pass(3);
}

LC_WorldManager::Entry WorldMapWalk::EntryOf(int32_t kind, uint64_t holder, Where where) {
  LC_WorldManager::Entry nearest;
  const auto distance = [](const auto& entry) { return Distance(PlaceOf(entry), MiddleOfView()); };
  const auto isThere = [&] {
    for (const auto& [id, entry] : LC_WorldManager::Instance()->GetWorldDataMap()) {
      const auto& info = entry->m_kSimpleDataInfo;
      if (!entry->m_kVisibleData || Protocol::EntryID(*info) != kind || (holder && info->uid != holder))
        continue;
      if (!nearest || distance(entry) < distance(nearest)) nearest = entry;
    }
    return nearest != nullptr;
  };
  WaitUntil(isThere, 6, where);
  return nearest;
}

void WorldMapWalk::LookAt(int32_t x, int32_t y) {
  LC_Helper::GoToPos(x, y);
  Pass(1.5f);
}

void WorldMapWalk::LookAt(const LC_WorldManager::Entry& entry) {
  LookAt(static_cast<int32_t>(PlaceOf(entry).x), static_cast<int32_t>(PlaceOf(entry).z));
}

void WorldMapWalk::TapTile(int32_t x, int32_t y, Where where) {
  Tap({Vector3(float(x) + 0.5f, 0, float(y) + 0.5f), where});
}

void WorldMapWalk::TapEntry(const LC_WorldManager::Entry& entry, Where where) {
  LookAt(entry);
  const Target middle{PlaceOf(entry) + Vector3(0, 0.25f, 0), where};
  const auto isReached = [&] {  // troops that pass by would take the tap
    const auto place = middle.Find();
    const auto hit = place ? engine::GesturePicker::Pick(place->pixel) : nullptr;
    return place && engine::Ui::Current()->TakesPress(place->pixel) &&
           (!hit || hit->GetAbove<LC_WorldEntryBase>());
  };
  WaitUntil(isReached, 30, where);
  Tap(middle);
}

void WorldMapWalk::DismissGuide(const LC_WorldManager::Entry& entry, const std::string& guide, Where where) {
  TapEntry(entry, where);
  Tap({"UI_SYSTEM_CUTSCENE_WINDOW_" + guide, "Close", where});
}

void WorldMapWalk::CloseMenu(Where where) {
  SeeScreen(menu, where);
  DragBy({engine::Vector2{0.5f, 0.7f}, where}, {0.04f, 0});
  SeeNoScreen(menu, where);
}

engine::Ref<LC_GlobalAction_Base> WorldMapWalk::OwnMarch(size_t count, Where where) {
  const LC_GlobalActionManager& marches = *LC_GlobalActionManager::Instance();
  WaitUntil([&] { return marches.GetAllMyActionList().size() == count; }, 5, where);
  return marches.GetAllMyActionList().back();
}

Vector3 WorldMapWalk::PlaceOf(const LC_WorldManager::Entry& entry) {
  return entry->m_kVisibleData->GetTransform().Position();
}

Vector3 WorldMapWalk::MiddleOfView() {
  const engine::Transform& camera = GameMain::Instance()->GetMainCameraCtrl()->GetTransform();
  return camera.Position() - camera.Forward() * (camera.Position().y / camera.Forward().y);
}

std::string WorldMapWalk::TitleOf(const LC_WorldManager::Entry& entry) {
  std::string lines;
  for (const auto& text : entry->m_kVisibleData->Owner()->GetAllBelow<engine::WorldText>())
    lines += text->Content() + "\n";
  return lines;
}

engine::SceneObject* WorldMapWalk::Below(const engine::SceneObject& root, std::string_view name) {
  for (const auto& each : root.GetAllBelow<engine::Transform>())
    if (each->Owner()->Name().starts_with(name)) return each->Owner();
  return nullptr;
}
