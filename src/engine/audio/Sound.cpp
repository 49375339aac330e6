/*
 * Turns the bytes of a stored asset into a Sound: ReadSound decodes them once, and the maker that
 * it returns builds the asset from those samples.
 */
#include "engine/audio/Sound.h"

#include "engine/assets/AssetReader.h"
#include "engine/core/Class.h"

namespace engine {

static AssetMaker ReadSound(const StoredAsset& stored) {
  // Shared, so that copying the maker doesn't copy the samples.
  const auto data = std::make_shared<const SoundData>(SoundData::Decode(stored.bytes));
  return [data](const AssetLinks&) -> AssetObjects { return {Held<Object>(MakeAsset<Sound>(*data))}; };
}

void RegisterSoundAssetKind() {
  RegisterAssetKind("sound", ReadSound);
}

void Describe(Class<Sound>& type) {
  type.Property<&Sound::Name>().Property<&Sound::Length>();
}

}  // namespace engine
