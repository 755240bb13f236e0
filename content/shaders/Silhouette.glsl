// One colour, whatever light falls on it.
#state opaque depth cull
#fragment
vec4 Fragment() { return vec4(0.56, 0.14, 0.19, 1.0); }
