/*
 * Builds the GLSL text of the engine's shaders from two tables and three blocks of code. Each row
 * of the first table names a shader and the parts it is made of; the second says which values a
 * part makes a shader read from its material. Code puts the variant's switches and the parts in
 * front as macros, then the shared block, then that of one stage, and the preprocessor picks the
 * branches. Both stages of a program must come from the same source and variant, because work that
 * one leaves out is done by the other.
 */
#include "engine/graphics/ShaderSources.h"

#include <sstream>

#include "engine/codecs/Text.h"

namespace engine {
namespace {

// Fields are name, parts, blend and whether it is two-sided. Most parts switch code in the GLSL
// below, but SURFACE and ON_TOP are only asked for in C++ and in the property table. Names count
// too: Shader::WarmUp looks up "Shadow" and "Shadow Cutout" and draws those that begin with "Flat"
// once more over the screen.
constexpr ShaderSource sources[] = {
    {"Lit", "SURFACE LIT TINT FOG"},
    {"Lit Cutout", "SURFACE LIT TINT FOG CUTOUT", Blend::None, true},
    {"Lit Transparent", "SURFACE LIT TINT FOG", Blend::Alpha},
    {"Mobile/Diffuse-hsl", "SURFACE LIT TINT FOG HIGHLIGHT"},  // what the player has selected
    {"Foliage", "SURFACE LIT TINT FOG SWAY"},
    {"Unlit", "SURFACE TINT FOG"},
    {"Unlit Cutout", "SURFACE TINT FOG CUTOUT", Blend::None, true},
    {"Unlit Transparent", "SURFACE TINT FOG", Blend::Alpha, true},
    {"Flat", "SURFACE", Blend::Alpha, true},  // widgets and sprites
    {"Flat Grey", "SURFACE GREY", Blend::Alpha, true},
    {"Quorvane/S_UE", "SURFACE ON_TOP", Blend::Alpha, true},  // floating numbers
    {"Particle Blend", "SURFACE EFFECT FOG", Blend::Alpha, true},
    {"Particle Add", "SURFACE EFFECT FADE", Blend::Add, true},
    {"Particle Multiply", "SURFACE EFFECT FADE MULTIPLY", Blend::Multiply, true},
    {"Blob Shadow", "SURFACE BLOB FADE", Blend::Alpha, true},
    {"Sky", "SKY", Blend::None, true},
    {"Shadow", "SURFACE SHADOW"},
    {"Shadow Cutout", "SURFACE SHADOW CUTOUT", Blend::None, true},
    {"Screen Bloom", "SCREEN BLOOM", Blend::None, true},
    {"Screen Blur", "SCREEN BLUR", Blend::None, true},
    {"Screen Combine", "SCREEN COMBINE", Blend::None, true},
};

// Names must match the uniforms in the code below, where numbers are vec4 even if only x is read.
// The defaults leave a picture as it is: _Saturate 1 keeps the colour, and black _EmissionColor
// adds nothing. _MainTex_ST and _UVSpeed hold scale and offset in opposite order, so {1, 1, 0, 0}
// and {0, 0, 1, 1} both keep a coordinate unchanged.
constexpr ShaderProperty properties[] = {
    {"_MainTex", "SURFACE"},
    {"_MainTex_ST", "SURFACE", {1, 1, 0, 0}},  // scale and offset
    {"_Color", "SURFACE", {1, 1, 1, 1}},
    {"_Cutoff", "CUTOUT", {0.5f}},
    {"_DiffuseColor", "EFFECT", {1, 1, 1, 1}},
    {"_UVSpeed", "EFFECT", {0, 0, 1, 1}},  // offset and scale
    {"_TwoSided", "TINT"},
    {"_EmissionColor", "TINT", {0, 0, 0, 1}},
    {"_EmissionTex", "TINT"},
    {"_AdditiveColor", "TINT", {0, 0, 0, 1}},
    {"_SelfIlluminateColor", "TINT", {0, 0, 0, 1}},
    {"_SelfIlluminateIntensity", "TINT"},
    {"_Saturate", "TINT", {1}},
    {"_SwapColor", "TINT"},
    {"_ISBLUE_ON", "TINT"},
    {"g_fProcessTime", "HIGHLIGHT"},
    {"_WindEdgeMulti", "SWAY", {70}},
    {"_ColorShake", "SWAY"},
    {"_Zenith", "SKY", {0.27f, 0.52f, 0.83f, 1}},
    {"_Horizon", "SKY", {0.78f, 0.88f, 0.95f, 1}},
    {"_Ground", "SKY", {0.45f, 0.47f, 0.45f, 1}},
    {"_BloomThreshold", "BLOOM"},
    {"_BlurStep", "BLUR"},
    {"_BloomTex", "COMBINE"},
    {"_BloomIntensity", "COMBINE"},
    {"_ColorFilter", "COMBINE", {1, 1, 1, 1}},
    {"_SmoothEdges", "COMBINE"},
};

constexpr const char* common = R"(
layout(std140) uniform Lighting {
  mat4 toShadow;         // from the world into the shadow map
  vec4 view;             // the depth of a point in the world is its dot product with this
  vec4 sunDirection;     // w: the shadows' normal bias
  vec4 sunColor;         // w: the shadows' strength
  vec4 ambientAbove;
  vec4 ambientBelow;
  vec4 fogColor;
  vec4 fogRange;         // visibility = x + y * depth
  vec4 pointPosition[4]; // w: 1 / range squared
  vec4 pointColor[4];    // w of the first: the number of point lights
};

float Luminance(vec3 color) { return dot(color, vec3(0.3, 0.59, 0.11)); }

#ifdef TINT
uniform vec4 _EmissionColor, _AdditiveColor, _SelfIlluminateColor, _SelfIlluminateIntensity;
uniform vec4 _Saturate, _SwapColor, _ISBLUE_ON, g_fProcessTime;

// Turns strong reds blue for the other team, leaving skin and wood alone, and applies the saturation.
vec3 Recolor(vec3 color) {
  float redness = clamp(4 - 7 * max(color.g, color.b) / (color.r + 0.001), 0, 1);
  vec3 blue = vec3(color.b, mix(color.g, color.r, 0.35), color.r);
  color = mix(color, blue, redness * max(_SwapColor.x, _ISBLUE_ON.x));
  return mix(vec3(Luminance(color)), color, _Saturate.x);
}

vec3 Emission() {
  vec3 emission = _AdditiveColor.rgb + _SelfIlluminateColor.rgb * _SelfIlluminateIntensity.x;
#if !EMISSION_TEXTURE
  emission += _EmissionColor.rgb;
#endif
#ifdef HIGHLIGHT
  emission += vec3(0.2, 0.19, 0.14) * (1 + 0.6 * sin(g_fProcessTime.x * 5));
#endif
  return emission;
}
#else
vec3 Recolor(vec3 color) { return color; }
vec3 Emission() { return vec3(0); }
#endif
)";

// The sky gets depth 1, the far end, and its direction from unprojecting both ends of the view
// ray. Sunlight is split by the shadows' strength: at 0.8, a fifth goes into tint and the rest
// into sun, which the pixel stage scales by the shadow map. A point light of range 10 has w 0.01,
// so at distance 5 it gives (1 - 0.25) squared, about 0.56. Emission is added here only without a
// texture; otherwise the texture would darken it, so the pixel stage adds it afterwards.
constexpr const char* vertexCode = R"(
layout(location = 0) in vec3 position;
layout(location = 1) in vec3 normal;
layout(location = 2) in vec2 texel;
layout(location = 3) in vec4 color;
layout(location = 4) in vec4 toWorldX;
layout(location = 5) in vec4 toWorldY;
layout(location = 6) in vec4 toWorldZ;

uniform mat4 toClip;
uniform vec4 _MainTex_ST, _Color, _DiffuseColor, _UVSpeed, _WindEdgeMulti, _ColorShake;

// As much as possible is worked out here: without a graphics card, pixels are what costs.
out vec2 uv;
out vec4 tint;  // the colour, with all light that no shadow takes away
out vec3 sun;   // what the sun adds outside shadows
out float visibility;
out vec3 inShadowMap;
out vec3 direction;

#if defined(SKY)
void main() {
  gl_Position = vec4(position.xy, 1, 1);
  mat4 toWorld = inverse(toClip);
  vec4 far = toWorld * vec4(position.xy, 1, 1), near = toWorld * vec4(position.xy, -1, 1);
  direction = far.xyz / far.w - near.xyz / near.w;
}
#elif defined(SCREEN)
void main() {
  gl_Position = vec4(position.xy, 0, 1);
  uv = position.xy * 0.5 + 0.5;
}
#else
void main() {
  vec4 own = vec4(position, 1);
  vec3 world = vec3(dot(toWorldX, own), dot(toWorldY, own), dot(toWorldZ, own));
#ifdef SWAY  // the higher the further, and not all in step
  float phase = _WindEdgeMulti.x + 0.4 * (world.x + world.z);
  world.xz += 0.08 * dot(toWorldY.xyz, position) * vec2(sin(phase), cos(phase));
#endif
  gl_Position = toClip * vec4(world, 1);
  uv = texel * _MainTex_ST.xy + _MainTex_ST.zw;
  tint = color * _Color;
  tint.rgb = Recolor(tint.rgb);
#ifdef SWAY
  tint.rgb *= 1 + _ColorShake.x;
#endif
  visibility = fogRange.x + fogRange.y * dot(view, vec4(world, 1));
#ifdef EFFECT
  uv = uv * _UVSpeed.zw + _UVSpeed.xy;
  tint *= _DiffuseColor;
#endif
#ifdef LIT
  // Normals turn with the cross products of the axes, whatever the scale.
  vec3 x = vec3(toWorldX.x, toWorldY.x, toWorldZ.x);
  vec3 y = vec3(toWorldX.y, toWorldY.y, toWorldZ.y);
  vec3 z = vec3(toWorldX.z, toWorldY.z, toWorldZ.z);
  vec3 up = cross(y, z) * normal.x + cross(z, x) * normal.y + cross(x, y) * normal.z;
  up = normalize(dot(cross(x, y), z) < 0 ? -up : up);
  vec3 light = mix(ambientBelow.rgb, ambientAbove.rgb, up.y * 0.5 + 0.5);
#if POINT_LIGHTS
  for (int i = 0; i < int(pointColor[0].w); ++i) {
    vec3 way = pointPosition[i].xyz - world;
    float near = max(1 - dot(way, way) * pointPosition[i].w, 0);
    light += pointColor[i].rgb * near * near * max(dot(up, normalize(way)), 0);
  }
#endif
  vec3 sunlight = sunColor.rgb * max(dot(up, sunDirection.xyz), 0);
#if SHADOW_SAMPLES > 0
  sun = tint.rgb * sunlight * sunColor.w;
  sunlight *= 1 - sunColor.w;
  inShadowMap = (toShadow * vec4(world + up * sunDirection.w, 1)).xyz;
#endif
  tint.rgb *= light + sunlight;
#endif
#if !TEXTURED
  tint.rgb += Emission();
#endif
}
#endif
)";

