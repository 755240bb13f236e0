#pragma once
#include <filesystem>
#include <string>

namespace engine {

// Shaders as the graphics driver has translated them, in a folder that outlives the program: translating the first one
// takes longer than all else before the first picture. They are good for the same driver and text only, and anybody may
// delete them.
struct KeptPrograms {
  static void Open(std::filesystem::path folder);  // until then nothing is kept

  // Programs of OpenGL; 0 when there is none.
  static unsigned Find(const std::string& text);
  static void Add(const std::string& text, unsigned program);
};

}  // namespace engine
