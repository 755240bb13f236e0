// The number of a region. The alpha of its colour is no opacity but its size among all numbers: 0 is the smallest, which
// shows last when the player zooms in. Below 0 it is hidden.
#global float _CameraDistance

#vertex
void Vertex() { if (color.a < _CameraDistance - 0.1) position = vec3(0.0); }

#fragment
vec4 Fragment() {
  float soft = GlyphPixel();
  float height = pixel * 108.0 / soft;  // of a line, in pixels of the interface: digits are 0.75 as high
  float seen = smoothstep(20.0, 26.0, height) * smoothstep(_CameraDistance - 0.1, _CameraDistance, color.a);
  return vec4(color.rgb, 1.0) * clamp(Glyph(uv) / soft + 0.5, 0.0, 1.0) * seen;
}
