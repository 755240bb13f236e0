// Makes the picture of a room out of what was drawn: the sky behind it, and lines around what can be bought, which has an
// alpha of a half. The fine picture gets the soft shade where things meet, light round lamps and dust in beams, too.
#value vec4 _Eye                  and how near things may be
#value vec4 _Right                half the picture at distance 1, and how far it reaches
#value vec4 _Up
#value vec4 _Ahead
#texture _Depth
#texture _Shade
#like RoomLight
#global vec4 _SkyTop
#global vec4 _SkyLow
#state opaque
#fragment

float Far(vec2 at) {
  float z = textureLod(_Depth, at, 0.0).r * 2.0 - 1.0;
  return 2.0 * _Eye.w * _Right.w / (_Right.w + _Eye.w - z * (_Right.w - _Eye.w));
}
vec3 Place(vec2 at) {  // from the eye
  at = at * 2.0 - 1.0;
  return _Ahead.xyz + _Right.xyz * at.x + _Up.xyz * at.y;
}

vec3 Sky() { return mix(_SkyLow.rgb, _SkyTop.rgb, smoothstep(_SkyLow.a, _SkyLow.a + 0.9, uv.y * 2.0 - 1.0)); }

#ifdef SHADE
// What is near closes off a part of the sky. Each pixel of sixteen looks elsewhere; together they know.
float Closed(vec2 here, vec2 step, float far) {
  vec3 p = Place(here) * far;
  vec2 x = vec2(step.x, 0.0), y = vec2(0.0, step.y);
  vec3 right = Place(here + x) * Far(here + x) - p, left = p - Place(here - x) * Far(here - x);
  vec3 up = Place(here + y) * Far(here + y) - p, down = p - Place(here - y) * Far(here - y);
  vec3 a = dot(right, right) < dot(left, left) ? right : left, b = dot(up, up) < dot(down, down) ? up : down;
  vec3 n = normalize(cross(a, b));
  if (dot(n, p) > 0.0) n = -n;
  vec2 size = vec2(length(_Right.xyz), length(_Up.xyz)) * 2.0, at = mod(floor(gl_FragCoord.xy), 4.0);
  float turn = (at.x * 4.0 + at.y) * 0.3927, within = fract((at.x + at.y * 4.0) * 0.4375);
  float sum = 0.0, radius = 0.34 / far;
  for (int i = 0; i < 12; ++i) {
    float r = radius * (float(i) + within) / 12.0, t = turn + float(i) * 2.4;
    vec2 other = here + r * vec2(cos(t), sin(t)) / size;
    vec3 v = Place(other) * Far(other) - p;
    float l = dot(v, v);
    sum += max(dot(v, n) - 0.008 - 0.0012 * far, 0.0) / (l + 0.004) * smoothstep(0.2, 0.02, l);
  }
  return clamp(1.0 - sum * 0.057, 0.25, 1.0);
}

vec4 Fragment() {
  // Depth is twice as fine: the middle of a pixel lies between four of its, and would take another one in each line.
  vec2 pixel = vec2(dFdx(uv.x), dFdy(uv.y)), here = uv + 0.25 * pixel;
  float far = Far(here), steps = far / _Right.w * 255.0;
  return vec4(Closed(here, pixel, far), floor(steps) / 255.0, fract(steps), 1.0);
}
#else
#ifdef FINE
// The nearer one of two neighbours has a line around it when it can be bought.
float Line(vec2 step, float own) {
  const vec2 ways[8] = vec2[8](vec2(1.3, 0.0), vec2(0.0, 1.3), vec2(-1.3, 0.0), vec2(0.0, -1.3), vec2(0.92, 0.92),
                               vec2(-0.92, 0.92), vec2(0.92, -0.92), vec2(-0.92, -0.92));
  float sum = 0.0, all = own;
  for (int i = 4; i < 8; ++i) all = min(all, Main(uv + ways[i] * step).a);
  if (all > 0.8) return 0.0;  // nothing to buy around here
  bool isOwn = own < 0.8;
  float far = Far(uv);
  for (int i = 0; i < 8; ++i) {
    bool marked = Main(uv + ways[i] * step).a < 0.8;
    float other = Far(uv + ways[i] * step), gap = 0.03 + far * 0.004;
    if (other < far - gap ? marked : other > far + gap ? isOwn : marked != isOwn) sum += 1.0;
  }
  return smoothstep(0.0, 3.5, sum);
}

