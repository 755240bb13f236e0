// Shows the picture of a room where one of its things is seen: nothing stands before it or lies over the room.
#texture _Thing         how far away it is
#texture _Others        … and all else
#texture _Interface     what lies over the room
#fragment
vec4 Fragment() {
  vec2 pixel = 1.0 / vec2(textureSize(_Thing, 0));
  float seen = 0.0;
  for (int i = 0; i < 9; ++i) {
    vec2 at = uv + (vec2(i / 3, i % 3) - 1.0) * pixel;
    if (textureLod(_Thing, at, 0.0).r < textureLod(_Others, at, 0.0).r) seen += 1.0 / 9.0;
  }
  return vec4(Main(uv).rgb, 1.0) * (seen * (1.0 - textureLod(_Interface, uv, 0.0).a) * color.a);
}
