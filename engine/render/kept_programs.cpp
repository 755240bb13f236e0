/*
 * Keeps linked shader programs as files named by a hash of driver and text. A file holds the
 * driver's strings and the text, ended by a zero, then the binary's format and the binary itself.
 * Find compares that whole head before it hands the rest to the driver, and Add writes the same
 * layout, so the two must change together. Both need a current context, and Open must have named a
 * folder.
 */
#include "engine/render/kept_programs.h"

#include <GLES3/gl3.h>
#include <unistd.h>

#include <cstring>
#include <fstream>
#include <iterator>

namespace engine {
namespace {

namespace fs = std::filesystem;

fs::path folder;

// What a file begins with: whom and what it is for.
std::string Head(const std::string& text) {
  std::string head;
  for (GLenum name : {GL_VENDOR, GL_RENDERER, GL_VERSION})
    if (auto* part = reinterpret_cast<const char*>(glGetString(name))) head += part + std::string("\n");
  // The zero ends the text, so that a text is not taken for a longer one that begins alike.
  return head + text + '\0';
}

// Two heads may share a hash and so a file; Find then meets a foreign head and answers 0.
fs::path PathOf(const std::string& head) { return folder / std::to_string(std::hash<std::string>()(head)); }

}  // namespace

void KeptPrograms::Open(fs::path path) { folder = std::move(path); }

unsigned KeptPrograms::Find(const std::string& text) {
  if (folder.empty()) return 0;
  auto head = Head(text);
  std::ifstream file(PathOf(head), std::ios::binary);
  std::string kept{std::istreambuf_iterator<char>(file), {}};
  GLenum format = 0;
  auto start = head.size() + sizeof format;
  // An absent file reads as empty and fails here, as does one that ends before the binary.
  if (!kept.starts_with(head) || kept.size() <= start) return 0;
  std::memcpy(&format, &kept[head.size()], sizeof format);
  GLuint program = glCreateProgram();
  glProgramBinary(program, format, &kept[start], static_cast<GLsizei>(kept.size() - start));
  GLint ok = 0;
  glGetProgramiv(program, GL_LINK_STATUS, &ok);
  if (ok) return program;
  glDeleteProgram(program);  // the driver knows best whether it is its own
  return 0;
}

void KeptPrograms::Add(const std::string& text, unsigned program) {
  GLint length = 0;
  if (!folder.empty()) glGetProgramiv(program, GL_PROGRAM_BINARY_LENGTH, &length);
  if (length <= 0) return;  // not every driver gives them away
  std::string binary(static_cast<std::size_t>(length), 0);
  GLenum format = 0;
  glGetProgramBinary(program, length, &length, &format, binary.data());
  binary.resize(static_cast<std::size_t>(length));

  constexpr int Most = 500;  // drivers and shaders change: then all begins anew
  std::error_code error;
  if (std::distance(fs::directory_iterator(folder, error), {}) > Most) fs::remove_all(folder, error);
  fs::create_directories(folder, error);
  auto head = Head(text);
  auto path = PathOf(head), unfinished = path;
  unfinished += "~" + std::to_string(getpid());  // another game may write the same
  std::ofstream file(unfinished, std::ios::binary);
  file << head;
  file.write(reinterpret_cast<const char*>(&format), sizeof format);
  file << binary;
  file.close();
  // Under its final name a file appears complete or not at all, for readers in other processes
  // too.
  if (file) fs::rename(unfinished, path, error);
  if (!file || error) fs::remove(unfinished, error);
}

}  // namespace engine
