// The picture takes on a colour.
#value float _Value
#value vec4 _Color
#fragment
vec4 Fragment() {
  vec3 seen = Main(uv).rgb;
  return vec4(mix(seen, seen * _Color.rgb, _Value * _Color.a), 1.0);
}
