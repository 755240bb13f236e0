// Shade towards the edges of the picture, on a sheet one metre before the camera.
#value float _Strength 0.5
#value vec2 _Half 0.403 0.227
#fragment
vec4 Fragment() {
  vec2 at = (uv * 2.0 - 1.0) / _Half;
  float shade = smoothstep(0.75, 1.5, length(at)) * _Strength;
  return vec4(vec3(0.06, 0.04, 0.14) * shade, shade);
}
