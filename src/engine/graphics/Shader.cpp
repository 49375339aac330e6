#include "engine/graphics/Shader.h"

#include <epoxy/gl.h>

#include <algorithm>
#include <climits>
#include <map>

#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "engine/graphics/Atmosphere.h"
#include "engine/graphics/Lighting.h"
#include "engine/graphics/Material.h"
#include "engine/graphics/ShaderSources.h"

namespace engine {
namespace {

int detailLimit = INT_MAX;

struct Global {
  Vector4 value;
  Ref<Texture> texture;  // not held: it goes with the scene that set it
};
std::map<std::string, Global, std::less<>> globals;

int QueueOf(const ShaderSource& source) {
  if (source.Has("ON_TOP")) return Shader::transparentQueue + 1000;
  if (source.Has("BLOB")) return Shader::transparentQueue - 100;  // on the ground, below all effects
  if (source.blend != Blend::None) return Shader::transparentQueue;
  return source.Has("CUTOUT") ? Shader::cutoutQueue : Shader::opaqueQueue;
}

const Texture* TextureOf(const Material* material, const std::string& name) {
  const Texture* own = material ? material->GetTexture(name) : nullptr;
  return own ? own : Shader::GlobalTexture(name);
}

const Vector4& ValueOf(const Material* material, std::string_view name, const Vector4& defaultValue) {
  if (const Vector4* own = material ? material->FindNumber(name) : nullptr) return *own;
  const auto global = globals.find(name);
  return global == globals.end() ? defaultValue : global->second.value;
}

void Attach(unsigned program, unsigned stage, const std::string& code) {
  const unsigned shader = glCreateShader(stage);
  const char* text = code.c_str();
  glShaderSource(shader, 1, &text, nullptr);
  glCompileShader(shader);
  glAttachShader(program, shader);
  glDeleteShader(shader);  // once the program goes

  int succeeded = 0;
  glGetShaderiv(shader, GL_COMPILE_STATUS, &succeeded);
  if (succeeded) return;
  char report[2000] = "";
  glGetShaderInfoLog(shader, sizeof report, nullptr, report);
  Log::Error(std::string("a shader doesn't compile: ") + report);
}

}  // namespace

Shader::Shader(const ShaderSource& source, std::string fragmentCode)
    : source_(source), fragmentCode_(std::move(fragmentCode)), queue_(QueueOf(source)) {
  SetName(std::string(source.name));
}

Shader::Shader(const Shader& like, std::string fragmentCode)
    : Shader(like.source_, std::move(fragmentCode)) {}

Shader* Shader::Find(std::string_view name) {
  static const std::vector<Held<Shader>> all = [] {
    std::vector<Held<Shader>> shaders;
    for (const ShaderSource& source : ShaderSources()) shaders.push_back(new Shader(source));
    return shaders;
  }();
  const auto found = std::ranges::find_if(all, [&](const auto& shader) { return shader->Name() == name; });
  return found == all.end() ? nullptr : found->Get();
}

Texture* Shader::GlobalTexture(std::string_view name) {
  const auto found = globals.find(name);
  return found == globals.end() ? nullptr : found->second.texture.Get();
}
void Shader::SetGlobalTexture(const std::string& name, Texture* texture) {
  globals[name].texture = texture;
}
void Shader::SetGlobalNumber(const std::string& name, float number) {
  globals[name].value = {number};
}

int Shader::DetailLimit() {
  return detailLimit;
}
void Shader::SetDetailLimit(int limit) {
  detailLimit = limit;
}
int Shader::MaxShadowSamples() {
  return detailLimit >= 400 ? 4 : detailLimit >= 300 ? 1 : 0;
}

const ShaderProperty* Shader::FindProperty(std::string_view name) const {
  for (const ShaderProperty& property : ShaderProperties())
    if (property.name == name && source_.Has(property.part)) return &property;
  return nullptr;
}

const Shader::Program& Shader::Ready(const ShaderVariant& variant) const {
  Program& program = programs_[variant];
  if (program.memory.Name()) return program;

  const unsigned name = program.memory.Make();
  Attach(name, GL_VERTEX_SHADER, VertexCode(source_, variant));
  Attach(name, GL_FRAGMENT_SHADER, FragmentCode(source_, variant, fragmentCode_));
  glLinkProgram(name);
  glUseProgram(name);
  glUniform1i(glGetUniformLocation(name, "shadowMap"), shadowMapUnit);
  if (const unsigned block = glGetUniformBlockIndex(name, "Lighting"); block != GL_INVALID_INDEX)
    glUniformBlockBinding(name, block, 0);
  program.toClip = glGetUniformLocation(name, "toClip");

  program.uniforms.clear();
  int count = 0, units = 0;
  glGetProgramiv(name, GL_ACTIVE_UNIFORMS, &count);
  for (int i = 0; i < count; ++i) {
    char property[100];
    int size;
    unsigned type;
    glGetActiveUniform(name, i, sizeof property, nullptr, &size, &type, property);
    const ShaderProperty* declared = FindProperty(property);
    if (!declared && property[0] != '_') continue;  // a developer's version may read further ones
    const int location = glGetUniformLocation(name, property);
    const int unit = type == GL_SAMPLER_2D ? units++ : -1;
    if (unit >= 0) glUniform1i(location, unit);
    program.uniforms.push_back({property, location, unit, declared ? declared->defaultValue : Vector4()});
  }
  return program;
}

void Shader::Use(const Matrix4& toClip, const Material* material, const Texture* texture,
                 int shadowSamples) const {
  if (!texture) texture = TextureOf(material, "_MainTex");
  const bool combines = combinesEffects_ && material;
  const Program& program = Ready({.isTextured = texture && texture != Texture::White(),
                                  .shadowSamples = isLit_ ? shadowSamples : 0,
                                  .hasEmissionTexture = material && material->GetTexture("_EmissionTex"),
                                  .hasFog = heedsFog_ && Atmosphere::Current().hasFog,
                                  .hasPointLights = isLit_ && Lighting::ArePointLightsBound(),
                                  .hasBloom = combines && material->GetTexture("_BloomTex"),
                                  .smoothsEdges = combines && material->HasKeyword("_SmoothEdges")});
  glUseProgram(program.memory.Name());
  glUniformMatrix4fv(program.toClip, 1, false, toClip.m.data());
  for (const Uniform& uniform : program.uniforms)
    if (uniform.unit >= 0) {
      const Texture* shown = uniform.name == "_MainTex" ? texture : TextureOf(material, uniform.name);
      (shown ? shown : Texture::White())->Bind(uniform.unit);
    } else {
      glUniform4fv(uniform.location, 1, &ValueOf(material, uniform.name, uniform.defaultValue).x);
    }
  SetRenderState();
  if (material && material->HasKeyword("_TwoSided")) glDisable(GL_CULL_FACE);
}

void Shader::SetRenderState() const {
  const auto set = [](unsigned ability, bool on) { (on ? glEnable : glDisable)(ability); };
  set(GL_CULL_FACE, !source_.isTwoSided);
  set(GL_BLEND, source_.blend != Blend::None);
  glDepthFunc(isOnTop_ ? GL_ALWAYS : GL_LEQUAL);
  glDepthMask(source_.blend == Blend::None);
  switch (source_.blend) {
    case Blend::None:
      break;
    case Blend::Alpha:
      glBlendFuncSeparate(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA, GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
      break;
    case Blend::Add:
      glBlendFuncSeparate(GL_SRC_ALPHA, GL_ONE, GL_ZERO, GL_ONE);
      break;
    case Blend::Multiply:
      glBlendFuncSeparate(GL_DST_COLOR, GL_ZERO, GL_ZERO, GL_ONE);
      break;
  }
}

void ShaderCollection::Add(Shader* shader) {
  if (shader) shaders_.push_back(shader);
}

void ShaderCollection::WarmUp() {
  for (const Held<Shader>& shader : shaders_)
    if (shader) shader->WarmUp();
  isWarm_ = true;
}

void Describe(Class<Shader>& type) {
  type.Scriptable()
      .Static<&Shader::Find>()
      .Static<&Shader::SetGlobalNumber>()
      .StaticProperty<&Shader::DetailLimit, &Shader::SetDetailLimit>()
      .Property<&Shader::Name>();
}

void Describe(Class<ShaderCollection>& type) {
  type.Property<&ShaderCollection::Count>()
      .Property<&ShaderCollection::IsWarm>()
      .Method<&ShaderCollection::WarmUp>();
}

}  // namespace engine
