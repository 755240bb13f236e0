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

void Cover(vec4 spot, float ripple, inout float done, inout float rim) {
  float d = length(world - spot.xyz) + ripple;
  done = max(done, smoothstep(spot.w + 0.012, spot.w - 0.012, d));
  rim = max(rim, smoothstep(0.1, 0.0, abs(d - spot.w + 0.05)));
}

vec3 Painted(vec3 own, inout float gloss, inout float glow, inout float mark) {
  float ripple = 0.05 * sin(world.x * 9.0 + world.y * 7.0) + 0.04 * sin(world.y * 15.0 + world.z * 11.0);
  float done = 0.0, rim = 0.0;
  if (_Creeps > 0.5) {
    vec4 spots[12] = vec4[12](
        _Paint0, _Paint1, _Paint2, _Paint3, _Paint4, _Paint5,
        _Paint6, _Paint7, _Paint8, _Paint9, _Paint10, _Paint11);
    for (int i = 0; i < 12; ++i) if (spots[i].w > 0.0) Cover(spots[i], ripple, done, rim);
  }
#ifdef FLOOD
  Cover(vec4(_Touched.xyz, _Frame * _Touched.w), ripple, done, rim);
#endif
  rim *= step(0.5, done);
  vec3 white = mix(vec3(0.985, 0.972, 0.962) * (0.89 + 0.11 * dot(own, vec3(0.3, 0.59, 0.11))), own, 0.05);
  gloss = max(gloss, 0.3 * rim) * done;
  glow *= done;
  mark = _Line > 0.5 ? 0.5 : 1.0;
  return mix(white, own * (1.0 + 0.16 * rim), done);
}
#like Room
