// Images, texts and whatever else has no material of its own.
//
// Glyphs come from a page of distances to outlines; GlyphPage says what their normals mean. Widths are in em.
#value float _Additive
#value float _Grey
#value float _Outline
#value float _OutlineBelow
#value vec2 _ShadowOffset
#value float _ShadowSoftness
#value color _OutlineColor 0 0 0 0
#value color _ShadowColor 0 0 0 0

#fragment
#ifdef GLYPHS
vec4 Over(vec4 top, vec4 below) { return top + below * (1.0 - top.a); }

vec4 Text() {
  float edge = Glyph(uv), soft = GlyphPixel();
  if (normal.z < 0.5) return Premultiplied(color) * clamp((edge + normal.y) / soft + 0.5, 0.0, 1.0);

  // What lies below all letters. An outline is heavier below, as if the shape were there again, a little further down.
  vec2 em = normal.x / MainSize();
  edge = max(edge, max(Glyph(uv + vec2(0.0, 0.5 * _OutlineBelow) * em), Glyph(uv + vec2(0.0, _OutlineBelow) * em)));
  float grown = normal.y + _Outline;
  vec4 result = Premultiplied(_OutlineColor) * clamp((edge + grown) / soft + 0.5, 0.0, 1.0);
  if (_ShadowColor.a > 0.0) {
    float shadow = (Glyph(uv - _ShadowOffset * em) + grown) / max(soft, _ShadowSoftness);
    result = Over(result, Premultiplied(_ShadowColor) * clamp(shadow + 0.5, 0.0, 1.0));
  }
  return result * min(color.a, 1.0);
}
#endif

vec4 Fragment() {
  vec4 result = Main(uv) * Premultiplied(color);
#ifdef GLYPHS
  if (normal.x > 0.0) result = Text();
#endif
  result.rgb = mix(result.rgb, vec3(dot(result.rgb, vec3(0.3, 0.59, 0.11))), _Grey);
  return vec4(result.rgb, result.a * (1.0 - _Additive));
}
