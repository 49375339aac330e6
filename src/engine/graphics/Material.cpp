/*
 * Keeps a material's values in two lists that are searched by name: one of Vector4 for numbers,
 * vectors and colours, one for textures. SetColor and SetTextureArea end in SetVector, so a name
 * holds one value whichever of them wrote it. Each write to a list raises version_, by which a
 * reader can tell that values changed. Reads take the material's own entry first; for numbers the
 * default that the shader declares comes next.
 */
#include "engine/graphics/Material.h"

#include <algorithm>

#include "engine/core/Class.h"

namespace engine {
namespace {

// The pointer leads into the list itself, so it is good only until the next entry is added, which
// may move them all.
template <class List>
auto* Find(List& list, std::string_view name) {
  const auto found = std::ranges::find_if(list, [&](const auto& each) { return each.name == name; });
  return found == list.end() ? nullptr : &found->value;
}

template <class List, class V>
void Set(List& list, const std::string& name, const V& value) {
  if (auto* present = Find(list, name))
    *present = value;
  else
    list.push_back({name, value});
}

}  // namespace

Vector2 Material::TextureScale() const {
  // Scale is in x and y, offset in z and w. Only the material's own entry counts here; a default
  // declared by the shader isn't looked up.
  const Vector4* area = FindNumber("_MainTex_ST");
  return area ? Vector2{area->x, area->y} : Vector2{1, 1};
}
Vector2 Material::TextureOffset() const {
  const Vector4* area = FindNumber("_MainTex_ST");
  return area ? Vector2{area->z, area->w} : Vector2();
}
void Material::SetTextureArea(Vector2 scale, Vector2 offset) {
  SetVector("_MainTex_ST", {scale.x, scale.y, offset.x, offset.y});
}

bool Material::Has(const std::string& name) const {
  // A texture that was set to null still counts, because its entry stays in the list.
  return FindNumber(name) || Find(textures_, name) || (shader_ && shader_->FindProperty(name));
}

const Vector4* Material::FindNumber(std::string_view name) const {
  return Find(numbers_, name);
}

const Vector4* Material::FindNumberOrDefault(std::string_view name) const {
  if (const Vector4* own = FindNumber(name)) return own;
  const ShaderProperty* declared = shader_ ? shader_->FindProperty(name) : nullptr;
  return declared ? &declared->defaultValue : nullptr;
}

Vector4 Material::GetVector(const std::string& name) const {
  const Vector4* value = FindNumberOrDefault(name);
  return value ? *value : Vector4();
}
void Material::SetVector(const std::string& name, const Vector4& vector) {
  Set(numbers_, name, vector);
  ++version_;
}

Color Material::GetColor(const std::string& name) const {
  const Vector4* value = FindNumberOrDefault(name);
  return value ? Color{value->x, value->y, value->z, value->w} : Color::White();
}
void Material::SetColor(const std::string& name, const Color& color) {
  SetVector(name, {color.r, color.g, color.b, color.a});
}

Texture* Material::GetTexture(const std::string& name) const {
  const Held<Texture>* texture = Find(textures_, name);
  return texture ? texture->Get() : nullptr;
}
void Material::SetTexture(const std::string& name, Texture* texture) {
  // Null is stored like any other texture, and GetTexture then returns null.
  Set(textures_, name, Held<Texture>(texture));
  ++version_;
}

void Describe(Class<Material>& type) {
  // The script that takes a new one holds it.
  type.Scriptable()
      .Static<[](const std::string& shader) { return new Material(shader); }>("New")
      .Method<[](const Material& original) { return new Material(original); }>("Copy")
      .Property<&Material::Name, &Material::SetName>()
      .Property<&Material::GetShader, &Material::SetShader>("Shader")
      .Property<&Material::MainTexture, &Material::SetMainTexture>()
      .AllowNil()
      .Property<&Material::MainColor, &Material::SetMainColor>()
      .Property<&Material::TextureScale>()
      .Property<&Material::TextureOffset>()
      .Property<&Material::Queue, &Material::SetQueue>()
      .Method<&Material::SetTextureArea>()
      .Method<&Material::Has>()
      .Method<&Material::GetNumber>()
      .Method<&Material::SetNumber>()
      .Method<&Material::GetVector>()
      .Method<&Material::SetVector>()
      .Method<&Material::GetColor>()
      .Method<&Material::SetColor>()
      .Method<&Material::GetTexture>()
      .Method<&Material::SetTexture>()
      .AllowNil();
}

}  // namespace engine
