// Images, texts and whatever else has no material of its own.
//
// Glyphs have normal.x set: how many texels of their page are one em. Their page holds distances to the outline. The
// widths below are in em.
#value float _Additive
#value float _Grey
#value float _Embolden
#value float _Outline
#value float _OutlineBelow
#value float _ShadowSoftness
#value vec2 _ShadowOffset
#value color _OutlineColor 0 0 0 0
#value color _ShadowColor 0 0 0 0

#fragment
vec4 Over(vec4 top, vec4 below) { return top + below * (1.0 - top.a); }

vec4 Text() {
  vec2 em = normal.x / MainSize();
  float edge = Glyph(uv), soft = GlyphPixel();
  float shape = clamp((edge + _Embolden) / soft + 0.5, 0.0, 1.0);
  vec4 result = Premultiplied(color) * shape;
  float grown = _Embolden + _Outline;
  if (_OutlineColor.a > 0.0) {
    // Its lower half is heavier: the shape again, a little further down.
    if (_OutlineBelow > 0.0)
      edge = max(edge, max(Glyph(uv + vec2(0.0, 0.5 * _OutlineBelow) * em), Glyph(uv + vec2(0.0, _OutlineBelow) * em)));
    result = Over(result, Premultiplied(_OutlineColor) * clamp((edge + grown) / soft + 0.5, 0.0, 1.0) * color.a);
  }
  if (_ShadowColor.a > 0.0) {
    float cover = clamp((Glyph(uv - _ShadowOffset * em) + grown) / max(soft, _ShadowSoftness) + 0.5, 0.0, 1.0);
    result = Over(result, Premultiplied(_ShadowColor) * cover * color.a);
  }
  return result;
}

vec4 Fragment() {
  vec4 result = normal.x > 0.0 ? Text() : Main(uv) * Premultiplied(color);
  result.rgb = mix(result.rgb, vec3(dot(result.rgb, vec3(0.3, 0.59, 0.11))), _Grey);
  return vec4(result.rgb, result.a * (1.0 - _Additive));
}
