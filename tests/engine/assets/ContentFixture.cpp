/*
 * Teaches the engine the test classes and the asset kind "sheet", and collects errors and warnings
 * in log. Templates find the classes and fields by the names registered here, so these must match
 * the JSON in the tests.
 */
#include "engine/assets/ContentFixture.h"

#include "engine/codecs/Text.h"
#include "engine/core/Class.h"

namespace engine {

void Describe(Class<Sheet>&) {}
void Describe(Class<Stamp>&) {}
void Describe(Class<Badge>& type) {
  type.Base<Behaviour>()
      .Field<&Badge::m_kStamp>("m_kStamp")
      .Field<&Badge::m_kText>("m_kText")
      .Field<&Badge::m_kNeighbour>("m_kNeighbour")
      .Field<&Badge::m_kParts>("m_kParts")
      .Field<&Badge::m_kTemplate>("m_kTemplate")
      .Field<&Badge::m_iCount>("m_iCount")
      .Field<&Badge::m_kColor>("m_kColor");
}

static AssetMaker ReadSheet(const StoredAsset& stored) {
  return [names = stored.bytes](const AssetLinks&) -> AssetObjects {
    const Held<Sheet> sheet = MakeAsset<Sheet>();
    // The sheet comes first, so a load without a class gives the sheet and not a part.
    AssetObjects objects{sheet};
    for (const std::string_view name : Split(names, '\n')) {
      const Held<Stamp> stamp = MakeAsset<Stamp>();
      stamp->SetName(std::string(name));
      stamp->m_kSheet = sheet;
      objects.emplace_back(stamp);
    }
    return objects;
  };
}

// log is declared before subscription and content and app after it, so messages from their
// construction are caught too.
ContentFixture::ContentFixture()
    : subscription(Log::Subscribe(Log::Delivery::AtOnce, [this](const Log::Entry& entry) {
        if (entry.kind != Log::Kind::Message) log.push_back(entry.text);
      })) {
  RegisterSceneClasses();
  RegisterAssetClasses();
  Register<Sheet>("Sheet");
  Register<Stamp>("Stamp");
  Register<Badge>("Badge");
  RegisterAssetKind("sheet", ReadSheet);
}

}  // namespace engine
