#include "engine/graphics/ShaderSources.h"

#include <sstream>

namespace engine {
namespace {

// What a name starting with "_" stands for comes from the material.
constexpr ShaderSource sources[] = {
    {"Lit", "LIT FOG"},
    {"Lit Cutout", "LIT FOG CUTOUT", Blend::None, true},
    {"Lit Transparent", "LIT FOG", Blend::Alpha},
    {"Unlit", "FOG"},
    {"Unlit Cutout", "FOG CUTOUT", Blend::None, true},
    {"Unlit Transparent", "FOG", Blend::Alpha, true},
    {"Flat", "", Blend::Alpha, true},  // widgets and sprites
    {"Flat Grey", "GREY", Blend::Alpha, true},
    {"Particle Blend", "FOG", Blend::Alpha, true},
    {"Particle Add", "FADE", Blend::Add, true},
    {"Particle Multiply", "", Blend::Multiply, true},
    {"Sky", "SKY", Blend::None, true},
    {"Shadow", "SHADOW"},
    {"Shadow Cutout", "SHADOW CUTOUT", Blend::None, true},
};

constexpr const char* common = R"(
layout(std140) uniform Lighting {
  mat4 toShadow;        // from the world into the shadow map
  vec4 view;            // the depth of a point in the world is its product with this
  vec4 sunDirection;    // w: how far shadows keep off their own surface
  vec4 sunColor;        // w: how dark shadows are
  vec4 ambientAbove;
  vec4 ambientBelow;
  vec4 fogColor;
  vec4 fogRange;        // fog factor = x + y * depth
  vec4 pointPosition[4]; // w: 1 / range squared
  vec4 pointColor[4];    // w of the first: how many there are
};
)";

constexpr const char* vertexCode = R"(
layout(location = 0) in vec3 position;
layout(location = 1) in vec3 normal;
layout(location = 2) in vec2 texel;
layout(location = 3) in vec4 color;
layout(location = 4) in vec4 toWorldX;
layout(location = 5) in vec4 toWorldY;
layout(location = 6) in vec4 toWorldZ;

uniform mat4 toClip;
uniform vec4 _MainTex_ST;
uniform vec4 _Color;

// Few and packed: where the processor draws, each of them costs time in every pixel.
out vec2 at;
out vec4 tint;  // lit ones: by what lies in the shadow, too
out vec4 sun;   // what the sun adds; w: the fog factor
out vec3 inShadowMap;
out vec3 direction;

#ifdef SKY
void main() {
  gl_Position = vec4(position.xy, 1, 1);
  mat4 toWorld = inverse(toClip);
  vec4 far = toWorld * vec4(position.xy, 1, 1), near = toWorld * vec4(position.xy, -1, 1);
  direction = far.xyz / far.w - near.xyz / near.w;
}
#else
void main() {
  vec4 own = vec4(position, 1);
  vec3 world = vec3(dot(toWorldX, own), dot(toWorldY, own), dot(toWorldZ, own));
  gl_Position = toClip * vec4(world, 1);
  at = texel * _MainTex_ST.xy + _MainTex_ST.zw;
  tint = color * _Color;
#if defined(FOG) || defined(FADE)
  sun.w = fogRange.x + fogRange.y * dot(view, vec4(world, 1));
#endif
#ifdef LIT
  // Normals turn with the cross products of the axes, whatever the scale.
  vec3 x = vec3(toWorldX.x, toWorldY.x, toWorldZ.x);
  vec3 y = vec3(toWorldX.y, toWorldY.y, toWorldZ.y);
  vec3 z = vec3(toWorldX.z, toWorldY.z, toWorldZ.z);
  vec3 up = cross(y, z) * normal.x + cross(z, x) * normal.y + cross(x, y) * normal.z;
  up = normalize(dot(cross(x, y), z) < 0 ? -up : up);
  vec3 light = mix(ambientBelow.rgb, ambientAbove.rgb, up.y * 0.5 + 0.5);
  for (int i = 0; i < int(pointColor[0].w); ++i) {
    vec3 way = pointPosition[i].xyz - world;
    float near = max(1 - dot(way, way) * pointPosition[i].w, 0);
    light += pointColor[i].rgb * near * near * max(dot(up, normalize(way)), 0);
  }
  sun.rgb = tint.rgb * sunColor.rgb * max(dot(up, sunDirection.xyz), 0);
  tint.rgb *= light;
  inShadowMap = (toShadow * vec4(world + up * sunDirection.w, 1)).xyz;
#endif
}
#endif
)";

constexpr const char* fragmentCode = R"(
uniform sampler2D _MainTex;
uniform vec4 _Cutoff;
uniform vec4 _Zenith;
uniform vec4 _Horizon;
uniform vec4 _Ground;
uniform sampler2DShadow shadowMap;

in vec2 at;
in vec4 tint;
in vec4 sun;
in vec3 inShadowMap;
in vec3 direction;

out vec4 result;

#ifdef LIT
float Lit() {
#if SHADOW_SAMPLES == 0
  return 1.0;
#elif SHADOW_SAMPLES == 1
  return texture(shadowMap, inShadowMap);
#else
  vec2 step = 0.75 / vec2(textureSize(shadowMap, 0));
  return 0.25 * (texture(shadowMap, inShadowMap + vec3(-step.x, -step.y, 0)) +
                 texture(shadowMap, inShadowMap + vec3(step.x, -step.y, 0)) +
                 texture(shadowMap, inShadowMap + vec3(-step.x, step.y, 0)) +
                 texture(shadowMap, inShadowMap + vec3(step.x, step.y, 0)));
#endif
}
#endif

void main() {
#if defined(SKY)
  float height = normalize(direction).y;
  result = height > 0 ? mix(_Horizon, _Zenith, sqrt(height)) : mix(_Horizon, _Ground, min(-height * 8, 1));
#elif defined(SHADOW)
#ifdef CUTOUT
  if (texture(_MainTex, at).a * tint.a < _Cutoff.x) discard;
#endif
#else
  vec4 light = tint;
#ifdef LIT
  light.rgb += sun.rgb * mix(1.0, Lit(), sunColor.w);
#endif
  result = texture(_MainTex, at) * light;
#ifdef CUTOUT
  if (result.a < _Cutoff.x) discard;
#endif
#ifdef FOG
  result.rgb = mix(fogColor.rgb, result.rgb, clamp(sun.w, 0, 1));
#endif
#ifdef FADE
  result.a *= clamp(sun.w, 0, 1);
#endif
#ifdef GREY
  result.rgb = vec3(dot(result.rgb, vec3(0.3, 0.59, 0.11)));
#endif
#endif
}
)";

std::string Code(const ShaderSource& source, int shadowSamples, const char* stage) {
  std::ostringstream code;
  code << "#version 330 core\n#define SHADOW_SAMPLES " << shadowSamples << "\n";
  std::istringstream parts{std::string(source.parts)};
  for (std::string part; parts >> part;) code << "#define " << part << "\n";
  code << common << stage;
  return code.str();
}

}  // namespace

std::span<const ShaderSource> ShaderSources() {
  return sources;
}
std::string VertexCode(const ShaderSource& source, int shadowSamples) {
  return Code(source, shadowSamples, vertexCode);
}
std::string FragmentCode(const ShaderSource& source, int shadowSamples, const std::string& other) {
  return Code(source, shadowSamples, other.empty() ? fragmentCode : other.c_str());
}

}  // namespace engine
