// What is white until paint comes over it. A tenth of its own lightness shows through, so that not all whites are one.
#define WHITE
#value float _Creeps              the paint of things around creeps over it
#value float _Frame               how far paint has flooded it from the touched point, when FLOOD is defined
#value float _Line                there is a line around it
#global vec4 _Touched
#global vec4 _Paint0
#global vec4 _Paint1
#global vec4 _Paint2
#global vec4 _Paint3
#global vec4 _Paint4
#global vec4 _Paint5
#global vec4 _Paint6
#global vec4 _Paint7
#global vec4 _Paint8
#global vec4 _Paint9
#global vec4 _Paint10
#global vec4 _Paint11

// How far behind the edge of the nearest paint a point lies. Reckoned at corners.
float Behind(vec3 at) {
  vec4 spots[12] = vec4[12](
      _Paint0, _Paint1, _Paint2, _Paint3, _Paint4, _Paint5,
      _Paint6, _Paint7, _Paint8, _Paint9, _Paint10, _Paint11);
  float behind = -9.0;
  if (_Creeps > 0.5)
    for (int i = 0; i < 12; ++i) behind = max(behind, spots[i].w - length(at - spots[i].xyz));
  return behind;
}

vec3 Painted(vec3 own, float behind, inout float gloss, inout float glow, inout float mark) {
#ifdef FLOOD
  behind = _Frame * _Touched.w - length(world - _Touched.xyz);
#endif
  mark = _Line > 0.5 ? 0.5 : 1.0;
  if (behind > 0.25) return own;
  behind -= 0.05 * sin(world.x * 9.0 + world.y * 7.0) + 0.04 * sin(world.y * 15.0 + world.z * 11.0);
  float done = smoothstep(-0.012, 0.012, behind), rim = smoothstep(0.1, 0.0, abs(behind - 0.05)) * step(0.5, done);
  vec3 white = mix(vec3(0.985, 0.972, 0.962) * (0.89 + 0.11 * dot(own, vec3(0.3, 0.59, 0.11))), own, 0.05);
  gloss = max(gloss, 0.3 * rim) * done;
  glow *= done;
  return mix(white, own * (1.0 + 0.16 * rim), done);
}
#like Room
