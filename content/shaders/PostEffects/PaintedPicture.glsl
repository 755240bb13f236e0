// A flat picture fills the screen and fades into what lies behind it.
#value float _Value
#texture _Picture
#fragment
vec4 Fragment() {
  vec2 size = vec2(textureSize(_Picture, 0));
  float wider = abs(dFdy(uv.y) / dFdx(uv.x)) * size.y / size.x;  // the screen than the picture
  vec2 at = (uv - 0.5) * vec2(min(1.0, wider), min(1.0, 1.0 / wider)) + 0.5;
  float shown = size.x > 1.0 ? _Value : 0.0;  // unless nothing could be drawn
  return vec4(mix(Main(uv).rgb, texture(_Picture, at).rgb, shown), 1.0);
}
