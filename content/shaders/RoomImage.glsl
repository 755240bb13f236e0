// The finished picture of the world, on the screen.
#state opaque
#fragment
vec4 Fragment() { return vec4(texelFetch(main_[0], ivec2(uv * vec2(textureSize(main_[0], 0))), 0).rgb, 1.0); }
