#include "engine/draw/Shaders.h"

#include "engine/base/Log.h"
#include "engine/draw/Material.h"

#include <set>

namespace engine {

// The result of each shader is a colour that is multiplied by alpha already. What glows then gets a lower alpha, so that it adds
// light to what is behind it. So plain, see-through and glowing things are blended in the same way, and fit into one draw call.
//
// In the shaders, `level` is the mipmap level to read. A comment with "values:" or "color:" tells what the numbers in `values` or
// `color` mean to the shader below it, in their order.

const char* const vertexProgram = R"(
uniform highp vec2 middle, right, up;
layout(location = 0) in highp vec2 vertexPosition;
layout(location = 1) in highp vec2 vertexUv;
layout(location = 2) in highp vec4 vertexColor;
layout(location = 3) in highp vec4 vertexValues;
layout(location = 4) in highp uint vertexSource;
layout(location = 5) in highp float vertexTexels;
out highp vec2 uv, world;
out highp vec4 color;
flat out highp vec4 values;
flat out highp uint source;
flat out highp float level;

void main() {
    highp vec2 fromMiddle = vertexPosition - middle;
    highp vec2 place = right * fromMiddle.x + up * fromMiddle.y;
    gl_Position = vec4(place.x, -place.y, 0.0, 1.0);    // upside down, because pictures begin with their upper row
    uv = vertexUv;
    world = vertexPosition;
    color = vertexColor;
    values = vertexValues;
    source = vertexSource;
    level = log2(vertexTexels) * 0.5 - 0.4;     // - 0.4 for a slightly sharper picture
    // Between two levels the texture is read twice. Without a graphics card that is slow, so levels mix only rarely there.
    if (isProcessor) level = floor(level) + clamp(fract(level) * 16.0 - 7.5, 0.0, 1.0);
}
)";

const char* const fragmentStart = R"(
precision highp float;
precision highp int;
precision highp sampler2DArray;         // half floats are slow without a graphics card
uniform sampler2DArray firstArray, secondArray;
uniform float seconds;
in vec2 uv, world;
in vec4 color;
flat in vec4 values;
flat in uint source;
flat in float level;
out vec4 result;

vec4 TexelOf(float level, vec2 at) {
    vec3 place = vec3(at.x, 1.0 - at.y, float(source & 0xffffu));
    return hasSecond && (source & 0x10000u) != 0u ? textureLod(secondArray, place, level) : textureLod(firstArray, place, level);
}

vec4 Texel(vec2 at) {
    vec4 texel = TexelOf(level, at);
    if ((source & 0x20000u) != 0u) texel = vec4(1.0);
    if (isOfTarget) texel.rgb /= max(texel.a, 0.004);
    return texel;
}

vec2 TextureSize() {
    return vec2(hasSecond && (source & 0x10000u) != 0u ? textureSize(secondArray, 0).xy : textureSize(firstArray, 0).xy);
}

float Random(vec2 cell) {
    vec3 mixed = fract(cell.xyx * vec3(0.1031, 0.1030, 0.0973));
    mixed += dot(mixed, mixed.yzx + 33.33);
    return fract((mixed.x + mixed.y) * mixed.z);
}

float Noise(vec2 at) {
    vec2 cell = floor(at), part = at - cell;
    part = part * part * (3.0 - 2.0 * part);
    return mix(mix(Random(cell), Random(cell + vec2(1, 0)), part.x),
               mix(Random(cell + vec2(0, 1)), Random(cell + vec2(1, 1)), part.x), part.y);
}
)";

