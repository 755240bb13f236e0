// Darkness comes from the edges and leaves a round hole.
#value float _Value
#value vec4 _Center
#value float _Edge
#fragment
float Outside() {  // of a round hole, which closes
  float aspect = abs(dFdy(uv.y) / dFdx(uv.x));
  float far = length((uv * 2.0 - 1.0 - _Center.xy) * vec2(aspect, 1.0));
  float hole = (1.0 - _Value) * (aspect + 1.5);
  return smoothstep(hole, hole + _Edge * 4.0 + 0.001, far + _Edge * 4.0 * _Value);
}
vec4 Fragment() { return vec4(Main(uv).rgb * (1.0 - Outside()), 1.0); }
