/*
 * Draws fixed batches of instanced meshes into a render target of its own, with plain OpenGL. Add
 * does the costly part once: it copies the mesh and the places into buffers, records them in a
 * vertex array and gets a program from ProgramFor, which builds one for each distinct set of
 * shader definitions. Draw then only sets state and issues one call for each batch, in the order
 * in which they were added. Each method needs a current OpenGL context.
 */
#include "Yardstick.h"

#include <epoxy/gl.h>

#include <stdexcept>

using namespace engine;

namespace {

// Unit 0 is left to the look's picture: that sampler is never set, and a sampler uniform starts at
// 0.
constexpr int shadowMapUnit = 1, shadowMapSide = 1024;

// ProgramFor puts the version and the definitions in front. The locations must match those in Add;
// the matrix takes four of them, 4 to 7. The shadow map spans 200 units around the origin: x = 20
// becomes 20 * 0.005 + 0.5 = 0.6.
constexpr const char* vertexCode = R"(
layout(location = 0) in vec3 position;
layout(location = 1) in vec3 normal;
layout(location = 2) in vec2 texel;
layout(location = 3) in vec4 color;
layout(location = 4) in mat4 toWorld;
uniform mat4 toClip;
out vec2 uv;
out vec4 tint;
out vec3 inShadowMap;
void main() {
  vec4 world = toWorld * vec4(position, 1);
  gl_Position = toClip * world;
  uv = texel;
  tint = color;
  inShadowMap = world.xzy * 0.005 + 0.5;
  if (LIT == 1) tint.rgb *= 0.5 + 0.5 * max(dot(normalize(mat3(toWorld) * normal), vec3(0.3, 0.9, -0.3)), 0);
})";

// SAMPLES is a constant in the source, so with 0 the loop and its texture reads drop out. Each
// comparison that passes adds 0.1 of light.
constexpr const char* fragmentCode = R"(
uniform sampler2D picture;
uniform sampler2DShadow shadowMap;
in vec2 uv;
in vec4 tint;
in vec3 inShadowMap;
out vec4 result;
void main() {
  result = tint;
  for (int i = 0; i < SAMPLES; ++i) result.rgb += 0.1 * texture(shadowMap, inShadowMap + vec3(i, -i, 0) * 0.001);
  if (TEXTURED == 1) result *= texture(picture, uv);
})";

}  // namespace

Yardstick::Yardstick(int width, int height)
    : target_(MakeAsset<RenderTexture>(width, height, RenderTexture::Format::Rgba8, 24)) {
  // The greatest depth everywhere: what lies within the map's range passes the comparison, so the
  // lookups are paid for without a shadow pass.
  const std::vector<uint16_t> far(shadowMapSide * shadowMapSide, UINT16_MAX);
  glBindTexture(GL_TEXTURE_2D, shadowMap_.Make());
  glTexImage2D(GL_TEXTURE_2D, 0, GL_DEPTH_COMPONENT16, shadowMapSide, shadowMapSide, 0, GL_DEPTH_COMPONENT,
               GL_UNSIGNED_SHORT, far.data());
  // The default filter wants mipmaps. With level 0 alone the texture would be incomplete without
  // this.
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
  // A sampler2DShadow gives defined results only from a depth texture with comparison turned on.
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_MODE, GL_COMPARE_REF_TO_TEXTURE);
}

// The definitions are the key, so looks that differ only in which texture they have share a
// program.
unsigned Yardstick::ProgramFor(const Look& look) {
  // The version has to come first in a shader. A bool turns into 0 or 1 here, which the code
  // compares with 1.
  const std::string definitions = "#version 330 core\n#define LIT " + std::to_string(look.isLit) +
                                  "\n#define TEXTURED " + std::to_string(look.texture != nullptr) +
                                  "\n#define SAMPLES " + std::to_string(look.shadowSamples);
  // An entry that exists is left as it is; a name other than 0 means that its program was made
  // before.
  Memory& memory = programs_.try_emplace(definitions, Memory::Kind::Program).first->second;
  if (memory.Name()) return memory.Name();
  const unsigned program = memory.Make();
  for (const auto& [stage, code] :
       {std::pair(GL_VERTEX_SHADER, vertexCode), {GL_FRAGMENT_SHADER, fragmentCode}}) {
    const unsigned shader = glCreateShader(stage);
    const char* texts[] = {definitions.c_str(), code};
    glShaderSource(shader, 2, texts, nullptr);
    glCompileShader(shader);
    glAttachShader(program, shader);
    // Only marks it: an attached shader lives on until the program lets go of it.
    glDeleteShader(shader);
  }
  glLinkProgram(program);
  int isLinked = 0;
  glGetProgramiv(program, GL_LINK_STATUS, &isLinked);
  // Compile errors aren't asked for one by one; they surface here, since a program with a broken
  // shader can't link.
  if (!isLinked) throw std::runtime_error("the yardstick's shader doesn't link");
  // glUniform1i writes to the program in use. Where the shadow map was optimised away the location
  // is -1, which OpenGL ignores.
  glUseProgram(program);
  glUniform1i(glGetUniformLocation(program, "shadowMap"), shadowMapUnit);
  return program;
}

