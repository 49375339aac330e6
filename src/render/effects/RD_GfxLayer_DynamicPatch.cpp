#include "render/effects/RD_GfxLayer_DynamicPatch.h"

#include <limits>
#include <map>

#include "app/pools/UT_MemoryPool.h"
#include "engine/assets/Resources.h"
#include "engine/core/Class.h"
#include "util/UT_Helper.h"

using engine::Held;
using engine::Material;

namespace {

constexpr int mostDigits = 19;
constexpr int64_t labelledBits = (int64_t{1} << 59) - 1;  // of a number that has a label

struct MaterialCache {
  std::map<std::string, UT_MemoryPool<Held<Material>>> byTextureFile;
};

auto& CachedMaterials() {
  return engine::PerGame<MaterialCache>()->byTextureFile;
}

void GiveBack(Held<Material>& material, const std::string& textureFile) {
  const auto pool = CachedMaterials().find(textureFile);
  if (material && pool != CachedMaterials().end()) pool->second.Dealloc(material);
  material = nullptr;
}

struct Tiles {
  Tiles(int32_t rows, int32_t columns) : rows(std::max(rows, 1)), columns(std::max(columns, 1)) {}

  int64_t Count() const { return rows * columns; }
  // In texture coordinates; tile 0 for one that isn't there.
  engine::Rect Area(int64_t tile) const {
    if (tile < 0 || tile >= Count()) tile = 0;
    const float width = 1.0f / columns, height = 1.0f / rows;
    return {tile % columns * width, tile / columns * height, width, height};
  }

  int64_t rows, columns;
};

// Quads in the x-y plane, centred on the x axis.
struct Row {
  void Add(int subMesh, float left, float width, float height, const engine::Rect& tile) {
    // Right and down from the top left corner.
    constexpr engine::Vector2 corners[] = {{0, 0}, {0, 1}, {1, 0}, {1, 0}, {0, 1}, {1, 1}};
    for (const auto [right, down] : corners) {
      triangles[subMesh].push_back(static_cast<int>(positions.size()));
      positions.emplace_back(left + right * width, (0.5f - down) * height, 0);
      texturePoints.push_back({tile.x + right * tile.width, tile.y + down * tile.height});
    }
  }
  Held<engine::Mesh> MakeMesh(int subMeshes) const {
    Held<engine::Mesh> mesh = engine::MakeAsset<engine::Mesh>();
    mesh->SetPositions(positions);
    mesh->SetTexturePoints(texturePoints);
    mesh->SetColors(std::vector(positions.size(), engine::Color::White()));
    mesh->SetSubMeshCount(subMeshes);
    for (int i = 0; i < subMeshes; ++i) mesh->SetTriangles(triangles[i], i);
    return mesh;
  }

  std::vector<engine::Vector3> positions;
  std::vector<engine::Vector2> texturePoints;
  std::vector<int> triangles[2];
};

engine::Color In8Bits(const engine::Color& color) {
  const auto round = [](float part) { return std::round(engine::Clamp01(part) * 255) / 255; };
  return {round(color.r), round(color.g), round(color.b), round(color.a)};
}

}  // namespace

// ---------------------------------------------------------------- materials

engine::Shader* RD_GfxLayer_DynamicPatch::UEShader() {
  if (engine::Shader* shader = engine::Shader::Find("Quorvane/S_UE")) return shader;
  UT_Helper::Log(UT_Helper::LogLevel::LL_WARNING, "can't find ue shader");
  return engine::Shader::Find("Diffuse");
}

Held<Material> RD_GfxLayer_DynamicPatch::GetMaterial(const std::string& kTextureFile) {
  const auto make = [kTextureFile] {
    Held<Material> material = engine::MakeAsset<Material>(UEShader());
    material->SetMainTexture(engine::Resources::Load<engine::Texture>("UE/" + kTextureFile));
    material->SetNumber("g_fIsScreenFx", 1);
    return material;
  };
  Held<Material> material = CachedMaterials().try_emplace(kTextureFile, make, 1, 1).first->second.Alloc();
  material->SetMainColor(engine::Color::White());  // its last user may have faded it out
  return material;
}

void RD_GfxLayer_DynamicPatch::ClearCache() {
  CachedMaterials().clear();
}

void RD_GfxLayer_DynamicPatch::UpdateShader() {
  ReleaseMaterial();
  if (!m_kRenderer) return;
  std::vector<Held<Material>> materials;
  if (m_bShowText) materials.push_back(m_kTextMaterial = GetMaterial(m_strTextTextureFile));
  if (_hasPatches()) materials.push_back(m_kPatchMaterial = GetMaterial(m_strTextureFile));
  m_kRenderer->SetSharedMaterials(std::move(materials));
  m_kRenderer->SetCastsShadows(false);
  m_kRenderer->SetReceivesShadows(false);
}

void RD_GfxLayer_DynamicPatch::ReleaseMaterial() {
  GiveBack(m_kTextMaterial, m_strTextTextureFile);
  GiveBack(m_kPatchMaterial, m_strTextureFile);
  if (m_kRenderer) m_kRenderer->SetSharedMaterials({});
}

// ---------------------------------------------------------------- the number

void RD_GfxLayer_DynamicPatch::SetExtParam(int64_t iParam, int32_t iHexHumber, int32_t iParam2) {
  const auto base = static_cast<uint32_t>(std::max(iHexHumber, 2));
  m_bNeedActivate |= iParam != m_iExtParam || base != m_iHexNumber || iParam2 != m_iExtParam2;
  m_iExtParam = iParam;
  m_iHexNumber = base;
  m_iExtParam2 = iParam2;
}

