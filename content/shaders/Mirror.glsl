// The glass of an oval mirror: the picture of its camera, the other way round.
#state opaque depth cull
#fragment
vec4 Fragment() {
  vec2 at = uv * 2.0 - 1.0;
  if (dot(at, at) > 1.0) discard;
  vec3 seen = Main(vec2(1.0 - uv.x, uv.y)).rgb;
  float slant = at.x + at.y * 0.45;
  float glint = smoothstep(0.03, 0.0, abs(slant + 0.52) - 0.07) + 0.6 * smoothstep(0.02, 0.0, abs(slant + 0.34) - 0.02);
  return vec4(mix(seen, vec3(0.86, 0.96, 1.0), 0.1 + 0.3 * glint), 1.0);
}
