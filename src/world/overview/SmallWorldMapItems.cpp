#include "world/overview/SmallWorldMapItems.h"

#include "app/scenes/LC_SceneBase.h"
#include "config/LC_DBHelper.h"
#include "config/Tables.h"
#include "engine/core/Class.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/physics/Collider.h"
#include "engine/ui/text/WorldText.h"
#include "protocol/War.h"
#include "protocol/World.h"
#include "render/effects/RD_Gfx.h"
#include "stores/social/AS_League.h"
#include "ui/core/UI_SpriteManager.h"
#include "ui/helpers/UI_Helper.h"
#include "util/LC_Helper.h"
#include "world/overview/LC_SmallWorldMapController.h"

using engine::Ref;
using engine::SceneObject;
using engine::Transform;
using engine::Vector3;

namespace {

struct Pose {
  Vector3 position, angles, scale = Vector3::One();
};

void Place(Transform& transform, const Pose& pose) {
  transform.SetLocalPosition(pose.position);
  transform.SetLocalAngles(pose.angles);
  transform.SetLocalScale(pose.scale);
}

SceneObject& AddChild(Transform& parent, const char* name, const char* layer, const Pose& pose) {
  SceneObject& child = SceneObject::New(name, &parent);
  child.SetLayer(layer);
  Place(child.GetTransform(), pose);
  return child;
}

// A tap on what is drawn of a city leads to it.
void FitBox(const engine::Renderer& drawn) {
  const Ref<engine::BoxCollider> box = drawn.Get<engine::BoxCollider>();
  box->SetCenter(drawn.LocalBounds().center);
  box->SetSize(drawn.LocalBounds().Size());
}

constexpr char itemLayer[] = "CityBuilding";
const Vector3 iconAngles{20, 135, 0};
const Pose miracleIcon{{0, 0.72f, 0}, iconAngles, {0.8f, 0.8f, 0.1f}};
const Pose cityIcon{{0, 0.221f, 0}, iconAngles, {0.3f, 0.3f, 0.1f}};
const Pose coveredCityIcon{{0, 0.36f, 0}, iconAngles, {0.5f, 0.5f, 0.1f}};
const Vector3 miracleName{-0.32f, 0.05f, 0.3f}, cityName{-0.13f, 0.05f, 0.21f};
const Vector3 coveredMiracleName{-0.69f, 0.05f, 0.58f}, coveredCityName{-0.36f, -0.05f, 0.43f};
const Vector3 smallCityName{-0.06f, 0.05f, 0.06f};

}  // namespace

void LC_SmallWorldMapItemBase::SetData(int32_t tileId) {
  const auto scene = LC_SmallWorldMapController::Scene();
  if (!scene || !scene->m_kSmallMapPlane) return;
  Owner()->SetLayer(itemLayer);
  m_nTileId = tileId;
  if (!m_kWorldPlane) {
    m_kWorldPlane = scene->m_kSmallMapPlane;
    m_kPosLeftBottom = scene->m_kSmallMapLeftBottom->LocalPosition();
    m_kposRightTop = scene->m_kSmallMapRightTop->LocalPosition();
  }

  const engine::Vector2 tile = LC_Helper::ComputeWorldTile2DPos2(tileId);
  const Vector3 span = m_kposRightTop - m_kPosLeftBottom;
  const Vector3 offset{std::abs(span.x) * tile.y / static_cast<float>(LC_Helper::WORLD_MAP_HEIGHT), 0,
                       -std::abs(span.z) * tile.x / static_cast<float>(LC_Helper::WORLD_MAP_WIDTH)};
  GetTransform().SetParent(&m_kWorldPlane->GetTransform());
  Place(GetTransform(), {.position = m_kPosLeftBottom + offset});
}

void LC_SmallWorldMapItemBase::OnTap(const engine::TapGesture&) const {
  LC_SmallWorldMapController::ReturnToMainScreen();
  LC_SmallWorldMapController::ShowWorldAt(m_nTileId);
}

// ---------------------------------------------------------------- cities

void LC_SmallWorldMapItemCity::SetData(int32_t tileId, int32_t cityID, int32_t cityLevel) {
  LC_SmallWorldMapItemBase::SetData(tileId);
  m_bMiracle = cityLevel >= 4;
  m_sIconName = _getCityIconName(cityID, cityLevel);
  const auto* row = LC_DBHelper::Instance()->GetWorldEntryLevelUpEntry(cityID, cityLevel);
  m_sCityName = row ? LC_DBHelper::GetString(row->Name) : "";
  if (!m_kCityIcon) LoadCityIcon(cityLevel);
  if (!m_kName) _loadName(cityLevel);
}

std::string LC_SmallWorldMapItemCity::_getCityIconName(int32_t cityID, int32_t cityLevel) {
  static constexpr const char* smallMiracles[] = {"statue", "tower", "tiantan", "hieron"};
  if (cityLevel <= 2) return "secondlevel_city";
  if (cityLevel == 3) return "common_city";
  if (const int32_t kind = cityID % 100; cityLevel == 4 && kind >= 1 && kind <= 4)
    return smallMiracles[kind - 1];
  return cityLevel == 5 ? "great_miracle_01" : "";
}