constexpr const char* fragmentCode = R"(
uniform sampler2D _MainTex, _EmissionTex, _BloomTex;
uniform vec4 _Cutoff, _Zenith, _Horizon, _Ground;
uniform vec4 _BloomThreshold, _BlurStep, _BloomIntensity, _ColorFilter;
uniform sampler2DShadow shadowMap;

in vec2 uv;
in vec4 tint;
in vec3 sun;
in float visibility;
in vec3 inShadowMap;
in vec3 direction;

out vec4 result;

#if defined(SKY)
void main() {
  float height = normalize(direction).y;
  result = height > 0 ? mix(_Horizon, _Zenith, sqrt(height)) : mix(_Horizon, _Ground, min(-height * 8, 1));
}

#elif defined(BLOOM)  // what is bright, at a quarter of the size
vec3 Bright(float x, float y) {
  vec3 color = texture(_MainTex, uv + vec2(x, y) / textureSize(_MainTex, 0)).rgb;
  float brightness = max(color.r, max(color.g, color.b));
  return color * clamp((brightness - _BloomThreshold.x) / max(1 - _BloomThreshold.x, 0.01), 0, 1);
}
void main() { result = vec4(0.25 * (Bright(-1, -1) + Bright(1, -1) + Bright(-1, 1) + Bright(1, 1)), 1); }

