/*
 * Joins shared pieces of GLSL into the source texts of the world's programs. The vertex texts of
 * solids and effects place corners, work out haze for them and hand the results to pixel texts
 * under matching names, so an out and its in must change together. The pixel texts of solids,
 * water and sky square colours into light, add it up, mix in haze and turn the sum back for the
 * screen. Pieces must stand before what calls them, both in the joined text and in this file,
 * since strings at namespace scope are initialised from top to bottom.
 */
#include "engine/picture/shaders.h"

namespace engine::shaders {
namespace {

// sunWay points away from the sun, so the pixel texts negate it before they compare it with a
// normal. hazeReach.y is one over the depth so that HazeAt can multiply: haze that starts at 50
// and is full at 150 needs {50, 0.01}.
const std::string Light = R"(
uniform vec3 eye;
uniform vec3 sunWay;      // where its light goes
uniform vec3 sun;
uniform vec3 above;
uniform vec3 below;
uniform vec4 haze;        // colour, and how much of it at most
uniform vec2 hazeReach;   // from, and one over its depth
uniform float time;       // goes round: see Round
)";

// Smooth chance between 0 and 1, from a texture that the painter makes. It repeats after 64: what drifts over it by a
// multiple of a hundredth a second is back at its beginning after each Round.
const std::string Noise = R"(
uniform sampler2D texture1;
float Noise(vec2 p) { return texture(texture1, p / 64.0).r; }
)";

// Where a corner of a copy stands, with the wind and whoever walks through the grass.
const std::string Placing = R"(
layout(location = 0) in vec3 place;
layout(location = 1) in vec4 normal;
layout(location = 2) in vec4 outward;
layout(location = 3) in vec4 tint;
layout(location = 4) in vec4 rowX;
layout(location = 5) in vec4 rowY;
layout(location = 6) in vec4 rowZ;
layout(location = 7) in vec4 color;
layout(location = 8) in vec4 shine;  // flash, rim, glow, gloss
layout(location = 9) in vec4 form;   // outline, sway, mottle, ripples
layout(location = 10) in vec4 ink;   // of the outline
uniform mat4 toClip;
uniform vec2 wind;                   // the angles of two waves
uniform vec4 walker;                 // who bends the grass: place, and 1 when there is somebody
uniform vec2 bend;                   // how far around, and how much

vec3 ToWorld(vec3 p, float sway, float height) {
  vec4 own = vec4(p, 1);
  vec3 world = vec3(dot(rowX, own), dot(rowY, own), dot(rowZ, own));
  if (sway > 0.0) {
    float high = height * height * sway;
    world.xz += high * vec2(sin(wind.x + world.x * 0.6 + world.z * 0.4), cos(wind.y + world.z * 0.7)) * 0.22;
    vec2 away = world.xz - walker.xz;
    float near = walker.w * max(0.0, 1.0 - length(away) / max(bend.x, 0.01));
    world.xz += normalize(away + 0.001) * near * bend.y * high;
    world.y -= near * bend.y * high * 0.5;
  }
  return world;
}

// Also right for copies that are wider than high.
vec3 TurnToWorld(vec3 n) {
  vec3 scale = vec3(rowX.x * rowX.x + rowY.x * rowY.x + rowZ.x * rowZ.x, rowX.y * rowX.y + rowY.y * rowY.y + rowZ.y * rowZ.y,
                    rowX.z * rowX.z + rowY.z * rowY.z + rowZ.z * rowZ.z);
  n /= max(scale, vec3(1e-8));
  return normalize(vec3(dot(rowX.xyz, n), dot(rowY.xyz, n), dot(rowZ.xyz, n)));
}
)";

// With hazeReach {50, 0.01} and haze.a 0.8, a point 100 away gets 0.8 * smoothstep(0.5) = 0.4. It
// is called per corner and interpolated, and it needs Light in front of it.
const std::string Haze = R"(
float HazeAt(vec3 p) { return haze.a * smoothstep(0.0, 1.0, (distance(p, eye) - hazeReach.x) * hazeReach.y); }
)";

