/*
 * Uploads triangles once and draws them again as often as asked, each time with a single call. The
 * constructor leaves program, buffers and blending bound, and Draw relies on that, so no other
 * drawing should come between. An OpenGL context must be current from the constructor to the
 * destructor.
 */
#pragma once
#include <GLES3/gl3.h>

#include <span>

#include "engine/render/renderer.h"

// Triangles in their own colours, drawn by nothing but OpenGL into whatever is current: what drawing costs at least.
class PlainDraw {
public:
  // The data is copied into OpenGL's buffers here, so the spans need not outlive the constructor.
  PlainDraw(std::span<const engine::Vertex> vertices, std::span<const std::uint32_t> indices,
            const engine::Matrix& camera)
      : count(static_cast<GLsizei>(indices.size())) {
    using engine::Vertex;
    auto compile = [](GLenum kind, const char* text) {
      GLuint shader = glCreateShader(kind);
      glShaderSource(shader, 1, &text, nullptr);
      glCompileShader(shader);
      return shader;
    };
    program = glCreateProgram();
    // The version must stand at the very start of a shader, so the raw string begins with it and
    // not with a line break.
    glAttachShader(program, compile(GL_VERTEX_SHADER, R"(#version 300 es
    uniform mat4 camera;
    layout(location = 0) in vec3 position;
    layout(location = 1) in vec4 tint;
    out vec4 color;
    void main() { color = tint; gl_Position = camera * vec4(position, 1.0); })"));
    glAttachShader(program, compile(GL_FRAGMENT_SHADER, R"(#version 300 es
    precision mediump float;
    in vec4 color;
    out vec4 target;
    void main() { target = color; })"));
    glLinkProgram(program);
    glGenVertexArrays(1, &array);
    glBindVertexArray(array);
    glGenBuffers(2, buffers);
    glBindBuffer(GL_ARRAY_BUFFER, buffers[0]);
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(vertices.size() * sizeof(Vertex)), vertices.data(),
                 GL_STATIC_DRAW);
    // The vertex array remembers this binding, so it has to be bound before.
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, buffers[1]);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(indices.size() * 4), indices.data(), GL_STATIC_DRAW);
    glEnableVertexAttribArray(0);
    // The null pointer means offset 0: the position must be the first member of Vertex.
    glVertexAttribPointer(0, 3, GL_FLOAT, false, sizeof(Vertex), nullptr);
    glEnableVertexAttribArray(1);
    // Four bytes, scaled so that 255 becomes 1.0 in the shader.
    glVertexAttribPointer(1, 4, GL_UNSIGNED_BYTE, true, sizeof(Vertex),
                          reinterpret_cast<void*>(offsetof(Vertex, color)));
    // A uniform is set on the program in use, so this comes before the camera.
    glUseProgram(program);
    glUniformMatrix4fv(glGetUniformLocation(program, "camera"), 1, false, camera.m.data());
    glEnable(GL_BLEND);
    // Expects colours already multiplied by their alpha.
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    Draw();  // the first one translates the shaders
  }
  ~PlainDraw() {
    glDeleteProgram(program);
    glDeleteBuffers(2, buffers);
    glDeleteVertexArrays(1, &array);
  }
  // A copy would delete the same OpenGL objects a second time.
  PlainDraw(const PlainDraw&) = delete;

  void Draw() {
    glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT);
    glDrawElements(GL_TRIANGLES, count, GL_UNSIGNED_INT, nullptr);
    // Waits until the drawing is done; without it the loop would time little more than the handing
    // over of commands.
    glFinish();
  }

private:
  GLsizei count;
  GLuint program, array, buffers[2];
};