#elif defined(BLUR)  // Gaussian, along one axis; each sample blends two pixels
vec4 Pair(float distance) {
  return texture(_MainTex, uv + _BlurStep.xy * distance) + texture(_MainTex, uv - _BlurStep.xy * distance);
}
void main() { result = 0.16 * texture(_MainTex, uv) + 0.26 * Pair(1.45) + 0.125 * Pair(3.4) + 0.035 * Pair(5.3); }

#elif defined(COMBINE)
vec4 Pixel(int x, int y) {
  ivec2 size = textureSize(_MainTex, 0);
  return texelFetch(_MainTex, clamp(ivec2(uv * size) + ivec2(x, y), ivec2(0), size - 1), 0);
}
void main() {
  result = Pixel(0, 0);
#if SMOOTH_EDGES  // blends a pixel with its four neighbours where their contrast is high
  vec4 left = Pixel(-1, 0), right = Pixel(1, 0), below = Pixel(0, -1), above = Pixel(0, 1);
  vec2 slope = abs(vec2(Luminance(right.rgb - left.rgb), Luminance(above.rgb - below.rgb)));
  // The neighbours along an edge count most, so that steps are smoothed and straight edges stay sharp.
  vec4 along = 0.5 * mix(left + right, below + above, slope.x / (slope.x + slope.y + 0.001));
  result = mix(result, along, clamp((slope.x + slope.y) * 5 - 0.15, 0, 0.6));
#endif
#if HAS_BLOOM
  vec3 glow = texture(_BloomTex, uv).rgb * _BloomIntensity.x;
  result += vec4(glow, Luminance(glow));
#endif
  result.rgb *= _ColorFilter.rgb;
}

