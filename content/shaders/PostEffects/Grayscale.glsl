// The picture loses its colours.
#value float _Value
#fragment
vec4 Fragment() {
  vec3 seen = Main(uv).rgb;
  return vec4(mix(seen, vec3(dot(seen, vec3(0.3, 0.59, 0.11))), _Value), 1.0);
}
