// The soft dark patch below people.
#state depth
#fragment
vec4 Fragment() {
  float away = length(uv - 0.5) * 2.0;
  float dark = 1.0 - smoothstep(0.25, 1.0, away);
  return vec4(vec3(0.16, 0.09, 0.2) * 0.42, 0.42) * dark * dark;
}