#elif defined(SHADOW)
void main() {
#if defined(CUTOUT) && TEXTURED
  if (texture(_MainTex, uv).a * tint.a < _Cutoff.x) discard;
#endif
}

#else
float Sunlit(float x, float y) {
  return texture(shadowMap, inShadowMap + vec3(vec2(x, y) / textureSize(shadowMap, 0), 0));
}
void main() {
  result = tint;
#if SHADOW_SAMPLES == 1
  result.rgb += sun * texture(shadowMap, inShadowMap);
#elif SHADOW_SAMPLES == 4  // each sample is filtered, so together they blend three by three pixels
  result.rgb += sun * 0.25 * (Sunlit(-0.5, -0.5) + Sunlit(0.5, -0.5) + Sunlit(0.5, 0.5) + Sunlit(-0.5, 0.5));
#endif
#if TEXTURED
  vec4 texel = texture(_MainTex, uv);
  result = vec4(result.rgb * Recolor(texel.rgb) + Emission(), result.a * texel.a);
#endif
#if defined(TINT) && EMISSION_TEXTURE
  result.rgb += texture(_EmissionTex, uv).rgb * _EmissionColor.rgb;
#endif
#ifdef BLOB
  vec2 fromCenter = uv * 2 - 1;
  result = vec4(0, 0, 0, result.a * 0.45 * clamp(1.5 - 1.5 * dot(fromCenter, fromCenter), 0, 1));
#endif
#ifdef CUTOUT
  if (result.a < _Cutoff.x) discard;
#endif
#if defined(FOG) && HAS_FOG
  result.rgb = mix(fogColor.rgb, result.rgb, clamp(visibility, 0, 1));
#endif
#if defined(FADE) && HAS_FOG
  result.a *= clamp(visibility, 0, 1);
#endif
#ifdef MULTIPLY
  result.rgb = mix(vec3(1), result.rgb, result.a);
#endif
#ifdef GREY
  result.rgb = vec3(Luminance(result.rgb));
#endif
}
#endif
)";

std::string Code(const ShaderSource& source, const ShaderVariant& variant, const char* stage) {
  std::ostringstream code;
  // GLSL wants the version before all else. Flags are written as 0 or 1 and always defined, so the
  // code tests them with #if.
  code << "#version 330 core"
       << "\n#define TEXTURED " << variant.isTextured << "\n#define SHADOW_SAMPLES " << variant.shadowSamples
       << "\n#define EMISSION_TEXTURE " << variant.hasEmissionTexture << "\n#define HAS_FOG "
       << variant.hasFog << "\n#define HAS_BLOOM " << variant.hasBloom << "\n#define SMOOTH_EDGES "
       << variant.smoothsEdges << "\n#define POINT_LIGHTS " << variant.hasPointLights;
  // Parts become macros without a value, so they can only be tested with #ifdef or defined(); a
  // plain #if on one would not compile.
  for (const std::string_view part : Split(source.parts, ' ')) code << "\n#define " << part;
  // The shared block starts with a line break, which ends the last #define; without it, its first
  // line would become part of that macro.
  code << common << stage;
  return code.str();
}

}  // namespace

// Compares whole words, so "FO" isn't found in "SURFACE FOG". The list is split anew at each call,
// which is why Shader keeps several answers in fields.
bool ShaderSource::Has(std::string_view part) const {
  return std::ranges::count(Split(parts, ' '), part) > 0;
}

// Points into the static table, so entries can be referred to for as long as the program runs, as
// Shader does with its source.
std::span<const ShaderSource> ShaderSources() {
  return sources;
}
std::span<const ShaderProperty> ShaderProperties() {
  return properties;
}
std::string VertexCode(const ShaderSource& source, const ShaderVariant& variant) {
  return Code(source, variant, vertexCode);
}
// Other code replaces only the pixel stage's block. It still follows the version, the macros and
// the shared block, so it must not bring a #version of its own or define Lighting, Luminance,
// Recolor or Emission again.
std::string FragmentCode(const ShaderSource& source, const ShaderVariant& variant, const std::string& other) {
  return Code(source, variant, other.empty() ? fragmentCode : other.c_str());
}

}  // namespace engine
