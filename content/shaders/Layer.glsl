// A part of the interface that was drawn before, as large as the screen.
#fragment
vec4 Fragment() { return texelFetch(main_[0], ivec2(gl_FragCoord.xy), 0); }