std::vector<int64_t> RD_GfxLayer_DynamicPatch::_digits() const {
  const int64_t base = std::max(m_iHexNumber, 2u);
  std::vector<int64_t> digits;
  for (int64_t rest = m_iExtParam; rest > 0 && std::ssize(digits) < std::min(m_nPatchs, mostDigits);
       rest /= base)
    digits.push_back(rest % base);
  std::ranges::reverse(digits);
  return digits;
}

void RD_GfxLayer_DynamicPatch::UpdateShowNumber() {
  Row row;
  m_kCenterOffset = {};
  if (m_bShowText) {
    const Tiles labels(m_iTextTexTileRowNumber, m_iTextTexTileColNumber);
    row.Add(0, 0, m_fTextWidth, m_fTextHeight, labels.Area(m_iSpecialTextIdx0));
    m_kCenterOffset.x -= m_bShowSpecialSymbol ? m_fTextWidth : m_fTextWidth / 2;
  }

  const int subMesh = m_bShowText ? 1 : 0;
  const Tiles tiles(m_iTexTileRowNumber, m_iTexTileColNumber);
  const float pitch = m_fPatchWidth + m_fPatchGap;
  if (m_iCurrentSpecialSymbol != Sign::None && (m_bShowText || m_bShowDynamicPatch)) {
    const int64_t tile = tiles.Count() - (m_iCurrentSpecialSymbol == Sign::Minus ? 1 : 2);
    row.Add(subMesh, -pitch, m_fPatchWidth, m_fPatchHeight, tiles.Area(tile));
  }
  if (m_bShowDynamicPatch) {
    float width = m_fPatchGap;
    for (const int64_t digit : _digits()) {
      row.Add(subMesh, (m_bShowText ? m_fTextWidth : 0) + width, m_fPatchWidth, m_fPatchHeight,
              tiles.Area(digit % tiles.Count()));
      width += pitch;
    }
    m_kCenterOffset.x -= width / 2;
  }
  if (m_kRenderer) m_kRenderer->SetMesh(row.MakeMesh(m_bShowText && _hasPatches() ? 2 : 1));
  m_bNeedActivate = false;
}

// ---------------------------------------------------------------- a run

void RD_GfxLayer_DynamicPatch::Init() {
  RD_GfxLayerBase::Init();
  m_kRenderer = Get<engine::MeshRenderer>();
  UpdateShader();
  if (m_bActive) return;  // it goes on showing its number
  if (m_kRenderer) m_kRenderer->SetMesh(nullptr);
  m_bNeedActivate = true;
}

void RD_GfxLayer_DynamicPatch::Active(QualityRunTimeType eQualityRunTimeType) {
  RD_GfxLayerBase::Active(eQualityRunTimeType);
  SetActive(true);
  m_bActive = true;
  if (!m_bNeedActivate) return;

  m_iCurrentSpecialSymbol = Sign::None;
  if (m_bShowSpecialSymbol) {
    m_iCurrentSpecialSymbol = m_iExtParam < 0 ? Sign::Minus : Sign::Plus;
    m_iExtParam = std::abs(std::max(m_iExtParam, -std::numeric_limits<int64_t>::max()));
  }
  if (m_bShowText) m_iExtParam &= labelledBits;
  UpdateShowNumber();
}

bool RD_GfxLayer_DynamicPatch::Play(double fDeltaTime) {
  if (!RD_GfxLayerBase::Play(fDeltaTime)) return false;
  if (Material* first = m_kRenderer ? m_kRenderer->SharedMaterial() : nullptr)
    first->SetMainColor(In8Bits(_diffuseColor()));
  GetTransform().SetLocalPosition(m_kInitPos + m_kCenterOffset);
  return true;
}

// The pool gives it back its authored place and size.
void RD_GfxLayer_DynamicPatch::Deactive() {
  ReleaseMaterial();
  m_bActive = false;
  engine::Transform& node = GetTransform();
  node.SetLocalPosition({});
  node.SetLocalRotation({});
  node.SetLocalScale(engine::Vector3::One());
  SetExtParam(0, 10, 0);
}

void Describe(engine::Class<RD_GfxLayer_DynamicPatch>& type) {
  using T = RD_GfxLayer_DynamicPatch;
  type.Base<RD_GfxLayerBase>()
      .Field<&T::m_iExtParam>()
      .Field<&T::m_iExtParam2>()
      .Field<&T::m_iHexNumber>()
      .Field<&T::m_bShowText>()
      .Field<&T::m_fTextWidth>()
      .Field<&T::m_fTextGap>()
      .Field<&T::m_fTextHeight>()
      .Field<&T::m_strTextTextureFile>()
      .Field<&T::m_iTextTexTileRowNumber>()
      .Field<&T::m_iTextTexTileColNumber>()
      .Field<&T::m_iSpecialTextIdx0>()
      .Field<&T::m_bShowSpecialSymbol>()
      .Field<&T::m_bShowDynamicPatch>()
      .Field<&T::m_fPatchWidth>()
      .Field<&T::m_fPatchHeight>()
      .Field<&T::m_fPatchGap>()
      .Field<&T::m_nPatchs>()
      .Field<&T::m_strTextureFile>()
      .Field<&T::m_iTexTileRowNumber>()
      .Field<&T::m_iTexTileColNumber>();
}