namespace {

// Plain and dissolving sprites share a program, and so a draw call, because bosses have many parts of both kinds.
const char plain[] = R"(
// values: how much is gone, the colour of the burning edge.
vec4 Dissolved(vec4 texel) {
    vec2 pixel = uv * TextureSize();
    float mask = 0.6 * Noise(pixel / 17.0) + 0.3 * Noise(pixel / 6.0) + 0.1 * Noise(pixel / 2.0);
    float left = mask - mix(0.14, 0.88, values.x);
    float started = smoothstep(0.0, 0.05, values.x);
    float alpha = texel.a * color.a * mix(1.0, smoothstep(0.0, 0.02, left), started);
    alpha *= 1.0 - smoothstep(0.9, 1.0, values.x);
    float heat = started * (1.0 - smoothstep(0.0, 0.2, left));
    vec3 shown = mix(texel.rgb * color.rgb, values.yzw, min(1.0, heat * 1.6));
    shown += vec3(heat * heat * heat);
    return vec4(shown * alpha, alpha * (1.0 - 0.5 * heat));
}

// values: saturation (0 is grey), how white the picture gets, how much it glows.
vec4 Plain(vec4 texel) {
    vec3 shown = mix(vec3(dot(texel.rgb, vec3(0.299, 0.587, 0.114))), texel.rgb, values.x);
    shown = mix(shown, vec3(1.0), values.y) * color.rgb;
    float alpha = texel.a * color.a;
    return vec4(shown * alpha, alpha * (1.0 - values.z));
}

void main() {
    vec4 texel = Texel(uv);
    result = dissolves && (source & 0x80000u) != 0u ? Dissolved(texel) : Plain(texel);
}
)";

// values: the sprite's rectangle in its texture. The colour is that of the rim.
const char outline[] = R"(
float Cover(vec2 at) {
    vec2 inside = step(values.xy, at) * step(at, values.zw);
    return Texel(clamp(at, values.xy, values.zw)).a * inside.x * inside.y;
}

void main() {
    vec2 width = float(source >> 20u) * 0.25 / TextureSize();
    float near = 0.0, far = 0.0;
    for (int i = 0; i < 16; i++) {
        float angle = float(i) * 0.3926991;
        vec2 way = vec2(cos(angle), sin(angle)) * width;
        near = max(near, Cover(uv + way * 0.45));
        far = max(far, Cover(uv + way * 0.9));
    }
    vec4 texel = Texel(clamp(uv, values.xy, values.zw));
    float own = Cover(uv);
    float rim = max(near, far * 0.55) * (1.0 - own);
    result = vec4(texel.rgb * own + color.rgb * rim, own + rim) * color.a;
}
)";

// color: the sprite's rectangle in its texture, outside of which nothing may be read. values: factors for red, green, blue;
// saturation.
const char wind[] = R"(
void main() {
    vec2 size = color.zw - color.xy;
    vec2 inside = (uv - color.xy) / size;
    float sway = sin(seconds * 1.7 + inside.y * 3.0 + uv.x * 40.0) + 0.5 * sin(seconds * 2.9 + uv.y * 60.0);
    vec2 at = uv + vec2(sway * 0.012 * inside.y, 0.0) * size;
    vec4 texel = Texel(clamp(at, color.xy, color.zw));
    vec3 shown = mix(vec3(dot(texel.rgb, vec3(0.299, 0.587, 0.114))), texel.rgb, values.w) * values.rgb;
    result = vec4(shown * texel.a, texel.a);
}
)";

// values: the sprite's rectangle in its texture.
const char glow[] = R"(
void main() {
    vec4 texel = Texel(uv);
    vec2 fromMiddle = (uv - values.xy) / (values.zw - values.xy) * 2.0 - 1.0;
    float near = max(0.0, 1.0 - dot(fromMiddle, fromMiddle));
    float alpha = texel.a * color.a * near * near;
    result = vec4(mix(texel.rgb * color.rgb, vec3(1.0), near * near * near * 0.5) * alpha, 0.0);
}
)";

// A bar bent to a ring: u runs along it, v across. Only the part with u below 0.5 is drawn, so the material's `textureOffset`
// sets how full the bar looks.
const char ring[] = R"(
void main() {
    vec4 texel = Texel(vec2(clamp(uv.x, 0.0, 1.0), uv.y));
    float step = fwidth(uv.x);
    float filled = clamp((0.5 - uv.x) / max(step, 0.00001) + 0.5, 0.0, 1.0);
    float across = abs(uv.y * 2.0 - 1.0);
    float edge = clamp((1.0 - across) / max(fwidth(across), 0.00001), 0.0, 1.0);
    vec3 shown = texel.rgb * color.rgb * mix(1.25, 0.8, across * across);
    float alpha = texel.a * color.a * filled * edge;
    result = vec4(shown * alpha, alpha);
}
)";

