// What stands in a room. Light is reckoned at the corners of its triangles, from what RoomLight says. The alpha of a
// colour is gloss up to a half, and above that the light that the thing gives itself.
#like RoomLight
#global vec4 _RoomSize
#global vec4 _RoomFloor
#global vec4 _SunX
#global vec4 _SunY
#global vec4 _SunZ
#global vec4 _SunColor
#global vec4 _SunShine
#global vec4 _SunPool
#global vec4 _SunBeside
#global vec4 _RoomRoof
#global vec4 _SkyColor
#global vec4 _GroundColor
#global vec4 _SnowDirection
#global float _SnowSpread
#global vec4 _SnowColor
#global vec4 _SnowRimColor
#global float _SnowRimPower
#keyword GLOBAL_SNOW
#texture _SunMap
#texture _ShadeMap
#state opaque depth cull
#vertex
out vec4 light;  // and how bright a glossy thing shines
#ifdef WHITE
out float behind;
#endif
#ifdef GLOBAL_SNOW
out vec4 snow;  // its colour, and how much of it lies there
#endif

float InSun(vec3 p) {
  vec4 at = vec4(p, 1.0);
  vec3 s = vec3(dot(_SunX, at), dot(_SunY, at), dot(_SunZ, at));
  if (any(greaterThan(abs(s - 0.5), vec3(0.49)))) return 1.0;
  vec2 size = vec2(textureSize(_SunMap, 0));
  float lit = 0.0;
  for (int i = 0; i < 12; ++i) {
    float r = sqrt((float(i) + 0.5) / 12.0) * 0.0052, turn = float(i) * 2.4;
    vec2 nearest = texelFetch(_SunMap, ivec2((s.xy + r * vec2(cos(turn), sin(turn))) * size), 0).rg;
    lit += step(s.z - 0.0016, nearest.r + nearest.g / 255.0);
  }
  if (_SunBeside.x < 1.0 && p.z < _RoomSize.z + 0.12) {
    vec2 from = abs((s.xy - 0.5) * 2.0 * _RoomFloor.z - _SunPool.xy);
    vec2 inside = 1.0 - smoothstep(-0.08, 0.08, from - _SunPool.zw);
    if (_SunBeside.y > 0.0) inside *= smoothstep(_SunBeside.y, _SunBeside.y + 0.08, from);
    lit *= mix(_SunBeside.x, 1.12, inside.x * inside.y);
  }
  return lit / 12.0;
}

// Corners of the room get less light, and so does the floor below things.
float Open(vec3 p, vec3 n) {
  if (p.z > _RoomSize.z + 0.12) return 1.0;  // outside
  float open = 1.0 - 0.30 * exp(-max(p.y, 0.0) * 3.2) * (1.0 - max(n.y, 0.0));
  open *= 1.0 - 0.27 * exp(-max(_RoomSize.z - p.z, 0.0) * 2.4) * (1.0 - max(-n.z, 0.0));
  open *= 1.0 - 0.26 * exp(-max(_RoomSize.x - abs(p.x), 0.0) * 2.4) * (1.0 - abs(n.x));
  float under = max(_RoomSize.y - p.y, 0.0);
  if (_RoomRoof.y > 0.0) under = max(_RoomRoof.x + (_RoomSize.x - abs(p.x)) * _RoomRoof.y - p.y, 0.0) * 0.8;
  open *= 1.0 - 0.20 * exp(-under * 1.6);
  if (n.y > 0.9 && p.y < 0.08) open *= textureLod(_ShadeMap, (p.xz - _RoomFloor.xy) / _RoomFloor.z * 0.5 + 0.5, 0.0).r;
  return open;
}

vec3 Lamp(vec4 lamp, vec4 shine, vec3 p, vec3 n) {
  vec3 way = lamp.xyz - p;
  float far = max(length(way), 0.001), d = far / max(lamp.w, 0.1);
  return shine.rgb * (0.35 + 0.65 * max(dot(n, way / far), 0.0)) / (1.0 + d * d * 0.9);
}

// How much of the light of an opening comes to a point.
vec3 Opening(vec4 at, vec4 to, vec4 size, vec4 shine, vec3 p, vec3 n) {
  if (shine.r + shine.g + shine.b <= 0.0) return vec3(0.0);
  float far = (at.z - p.z) / -to.z;
  vec2 q = abs(p.xy - to.xy * far - at.xy) / size.xy;
  float soft = 0.1 * (1.0 + far * 0.25), edge = to.w > 0.5 ? length(q) : max(q.x, q.y);
  float lit = 1.0 - smoothstep(1.0 - soft, 1.0 + soft, edge);
  if (at.w > 0.5) lit *= smoothstep(0.0, 0.1 + soft, q.x) * smoothstep(0.0, 0.1 + soft, q.y);
  return far > 0.0 ? shine.rgb * max(dot(n, -to.xyz), 0.0) * lit : vec3(0.0);
}