// Colours are added up as light is, and shown as screens want them.
const std::string Finish = R"(
vec3 ToLight(vec3 c) { return c * c; }
vec3 ToScreen(vec3 c) { return sqrt(c / (1.0 + max(max(c.r, max(c.g, c.b)) - 0.8, 0.0) * 0.6)); }
)";

// Returns 1 in full sun and 1 - shadowDepth in full shade. Each fetch compares p.z with the stored
// depth, and the mean of four around the point softens the edge. From 0.85 of the way to the map's
// border the shadow fades out, so that no line shows where the map ends.
const std::string Shadow = R"(
uniform sampler2DShadow texture0;
uniform float shadowDepth;
in vec3 shadowPlace;
float SunReaches() {
  vec3 p = shadowPlace;
  vec2 edge = abs(p.xy * 2.0 - 1.0);
  float inside = 1.0 - smoothstep(0.85, 1.0, max(edge.x, edge.y));
  if (inside <= 0.0 || p.z >= 1.0) return 1.0;
  const float s = 0.0007;
  float light = texture(texture0, p + vec3(-s, -s * 0.4, 0)) + texture(texture0, p + vec3(s * 0.4, -s, 0)) +
                texture(texture0, p + vec3(s, s * 0.4, 0)) + texture(texture0, p + vec3(-s * 0.4, s, 0));
  return mix(1.0, light * 0.25, inside * shadowDepth);
}
)";

}  // namespace

// toShadow's result isn't divided by its w, so that matrix must have no perspective and must end
// in 0 to 1. The step of 0.03 along the normal helps to keep lit surfaces from shading themselves.
// form.y above 0 marks what sways, and outward.w is the height along it, from 0.82 of the colour
// at 0 to 1.12 at 1. WaterPixels reads these outputs too.
const std::string SolidVertices = Light + Placing + Haze + R"(
uniform mat4 toShadow;
out vec3 at;
out vec3 facing;
out vec4 surface;
out vec4 shining;
out vec3 rest;  // mottle, haze, ripples
out vec3 shadowPlace;
void main() {
  at = ToWorld(place, form.y * 2.0, outward.w);
  facing = TurnToWorld(normal.xyz);
  shadowPlace = (toShadow * vec4(at + facing * 0.03, 1)).xyz;
  surface = tint * color;
  if (form.y > 0.0) {  // leaves and grass: lit as one, lighter towards their tips
    facing = normalize(facing + vec3(0, 1.5, 0));
    surface.rgb *= mix(0.82, 1.12, outward.w);
  }
  shining = shine;
  rest = vec3(form.z, HazeAt(at), form.w);
  gl_Position = toClip * vec4(at, 1);
})";

// The order counts: mottle and ripples change the colour before it is lit, glow and flash go over
// the light so that they show in shade, and haze lies over them all. Glow has two halves:
// shining.z at 0.5 replaces the lit colour by 1.25 of its own, and at 1 adds one more, 2.25 in
// all. Flash likewise is 85% white at 0.5 and adds light above that. The shadow is fetched only
// where the sun could reach.
const std::string SolidPixels = Light + Noise + Finish + Shadow + R"(
in vec3 at;
in vec3 facing;
in vec4 surface;
in vec4 shining;
in vec3 rest;
out vec4 pixel;

// What the wind draws into sand: long lines that fork and end, each with a light and a dark side.
float Ripple(vec2 p) {
  float warp = Noise(p * 0.7) * 3.0 + Noise(p * 2.0 + 31.0) * 0.9;
  float way = fract(dot(p, vec2(0.62, 1.45)) + warp);
  float line = smoothstep(0.0, 0.45, way) - smoothstep(0.55, 0.8, way) * 1.0;
  return (line - 0.5) * smoothstep(0.3, 0.62, Noise(p * 0.5 + 50.0));
}

