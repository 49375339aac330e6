#include "city/jobs/LC_LocalAction_Base.h"
#include "engine/core/Class.h"
#include "render/RD_RigidRotation.h"
#include "render/effects/RD_Gfx.h"
#include "util/LC_Helper.h"

using engine::Overload;
using engine::Vector3;

namespace {

int32_t WorldMapWidth() {
  return LC_Helper::WORLD_MAP_WIDTH;
}
void SetWorldMapWidth(int32_t width) {
  LC_Helper::WORLD_MAP_WIDTH = width;
}
int32_t WorldMapHeight() {
  return LC_Helper::WORLD_MAP_HEIGHT;
}
void SetWorldMapHeight(int32_t height) {
  LC_Helper::WORLD_MAP_HEIGHT = height;
}

// A script's list is a copy, so it comes back as a further result.
using Jobs = std::vector<engine::Ref<LC_LocalAction_Base>>;
bool CheckActionCanHelp(int32_t building, Protocol::ActionType type, const Jobs& given, Jobs& refilled) {
  refilled = given;
  return LC_Helper::CheckActionCanHelp(building, type, refilled);
}

// The result takes the place of the vector that a script gives.
Vector3 TileInstead(int32_t tile, const Vector3& /*former*/) {
  return LC_Helper::ComputeWorldTile2DPos(tile);
}

using Effects = const std::vector<engine::Ref<RD_Gfx>>&;
using Wheels = const std::vector<engine::Ref<RD_RigidRotation>>&;
using Animators = const std::vector<engine::Ref<RD_Visible_Animator>>&;

}  // namespace

void Describe(engine::Class<LC_Helper>& type) {
  using T = LC_Helper;
  using enum T::ServerType;
  using enum T::TaskState;
  using enum T::Layer;
  type.Scriptable()
      .Enum<ST_LOGIN, ST_GAME, ST_PAY>()
      .Enum<TS_TAKEN, TS_FINISH_CAN_REWARD, TS_FINSH_REWARDED>()
      .Enum<LY_DEFAULT, LY_UI, LY_STATIC_OBSTACLE, LY_UI_3DRENDER, LY_UNIT, LY_UNIT_NOCOLLIDE, LY_TERRAIN>()
      .Static<&T::BUILDING_GRID_SIZE>()
      .Static<&T::UNIT_MAX_LEVEL>()
      .Static<&T::UNIT_FIGHT_FACTION_ID_A>()
      .Static<&T::UNIT_FIGHT_FACTION_ID_B>()
      .Static<&T::MAX_HERO_LEVEL>()
      .Static<&T::MAX_HERO_QUALITY>()
      .Static<&T::MAX_HERO_RANK>()
      .Static<&T::MAX_BUILDING_LEVEL>()
      .Static<&T::WORLD_MAP_MUL>()
      .Static<&T::WORLD_MAP_SERVER>()
      .StaticProperty<&WorldMapWidth, &SetWorldMapWidth>("WORLD_MAP_WIDTH")
      .StaticProperty<&WorldMapHeight, &SetWorldMapHeight>("WORLD_MAP_HEIGHT")
      .Static<&T::GAME_QUALITY_STEEING>()
      .Static<&T::LANGUAGE>()
      .Static<&T::SFXAUDIO>()
      .Static<&T::BGMAUDIO>()
      .Static<&T::FIRSTLOGIN>()
      .Static<&T::ComputeWorldTileID>()
      .Static<&T::ComputeWorld3DTileID>()
      .Static<Overload<int32_t>(&T::ComputeWorldTile2DPos)>()
      .Static<Overload<int32_t, int32_t>(&T::ComputeWorldTile2DPos)>()
      .Static<Overload<int32_t, const Protocol::ST_Vector2Int_PB&>(&T::ComputeWorldTile2DPos)>()
      .Static<&TileInstead>("ComputeWorldTile2DPos")
      .Static<&T::ComputeWorldTile2DPos2>()
      .Static<Overload<int32_t>(&T::GetWorldTilePosition)>()
      .Static<Overload<int32_t, int32_t>(&T::GetWorldTilePosition)>()
      .Static<Overload<int32_t, const Protocol::ST_Vector2Int_PB&>(&T::GetWorldTilePosition)>()
      .Static<Overload<int32_t>(&T::GetChunkPos)>()
      .Static<&T::SaveAudioToLocal>()
      .Static<&T::ReadAudioFromLocal>()
      .Static<&T::SaveLoadingHeroModelName>()
      .Static<&T::SaveLoadingModelLightConfig>()
      .Static<&T::SetServerCommand>()
      .Static<&T::GetServerAdressIP>()
      .Static<&T::GetServerAdressPort>()
      .Static<&T::UpdateServerInfo>()
      .Static<&T::DeleteAllLocalServerConfig>()
      .Constant("SET_LOGIN_SERVER_CONFIG", T::SET_LOGIN_SERVER_CONFIG)
      .Constant("SET_GAME_SERVER_CONFIG", T::SET_GAME_SERVER_CONFIG)
      .Constant("SET_PAY_SERVER_CONFIG", T::SET_PAY_SERVER_CONFIG)
      .Constant("DELETE_SERVER_CONFIG", T::DELETE_SERVER_CONFIG)
      .Static<&T::GetGameConfigStringValue>()
      .Static<&T::GetGameConfigIntValue>()
      .Static<&T::GetGameConfigParamValue>()
      .Static<&T::MarkSemaphore>()
      .Static<&T::ParseSTVector4IntList>()
      .Static<Overload<int32_t, int32_t>(&T::GoToPos)>()
      .Static<Overload<int32_t>(&T::GoToPos)>()
      .Static<&T::GoToPosAndSetDistance>()
      .Static<&T::GotoChapterPosAndSetDistance>()
      .Static<&T::SetChapterMapDifficulty>()
      .Static<&T::SetChapterMapDefaultIndex>()
      .Static<&T::SelectChapterIndex>()
      .Static<&T::GetChapterObjectByIndex>()
      .Static<&T::SelectWildMonster>()
      .Static<&T::GetWorldEntrySimpleDataInfoByID>()
      .Static<&T::CheckTaskState>()
      .Static<&T::CheckTaskFinishState>()
      .Static<&T::CheckActionCanHelp>()
      .Static<&CheckActionCanHelp>()
      .Static<&T::CheckBitMask>()
      .Static<&T::CheckBitMask2>()
      .Static<&T::IS_GAME_PLAYER_ID>()
      .Static<&T::IS_PLAYER_GLOBALACTION_ID>()
      .Static<&T::GetMineEnergyTowerBuff>()
      .Static<&T::SetGameObjectLayer>()
      .AllowNil()
      .Static<Overload<engine::SceneObject*, bool>(&T::StartAllEffect)>()
      .AllowNil()
      .Static<Overload<Effects, Wheels, Animators>(&T::StartAllEffect)>()
      .AllowNil()
      .Static<Overload<engine::SceneObject*, bool>(&T::StopAllEffect)>()
      .AllowNil()
      .Static<Overload<Effects, Wheels, Animators>(&T::StopAllEffect)>()
      .AllowNil()
      .Static<&T::StartGfxEffect>()
      .AllowNil()
      .Static<&T::StopGfxEffect>()
      .AllowNil()
      .Static<&T::PlayBuildingUpgreadEffect>()
      .Static<&T::ReceiveUnitMove>()
      .Static<&T::GetBuildingPlaneMat>()
      .Static<&T::ClampSign>()
      .Static<&T::DampingVal>()
      .Static<&T::ShowUIDrawCall>()
      .AllowNil();
}
