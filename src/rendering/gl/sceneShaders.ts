// The program that the GPU draws the scene with. It computes what the software path does, in the same
// integers where they decide on which pixel something falls.
import { ALPHA_SHIFT, FLAG_SHIFT, TriangleFlag } from "./geometryBuffer";

/**
 * GLSL wants `#version` before all else, so nothing may come ahead of it in the string, not even a
 * line break. Integer and array samplers have no default precision in this language, and integers
 * are only medium in a fragment shader, which may be too narrow for the 16-bit fixed point
 * products.
 */
const PRECISION = `#version 300 es
precision highp float;
precision highp int;
precision highp sampler2D;
precision highp isampler2D;
precision highp sampler2DArray;
`;

/**
 * Positions turn by yaw, then by pitch; those marked ON_SCREEN skip the turn and the projection.
 * With w fixed at 1, values run evenly over the screen, which the three texture planes need: the
 * division by vTexW waits for the fragment. The corners of a texture are found by gl_VertexID, so
 * triangles must be drawn unindexed, in threes from a multiple of 3. Vertex 1030 has first = 1029,
 * and at a width of 1024 its own corner is at column 6, row 1.
 */
export const SCENE_VERTEX_SHADER = `${PRECISION}
layout(location = 0) in ivec4 aPosition;
layout(location = 1) in vec4 aUv;

// Sine and cosine of the camera's pitch, then of its yaw, times 65536.
uniform ivec4 uCamera;
// The focal length, the place of the view axis, and the greatest depth.
uniform ivec4 uViewport;
uniform vec2 uResolution;
uniform vec2 uPixelShift;
uniform sampler2D uPalette;
uniform isampler2D uCorners;
uniform int uCornerWidth;

flat out int vTextureId;
flat out int vAlpha;
flat out int vFlags;
out vec3 vColour;
out float vShade;
// The planes whose quotients are the column and the row in the texture.
out float vTexU;
out float vTexV;
out float vTexW;

ivec3 toView(ivec3 at) {
  int x = (at.z * uCamera.z + at.x * uCamera.w) >> 16;
  int z = (at.z * uCamera.w - at.x * uCamera.z) >> 16;
  return ivec3(
    x,
    (at.y * uCamera.y - z * uCamera.x) >> 16,
    (at.y * uCamera.x + z * uCamera.y) >> 16
  );
}

ivec2 project(ivec3 view) {
  return uViewport.yz + view.xy * uViewport.x / max(view.z, 1);
}

vec3 corner(int index) {
  ivec2 place = ivec2(index % uCornerWidth, index / uCornerWidth);
  return vec3(toView(texelFetch(uCorners, place, 0).xyz));
}

void main() {
  int packed = aPosition.w;
  vFlags = (packed >> ${FLAG_SHIFT}) & 255;
  vAlpha = (packed >> ${ALPHA_SHIFT}) & 255;
  vTextureId = int(aUv.x) - 1;
  int colour = packed & 0xffff;
  vColour = texelFetch(uPalette, ivec2(colour & 255, colour >> 8), 0).rgb;
  vShade = float(colour);

  bool onScreen = (vFlags & ${TriangleFlag.ON_SCREEN}) != 0;
  ivec3 view = onScreen ? aPosition.xyz : toView(aPosition.xyz);
  vec2 screen = vec2(onScreen ? view.xy : project(view));

  vTexU = 0.0;
  vTexV = 0.0;
  vTexW = 1.0;
  if (vTextureId >= 0) {
    int first = gl_VertexID - gl_VertexID % 3;
    vec3 a = corner(first);
    vec3 u = a - corner(first + 1);
    vec3 v = corner(first + 2) - a;
    // The fragment of a pixel then finds the values of the pixel's own corner.
    vec2 offset = screen - (0.5 - uPixelShift) - vec2(uViewport.yz);
    vec3 ray = vec3(offset, float(uViewport.x)) / float(uViewport.x);
    vTexU = dot(ray, cross(v, a));
    vTexV = dot(ray, cross(u, a));
    vTexW = dot(ray, cross(v, u));
  }

  vec2 place = (screen + uPixelShift) / uResolution * 2.0 - 1.0;
  gl_Position = vec4(place.x, -place.y, float(view.z) / float(uViewport.w), 1.0);
}
`;

/**
 * Alpha is the share that the old pixel keeps: 64 gives 192 / 256 = 0.75 for the new colour.
 * Textured pixels ignore it. Their column is clamped but their row wraps by a mask, so the side of
 * a layer must be a power of two. A shade of 64 makes level 128, which turns a channel of 200 into
 * 200 * 128 >> 8 = 100. A discarded pixel leaves the depth as it was too, so holes hide nothing
 * behind them.
 */
export const SCENE_FRAGMENT_SHADER = `${PRECISION}
flat in int vTextureId;
flat in int vAlpha;
flat in int vFlags;
in vec3 vColour;
in float vShade;
in float vTexU;
in float vTexV;
in float vTexW;

uniform sampler2DArray uTextures;
// 1 shows where textures are.
uniform int uDebugMask;

out vec4 fragColour;

vec3 textured() {
  float w = floor(vTexW);
  if (abs(w) < 0.5) discard;
  ivec3 atlas = textureSize(uTextures, 0);
  if (vTextureId >= atlas.z) discard;
  int last = atlas.x - 1;
  vec2 at = floor(float(atlas.x) * vec2(vTexU, vTexV) / w);
  ivec3 place = ivec3(clamp(int(at.x), 0, last), int(at.y) & last, vTextureId);
  ivec3 texel = ivec3(texelFetch(uTextures, place, 0).rgb * 255.0 + 0.5);
  int source = texel.r << 16 | texel.g << 8 | texel.b;
  if (source == 0) discard;

  // What overflows a colour is lost, as it is in software.
  int level = int(vShade * 2.0);
  int shaded = (((level * (source & 0xff00)) & 0xff0000) +
    (((source & 0xff00ff) * level) & int(0xff00ff00u))) >> 8;
  return vec3(ivec3(shaded >> 16, shaded >> 8, shaded) & 255) / 255.0;
}

void main() {
  if (vTextureId >= 0) {
    vec3 colour = textured();
    fragColour = vec4(uDebugMask == 1 ? vec3(1.0) : colour, 1.0);
    return;
  }
  int share = 256 - vAlpha;
  if (vAlpha != 0 && (vFlags & ${TriangleFlag.FLAT}) == 0) {
    // In software, a shaded pixel that comes out black is left as it was.
    if (ivec3(vColour * 255.0) * share >> 8 == ivec3(0)) discard;
  }
  fragColour = uDebugMask == 1 ? vec4(0.0, 0.0, 0.0, 1.0) : vec4(floor(vColour * 255.0 + 0.02) / 255.0, float(share) / 256.0);
}
`;
