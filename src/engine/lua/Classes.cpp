#include "engine/lua/Classes.h"

#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/lua/LuaLooper.h"
#include "engine/scene/App.h"

namespace engine {

static void Describe(Class<Log>& type) {
  type.Static<&Log::Error>("Error").Static<&Log::Warning>("Warning").Static<&Log::Info>("Info");
}

static void Describe(Class<Clock>& type) {
  type.StaticProperty<&Clock::Now>("Now")
      .StaticProperty<&Clock::Delta>("Delta")
      .StaticProperty<&Clock::UnscaledDelta>("UnscaledDelta")
      .StaticProperty<&Clock::Frame>("Frame")
      .StaticProperty<&Clock::Real>("Real")
      .StaticProperty<&Clock::Scale, &Clock::SetScale>("Scale")
      .StaticProperty<&Clock::TargetRate, &Clock::SetTargetRate>("TargetRate");
}

static void Describe(Class<App>& type) {
  type.Static<[] { App::Current().Quit(); }>("Quit");
}

static void Describe(Class<Ray>& type) {
  type.New<Vector3, Vector3>()
      .Field<&Ray::origin>("origin")
      .Field<&Ray::direction>("direction")
      .Method<&Ray::At>("At");
}

static void Describe(Class<Bounds>& type) {
  type.New<Vector3, Vector3>()
      .Static<&Bounds::Around>("Around")
      .Field<&Bounds::center>("center")
      .Field<&Bounds::extents>("extents")
      .Property<&Bounds::Low>("Low")
      .Property<&Bounds::High>("High")
      .Property<&Bounds::Size>("Size")
      .Method<Overload<const Vector3&>(&Bounds::Include)>("Include")
      .Method<Overload<const Bounds&>(&Bounds::Include)>("Include");
}

void RegisterScriptClasses() {
  if (ClassInfo::Find("Log")) return;
  Register<Log>("Log");
  Register<Clock>("Clock");
  Register<App>("App");
  Register<Ray>("Ray");
  Register<Bounds>("Bounds");
  Register<LuaLooper>("LuaLooper");
}

}  // namespace engine
