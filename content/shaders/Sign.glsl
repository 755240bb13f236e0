// Words on a thing in a room: what stands before them hides them, and unless they shine they are as dark as the hour.
#value float _Glow
#global vec4 _SkyColor
#global vec4 _GroundColor
#global vec4 _SunColor
#state opaque depth
#fragment
vec4 Fragment() {
  if (Glyph(uv) < 0.0) discard;
  vec3 light = mix(0.5 * (_SkyColor.rgb + _GroundColor.rgb + _SunColor.rgb), vec3(1.05), _Glow);
  vec3 c = color.rgb * color.rgb * light;
  return vec4(sqrt(clamp(c / (1.0 + 0.16 * max(max(c.r, c.g), c.b)), 0.0, 1.0)), 1.0);
}
