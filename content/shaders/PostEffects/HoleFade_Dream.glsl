// As HoleFade, with a second picture that drifts where it is dark.
#like PostEffects/Hole
#value vec4 _Tint
#value float _SecondTexScale
#value float _SecondTextureSpeed
#value float _Time
#texture _SecondTex
#fragment
vec4 Fragment() {
  vec3 dream = texture(_SecondTex, uv * _SecondTexScale + _Time * _SecondTextureSpeed).rgb * _Tint.rgb;
  return vec4(mix(Main(uv).rgb, dream, Outside()), 1.0);
}