void LC_SmallWorldMapItemCity::LoadCityIcon(int32_t cityLevel) {
  SceneObject& icon = AddChild(GetTransform(), "CityIcon", itemLayer, m_bMiracle ? miracleIcon : cityIcon);
  m_kCityIcon = &icon.Add<engine::SpriteRenderer>();
  if (!m_sIconName.empty())
    m_kCityIcon->SetSprite(UI_SpriteManager::Instance()->LoadAtlasSprite("UI3_1Atlas", m_sIconName));

  icon.Add<engine::BoxCollider>();
  FitBox(*m_kCityIcon);
  if (!m_bMiracle) return;
  m_kCityFx = UI_Helper::AllocGFX(cityLevel == 5 ? "FX_CityIcon_red_01" : "FX_CityIcon_blue_01",
                                  &icon.GetTransform(), 0, true);
  if (m_kCityFx) m_kCityFx->GetTransform().SetLocalAngles({});
}

void LC_SmallWorldMapItemCity::_loadName(int32_t cityLevel) {
  const bool isSmall = cityLevel <= 2;
  const Pose pose{m_bMiracle ? miracleName
                  : isSmall  ? smallCityName
                             : cityName,
                  {90, 135, 0},
                  Vector3::One() * (isSmall ? 0.12f : 0.2f)};
  m_kName = &AddChild(GetTransform(), "Name", itemLayer, pose).Add<engine::WorldText>();
  m_kName->SetSize(1.05f);
  m_kName->Owner()->Add<engine::BoxCollider>();
  m_kName->SetContent(m_sCityName);
  FitBox(*m_kName);
  m_kName->SetColor(UI_Helper::StringToColor("#6C5E5E"));
}

void LC_SmallWorldMapItemCity::ShowStateInfo(const Protocol::ST_SC_CityWarInfo_PB& info) {
  const auto league = Store<AS_League>();
  const bool isHeld = !info.LeagueName.empty();
  const bool isOurs = isHeld && league->GetLeagueID() != 0 && info.LeagueName == league->GetLeagueShortName();
  m_kName->SetColor(isOurs ? UI_Helper::StringToColor("#3071A4") : UI_Helper::StringToColor("#696969"));
  m_kName->SetContent(isHeld ? "[" + info.LeagueName + "]" + m_sCityName : m_sCityName);
  FitBox(*m_kName);
  _showCover(info.stage != 2);
}

void LC_SmallWorldMapItemCity::_loadCover() {
  const Vector3 angles{56, 135, 0};
  const Pose pose = m_bMiracle ? Pose{{0, 0.64f, 0}, angles, {0.7f, 0.8f, 0.1f}}
                               : Pose{{0.14f, 0.421f, -0.03f}, angles, {0.5f, 0.58f, 0.1f}};
  m_kProtectCover = &AddChild(GetTransform(), "Cover", itemLayer, pose).Add<engine::SpriteRenderer>();
  m_kProtectCover->SetSprite(UI_SpriteManager::Instance()->LoadAtlasSprite("UI3_2Atlas", "icon_Protecti"));
}

void LC_SmallWorldMapItemCity::_showCover(bool show) {
  if (show && !m_kProtectCover) _loadCover();
  if (m_kProtectCover) m_kProtectCover->Owner()->SetActive(show);
  Place(m_kCityIcon->GetTransform(), m_bMiracle ? miracleIcon : show ? coveredCityIcon : cityIcon);
  m_kName->GetTransform().SetLocalPosition(m_bMiracle ? (show ? coveredMiracleName : miracleName)
                                                      : (show ? coveredCityName : cityName));
}

void LC_SmallWorldMapItemCity::ShowName(bool show) const {
  if (m_kName) m_kName->Owner()->SetActive(show);
}

void LC_SmallWorldMapItemCity::OnDestroyed() {
  UI_Helper::DeallocGFX(m_kCityFx);
}

// ---------------------------------------------------------------- markers

void LC_SmallWorldMapItemIcon::SetIcon(const std::string& atlasName, const std::string& spriteName) {
  if (!m_kIcon) {
    SceneObject& node = AddChild(GetTransform(), "node", itemLayer, {});
    SceneObject& icon = AddChild(node.GetTransform(), "Icon", "StaticObstacles", {{0, 0.2f, 0}, {0, 220, 0}});
    icon.Add<engine::BoxCollider>().SetSize({0.4f, 0.4f, 0.01f});
    m_kIcon = &icon.Add<engine::SpriteRenderer>();
  }
  if (!atlasName.empty() && !spriteName.empty())
    m_kIcon->SetSprite(UI_SpriteManager::Instance()->LoadAtlasSprite(atlasName, spriteName));
}

void Describe(engine::Class<LC_SmallWorldMapItemBase>& type) {
  type.Base<engine::Behaviour>();
}

void Describe(engine::Class<LC_SmallWorldMapItemCity>& type) {
  type.Base<LC_SmallWorldMapItemBase>();
}

void Describe(engine::Class<LC_SmallWorldMapItemIcon>& type) {
  type.Base<LC_SmallWorldMapItemBase>();
}
