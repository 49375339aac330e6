#include "city/statues/LC_StatueObject.h"

#include "engine/core/Class.h"

void Describe(engine::Class<LC_StatueObject>& type) {
  type.Base<IMovableCityObject>().Scriptable();
}
