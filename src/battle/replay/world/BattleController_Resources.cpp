// The meshes and looks of units and traps, in both qualities.
#include "battle/replay/world/BattleController.h"
#include "battle/replay/world/Bootstrap.h"
#include "engine/assets/Resources.h"
#include "engine/codecs/Text.h"
#include "engine/core/Log.h"
#include "engine/ecs/EntityDrawing.h"
#include "engine/graphics/Screen.h"
#include "engine/models/BakedClipPlayer.h"
#include "engine/platform/Preferences.h"

using engine::Concat;
using engine::EntityLook;
using engine::Held;
using engine::Material;
using engine::Ref;
using engine::SceneObject;

namespace {

using Frames = std::vector<Held<engine::Mesh>>;

constexpr const char* qualityKey = "quality";
constexpr const char* blueKeyword = "_ISBLUE_ON";
constexpr int16_t unitLevels = 4;
constexpr std::array clipNames{"idle", "run", "attack", "die"};  // as in AnimationEnum

// What is missing is logged, and isn't seen in the battle.
Ref<SceneObject> LoadTemplate(const std::string& name) {
  const Ref<SceneObject> source = engine::Resources::Load<SceneObject>("ECSBattleRes/" + name);
  if (!source) engine::Log::Error("The battle lacks its resource ECSBattleRes/" + name);
  return source;
}

std::shared_ptr<EntityLook> LoadLook(const std::string& name) {
  const Ref<SceneObject> source = LoadTemplate(name);
  return source ? EntityLook::Of(*source) : nullptr;
}

// The frames of each clip; none for one that the template lacks.
std::vector<Frames> ClipsOf(const SceneObject& source) {
  std::vector<Frames> clips(clipNames.size());
  if (const auto player = source.GetBelow<engine::BakedClipPlayer>(true))
    for (size_t i = 0; i < clips.size(); ++i)
      if (const Frames* frames = player->Frames(clipNames[i])) clips[i] = *frames;
  return clips;
}

// The attacker's has the template's own materials, the defender's copies of them.
std::shared_ptr<EntityLook> LookOfSide(const SceneObject& source, bool isAtk) {
  const std::shared_ptr<EntityLook> look = EntityLook::Of(source);
  if (!look) return nullptr;
  look->clips = ClipsOf(source);
  for (Held<Material>& material : look->materials) {
    if (!material) continue;
    if (!isAtk) material = engine::MakeAsset<Material>(*material);
    material->SetKeyword(blueKeyword, isAtk);
  }
  return look;
}

// Empty, with an error in the caller's name, for a kind that has no model.
std::string ModelName(const char* caller, EntityType type, int16_t level) {
  static constexpr int armorTrap = 3, infantryTrap = 2, planeTrap = 4, tankTrap = 1;
  if (IsUnit(type)) return Concat("C_", NameOf(type), "_T", level, "_L_RTS");
  if (IsTrap(type))
    return Concat("City_Trap_L_0", OfKind(type, armorTrap, infantryTrap, planeTrap, tankTrap));
  engine::Log::Error(Concat(caller, " Error -- Type:", NameOf(type), " -- Level:", level));
  return {};
}

}  // namespace

bool BattleController::IsUseHighQualtiy() {
  return engine::Preferences::Shared().GetInt(qualityKey) != 0;
}

void BattleController::SetIsUseHighQualtiy(bool isHigh) {
  engine::Preferences::Shared().SetInt(qualityKey, isHigh);
}

void BattleController::SetQualityByOpenGLLevel() {
  // Every OpenGL that the engine can draw with has instancing.
  SetIsUseHighQualtiy(engine::Screen::Current().GetKind() != engine::Screen::Kind::None);
}

void BattleController::SetInstancingByQuality(const EntityLook* look) {
  if (!look) return;
  for (const Held<Material>& material : look->materials)
    if (material) material->SetUsesInstancing(IsUseHighQualtiy());
}

void BattleController::InitResData() {
  hasHighQualityResources = IsUseHighQualtiy();
  HasSetShadowInstanceEnable = false;
  Bootstrap& shared = *Bootstrap::Instance();
  shared.Shadow_MeshInstanceRender = LoadLook("Shadow");
  shared.BlueUnit_MeshInstanceRender = LoadLook("BlueUnit");
  shared.RedUnit_MeshInstanceRender = LoadLook("RedUnit");
  shared.Trap_MeshInstanceRender = LoadLook("Trap");
  for (int16_t level = 1; level <= unitLevels; ++level)
    for (const bool isAtk : {true, false})
      for (const EntityType kind : unitKinds) InitMeshs(kind, level, isAtk);
  for (const EntityType kind : trapKinds) InitMeshs(kind, 1, false);
}

void BattleController::UnloadResData() {
  *Bootstrap::Instance() = {};
  unitMesh.clear();
  unitRender.clear();
}

void BattleController::InitMeshs(EntityType type, int16_t level, bool bAtk) {
  if (IsUseHighQualtiy()) {
    if (const Ref<SceneObject> source = LoadTemplate("RTS_High/" + GetRenderResName(type, level)))
      unitRender.try_emplace({type, TeamOf(bAtk), level}, LookOfSide(*source, bAtk));
  } else if (const Ref<SceneObject> source = LoadTemplate("RTS_Low/" + GetResName(type, level, bAtk))) {
    // The first side's frames serve both; their colours come from the materials.
    std::vector<Frames> clips = ClipsOf(*source);
    for (size_t i = 0; i < clips.size(); ++i)
      if (!clips[i].empty())
        unitMesh.try_emplace({type, level, static_cast<AnimationEnum>(i)}, std::move(clips[i]));
  }
}

std::string BattleController::GetResName(EntityType type, int16_t level, bool bAtk) {
  const std::string model = ModelName("GetResName", type, level);
  return model.empty() ? model : model + (bAtk && IsUnit(type) ? "_Blue" : "_Red");
}

std::string BattleController::GetRenderResName(EntityType type, int16_t level) {
  return ModelName("GetRenderResName", type, level);
}