// color: deep water. values: colour and strength of the waves, which appear where the texture is bright. Two copies of the
// texture drift through each other; one is smaller, so that the whole pattern repeats only after four widths of the texture.
const char water[] = R"(
float Waves(vec2 at) { return clamp((dot(TexelOf(level, at).rgb, vec3(0.299, 0.587, 0.114)) - 0.22) * 3.4, 0.0, 1.0); }

void main() {
    vec2 sway = vec2(sin(seconds * 0.9 + uv.y * 37.699), cos(seconds * 0.7 + uv.x * 29.0)) * 0.003;
    float waves = Waves(uv + sway + seconds * vec2(0.004, 0.002));
    float others = Waves(uv * 1.25 - sway + 0.37 - seconds * vec2(0.006, 0.001));
    float shine = waves * 0.6 + others * 0.25 + waves * others;
    result = vec4(mix(color.rgb, values.rgb, min(shine * 0.75, 1.0) * values.a), 1.0) * color.a;
}
)";

// The ground of a map: a coarse painting, to which a fine pattern, the grain, adds detail. The grain is a square of 480 pixels,
// with a margin of 16, in the lower left corner of the painting's texture, and repeats all over the map. Its red channel holds
// the pattern of sand, green that of plants, blue that of rock. Its alpha makes shores ragged.
// The painting's alpha is 0.5 at the shore. On land it is higher, and chooses the pattern: 0.6 is sand, 0.8 plants, 1 rock. Under
// water it is lower: the lower, the more of the water that was drawn before shows through.
// values: saturation; how many units the grain covers before it repeats; strength of the surf or, if there is lava instead of
// water, minus the strength of its glow (at -1, the level's light does not change its colours); how ragged shores are, in pixels.
const char land[] = R"(
void main() {
    vec2 pixel = 1.0 / TextureSize(), inGrain = (fract(world / values.y) * 480.0 + 16.0) * pixel;
    vec4 grain = TexelOf(level + 2.0, inGrain) - 0.5;       // the grain is four times as fine as the painted ground
    vec4 ground = TexelOf(level, uv + grain.ag * pixel * values.w);

    float shore = ground.a - 0.5;
    float dry = smoothstep(-0.004, 0.004, shore);
    float rough = mix(mix(grain.r, grain.g, clamp(shore * 5.0 - 0.5, 0.0, 1.0)), grain.b, clamp(shore * 5.0 - 1.5, 0.0, 1.0));
    vec3 shown = ground.rgb * (1.0 + rough * mix(0.25, 1.0, dry));

    float away = -shore + grain.a * 0.05;
    float wave = fract(away * 13.0 + seconds * 0.16);
    float surf = smoothstep(0.0, 0.1, wave) * smoothstep(0.55, 0.1, wave) * smoothstep(0.15, 0.02, away) * (0.55 + grain.g * 2.0);
    surf = clamp(surf + smoothstep(0.03, 0.005, away) * 0.7, 0.0, 1.0) * max(values.z, 0.0) * (1.0 - dry);
    shown = mix(shown, vec3(0.78, 0.88, 0.9), surf);
    float alpha = mix(ground.a * 1.75, 1.0, max(dry, surf)) * color.a;
    vec3 lit = mix(vec3(dot(shown, vec3(0.299, 0.587, 0.114))), shown, values.x) * color.rgb;
    result = vec4(mix(lit, shown, max(-values.z, 0.0) * smoothstep(0.06, 0.0, shore)) * alpha, alpha);
}
)";

const int colorId = ParameterId("_Color");
const int alphaFactor = ParameterId("_AlphaFactor");
const int threshold = ParameterId("_Threshold");
const int edgeColor = ParameterId("_EdgeColor");
const int outlineWidth = ParameterId("_OutlineWidth");
const int saturation = ParameterId("_Saturation");
const int rgbValue = ParameterId("_RGBValue");
const int colorA = ParameterId("_ColorA");
const int colorB = ParameterId("_ColorB");
const int grainSize = ParameterId("_GrainSize");
const int surf = ParameterId("_Surf");
const int ownGlow = ParameterId("_Glow");
const int fray = ParameterId("_Fray");

