// Darkness comes from the edges and leaves a round hole.
#like PostEffects/Hole
#fragment
vec4 Fragment() { return vec4(Main(uv).rgb * (1.0 - Outside()), 1.0); }
