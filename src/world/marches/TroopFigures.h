#pragma once

#include <map>

#include "config/Tables.h"
#include "engine/scene/SceneObject.h"
#include "render/units/Rts_AnimationBase.h"

namespace engine {
class Tween;
}
namespace Protocol {
struct ST_UnitAsset_PB;
}
class UI_UnitNum;

// What the lines and the squares of troops on the world map share.
namespace TroopFigures {

using Figures = std::vector<engine::Ref<Rts_AnimationBase>>;

// A unit's id is its type times ten plus its level. All of a type are shown as one.
struct Group {
  int32_t unitID = 0;  // with the highest level among them
  uint64_t count = 0;
};
std::map<int32_t, Group> GroupByType(const Protocol::ST_UnitAsset_PB* kUnits);

const CF_UnitConfig::DataEntry* RowOf(int32_t iUnitID);  // null when there is none

// The angle that figures below the node are played at; the camera is turned by 45 degrees.
int32_t AngleOf(const engine::Transform& kNode);
// Ends the node's other moves.
engine::Tween& Glide(engine::Transform& kNode, const engine::Vector3& kTo, int32_t iSeconds);
double SecondsToGo(const engine::Transform& kNode);  // 0 once it has arrived

void Play(const Figures& kFigures, const engine::Transform& kNode, SpriteAnimation eAnimation);
void Remove(Figures& kFigures);

// Below the node and facing its way; null when the pool has none.
engine::Ref<engine::SceneObject> TakeDust(engine::Transform& kNode, const engine::Vector3& kPosition);
void ReturnDust(engine::Ref<engine::SceneObject>& kDust);

// A label on the screen that follows the node; it goes back to the pool of screens' parts.
engine::Ref<UI_UnitNum> TakeLabel(engine::Transform& kNode);
void ShowNumber(const char* kEffect, const engine::Vector3& kPosition, int32_t iAmount);

}  // namespace TroopFigures
