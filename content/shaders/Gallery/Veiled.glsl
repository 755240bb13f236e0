// As far as a group of the interface is to be seen: a value for all shaders, which a view sets.
#global float _GalleryVeil
#fragment
vec4 Fragment() { return Premultiplied(color) * step(uv.x, _GalleryVeil); }