void main() {
  vec3 n = normalize(facing), look = normalize(eye - at);
  vec3 own = ToLight(surface.rgb);
  if (rest.x > 0.0) {
    // Patches with edges, as if laid on by a broad brush.
    float broad = smoothstep(0.42, 0.58, Noise(at.xz * 0.45) + 0.22 * Noise(at.xz * 2.6) - 0.11);
    float fine = smoothstep(0.55, 0.7, Noise(at.xz * 1.6 + 9.0) + 0.3 * Noise(at.xz * 6.0) - 0.15);
    own *= 1.0 + rest.x * vec3(0.42, 0.36, 0.2) * (broad - 0.5) - rest.x * 0.3 * fine;
  }
  if (rest.z > 0.0) {
    float sand = smoothstep(0.4, 0.62, own.r - own.b) * step(own.g, own.r) * smoothstep(0.8, 0.93, n.y);
    own *= 1.0 + rest.z * sand * (1.0 - smoothstep(30.0, 70.0, distance(at, eye))) * Ripple(at.xz) * vec3(0.5, 0.6, 0.7);
  }
  float facingSun = dot(n, -sunWay);
  float lit = smoothstep(-0.15, 0.75, facingSun);
  if (lit > 0.0) lit *= SunReaches();
  vec3 light = mix(below, above, n.y * 0.5 + 0.5) + sun * lit;
  float edge = 1.0 - max(dot(n, look), 0.0);
  edge *= edge * edge * (1.0 - min(rest.x * 3.0, 1.0));  // ground has no edge
  vec3 c = own * light + own * above * edge * (0.35 + 0.65 * max(n.y, 0.0));
  c += vec3(1.0, 0.85, 0.5) * shining.y * (edge * 2.5 + 0.08);
  if (shining.w > 0.0) c += sun * lit * shining.w * pow(max(dot(n, normalize(look - sunWay)), 0.0), 40.0);
  c = mix(c, own * 1.25, min(shining.z * 2.0, 1.0)) + own * max(shining.z * 2.0 - 1.0, 0.0);
  float flash = shining.x * 2.0;
  c = mix(c, vec3(1.0), min(flash, 1.0) * 0.85) + max(flash - 1.0, 0.0);
  pixel = vec4(ToScreen(mix(c, ToLight(haze.rgb), rest.y)), surface.a);
})";

const std::string OutlineVertices = Light + Placing + Haze + R"(
out vec4 surface;
out vec4 line;
out float hazy;
void main() {
  vec3 at = ToWorld(place, form.y * 2.0, outward.w);
  float far = distance(at, eye);
  at += TurnToWorld(outward.xyz) * form.x * 0.25 * clamp(far * 0.12, 0.6, 2.0);
  surface = tint * color;
  line = ink;
  hazy = HazeAt(at);
  gl_Position = toClip * vec4(at, 1);
})";
// Without ink the line is a dark shade of the surface it surrounds; ink.a at 1 replaces that
// shade.
const std::string OutlinePixels = Light + Finish + R"(
in vec4 surface;
in vec4 line;
in float hazy;
out vec4 pixel;
void main() {
  vec3 c = ToLight(surface.rgb) * vec3(0.10, 0.07, 0.10) + vec3(0.004, 0.002, 0.008);
  c = mix(c, ToLight(line.rgb), line.a);
  pixel = vec4(ToScreen(mix(c, ToLight(haze.rgb), hazy)), surface.a);
})";

// Seen where it is, but as if it lay behind the whole figure: so its parts have none against one another.
const std::string HaloVertices = Light + Placing + R"(
void main() {
  vec3 at = ToWorld(place, form.y * 2.0, outward.w);
  float size = clamp(distance(at, eye) * 0.12, 0.6, 2.0);
  at += TurnToWorld(outward.xyz) * (form.x * 0.25 + 0.022) * size;
  gl_Position = toClip * vec4(at + normalize(at - eye) * 0.7, 1);
})";
const std::string HaloPixels = R"(
out vec4 pixel;
void main() { pixel = vec4(1.0, 0.97, 0.84, 1.0); })";

