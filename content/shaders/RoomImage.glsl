// The finished picture of the world, on the screen.
#state opaque
#fragment
vec4 Fragment() {
  ivec2 size = textureSize(main_[0], 0);
  return vec4(texelFetch(main_[0], clamp(ivec2(uv * vec2(size)), ivec2(0), size - 1), 0).rgb, 1.0);
}
