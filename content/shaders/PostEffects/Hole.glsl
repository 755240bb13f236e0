// A round hole that closes. What lies outside it is said by those that are like this one.
#value float _Value
#value vec4 _Center
#value float _Edge
#fragment
float Outside() {
  float aspect = abs(dFdy(uv.y) / dFdx(uv.x));
  float far = length((uv * 2.0 - 1.0 - _Center.xy) * vec2(aspect, 1.0));
  float hole = (1.0 - _Value) * (aspect + 1.5);
  return smoothstep(hole, hole + _Edge * 4.0 + 0.001, far + _Edge * 4.0 * _Value);
}
