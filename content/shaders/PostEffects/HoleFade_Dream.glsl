// As HoleFade, with a second picture that drifts where it is dark.
#value float _Value
#value vec4 _Center
#value float _Edge
#value vec4 _Tint
#value float _SecondTexScale
#value float _SecondTextureSpeed
#value float _Time
#texture _SecondTex
#fragment
float Outside() {  // of a round hole, which closes
  float aspect = abs(dFdy(uv.y) / dFdx(uv.x));
  float far = length((uv * 2.0 - 1.0 - _Center.xy) * vec2(aspect, 1.0));
  float hole = (1.0 - _Value) * (aspect + 1.5);
  return smoothstep(hole, hole + _Edge * 4.0 + 0.001, far + _Edge * 4.0 * _Value);
}
vec4 Fragment() {
  vec3 dream = texture(_SecondTex, uv * _SecondTexScale + _Time * _SecondTextureSpeed).rgb * _Tint.rgb;
  return vec4(mix(Main(uv).rgb, dream, Outside()), 1.0);
}
