#include "app/lua/Classes.h"

#include "app/lua/LC_LuaComponent.h"
#include "app/lua/LuaTester.h"
#include "engine/core/Class.h"

using engine::Overload;

void Describe(engine::Class<LC_LuaExportEntry_Single>& type) {
  using T = LC_LuaExportEntry_Single;
  type.Field<&T::m_kNodeAliasName>("m_kNodeAliasName")
      .Field<&T::m_kNodeExportType>("m_kNodeExportType")
      .Field<&T::m_kNodeObject>("m_kNodeObject");
}

void Describe(engine::Class<LC_LuaExportEntry_Multi>& type) {
  using T = LC_LuaExportEntry_Multi;
  type.Field<&T::m_kNodeAliasName>("m_kNodeAliasName")
      .Field<&T::m_kNodeExportType>("m_kNodeExportType")
      .Field<&T::m_kNodeObjects>("m_kNodeObjects");
}

void Describe(engine::Class<LC_LuaComponent>& type) {
  using T = LC_LuaComponent;
  type.Base<engine::Behaviour>()
      .Field<&T::m_kLuaFileName>("m_kLuaFileName")
      .Field<&T::m_kExpotNodeEntries_Single>("m_kExpotNodeEntries_Single")
      .Field<&T::m_kExpotNodeEntries_Multi>("m_kExpotNodeEntries_Multi")
      .Field<&T::m_iUpdateFrameInterval>("m_iUpdateFrameInterval")
      .Property<&T::LuaModule>("LuaModule")
      .Method<Overload<const std::string&>(&T::Initilize)>("Initilize")
      .Method<Overload<>(&T::Initilize)>("Initilize")
      .Method<&T::GetLuaFunction>("GetLuaFunction")
      .Method<&T::CallLuaFunction>("CallLuaFunction")
      .Method<&T::SetUpdateFrameInterval>("SetUpdateFrameInterval")
      .Method<&T::AddClick>("AddClick")
      .Method<&T::RemoveClick>("RemoveClick")
      .Method<&T::AddTweenerCallback>("AddTweenerCallback")
      .Method<&T::RemoveTweenerCallback>("RemoveTweenerCallback")
      .Method<&T::AddEventListener>("AddEventListener")
      .Method<&T::RemoveEventListener>("RemoveEventListener")
      .Method<&T::RemoveAllEventListener>("RemoveAllEventListener")
      .Method<&T::OnClose>("OnClose")
      .Method<&T::AddLuaLooper>("AddLuaLooper")
      .Method<&T::DestroyLuaLooper>("DestroyLuaLooper");
}

void Describe(engine::Class<LuaTester>& type) {
  type.Base<engine::Behaviour>()
      .Field<&LuaTester::LuaFunctionName>("LuaFunctionName")
      .Field<&LuaTester::param1>("param1")
      .Field<&LuaTester::param2>("param2")
      .Method<&LuaTester::DoLuaFunction>("DoLuaFunction");
}

void RegisterLuaClasses() {
  engine::Register<LC_LuaExportEntry_Single>("LC_LuaExportEntry_Single");
  engine::Register<LC_LuaExportEntry_Multi>("LC_LuaExportEntry_Multi");
  engine::Register<LC_LuaComponent>("LC_LuaComponent");
  engine::Register<LuaTester>("LuaTester");
}
