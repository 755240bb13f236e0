// Images, texts and whatever else has no material of its own.
//
// A texture of distances (glyphs) says in _Spread over how many of its pixels the values go from 0 to 255; the outline
// of the shape lies at the middle. All widths are in pixels of that texture.
#value float _Additive
#value float _Grey
#value float _Spread
#value float _Embolden
#value float _Outline
#value float _OutlineBelow
#value float _ShadowSoftness
#value vec2 _ShadowOffset
#value color _OutlineColor 0 0 0 0
#value color _ShadowColor 0 0 0 0

#fragment
// How much of the pixel a shape covers whose edge lies `outwards` of the outline.
float Cover(vec2 at, float outwards, float sharpness) {
  return clamp(((Main(at).r - 0.5) * _Spread + outwards) * sharpness + 0.5, 0.0, 1.0);
}

vec4 Over(vec4 top, vec4 below) { return top + below * (1.0 - top.a); }

vec4 Glyph() {
  vec2 size = MainSize();
  vec2 step = fwidth(uv) * size;
  float sharpness = 1.0 / max(0.5 * (step.x + step.y), 0.0001);
  vec4 result = Premultiplied(color) * Cover(uv, _Embolden, sharpness);
  if (_OutlineColor.a > 0.0) {
    float rim = Cover(uv, _Embolden + _Outline, sharpness);
    if (_OutlineBelow > 0.0) {
      rim = max(rim, Cover(uv + vec2(0.0, 0.5 * _OutlineBelow) / size, _Embolden + _Outline, sharpness));
      rim = max(rim, Cover(uv + vec2(0.0, _OutlineBelow) / size, _Embolden + _Outline, sharpness));
    }
    result = Over(result, Premultiplied(_OutlineColor) * rim * color.a);
  }
  if (_ShadowColor.a > 0.0) {
    float soft = min(sharpness, 1.0 / max(_ShadowSoftness, 0.0001));
    result = Over(result, Premultiplied(_ShadowColor) * Cover(uv - _ShadowOffset / size, _Embolden + _Outline, soft) * color.a);
  }
  return result;
}

vec4 Fragment() {
  vec4 result = _Spread > 0.0 ? Glyph() : Main(uv) * Premultiplied(vec4(color.rgb, min(color.a, 1.0)));
  result.rgb = mix(result.rgb, vec3(dot(result.rgb, vec3(0.3, 0.59, 0.11))), _Grey);
  return vec4(result.rgb, result.a * (1.0 - _Additive));
}
