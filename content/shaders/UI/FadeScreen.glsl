// Darkens the screen but for the pixels that highlighted things have marked.
#state outside=2

#fragment
vec4 Fragment() { return Main(uv) * Premultiplied(color); }
