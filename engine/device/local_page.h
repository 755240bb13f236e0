#pragma once
#include <future>
#include <string>

#include "engine/async/task.h"

namespace engine {

// A page that browsers on this device find while it lives, and by which another page hands something to the program.
// Any program and any page can come there: only who knows the password is heard, and calls the program to the front.
class LocalPage {
public:
  // Both are its own: the text is shown, and the visitor brings the password in his address, as "state=7".
  LocalPage(const std::string& text, const std::string& password);  // throws when there is no way to
  ~LocalPage();
  const std::string& Address() const { return address; }  // "http://127.0.0.1:1234/"
  Task<std::string> Visit();                              // what stands behind the question mark

private:
  struct Door {
    int id;
    ~Door();
  } door;
  std::string address;
  std::future<std::string> visit;  // ends first: it waits at the door
};

}  // namespace engine
