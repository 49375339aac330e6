#include "world/Classes.h"

#include "world/LC_Scene_World.h"
#include "world/LC_SmallWorldMapController.h"
#include "world/LC_WorldEntryBase.h"

void Describe(engine::Class<LC_WorldEntryBase>& type) {
  type.Base<engine::Behaviour>();
}

void Describe(engine::Class<LC_SmallWorldMapController>& type) {
  type.Base<engine::Behaviour>();
}

void Describe(engine::Class<LC_Scene_World>& type) {
  using T = LC_Scene_World;
  type.Base<LC_SceneBase>()
      .Field<&T::m_iGotoWorldTileID>("m_iGotoWorldTileID")
      .Method<&T::ClearFollowID>("ClearFollowID")
      .Method<&T::CloseMapAction>("CloseMapAction");
}

void RegisterWorldClasses() {
  engine::Register<LC_WorldEntryBase>("LC_WorldEntryBase");
  engine::Register<LC_SmallWorldMapController>("LC_SmallWorldMapController");
  engine::Register<LC_Scene_World>("LC_Scene_World");
}
