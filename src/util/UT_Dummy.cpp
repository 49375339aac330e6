#include "util/UT_Dummy.h"

#include "engine/core/Class.h"

void Describe(engine::Class<UT_DummyNode>& type) {
  type.Base<engine::Component>().Field<&UT_DummyNode::size>().Field<&UT_DummyNode::color>();
}

void Describe(engine::Class<UT_DummyPoint>& type) {
  type.Base<engine::Component>().Field<&UT_DummyPoint::DrawGizmos>().Field<&UT_DummyPoint::ID>();
}
