// A region of a numbered picture: card with an outline until it is painted, hatched while its number is selected. Paint
// spreads from the finger. The colour of its triangles is the one that it is going to have; their uv cover a square
// around the region, and their normals lead away from its outline.
#value float _UvScale 1
#value color _UnpaintedColor 1 0.992 0.976 1
#value color _PaintedColor
#value vec2 _FillingCenterUv 0.5 0.5
#value float _PaintProgress
#value float _SelectionProgress
#value float _SparklesProgress
#value float _Dryness
#value float _ErrorLerp
#global float _HatchDrift
#keyword SPARKLES
#keyword SPREADS
#keyword DRIES
#state rim

// Sizes are those of the interface: 1080 pixels to the height of the screen, which is 10 units of the world.
const float Unit = 10.0 / 1080.0;
const float LineWidth = 1.75 * Unit;
const vec3 Line = vec3(0.557, 0.510, 0.651);

// What is the same all over a region is worked out at its corners: there are far more pixels.
#vertex
flat out vec4 cardRadius, inkWobble, paintRim;
out vec4 place;

void Vertex() {
  // The mesh itself ends within the line, the strip covers the line and fades out beyond the outline.
  float outwards = normal.z < 0.5 ? -LineWidth : pixel;
  vec2 away = (turn * vec3(normal.xy, 0.0)).xy;
  float size = length(turn[0]);
  if (size > 0.0) position.xy += away / size * min(1.0, 4.0 * size / max(length(away), 0.0001)) * outwards;

  // The darkest and the lightest of the hatching. Light paints are a little darker and twice as colourful: they could
  // not be told from card, and darkness alone makes cardboard of peach. What is nearly white has no colour to show, and
  // is darker still.
  float luma = dot(color.rgb, vec3(0.3, 0.59, 0.11)), light = smoothstep(0.65, 0.95, luma);
  float white = smoothstep(0.92, 0.98, luma);
  vec3 ink = clamp(mix(vec3(luma), color.rgb, 1.0 + light) * (1.0 - 0.12 * light - 0.16 * white), 0.0, 1.0);
  cardRadius.rgb = mix(_UnpaintedColor.rgb, ink, 0.22 * _SelectionProgress);
  inkWobble.rgb = mix(_UnpaintedColor.rgb, ink, (0.62 + 0.25 * white) * _SelectionProgress);
  paintRim.rgb = min(_PaintedColor.rgb * (1.2 - 0.2 * smoothstep(0.5, 1.0, _PaintProgress)), 1.0);

  // Paint is a wobbly disc with a white rim that leaves the region at the end. Its measures are in pixels.
  float far = length(max(_FillingCenterUv, 1.0 - _FillingCenterUv));
  float rim = min(9.0 * Unit / _UvScale, 0.2), wobble = 0.06;
  float radius = _PaintProgress * (far + rim + wobble), scale = 1.0 / max(pixel / _UvScale, 0.0001);
  bool spreads = _PaintProgress > 0.0 && _PaintProgress < 1.0;
  cardRadius.a = spreads ? radius * scale + 0.5 : _PaintProgress > 0.0 ? 1e6 : -1e6;
  inkWobble.a = spreads ? wobble * min(radius * 4.0, 1.0) * scale : 0.0;
  paintRim.a = rim * scale;
  place = vec4((uv - _FillingCenterUv) * scale, normal.z * (LineWidth + pixel) / pixel, _ErrorLerp);
}

#fragment
flat in vec4 cardRadius, inkWobble, paintRim;
in vec4 place;  // from where the paint began; how far in the strip, in pixels; how wrong a touch was

// Waves of the 3rd, 5th and 8th part of a turn; without sines, since every pixel asks.
vec2 Turn(vec2 a, vec2 b) { return vec2(a.x * b.x - a.y * b.y, a.x * b.y + a.y * b.x); }
float Wobble(vec2 to) {
  vec2 second = Turn(to, to), third = Turn(second, to), fifth = Turn(third, second), eighth = Turn(fifth, third);
  return third.y * 0.5 + dot(fifth, vec2(0.289, 0.08)) - dot(eighth, vec2(0.164, 0.115));
}

#ifdef DRIES
float Chance(vec2 cell) { return fract(sin(dot(cell, vec2(127.1, 311.7))) * 43758.5453); }
float Patches(vec2 at) {
  vec2 cell = floor(at), part = smoothstep(0.0, 1.0, at - cell);
  return mix(mix(Chance(cell), Chance(cell + vec2(1.0, 0.0)), part.x),
             mix(Chance(cell + vec2(0.0, 1.0)), Chance(cell + 1.0), part.x), part.y);
}
#endif

vec4 Fragment() {
  // Hatching, steady on the screen but for its drift, in stripes.
  float stripes = pixel / (22.6 * Unit), stripe = abs(fract((gl_FragCoord.x - gl_FragCoord.y) * stripes - _HatchDrift) - 0.5);
  float hatch = clamp((stripe - 0.323) / stripes + 0.5, 0.0, 1.0);
  vec3 card = mix(cardRadius.rgb, inkWobble.rgb, hatch);
#ifdef DRIES
  // Wet at first. It dries in patches, and cracks.
  if (_Dryness > 0.0) {
    vec2 spot = uv * max(_UvScale / (46.0 * Unit), 2.6) + 3.7;  // small regions have patches, too
    float dry = smoothstep(-0.03, 0.03, _Dryness * 1.1 - 0.05 - Patches(spot));
    float crazing = Patches(spot * 1.3 + 5.0);
    float crack = 1.0 - smoothstep(0.7, 1.9, abs(crazing - 0.5) / clamp(fwidth(crazing), 0.004, 0.1));
    card = mix(mix(card, inkWobble.rgb, 0.5), mix(vec3(0.96, 0.89, 0.80), vec3(0.70, 0.58, 0.50), crack), dry);
  }
#endif
  vec3 result = mix(card, Line, clamp(place.z, 0.0, 1.0));

#ifdef SPREADS  // anywhere on the board: each pixel pays for it
  float square = dot(place.xy, place.xy), shorten = inversesqrt(max(square, 1e-8));
  float inside = cardRadius.a + Wobble(place.xy * shorten) * inkWobble.a - square * shorten;
  float painted = clamp(inside, 0.0, 1.0);
  result = mix(mix(result, vec3(1.0), clamp(inside + paintRim.a, 0.0, 1.0)), paintRim.rgb, painted);
#else
  float painted = clamp(cardRadius.a, 0.0, 1.0);
  result = mix(result, paintRim.rgb, painted);
#endif

#ifdef SPARKLES
  // Glitter, one glint in each cell of a grid.
  if (_SparklesProgress > 0.0) {
    vec2 spot = uv * _UvScale * 3.0, cell = floor(spot);
    vec2 chance = fract(sin(cell * mat2(127.1, 311.7, 269.5, 183.3)) * 43758.5453);
    vec2 off = abs(fract(spot) - 0.25 - chance * 0.5);
    float glint = clamp(1.0 - (sqrt(off.x) + sqrt(off.y)) * 2.2, 0.0, 1.0);
    float far = length(max(_FillingCenterUv, 1.0 - _FillingCenterUv));
    result += glint * 0.9 * step(length(uv - _FillingCenterUv), _SparklesProgress * far) * painted;
  }
#endif
  result = mix(result, vec3(0.925, 0.29, 0.451), place.w);
  return vec4(result, 1.0) * clamp((LineWidth + pixel) / pixel - place.z, 0.0, 1.0);
}