namespace {
// With a size of 100 pixels Clear is 1 up to 40 from the middle, 0.5 at 70 and 0 from 100 on.
// gl_FragCoord counts from the lower left by default, so the middle must too.
const std::string Window = R"(
uniform vec3 window;  // its middle, and its size, in pixels
float Clear() { return 1.0 - smoothstep(0.4, 1.0, distance(gl_FragCoord.xy, window.xy) / window.z); }
)";
}  // namespace
// The text handed in must have a main without arguments and an out vec4 named pixel, because the
// new main runs the old one and then changes the alpha it wrote.
std::string WithWindow(const std::string& pixels) {
  // The macro turns the text's main into Paint; without the #undef the new main would be renamed
  // as well. A pixel with alpha 0.3 keeps it in the clear middle, and has 0.65 where the window is
  // half clear and 1 outside.
  return Window + "#define main Paint\n" + pixels + R"(
#undef main
uniform vec2 windowDepth;  // what is nearer than the first is clear, what is farther than the second stays
void main() {
  Paint();
  pixel.a = mix(1.0, pixel.a, Clear() * (1.0 - smoothstep(windowDepth.x, windowDepth.y, gl_FragCoord.z)));
})";
}
// Writes no colour. Where it doesn't discard, the depth of SkyVertices gets through, which is the
// farthest there is.
const std::string OpenedPixels = Window + R"(
void main() {
  if (Clear() < 0.5) discard;
})";

// Shares ToWorld with the solids, so that shadows sway with their grass. toClip must be the sun's
// matrix in this pass and agree with toShadow.
const std::string ShadowVertices = Light + Placing + R"(
void main() { gl_Position = toClip * vec4(ToWorld(place, form.y * 2.0, outward.w), 1); })";
const std::string ShadowPixels = "void main() {}";

// Two noises drift apart, and a bright line shows where they differ by less than 0.07. Their
// speeds are multiples of a hundredth, so Round brings them back: 0.35 * 6400 = 2240 = 35 * 64.
// mirror goes from 0.08 seen straight down to 0.83 at a flat angle.
const std::string WaterPixels = Light + Noise + Finish + Shadow + R"(
in vec3 at;
in vec3 facing;
in vec4 surface;
in vec4 shining;
in vec3 rest;
out vec4 pixel;
void main() {
  vec3 look = normalize(eye - at);
  vec2 p = at.xz;
  float a = Noise(p * 0.9 + vec2(time * 0.35, time * 0.2)), b = Noise(p * 1.3 - vec2(time * 0.25, -time * 0.3) + 17.0);
  float ripple = 1.0 - smoothstep(0.0, 0.07, abs(a - b));
  vec3 n = normalize(vec3((a - 0.5) * 0.5, 1.0, (b - 0.5) * 0.5));
  float mirror = 0.08 + 0.75 * pow(1.0 - max(dot(n, look), 0.0), 3.0);
  vec3 own = ToLight(surface.rgb) * (above + sun * 0.6 * SunReaches());
  vec3 c = mix(own, ToLight(haze.rgb), mirror) + ripple * 0.16 * (above + sun * 0.5);
  c += sun * pow(max(dot(n, normalize(look - sunWay)), 0.0), 180.0) * 1.5;
  pixel = vec4(ToScreen(mix(c, ToLight(haze.rgb), rest.y)), min(surface.a + mirror * 0.5 + ripple * 0.2, 1.0));
})";

// z and w are both 1, which puts the sky at the farthest depth. way is left unnormalised because
// the plain sum interpolates rightly; SkyPixels normalises it per pixel.
const std::string SkyVertices = R"(
layout(location = 0) in vec2 corner;
uniform vec3 ahead;
uniform vec3 right;  // to the picture's edge
uniform vec3 up;
out vec3 way;
void main() {
  way = ahead + corner.x * right + corner.y * up;
  gl_Position = vec4(corner, 1.0, 1.0);
})";

