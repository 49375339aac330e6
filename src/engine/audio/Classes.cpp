#include "engine/audio/Classes.h"

#include "engine/assets/AssetReader.h"
#include "engine/audio/VideoPlayer.h"

namespace engine {

static AssetMaker ReadSound(const StoredAsset& stored) {
  const auto data = std::make_shared<const SoundData>(SoundData::Decode(stored.bytes));
  return [data](const AssetLinks&) -> AssetObjects { return {Held<Object>(MakeAsset<Sound>(*data))}; };
}

void Describe(Class<Sound>& type) {
  type.Property<&Sound::Name>("Name").Property<&Sound::Length>("Length");
}

void RegisterAudioClasses() {
  Register<Sound>("Sound");
  Register<AudioSource>("AudioSource");
  Register<VideoPlayer>("VideoPlayer");
  RegisterAssetKind("sound", ReadSound);
}

}  // namespace engine
