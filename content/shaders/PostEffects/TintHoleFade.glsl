// Beside a round hole the picture takes on a colour.
#like PostEffects/Hole
#value float _Amount
#value vec4 _Color
#fragment
vec4 Fragment() {
  vec3 seen = Main(uv).rgb;
  return vec4(mix(seen, seen * _Color.rgb, Outside() * _Amount), 1.0);
}