float Open(vec2 step, float far) {
  float sum = 0.0, all = 0.0;
  for (int i = 0; i < 16; ++i) {
    vec4 shade = textureLod(_Shade, uv + vec2(float(i & 3) - 2.0, float(i >> 2) - 2.0) * step, 0.0);
    float other = (shade.g * 255.0 + shade.b) / 255.0 * _Right.w;
    float near = smoothstep(0.12, 0.04, abs(other - far)) + 0.001;
    sum += shade.r * near, all += near;
  }
  return sum / all;
}

float Through(vec4 open, vec4 to, vec4 size, vec3 p) {
  float t = (open.z - p.z) / -to.z;
  vec2 q = (p.xy - to.xy * t - open.xy) / size.xy;
  float soft = 0.12 * (1.0 + t * 0.25), edge = to.w > 0.5 ? length(q) : max(abs(q.x), abs(q.y));
  float lit = 1.0 - smoothstep(1.0 - soft, 1.0 + soft, edge);
  if (open.w > 0.5) lit *= smoothstep(0.0, 0.1 + soft, abs(q.x)) * smoothstep(0.0, 0.1 + soft, abs(q.y));
  return t > 0.0 ? lit : 0.0;
}
vec3 Beam(vec4 open, vec4 to, vec4 size, vec4 shine, vec3 eye, vec3 way) {
  if (shine.a <= 0.0) return vec3(0.0);
  // It is looked for only between its window and where it meets the floor, in each pixel at other places: no steps.
  vec3 end = eye + way, ahead = normalize(way);
  float deep = (open.y + size.y) * to.z / min(to.y, -0.1), slant = max(ahead.z, 0.1);
  float from = max(end.z - open.z, 0.0) / slant, until = min(min(length(way), 8.0), (end.z - open.z + deep) / slant);
  float dust = 0.0, part = max(until - from, 0.0) / 24.0;
  vec2 pixel = mod(floor(gl_FragCoord.xy), 4.0);
  float within = fract((pixel.x + pixel.y * 4.0) * 0.4375) + 0.03;
  for (int k = 0; k < 24; ++k) {
    vec3 at = end - ahead * (from + part * (float(k) + within));
    dust += Through(open, to, size, at) * smoothstep(-0.2, 0.9, at.y);
  }
  return shine.rgb * shine.a * dust * part;
}
vec3 Halo(vec4 lamp, vec4 shine, vec3 eye, vec3 way) {
  vec3 to = lamp.xyz - eye, ahead = normalize(way);
  float along = dot(to, ahead);
  vec3 off = to - ahead * along;
  float d = dot(off, off);
  return along < length(way) + 0.35 ? shine.rgb * (0.10 * exp(-d * 3.5) + 0.07 * exp(-d * 18.0)) : vec3(0.0);
}


vec4 Fragment() {
  vec2 pixel = vec2(dFdx(uv.x), dFdy(uv.y)), q = pixel * 0.25;
  vec4 drawn = Main(uv), far = vec4(Far(uv - q), Far(uv + q), Far(uv + vec2(q.x, -q.y)), Far(uv + vec2(-q.x, q.y)));
  float sky = dot(step(vec4(_Right.w * 0.99), far), vec4(0.25));
  vec3 c = drawn.rgb * mix(1.0, sqrt(Open(pixel, Far(uv))), 0.85);
  vec3 eye = _Eye.xyz - _RoomAt.xyz, way = Place(uv) * min(min(far.x, far.y), min(far.z, far.w));
  vec3 air = Beam(_OpenAt0, _OpenTo0, _OpenSize0, _OpenColor0, eye, way);
  air += Beam(_OpenAt1, _OpenTo1, _OpenSize1, _OpenColor1, eye, way);
  air += _RoomTone.z * (Halo(_Lamp0, _LampColor0, eye, way) + Halo(_Lamp1, _LampColor1, eye, way) +
                        Halo(_Lamp2, _LampColor2, eye, way));
  c = sqrt(c * c + air * (1.0 - sky)) + sky * Sky();
  return vec4(mix(c, vec3(0.557, 0.51, 0.651), Line(pixel, drawn.a)), 1.0);
}
#else
// While the camera moves; software takes both ways of an "if", so that this one is a program of its own.
vec4 Fragment() {
  ivec2 at = ivec2(gl_FragCoord.xy);
  vec4 drawn = texelFetch(main_[0], at, 0);
  float beside = texelFetch(main_[0], min(at + 1, textureSize(main_[0], 0) - 1), 0).a, z = texelFetch(_Depth, at, 0).r;
  vec3 c = z < 1.0 ? drawn.rgb * 0.96 : Sky();  // about as dark as the fine picture is by its soft shade
  return vec4(mix(c, vec3(0.557, 0.51, 0.651), step(0.3, abs(beside - drawn.a))), 1.0);
}
#endif
#endif
