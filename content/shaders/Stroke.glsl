// Paint that has spread over a shape as far as _Progress, from _CenterUv. Without a sprite an image is 0 to 1.
#value color _Color
#value float _Progress 1
#value vec2 _CenterUv 0.5 0.5
#fragment
vec4 Fragment() {
  float far = length(max(_CenterUv, 1.0 - _CenterUv)), away = length(uv - _CenterUv), edge = max(fwidth(away), 0.0001);
  return Premultiplied(color * _Color) * clamp((_Progress * (far + edge) - away) / edge, 0.0, 1.0);
}
