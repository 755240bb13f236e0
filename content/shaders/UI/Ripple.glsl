// A disc that grows from where the finger went down: its size is the red of the image.
#value color _Color 1 1 1 0.2
#value vec2 _MousePos 0.5 0.5
#value float _Aspect 1
#value float _Radius

#fragment
vec4 Fragment() {
  vec2 shape = vec2(_Aspect, 1.0), far = max(_MousePos, 1.0 - _MousePos) * shape;
  float away = length((uv - _MousePos) * shape), edge = max(fwidth(away), 0.0001);
  // Rounded corners, as the face below has them.
  vec2 beyond = abs(uv - 0.5) * shape - shape * 0.5 + _Radius;
  float outside = length(max(beyond, 0.0)) - _Radius, soft = max(fwidth(outside), 0.0001);
  return Premultiplied(_Color) * color.a * clamp(0.5 - outside / soft, 0.0, 1.0) * clamp((color.r * (length(far) + edge) - away) / edge + 0.5, 0.0, 1.0);
}
