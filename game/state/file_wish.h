#pragma once
#include <cstdint>
#include <optional>
#include <string>

namespace state {

// What is to become of a file that a player owns. Workers carry wishes out in any order, but the latest one counts.
// What the device doesn't take waits, and the GameStateController repeats it together with the state.
class FileWish {
public:
  explicit FileWish(std::string path);
  // Any thread.
  void Write(const std::string& content) const;
  void Delete() const;

  static std::optional<std::string> Read(const std::string& path);  // what waits to be written counts as there
  static bool AnyWaits();
  static bool Repeat();  // false: some still wait

private:
  template <class Act>
  void Fulfil(Act act) const;
  std::string path;
  std::uint64_t turn;
};

}  // namespace state
