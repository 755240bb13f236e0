// An image whose red says how bright it is: 0.1 is as drawn.
#fragment
vec4 Fragment() {
  vec4 result = Main(uv) * min(color.a, 1.0);
  return vec4(min(result.rgb * color.r * 10.0, result.a), result.a);
}
