#pragma once
#include <cstdint>
#include <string>

namespace painting {

// What is to become of a file. Workers carry wishes out in any order, but the latest one counts.
class FileWish {
public:
  explicit FileWish(std::string path);
  // Any thread.
  void Write(const std::string& content) const;
  void Delete() const;

private:
  template <class Act>
  void Fulfil(Act act) const;
  std::string path;
  std::uint64_t turn;
};

}  // namespace painting
