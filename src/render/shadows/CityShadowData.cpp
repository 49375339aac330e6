#include "render/shadows/CityShadowData.h"

#include "engine/core/Class.h"

void Describe(engine::Class<CityShadowUnit>& type) {
  type.Field<&CityShadowUnit::name>().Field<&CityShadowUnit::infos>();
}

void Describe(engine::Class<CityShadowData>& type) {
  type.Field<&CityShadowData::unitList>();
}
