// Makes numbered pictures of drawings.
#include <fmt/format.h>

#include <chrono>
#include <filesystem>
#include <fstream>
#include <iostream>

#include "engine/core/json.h"
#include "tools/picture/import.h"

namespace fs = std::filesystem;
using namespace painting;

int main(int count, char** arguments) {
  for (int i = 1; i < count; ++i) {
    std::ifstream file(arguments[i]);
    std::string text{std::istreambuf_iterator<char>(file), {}};
    auto start = std::chrono::steady_clock::now();
    Import import(text);
    double ms = std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count();
    fmt::print("{} {} {} {:.0f} ms, {} segments, {} groups, {} palettes, scale {}, {} KB\n", arguments[i],
               import.Info.Title, import.Info.Size, ms, import.Image.Segments.size(), import.Image.Groups.size(),
               import.Image.Palettes.size(), import.MaxScale, Write(import.Image).size() / 1000);
    for (auto* list : {&import.Faults, &import.Notes})
      for (auto& fault : *list) fmt::print("  {}:{}: {}\n", arguments[i], fault.Line, fault.Text);
  }
}
