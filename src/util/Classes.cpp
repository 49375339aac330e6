#include "util/Classes.h"

#include "engine/core/Class.h"
#include "util/UT_ClipboardTools.h"
#include "util/UT_Dummy.h"
#include "util/UT_Math.h"

using engine::Overload;

void Describe(engine::Class<UT_Math>& type) {
  using T = UT_Math;
  type.Static<&T::ComputeLineLengthXY>("ComputeLineLengthXY")
      .Static<&T::ComputeLineLengthXYSqr>("ComputeLineLengthXYSqr")
      .Static<&T::GetVectorLengthOnXZ>("GetVectorLengthOnXZ")
      .Static<&T::IsPostionEqual>("IsPostionEqual")
      .Static<Overload<const UT_Shape_Circle&, const UT_Shape_Circle&>(&T::TestShapeCollision)>(
          "TestShapeCollision")
      .Static<Overload<const UT_Shape_Fan&, const UT_Shape_Circle&>(&T::TestShapeCollision)>(
          "TestShapeCollision")
      .Static<Overload<const UT_Shape_Rect&, const UT_Shape_Circle&>(&T::TestShapeCollision)>(
          "TestShapeCollision")
      .Static<&T::Intersect>("Intersect")
      .Static<&T::GetDigitalOnBinaryPos>("GetDigitalOnBinaryPos")
      .Static<&T::SetDigitalOnBinaryPos>("SetDigitalOnBinaryPos")
      .Static<&T::ParseInt>("ParseInt")
      .Static<&T::ParseUInt>("ParseUInt")
      .Static<&T::ParseLong>("ParseLong")
      .Static<&T::ParseULong>("ParseULong")
      .Static<&T::ParseFloat>("ParseFloat")
      .Static<&T::ParseDouble>("ParseDouble")
      .Static<&T::IsEqual>("IsEqual")
      .Static<Overload<int, int, int, bool, bool>(&T::InRange)>("InRange")
      .Static<Overload<float, float, float, bool, bool>(&T::InRange)>("InRange")
      .Static<&T::ProjectVectorOnPlane>("ProjectVectorOnPlane")
      .Static<&T::SignedVectorAngle>("SignedVectorAngle")
      .Static<&T::RandomList>("RandomList");
}

void Describe(engine::Class<UT_Shape_Circle>& type) {
  using T = UT_Shape_Circle;
  type.New<>().Field<&T::kCenter>("kCenter").Field<&T::fRadius>("fRadius").Method<&T::Clone>("Clone");
}

void Describe(engine::Class<UT_Shape_Fan>& type) {
  using T = UT_Shape_Fan;
  type.New<>()
      .Field<&T::kCenter>("kCenter")
      .Field<&T::kAxis>("kAxis")
      .Field<&T::fRadius>("fRadius")
      .Field<&T::fAngle>("fAngle")
      .Field<&T::fRotWithY>("fRotWithY")
      .Method<&T::Clone>("Clone");
}

void Describe(engine::Class<UT_Shape_Rect>& type) {
  using T = UT_Shape_Rect;
  type.New<>()
      .Field<&T::kBase>("kBase")
      .Field<&T::kAxis>("kAxis")
      .Field<&T::fHalfWidth>("fHalfWidth")
      .Field<&T::fHalfLength>("fHalfLength")
      .Field<&T::fHalfHeight>("fHalfHeight")
      .Field<&T::fRotWithY>("fRotWithY")
      .Method<&T::Clone>("Clone");
}

void Describe(engine::Class<UT_Line>& type) {
  type.New<>().Field<&UT_Line::p0>("p0").Field<&UT_Line::p1>("p1");
}

void Describe(engine::Class<UT_ClipboardTools>& type) {
  type.Static<&UT_ClipboardTools::Copy>("Copy").Static<&UT_ClipboardTools::Past>("Past");
}

void Describe(engine::Class<UT_DummyNode>& type) {
  type.Base<engine::Component>().Field<&UT_DummyNode::size>("size").Field<&UT_DummyNode::color>("color");
}

void Describe(engine::Class<UT_DummyPoint>& type) {
  type.Base<engine::Component>()
      .Field<&UT_DummyPoint::DrawGizmos>("DrawGizmos")
      .Field<&UT_DummyPoint::ID>("ID");
}

void RegisterUtilClasses() {
  engine::Register<UT_Math>("UT_Math");
  engine::Register<UT_Shape_Circle>("UT_Shape_Circle");
  engine::Register<UT_Shape_Fan>("UT_Shape_Fan");
  engine::Register<UT_Shape_Rect>("UT_Shape_Rect");
  engine::Register<UT_Line>("UT_Line");
  engine::Register<UT_ClipboardTools>("UT_ClipboardTools");
  engine::Register<UT_DummyNode>("UT_DummyNode");
  engine::Register<UT_DummyPoint>("UT_DummyPoint");
}
