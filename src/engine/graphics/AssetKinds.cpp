#include "engine/graphics/AssetKinds.h"

#include "engine/assets/AssetReader.h"
#include "engine/assets/JsonValue.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "engine/graphics/Material.h"
#include "engine/graphics/Sprite.h"

namespace engine {
namespace {

// What the manifest says about a picture.
struct SpriteSettings {
  std::string name;
  Rect area;  // none: all of the texture
  Vector2 pivot{0.5f, 0.5f};
  Vector4 borders;
  float pixelsPerUnit = 100;
};
void Describe(Class<SpriteSettings>& type) {
  type.Field<&SpriteSettings::name>()
      .Field<&SpriteSettings::area>()
      .Field<&SpriteSettings::pivot>()
      .Field<&SpriteSettings::borders>()
      .Field<&SpriteSettings::pixelsPerUnit>();
}

struct TextureSettings {
  Texture::Wrap wrap = Texture::Wrap::Clamp;
  bool smooth = true;
  bool mipmaps = false;
  std::vector<SpriteSettings> sprites;
};
void Describe(Class<TextureSettings>& type) {
  type.Field<&TextureSettings::wrap>()
      .Field<&TextureSettings::smooth>()
      .Field<&TextureSettings::mipmaps>()
      .Field<&TextureSettings::sprites>();
}

Held<Sprite> MakeSprite(Texture& texture, const SpriteSettings& settings) {
  const Rect all{0, 0, texture.Size().x, texture.Size().y};
  const Held<Sprite> sprite = MakeAsset<Sprite>(&texture, settings.area == Rect() ? all : settings.area,
                                                settings.pivot, settings.borders, settings.pixelsPerUnit);
  sprite->SetName(settings.name);
  return sprite;
}

std::shared_ptr<Picture> DecodePicture(const StoredAsset& stored) {
  std::optional<Picture> picture = Picture::Decode(stored.bytes);
  if (!picture) throw std::runtime_error("it is no PNG or JPEG picture, or a damaged or too large one");
  return std::make_shared<Picture>(std::move(*picture));
}

// A texture, then its sprites.
AssetMaker ReadTexture(const StoredAsset& stored) {
  return [name = stored.name, picture = DecodePicture(stored),
          values = Value(stored.settings)](const AssetLinks&) -> AssetObjects {
    const auto settings = FromValue<TextureSettings>(values);
    const Held<Texture> texture = MakeAsset<Texture>(std::move(*picture));
    texture->SetName(name);
    texture->SetWrap(settings.wrap);
    texture->SetSmooth(settings.smooth);
    texture->SetMipmaps(settings.mipmaps);
    AssetObjects objects{texture};
    for (const SpriteSettings& sprite : settings.sprites) objects.emplace_back(MakeSprite(*texture, sprite));
    return objects;
  };
}

// A picture that is one sprite, then its texture.
AssetMaker ReadSprite(const StoredAsset& stored) {
  return [name = stored.name, picture = DecodePicture(stored),
          values = Value(stored.settings)](const AssetLinks&) -> AssetObjects {
    const Held<Texture> texture = MakeAsset<Texture>(std::move(*picture));
    texture->SetName(name);
    auto settings = FromValue<SpriteSettings>(values);
    settings.name = name;
    return {MakeSprite(*texture, settings), texture};
  };
}

// {"shader": "Unlit", perhaps a "queue", and values by name: numbers, colours, vectors, textures}.
AssetMaker ReadMaterial(const StoredAsset& stored) {
  return [values = ValueOf(ReadJson(stored.bytes))](const AssetLinks& links) -> AssetObjects {
    const Value resolved = links.Resolve(values);
    const Value* shader = resolved.Entries().Find("shader");
    if (!shader || !Shader::Find(shader->Text())) throw std::runtime_error("its shader is unknown");
    const Held<Material> material = MakeAsset<Material>(Shader::Find(shader->Text()));
    for (const auto& [name, value] : resolved.Entries()) {
      if (name == "shader" || value.IsNone()) continue;
      if (name == "queue")
        material->SetQueue(FromValue<int>(value));
      else if (value.IsNumber())
        material->SetNumber(name, FromValue<float>(value));
      else if (value.As<Ref<Object>>())
        material->SetTexture(name, FromValue<Ref<Texture>>(value));
      else
        material->SetVector(name, FromValue<Vector4>(value));
    }
    return {material};
  };
}

bool readsShaderCode = false;

// New code for the pixels of one of the program's shaders.
AssetMaker ReadShader(const StoredAsset& stored) {
  return [code = stored.bytes, settings = stored.settings](const AssetLinks&) -> AssetObjects {
    if (!readsShaderCode) throw std::runtime_error("only developers' tools read the code of shaders");
    const Value* name = settings.Find("shader");
    const Shader* shader = name ? Shader::Find(name->Text()) : nullptr;
    if (!shader) throw std::runtime_error("its shader is unknown");
    return {MakeAsset<Shader>(*shader, code)};
  };
}

// A list of shaders' names.
AssetMaker ReadShaders(const StoredAsset& stored) {
  return [names = ValueOf(ReadJson(stored.bytes))](const AssetLinks&) -> AssetObjects {
    const Held<ShaderCollection> shaders = MakeAsset<ShaderCollection>();
    for (const Value& name : names.Items())
      if (Shader* shader = Shader::Find(name.Text()))
        shaders->Add(shader);
      else
        Log::Warning("Unknown shader " + name.Text());
    return {shaders};
  };
}

}  // namespace

void LetBundlesHoldShaderCode() {
  readsShaderCode = true;
}

void RegisterGraphicsAssetKinds() {
  Register<SpriteSettings>();
  Register<TextureSettings>();
  RegisterAssetKind("texture", ReadTexture);
  RegisterAssetKind("sprite", ReadSprite);
  RegisterAssetKind("material", ReadMaterial);
  RegisterAssetKind("shader", ReadShader);
  RegisterAssetKind("shaders", ReadShaders);
}

}  // namespace engine
