// The finished picture of the world, on the screen.
#state opaque
#fragment
vec4 Fragment() { return vec4(Main(uv).rgb, 1.0); }