void Yardstick::Add(const Mesh& mesh, std::span<const Matrix4> places, const Look& look) {
  Batch batch{look, int(mesh.Triangles().size()), int(places.size()), ProgramFor(look)};
  // Bound before the uploads, because it records the attributes and the index buffer that follow.
  glBindVertexArray(batch.layout.Make());
  const auto upload = [&](unsigned kind, const auto& list) {
    glBindBuffer(kind, batch.buffers.emplace_back(Memory::Kind::Buffer).Make());
    glBufferData(kind, std::span(list).size_bytes(), list.data(), GL_STATIC_DRAW);
  };
  // Takes a copy, since it pads the list to one entry for each vertex: a mesh without colors gets
  // white throughout.
  const auto attribute = [&]<class T>(int index, std::vector<T> list, const T& missing) {
    list.resize(mesh.Positions().size(), missing);
    upload(GL_ARRAY_BUFFER, list);
    glEnableVertexAttribArray(index);
    glVertexAttribPointer(index, sizeof(T) / sizeof(float), GL_FLOAT, false, 0, nullptr);
  };
  attribute(0, mesh.Positions(), Vector3());
  attribute(1, mesh.Normals(), Vector3::Up());
  attribute(2, mesh.TexturePoints(), Vector2());
  attribute(3, mesh.Colors(), Color::White());
  upload(GL_ELEMENT_ARRAY_BUFFER, mesh.Triangles());
  upload(GL_ARRAY_BUFFER, places);
  // A matrix attribute is four vectors at successive locations, one for each column.
  for (size_t column = 0; column < 4; ++column) {
    glEnableVertexAttribArray(4 + column);
    glVertexAttribPointer(4 + column, 4, GL_FLOAT, false, sizeof(Matrix4),
                          reinterpret_cast<const void*>(column * sizeof(Vector4)));
    // Moves on once for each instance instead of each vertex.
    glVertexAttribDivisor(4 + column, 1);
  }
  batches_.push_back(std::move(batch));
}

// Sets all the state it relies on, because the engine's frames run in between and leave their own.
void Yardstick::Draw(const Matrix4& toClip) {
  target_->DrawHere();
  glViewport(0, 0, target_->Width(), target_->Height());
  glDisable(GL_SCISSOR_TEST);
  glEnable(GL_DEPTH_TEST);
  glDepthFunc(GL_LEQUAL);
  // glClear obeys the depth mask, and a blended batch at the end of the last frame leaves it off.
  glDepthMask(true);
  glFrontFace(GL_CW);
  glBlendFunc(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA);
  glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
  glActiveTexture(GL_TEXTURE0 + shadowMapUnit);
  glBindTexture(GL_TEXTURE_2D, shadowMap_.Name());
  for (const Batch& batch : batches_) {
    (batch.look.isLit ? glDisable : glEnable)(GL_BLEND);
    (batch.look.isLit ? glEnable : glDisable)(GL_CULL_FACE);
    // Blended batches are still tested against the depth but don't write it, so they don't hide
    // each other.
    glDepthMask(batch.look.isLit);
    glUseProgram(batch.program);
    glUniformMatrix4fv(glGetUniformLocation(batch.program, "toClip"), 1, false, toClip.m.data());
    if (batch.look.texture) batch.look.texture->Bind(0);
    glBindVertexArray(batch.layout.Name());
    glDrawElementsInstanced(GL_TRIANGLES, batch.indexCount, GL_UNSIGNED_INT, nullptr, batch.instanceCount);
  }
}
