// Images, texts and whatever else has no material of its own.
//
// Glyphs have normal.x set: how many texels of their page are one em. Their page holds distances to the outline. The
// widths below are in em.
#value float _Additive
#value float _Grey
#value float _Embolden
#value float _Outline
#value float _OutlineBelow
#value vec2 _ShadowOffset
#value float _ShadowSoftness
#value color _OutlineColor 0 0 0 0
#value color _ShadowColor 0 0 0 0

#fragment
#ifdef GLYPHS
vec4 Over(vec4 top, vec4 below) { return top + below * (1.0 - top.a); }

// One look at the page has to do: how the distance changes nearby follows from the pixels beside this one.
vec4 Text() {
  float edge = Glyph(uv) + _Embolden, soft = GlyphPixel();
  vec2 x = dFdx(uv), y = dFdy(uv);
  vec2 slope = vec2(dFdx(edge), dFdy(edge)) * mat2(y.y, -x.y, -y.x, x.x) / (x.x * y.y - x.y * y.x);
  slope /= max(length(slope), 0.0001);

  vec4 result = Premultiplied(color) * clamp(edge / soft + 0.5, 0.0, 1.0);
  // The outline is heavier below, as if the shape were there again, a little further down.
  float outline = edge + _Outline + _OutlineBelow * max(slope.y, 0.0);
  result = Over(result, Premultiplied(_OutlineColor) * color.a * clamp(outline / soft + 0.5, 0.0, 1.0));
  float shadow = (edge + _Outline - dot(slope, _ShadowOffset)) / max(soft, _ShadowSoftness);
  return Over(result, Premultiplied(_ShadowColor) * color.a * clamp(shadow + 0.5, 0.0, 1.0));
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