void PreparePlain(const ShaderValues&, ShaderLook&) {}
void PrepareAdditive(const ShaderValues&, ShaderLook& look) { look.values.z = 1; }
void PrepareSilhouette(const ShaderValues&, ShaderLook& look) { look.values.y = 1; }
void PrepareWhitening(const ShaderValues&, ShaderLook& look) { look.whitens = true; }
void PrepareGreyscale(const ShaderValues& values, ShaderLook& look) {
    look.values.x = values.GetFloat(saturation, 0);
}
// Returns the level's light as factors for red, green and blue (in `_RGBValue`, 0.5 is neutral), then its saturation.
Vec4 LevelLight(const ShaderValues& values) {
    return {Vec3(values.GetVector(rgbValue, Vec4(0.5f))) * 2.0f, values.GetFloat(saturation, 1)};
}
Vec4 InLevelLight(const ShaderValues& values, Vec4 color) {
    const Vec4 light = LevelLight(values);
    const Vec3 grey(glm::dot(Vec3(color), Vec3(0.299f, 0.587f, 0.114f)));
    return {LerpUnclamped(grey, Vec3(color), light.w) * Vec3(light), color.w};
}
void PrepareBackground(const ShaderValues& values, ShaderLook& look) {
    const Vec4 light = LevelLight(values);
    look.values.x = light.w;
    look.color = look.color * Color{light.x, light.y, light.z, 1};
}
void PrepareLand(const ShaderValues& values, ShaderLook& look) {
    PrepareBackground(values, look);
    const float glows = values.GetFloat(ownGlow, 0);
    look.values = {look.values.x, values.GetFloat(grainSize, 5), glows > 0 ? -glows : values.GetFloat(surf, 0), values.GetFloat(fray, 0)};
}
void PrepareWind(const ShaderValues& values, ShaderLook& look) {
    look.colorIsRect = true;
    look.values = LevelLight(values);
}
void PrepareDissolve(const ShaderValues& values, ShaderLook& look) {
    look.dissolves = true;
    Vec4 edge = values.GetVector(edgeColor, {1, 0.55f, 0.1f, 1});
    look.values = {Clamp01(values.GetFloat(threshold, 0)), edge.x, edge.y, edge.z};
}
void PrepareOutline(const ShaderValues& values, ShaderLook& look) {
    look.wantsRect = true;
    look.rim = std::clamp(values.GetFloat(outlineWidth, 4), 0.0f, 60.0f);
}
void PrepareGlow(const ShaderValues&, ShaderLook& look) { look.wantsRect = true; }
void PrepareWater(const ShaderValues& values, ShaderLook& look) {
    const Vec4 deep = values.GetVector(colorA, {0.05f, 0.27f, 0.38f, 1}), shine = values.GetVector(colorB, {0.42f, 0.7f, 0.77f, 1});
    const Vec4 base = glm::mix(deep, InLevelLight(values, deep), deep.w);
    look.color = look.color * Color{base.x, base.y, base.z, 1};
    look.values = glm::mix(shine, InLevelLight(values, shine), deep.w);
}

const Shader shaders[] = {
    {"Sprite", plain, PreparePlain},
    {"Additive", plain, PrepareAdditive},
    {"Silhouette", plain, PrepareSilhouette},       // all in the renderer's colour
    {"Whitening", plain, PrepareWhitening},         // a low alpha whitens, as for a hit; a low _AlphaFactor whitens and fades
    {"Greyscale", plain, PrepareGreyscale},
    {"Background", plain, PrepareBackground},       // follows the global _Saturation and _RGBValue
    {"Dissolve", plain, PrepareDissolve},           // _Threshold 0 whole, 1 gone; _EdgeColor
    {"Outline", outline, PrepareOutline},           // a rim in the renderer's colour; _OutlineWidth in pixels
    {"Wind", wind, PrepareWind},                    // sways; set the renderer's colour to the sprite's rectangle in its texture
    {"Glow", glow, PrepareGlow},                    // a light that fades from the middle of the sprite to its edges
    {"Ring", ring, PreparePlain},
    {"Water", water, PrepareWater},                 // _ColorA deep water (alpha: how far the level lights it), _ColorB waves
    {"Land", land, PrepareLand},                    // _GrainSize, _Surf or _Glow, _Fray: the last three of its `values`
};

