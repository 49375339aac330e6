#include "engine/graphics/Shader.h"

#include <epoxy/gl.h>

#include <algorithm>
#include <climits>
#include <map>

#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "engine/graphics/Material.h"
#include "engine/graphics/ShaderSources.h"

namespace engine {
namespace {

constexpr int shadowSamples[] = {0, 1, 4};

int detailLimit = INT_MAX;
size_t shadowVariant = 0;

// What a property is where a material doesn't say; others are white.
constexpr struct {
  std::string_view name;
  Vector4 value;
} defaultValues[] = {
    {"_MainTex_ST", {1, 1, 0, 0}},         {"_Cutoff", {0.5f, 0, 0, 0}},
    {"_Zenith", {0.27f, 0.52f, 0.83f, 1}}, {"_Horizon", {0.78f, 0.88f, 0.95f, 1}},
    {"_Ground", {0.45f, 0.47f, 0.45f, 1}},
};

Vector4 DefaultValue(std::string_view name) {
  for (const auto& usual : defaultValues)
    if (usual.name == name) return usual.value;
  return {1, 1, 1, 1};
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

// Not held: they go with the scenes that set them.
std::map<std::string, Ref<Texture>, std::less<>>& GlobalTextures() {
  static std::map<std::string, Ref<Texture>, std::less<>> textures;
  return textures;
}

}  // namespace

Shader::Shader(const ShaderSource& source) : source_(source) {
  SetName(std::string(source.name));
}

Shader::Shader(const Shader& like, std::string fragmentCode)
    : source_(like.source_), fragmentCode_(std::move(fragmentCode)) {
  SetName(like.Name());
}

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
  const auto found = GlobalTextures().find(name);
  return found == GlobalTextures().end() ? nullptr : found->second.Get();
}

void Shader::SetGlobalTexture(const std::string& name, Texture* texture) {
  GlobalTextures()[name] = texture;
}

int Shader::DetailLimit() {
  return detailLimit;
}
void Shader::SetDetailLimit(int limit) {
  detailLimit = limit;
}

void Shader::SetShadowSamples(int samples) {
  const size_t allowed = detailLimit >= 400 ? 2 : detailLimit >= 300 ? 1 : 0;
  shadowVariant = std::min<size_t>(std::ranges::find(shadowSamples, samples) - shadowSamples, allowed);
}

bool Shader::IsTransparent() const {
  return source_.blend != Blend::None;
}
bool Shader::IsCutout() const {
  return source_.parts.find("CUTOUT") != std::string_view::npos;
}

const Shader::Program& Shader::Ready(size_t variant) const {
  Program& program = programs_[variant];
  if (program.memory.Name()) return program;

  const unsigned name = program.memory.Make();
  Attach(name, GL_VERTEX_SHADER, VertexCode(source_, shadowSamples[variant]));
  Attach(name, GL_FRAGMENT_SHADER, FragmentCode(source_, shadowSamples[variant], fragmentCode_));
  glLinkProgram(name);
  glUseProgram(name);
  glUniform1i(glGetUniformLocation(name, "shadowMap"), shadowMapUnit);
  if (const unsigned block = glGetUniformBlockIndex(name, "Lighting"); block != GL_INVALID_INDEX)
    glUniformBlockBinding(name, block, 0);
  program.toClip = glGetUniformLocation(name, "toClip");

  program.properties.clear();
  int count = 0, units = 0;
  glGetProgramiv(name, GL_ACTIVE_UNIFORMS, &count);
  for (int i = 0; i < count; ++i) {
    char property[100];
    int size;
    unsigned type;
    glGetActiveUniform(name, i, sizeof property, nullptr, &size, &type, property);
    if (property[0] != '_') continue;
    const int location = glGetUniformLocation(name, property);
    const int unit = type == GL_SAMPLER_2D ? units++ : -1;
    if (unit >= 0) glUniform1i(location, unit);
    program.properties.push_back({property, location, unit, DefaultValue(property)});
  }
  return program;
}

void Shader::WarmUp() const {
  if (!GraphicsMemory::HasContext()) return;
  const bool isLit = source_.parts.starts_with("LIT");
  for (size_t variant = 0; variant < (isLit ? programs_.size() : 1); ++variant) Ready(variant);
}

void Shader::Use(const Matrix4& toClip, const Material* material, const Texture* texture) const {
  const bool isLit = source_.parts.starts_with("LIT");
  const Program& program = Ready(isLit ? shadowVariant : 0);
  glUseProgram(program.memory.Name());
  glUniformMatrix4fv(program.toClip, 1, false, toClip.m.data());

  for (const Property& property : program.properties) {
    if (property.unit >= 0) {
      const Texture* shown = property.name == "_MainTex" ? texture : nullptr;
      if (!shown && material) shown = material->GetTexture(property.name);
      if (!shown) shown = GlobalTexture(property.name);
      (shown ? shown : Texture::White())->Bind(property.unit);
    } else {
      const Vector4* value = material ? material->FindNumber(property.name) : nullptr;
      glUniform4fv(property.location, 1, &(value ? value : &property.usual)->x);
    }
  }

  const auto set = [](unsigned ability, bool on) { (on ? glEnable : glDisable)(ability); };
  set(GL_CULL_FACE, !source_.isTwoSided);
  set(GL_BLEND, source_.blend != Blend::None);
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
  type.Static<&Shader::Find>("Find")
      .StaticProperty<&Shader::DetailLimit, &Shader::SetDetailLimit>("DetailLimit")
      .Property<&Shader::Name>("Name");
}

void Describe(Class<ShaderCollection>& type) {
  type.Property<&ShaderCollection::Count>("Count")
      .Property<&ShaderCollection::IsWarm>("IsWarm")
      .Method<&ShaderCollection::WarmUp>("WarmUp");
}

}  // namespace engine
