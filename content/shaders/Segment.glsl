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
#value float _ErrorLerp
#keyword SPARKLES
#state rim

// Sizes are those of the interface: 1080 pixels to the height of the screen, which is 10 units of the world.
const float Unit = 10.0 / 1080.0;
const float LineWidth = 1.75 * Unit;
const vec3 Line = vec3(0.557, 0.510, 0.651);

#vertex
void Vertex() {
  // The mesh itself ends within the line, the strip covers the line and fades out beyond the outline.
  float outwards = normal.z < 0.5 ? -LineWidth : pixel;
  vec2 away = (turn * vec3(normal.xy, 0.0)).xy;
  float size = length(turn[0]);
  if (size > 0.0) position.xy += away / size * min(1.0, 4.0 * size / max(length(away), 0.0001)) * outwards;
}

#fragment
// Waves of the 3rd, 5th and 8th part of a turn; without sines, since every pixel asks.
vec2 Turn(vec2 a, vec2 b) { return vec2(a.x * b.x - a.y * b.y, a.x * b.y + a.y * b.x); }
float Wobble(vec2 to) {
  vec2 second = Turn(to, to), third = Turn(second, to), fifth = Turn(third, second), eighth = Turn(fifth, third);
  return third.y * 0.5 + dot(fifth, vec2(0.289, 0.08)) - dot(eighth, vec2(0.164, 0.115));
}

vec4 Fragment() {
  vec3 own = color.rgb;
  // Hatching, steady on the screen.
  float light = dot(own, vec3(0.3, 0.59, 0.11));
  vec3 ink = own * (light > 0.85 ? 0.75 : 1.0);
  vec2 at = gl_FragCoord.xy * pixel / Unit;
  float stripe = abs(fract((at.x - at.y) / 22.6) - 0.5) * 22.6;
  float soft = max(pixel / Unit, 0.001);
  float hatch = mix(0.22, 0.62, clamp((stripe - 7.3) / soft + 0.5, 0.0, 1.0));
  vec3 card = mix(_UnpaintedColor.rgb, ink, hatch * _SelectionProgress);
  float strip = (LineWidth + pixel) / pixel;  // its width, in pixels
  card = mix(card, Line, clamp(normal.z * strip, 0.0, 1.0));

  // Paint, as a wobbly disc with a white rim that leaves the region at the end.
  vec2 from = uv - _FillingCenterUv;
  float far = length(max(_FillingCenterUv, 1.0 - _FillingCenterUv));
  float rim = min(9.0 * Unit / _UvScale, 0.2), wobble = 0.06;
  float radius = _PaintProgress * (far + rim + wobble), distance = length(from);
  float inside = radius + Wobble(from / max(distance, 0.0001)) * wobble * min(radius * 4.0, 1.0) - distance;
  float edge = max(pixel / _UvScale, 0.0001);
  float painted = _PaintProgress >= 1.0 ? 1.0 : _PaintProgress <= 0.0 ? 0.0 : clamp(inside / edge + 0.5, 0.0, 1.0);
  float rimmed = _PaintProgress <= 0.0 ? 0.0 : clamp((inside + rim) / edge + 0.5, 0.0, 1.0);
  vec3 paint = min(_PaintedColor.rgb * (1.2 - 0.2 * smoothstep(0.5, 1.0, _PaintProgress)), 1.0);
  vec3 result = mix(mix(card, vec3(1.0), rimmed), paint, painted);

#ifdef SPARKLES
  // Glitter, one glint in each cell of a grid.
  if (_SparklesProgress > 0.0) {
    vec2 place = uv * _UvScale * 3.0, cell = floor(place);
    vec2 chance = fract(sin(cell * mat2(127.1, 311.7, 269.5, 183.3)) * 43758.5453);
    vec2 off = abs(fract(place) - 0.25 - chance * 0.5);
    float glint = clamp(1.0 - (sqrt(off.x) + sqrt(off.y)) * 2.2, 0.0, 1.0);
    result += glint * 0.9 * step(distance, _SparklesProgress * far) * painted;
  }
#endif
  result = mix(result, vec3(0.925, 0.29, 0.451), _ErrorLerp);
  return vec4(result, 1.0) * clamp((1.0 - normal.z) * strip, 0.0, 1.0);
}