const ScreenShader screenShaders[] = {
    // values: how many pixels red and blue are apart at the picture's edge, how dark its corners are.
    {"ColorFringe", R"(
void main() {
    vec2 fromMiddle = at * 2.0 - 1.0;
    float far = dot(fromMiddle, fromMiddle);
    vec2 shift = fromMiddle * far * 0.5 * values.x / size;
    vec3 shown = vec3(Seen(at - shift).r, Seen(at).g, Seen(at + shift).b);
    shown *= 1.0 - values.y * smoothstep(0.35, 1.9, far);
    result = vec4(shown, Seen(at).a);
}
)"},
    // values: how far the blur reaches along x and y, in pixels. Besides the pixel itself, it mixes twelve samples in six reads,
    // each between two samples.
    {"Blur", R"(
void main() {
    vec4 sum = Seen(at);
    for (int i = 1; i <= 5; i += 2) {
        vec2 parts = vec2(i, i + 1) / 6.0, weights = exp(-parts * parts * 2.4);
        float weight = weights.x + weights.y;
        vec2 shift = values.xy * dot(parts, weights) / weight / size;
        sum += (Seen(at + shift) + Seen(at - shift)) * weight;
    }
    result = sum / sum.a;
}
)"},
    // values: strength; what is added to the brightness, which never falls below a third of what it was.
    {"Greyscale", R"(
void main() {
    vec4 seen = Seen(at);
    float light = dot(seen.rgb, vec3(0.299, 0.587, 0.114)), grey = max(light + values.y, light / 3.0);
    result = vec4(mix(seen.rgb, vec3(clamp(grey, 0.0, 1.0)), values.x), seen.a);
}
)"},
    {"Overlay", R"(
void main() {
    vec4 seen = Seen(at);
    result = vec4(mix(seen.rgb, color.rgb, color.a), max(seen.a, color.a));
}
)"},
};

} // namespace

const char* const screenVertexProgram = R"(#version 300 es
out highp vec2 at;

void main() {
    at = vec2(gl_VertexID & 1, gl_VertexID >> 1) * 2.0;
    gl_Position = vec4(at * 2.0 - 1.0, 0.0, 1.0);
}
)";

const char* const screenFragmentStart = R"(#version 300 es
precision highp float;
precision highp sampler2D;
uniform sampler2D seen;
uniform vec4 part;          // the camera's part of the picture: corner and size, 0..1
uniform vec2 size;          // of that part, in pixels
uniform vec4 values, color;
in vec2 at;
out vec4 result;

vec4 Seen(vec2 at) { return texture(seen, part.xy + clamp(at, 0.5 / size, 1.0 - 0.5 / size) * part.zw); }
)";

std::span<const ScreenShader> ScreenShaders() { return screenShaders; }

const Vec4* ShaderValues::Find(int id) const {
    const Vec4* found = own ? own->Find(id) : nullptr;
    if (!found && material) found = material->parameters.Find(id);
    return found ? found : GlobalParameters().Find(id);
}

float ShaderValues::GetFloat(int id, float otherwise) const {
    const Vec4* found = Find(id);
    return found ? found->x : otherwise;
}

Vec4 ShaderValues::GetVector(int id, Vec4 otherwise) const {
    const Vec4* found = Find(id);
    return found ? *found : otherwise;
}

const Shader& FindShader(std::string_view name) {
    for (const Shader& shader : shaders)
        if (shader.name == name) return shader;
    static std::set<std::string, std::less<>> reported;
    if (reported.emplace(name).second) LogError("No shader is called ", name);
    return shaders[0];
}

ShaderLook LookOf(const Material* material, const Parameters* own) {
    ShaderLook look;
    look.shader = material ? &FindShader(material->shader) : shaders;
    if (!material && (!own || own->IsEmpty())) return look;
    const ShaderValues values{own, material};
    Vec4 tint = values.GetVector(colorId, Vec4(1));
    look.color = {tint.x, tint.y, tint.z, tint.w};
    look.highestAlpha = values.GetFloat(alphaFactor, 1);
    if (material) {
        look.texture = material->texture.Get();
        look.textureScale = material->textureScale;
        look.textureOffset = material->textureOffset;
    }
    look.shader->prepare(values, look);
    return look;
}

} // namespace engine
