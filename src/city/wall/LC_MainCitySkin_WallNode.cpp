#include "city/wall/LC_MainCitySkin_WallNode.h"

#include "app/pools/UT_PrefabPoolManager.h"
#include "city/wall/LC_MainCityOrnamentBase.h"
#include "config/cells/Building.h"
#include "engine/core/Class.h"
#include "engine/scene/SceneObject.h"
#include "stores/city/AS_Building.h"
#include "stores/city/AS_Defense.h"
#include "stores/city/AS_MainCitySkin.h"

using engine::Bind;
using enum UT_PrefabPoolManager::PrefabType;

constexpr int32_t wallPiece = 1;

void LC_MainCitySkin_WallNode::OnStarted() {
  if (Owner()->Name().find("Wall") != std::string::npos) m_sModelType = wallPiece;
  _refreshWallSkin();
  const auto refresh = Bind<&LC_MainCitySkin_WallNode::_refreshWallSkin>(this);
  Store<AS_MainCitySkin>()->AddNotify(refresh);
  Store<AS_Building>()->AddNotify(refresh);
}

void LC_MainCitySkin_WallNode::OnDestroyed() {
  const auto refresh = Bind<&LC_MainCitySkin_WallNode::_refreshWallSkin>(this);
  if (const auto skins = Store<AS_MainCitySkin>()) skins->RemoveNotify(refresh);
  if (const auto buildings = Store<AS_Building>()) buildings->RemoveNotify(refresh);
  engine::DestroyNow(m_kSkinWallModel.object);
  engine::DestroyNow(m_kNormalWallModel.object);
}

void LC_MainCitySkin_WallNode::_refreshWallSkin() {
  const AS_MainCitySkin::Row* skin = nullptr;
  const bool hasSkin = Store<AS_MainCitySkin>()->ShouldShowMySkin(skin);
  std::string skinModel;
  if (hasSkin && skin)
    skinModel = m_sModelType == wallPiece ? skin->CityWallModel : cells::PillarModel(skin, m_sModelType);

  if (!skinModel.empty())
    m_kSkinWallModel.Show(skinModel, *m_kSkinNode);
  else if (Store<AS_Defense>()->GetDefenseAsset())
    m_kNormalWallModel.Show(Store<AS_Building>()->GetWallModelResName(m_sModelType), *m_kNomalNode);
  else if (!hasSkin)
    return;
  m_kSkinNode->SetActive(!skinModel.empty());
  m_kNomalNode->SetActive(skinModel.empty());
}

void LC_MainCitySkin_WallNode::Model::Show(const std::string& wanted, engine::SceneObject& parent) {
  if (wanted != name) {
    const auto pools = UT_PrefabPoolManager::Instance();
    pools->Dealloc(PT_MODEL, object);
    object = pools->Alloc<engine::SceneObject>(PT_MODEL, wanted, &parent.GetTransform());
    name = object ? wanted : "";
  }
  // Also for the same model: one that was hidden before it started has heard of no change.
  if (const auto ornament = object ? object->Get<LC_MainCityOrnamentBase>() : nullptr)
    ornament->RefreshSate();
}

void Describe(engine::Class<LC_MainCitySkin_WallNode>& type) {
  using T = LC_MainCitySkin_WallNode;
  type.Base<engine::Behaviour>().Field<&T::m_kNomalNode>().Field<&T::m_kSkinNode>().Field<&T::m_sModelType>();
}