void Vertex() {
#ifdef WHITE
  behind = Behind(position);
#endif
  normal = normalize(turn * normal);
  vec3 p = position - _RoomAt.xyz, n = normal;
  float lit = InSun(p + n * 0.012);
  bool ceiling = n.y < -0.95 && p.y > 2.0;  // the whole room lights it
  vec3 around = mix(_GroundColor.rgb, _SkyColor.rgb, ceiling ? 0.5 : n.y * 0.5 + 0.5);
  around += Lamp(_Lamp0, _LampColor0, p, n) + Lamp(_Lamp1, _LampColor1, p, n) + Lamp(_Lamp2, _LampColor2, p, n);
  vec3 sun = _SunColor.rgb * max(dot(n, -normalize(_SunZ.xyz)), 0.0) * lit;
  if (p.z > _RoomSize.z + 0.12) {
    around *= _RoomTone.y, sun *= _RoomTone.y;
  } else {
    around += Opening(_OpenAt0, _OpenTo0, _OpenSize0, _OpenColor0, p, n);
    around += Opening(_OpenAt1, _OpenTo1, _OpenSize1, _OpenColor1, p, n);
  }
  light = vec4((around * Open(p, n) + sun) * (ceiling ? 1.35 : 1.0), 0.0);
  // Glints, too, are reckoned here: in each pixel they would take a third of the time that people need.
  float shine = max(dot(n, _SunShine.xyz), 0.0), rim = 1.0 - max(dot(n, vec3(0.0, 0.1, -0.995)), 0.0);  // seen from before
  shine *= shine, shine *= shine, shine *= shine, shine *= shine, shine *= shine, shine *= shine;
  rim *= rim;
  light.a = shine * lit * 1.1 + rim * rim * 0.25;
#ifdef GLOBAL_SNOW
#ifdef ALIVE
  bool outside = false;  // they shake it off
#else
  bool outside = _RoomSize.z > 50.0 || p.z > _RoomSize.z + 0.12;
#endif
  float edge = 1.0 - _SnowSpread, facing = max(dot(n, _SnowDirection.xyz), 0.0);
  snow.rgb = mix(_SnowColor.rgb, _SnowRimColor.rgb, pow(1.0 - facing, _SnowRimPower));
  snow.a = outside ? smoothstep(edge, edge + 0.2, facing) : 0.0;
#endif
}

#fragment
in vec4 light;
#ifdef WHITE
in float behind;
#endif
#ifdef GLOBAL_SNOW
in vec4 snow;
#endif

vec4 Fragment() {
#ifdef MOVES
  vec4 paper = Main(_Part.xy + uv * _Part.zw);
#else
  vec4 paper = Main(uv);
#endif
  if (paper.a < 0.5) discard;  // letters
#ifdef FADES
  if (fract(52.98 * fract(dot(floor(gl_FragCoord.xy), vec2(0.0671, 0.00584)))) >= _Alpha) discard;
#endif
  vec3 own = color.rgb * paper.rgb;
  float gloss = color.a < 0.5 ? color.a * 2.0 : 0.0, glow = max(color.a * 2.0 - 1.0, 0.0), mark = 1.0;
#ifdef WHITE
  own = Painted(own, behind, gloss, glow, mark);
#endif
#ifdef GLOBAL_SNOW
  float cold = snow.a * (1.0 - glow);  // it melts on what shines
  own = mix(own, snow.rgb, cold);
  gloss *= 1.0 - cold;
#endif
  own *= own;
  vec3 c = own * light.rgb;
#ifdef GLOBAL_SNOW
  c /= mix(1.0, max(max(max(light.r, light.g), light.b) / 1.2, 1.0), cold);  // else it dazzles beside a lamp
#endif
  c += gloss * light.a * _SunColor.rgb;
  c = mix(c, own * 1.05, glow);
#ifdef CHOSEN
  float way = (world.y - _Chosen.x) / max(_Chosen.y - _Chosen.x, 0.01) - _Frame * 1.8 + 0.4;
  c += _ChosenColor.rgb * _ChosenColor.a * (0.55 * exp(-16.0 * way * way) + 0.12 * sin(3.14159 * _Frame));
#endif
  return vec4(sqrt(clamp(c / (1.0 + max(max(c.r, c.g), c.b) * 0.16) * _RoomTone.x, 0.0, 1.0)), mark);
}
