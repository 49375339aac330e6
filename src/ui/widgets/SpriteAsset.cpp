#include "ui/widgets/SpriteAsset.h"

#include "engine/core/Class.h"

void Describe(engine::Class<SpriteInfor>& type) {
  type.Field<&SpriteInfor::ID>()
      .Field<&SpriteInfor::name>()
      .Field<&SpriteInfor::pivot>()
      .Field<&SpriteInfor::rect>()
      .Field<&SpriteInfor::sprite>()
      .Field<&SpriteInfor::tag>()
      .Field<&SpriteInfor::uv>();
}

void Describe(engine::Class<SpriteInforGroup>& type) {
  type.Field<&SpriteInforGroup::tag>()
      .Field<&SpriteInforGroup::listSpriteInfor>()
      .Field<&SpriteInforGroup::width>()
      .Field<&SpriteInforGroup::height>()
      .Field<&SpriteInforGroup::size>();
}

void Describe(engine::Class<SpriteAsset>& type) {
  type.Field<&SpriteAsset::ID>()
      .Field<&SpriteAsset::_IsStatic>()
      .Field<&SpriteAsset::texSource>()
      .Field<&SpriteAsset::listSpriteGroup>();
}

void Describe(engine::Class<SpriteGraphic>& type) {
  type.Base<engine::MeshGraphic>().Field<&SpriteGraphic::m_spriteAsset>();
}
