#include "ui/widgets/SpriteAsset.h"

#include "engine/core/Class.h"

void Describe(engine::Class<SpriteInfor>& type) {
  type.Field<&SpriteInfor::ID>("ID")
      .Field<&SpriteInfor::name>("name")
      .Field<&SpriteInfor::pivot>("pivot")
      .Field<&SpriteInfor::rect>("rect")
      .Field<&SpriteInfor::sprite>("sprite")
      .Field<&SpriteInfor::tag>("tag")
      .Field<&SpriteInfor::uv>("uv");
}

void Describe(engine::Class<SpriteInforGroup>& type) {
  type.Field<&SpriteInforGroup::tag>("tag")
      .Field<&SpriteInforGroup::listSpriteInfor>("listSpriteInfor")
      .Field<&SpriteInforGroup::width>("width")
      .Field<&SpriteInforGroup::height>("height")
      .Field<&SpriteInforGroup::size>("size");
}

void Describe(engine::Class<SpriteAsset>& type) {
  type.Field<&SpriteAsset::ID>("ID")
      .Field<&SpriteAsset::_IsStatic>("_IsStatic")
      .Field<&SpriteAsset::texSource>("texSource")
      .Field<&SpriteAsset::listSpriteGroup>("listSpriteGroup");
}

void Describe(engine::Class<SpriteGraphic>& type) {
  type.Base<engine::MeshGraphic>().Field<&SpriteGraphic::m_spriteAsset>("m_spriteAsset");
}

void RegisterSpriteAssetClasses() {
  engine::Register<SpriteInfor>("SpriteInfor");
  engine::Register<SpriteInforGroup>("SpriteInforGroup");
  engine::Register<SpriteAsset>("SpriteAsset");
  engine::Register<SpriteGraphic>("SpriteGraphic");
}
