#include "ui/widgets/InlineManager.h"

#include <algorithm>

#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/scene/SceneObject.h"
#include "ui/widgets/InlineText.h"

void InlineManager::OnEnabled() {
  for (const auto& graphic : Owner()->GetAllBelow<SpriteGraphic>(true)) {
    const SpriteAsset* asset = graphic->m_spriteAsset.Get();
    if (!asset || _IndexSpriteGraphic.contains(asset->ID)) continue;
    SpriteGraphicInfo& sheet = _IndexSpriteGraphic[asset->ID];
    sheet._SpriteGraphic = graphic;
    sheet._IsStatic = asset->_IsStatic;
    for (const SpriteInforGroup& group : asset->listSpriteGroup) {
      if (group.listSpriteInfor.empty()) continue;
      const auto [place, isNew] = sheet.groups.emplace(group.tag, group);
      if (isNew)
        for (SpriteInfor& frame : place->second.listSpriteInfor) frame.uv.resize(4);
    }
  }
}

const SpriteInforGroup* InlineManager::FindGroup(int32_t id, const std::string& tag) const {
  const auto sheet = _IndexSpriteGraphic.find(id);
  if (sheet == _IndexSpriteGraphic.end()) return nullptr;
  const auto group = sheet->second.groups.find(tag);
  return group == sheet->second.groups.end() ? nullptr : &group->second;
}

// ---------------------------------------------------------------- what the texts show

bool InlineManager::MeshInfo::Equals(const MeshInfo& other) const {
  constexpr float tolerance = 0.00001f;
  return _Tag == other._Tag &&
         std::ranges::equal(_Vertices, other._Vertices,
                            [](const auto& a, const auto& b) { return engine::Distance(a, b) < tolerance; });
}

void InlineManager::UpdateTextInfo(int32_t id, InlineText& text, const std::vector<SpriteTagInfo>& sprites) {
  const auto found = _IndexSpriteGraphic.find(id);
  if (found == _IndexSpriteGraphic.end() || !found->second._SpriteGraphic || sprites.empty()) return;
  SpriteGraphicInfo& sheet = found->second;
  const engine::Matrix4 place =
      sheet._SpriteGraphic->GetTransform().ToWorld().Inverse() * text.GetTransform().ToWorld();
  MeshInfo shown{&text, {}, {}, {}};
  for (const SpriteTagInfo& sprite : sprites) {
    shown._Tag.push_back(sprite._Tag);
    for (const engine::Vector3& corner : sprite._Pos) shown._Vertices.push_back(place.Point(corner));
    shown._UV.insert(shown._UV.end(), sprite._UV.begin(), sprite._UV.end());
  }
  const auto known = std::ranges::find(sheet.texts, &text, [](const auto& each) { return each.text.Get(); });
  if (known == sheet.texts.end()) {
    std::erase_if(sheet.texts, [](const MeshInfo& each) { return !each.text; });
    sheet.texts.push_back(std::move(shown));
  } else if (known->Equals(shown)) {
    return;
  } else {
    *known = std::move(shown);
  }
  Draw(sheet);
}

void InlineManager::RemoveTextInfo(int32_t id, const InlineText& text) {
  const auto sheet = _IndexSpriteGraphic.find(id);
  if (sheet == _IndexSpriteGraphic.end()) return;
  if (std::erase_if(sheet->second.texts, [&](const MeshInfo& each) { return each.text == &text; }) > 0)
    Draw(sheet->second);
}

void InlineManager::ClearAllSprites() {
  for (auto& [id, sheet] : _IndexSpriteGraphic) {
    sheet.texts.clear();
    Draw(sheet);
  }
}

// ---------------------------------------------------------------- drawing

void InlineManager::DrawSprites(int32_t id) {
  const auto sheet = _IndexSpriteGraphic.find(id);
  if (sheet != _IndexSpriteGraphic.end()) Draw(sheet->second);
}

void InlineManager::Draw(const SpriteGraphicInfo& sheet) const {
  if (!sheet._SpriteGraphic) return;
  const uint32_t color = engine::PaintColor(sheet._SpriteGraphic->GetColor());
  engine::UiMesh mesh;
  for (const MeshInfo& shown : sheet.texts) {
    if (!shown.text) continue;
    for (size_t i = 0; i < shown._Vertices.size(); i += 4) {
      engine::PaintVertex corners[4];
      for (size_t corner = 0; corner < 4; ++corner)
        corners[corner] = {shown._Vertices[i + corner], shown._UV[i + corner], color};
      mesh.AddQuad(corners);
    }
  }
  sheet._SpriteGraphic->SetMesh(std::move(mesh));
}

void InlineManager::OnStep() {
  if (_IsStatic) return;
  _animationTime += engine::Clock::Delta() * _AnimationSpeed;
  if (_animationTime < 1) return;
  _animationTime = 0;
  ++_AnimationIndex;
  for (auto& [id, sheet] : _IndexSpriteGraphic) {
    if (sheet._IsStatic) continue;
    bool isChanged = false;
    for (MeshInfo& shown : sheet.texts)
      for (size_t i = 0; i < shown._Tag.size(); ++i) {
        const auto& frames = sheet.groups.at(shown._Tag[i]).listSpriteInfor;
        if (frames.size() < 2) continue;
        std::ranges::copy(frames[_AnimationIndex % frames.size()].uv, shown._UV.begin() + i * 4);
        isChanged = true;
      }
    if (isChanged) Draw(sheet);
  }
}

void Describe(engine::Class<InlineManager>& type) {
  using T = InlineManager;
  type.Base<engine::Behaviour>()
      .Field<&T::_IsStatic>()
      .Field<&T::_AnimationSpeed>()
      .Method<&T::ClearAllSprites>();
}
