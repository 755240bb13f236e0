// Writes content for a server, and an installation that brings a part of it and fetches the rest.
//
//   publish CONTENT SERVER [INSTALLATION ADDRESS]
#include <iostream>

#include "engine/assets/publish.h"

int main(int count, char** arguments) try {
  if (count != 3 && count != 5) {
    std::cerr << "usage: publish CONTENT SERVER [INSTALLATION ADDRESS]\n";
    return 2;
  }
  auto list = engine::Publish(arguments[1], arguments[2]);
  if (count == 5) engine::Install(arguments[1], std::move(list), arguments[3], arguments[4]);
} catch (const std::exception& error) {
  std::cerr << "publish: " << error.what() << '\n';
  return 1;
}
