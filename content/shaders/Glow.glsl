// Light in the air around a lamp: a sheet that faces the viewer, in its own colour.
#state depth
#fragment
vec4 Fragment() {
  float near = 1.0 - smoothstep(0.0, 1.0, length(uv - 0.5) * 2.0);
  return vec4(color.rgb * near * near * 0.55, 0.0);
}
