#include "render/effects/RD_GfxLayers.h"

#include <algorithm>

#include "engine/core/Class.h"
#include "engine/graphics/Renderer.h"
#include "engine/scene/SceneObject.h"

void RD_GfxLayer_Mesh::Init() {
  if (const auto renderer = Get<engine::Renderer>()) renderer->SetSortingOrder(m_iOrderInLayer);
}

void RD_GfxLayer_DynamicPatch::SetExtParam(int64_t iParam, int32_t iHexHumber, int32_t iParam2) {
  m_iParam = iParam;
  m_iHexNumber = std::max(iHexHumber, 2);
  m_iParam2 = iParam2;
}

void Describe(engine::Class<RD_GfxLayer_Mesh>& type) {
  type.Base<engine::Behaviour>().Field<&RD_GfxLayer_Mesh::m_iOrderInLayer>();
}

void Describe(engine::Class<RD_GfxLayer_DynamicPatch>& type) {
  type.Base<engine::Behaviour>();
}
