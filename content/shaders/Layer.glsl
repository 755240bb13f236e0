// A picture that was drawn before, as large as the screen.
#value float _Opacity 1
#fragment
vec4 Fragment() { return texelFetch(main_[0], ivec2(gl_FragCoord.xy), 0) * _Opacity; }