// The 0.3 added to d.y keeps clouds from shrinking without end towards the horizon. More clouds
// lower the threshold where they begin, from 0.68 near 0 to 0.43 at 1. Haze is mixed in last, so
// that the sky's foot takes the colour of far ground.
const std::string SkyPixels = Light + Noise + Finish + R"(
uniform vec3 skyTop;
uniform vec3 skyMiddle;
uniform vec3 skyEdge;
uniform float clouds;
in vec3 way;
out vec4 pixel;
void main() {
  vec3 d = normalize(way);
  float high = max(d.y, 0.0);
  vec3 c = mix(ToLight(skyEdge), ToLight(skyMiddle), smoothstep(0.0, 0.18, high));
  c = mix(c, ToLight(skyTop), smoothstep(0.12, 0.75, high));
  float toSun = max(dot(d, -sunWay), 0.0);
  c += sun * (pow(toSun, 8.0) * 0.10 + pow(toSun, 90.0) * 0.35 + smoothstep(0.9985, 0.9992, toSun));
  if (clouds > 0.0 && d.y > 0.02) {
    vec2 p = d.xz / (d.y + 0.3) * 2.6;
    float cloud = Noise(p + time * 0.01) * 0.55 + Noise(p * 2.3 + 5.0 + time * 0.02) * 0.3 + Noise(p * 5.1 + time * 0.05) * 0.15;
    float thick = smoothstep(0.68 - clouds * 0.25, 0.78 - clouds * 0.2, cloud) * smoothstep(0.02, 0.15, d.y);
    vec3 bright = ToLight(skyEdge) * 0.35 + 0.62 * (above + sun);
    c = mix(c, mix(bright, ToLight(skyMiddle), smoothstep(0.5, 0.85, cloud) * 0.5), thick * 0.85);
  }
  c = mix(c, ToLight(haze.rgb), haze.a * (1.0 - smoothstep(-0.02, 0.12, d.y)));
  pixel = vec4(ToScreen(c), 1);
})";

// Textures come multiplied by their alpha. What glows adds its light and covers nothing.
const std::string EffectVertices = Light + Haze + R"(
layout(location = 0) in vec3 place;
layout(location = 1) in vec2 part;
layout(location = 2) in vec4 color;
layout(location = 3) in vec4 kind;  // how much it glows
uniform mat4 toClip;
out vec2 spot;
out vec4 tint;
out float glow;
out float hazy;
void main() {
  spot = part;
  tint = color;
  glow = kind.x;
  hazy = HazeAt(place);
  gl_Position = toClip * vec4(place, 1);
  // Seen as a little nearer than it is, so that the ground doesn't cut it off.
  vec3 toEye = eye - place;
  vec4 nearer = toClip * vec4(place + toEye * min(0.4 / max(length(toEye), 0.001), 0.02), 1);
  gl_Position.z = nearer.z / max(nearer.w, 0.001) * gl_Position.w;
})";
// Meant for blending with premultiplied alpha: glow 1 writes alpha 0, so the colour is just added,
// and glow 0 covers as usual. Haze follows that split: what covers takes on its colour, what glows
// fades away.
const std::string EffectPixels = Light + R"(
uniform sampler2D texture0;
in vec2 spot;
in vec4 tint;
in float glow;
in float hazy;
out vec4 pixel;
void main() {
  vec4 c = texture(texture0, spot) * vec4(tint.rgb * tint.a, tint.a);
  c.rgb = mix(c.rgb, haze.rgb * c.a, hazy * (1.0 - glow)) * (1.0 - hazy * glow);
  pixel = vec4(c.rgb, c.a * (1.0 - glow));
})";

}  // namespace engine::shaders
