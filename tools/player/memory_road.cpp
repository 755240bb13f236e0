#include <malloc.h>

#include <fstream>
#include <iostream>

#include "tools/player/command.h"

namespace {

double Resident() {
  std::ifstream status("/proc/self/status");
  double kilobytes = 0;
  for (std::string word; status >> word;)
    if (word == "VmRSS:") status >> kilobytes;
  return kilobytes / 1e3;
}

// Megabytes: allocated, and resident before and after what is free has gone back to the system, as the game does at
// rest.
const ::Command memory("memory", [](TestGame&, Words&) {
  auto now = mallinfo2();
  double before = Resident();
  malloc_trim(0);
  std::cout << "allocated " << static_cast<int>(static_cast<double>(now.uordblks + now.hblkhd) / 1e6) << ", resident "
            << static_cast<int>(before) << ", of which stay " << static_cast<int>(Resident()) << std::endl;
});

}  // namespace
