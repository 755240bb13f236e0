// The picture goes dark.
#value float _Value
#fragment
vec4 Fragment() { return vec4(Main(uv).rgb * (1.0 - _Value), 1.0); }
