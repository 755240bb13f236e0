#pragma once
#include <functional>
#include <memory>
#include <string>
#include <string_view>

namespace engine {

// A page that browsers on this device find while it lives, and by which other pages hand something to the program.
// Whoever comes to it calls the program to the front.
class LocalPage {
public:
  // Called on the main thread with what stands behind the question mark. Any program here may come, with anything.
  using Visited = std::function<void(std::string_view query)>;

  LocalPage(std::string text, Visited visited);  // throws when there is no way to
  ~LocalPage();
  LocalPage(const LocalPage&) = delete;
  const std::string& Address() const { return address; }  // "http://127.0.0.1:1234/"

private:
  struct Door;
  std::shared_ptr<Visited> visited;
  std::shared_ptr<Door> door;
  std::string address;
};

}  // namespace engine
