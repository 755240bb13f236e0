/*
 * Serves one small page at a free port of this device and waits for a browser that brings the
 * password in its query. The constructor opens the socket and runs WaitForVisit on a thread of its
 * own, whose result reaches Visit through a future. The destructor shuts the socket down, which
 * wakes that thread; the future then waits for its end, and only after that Door closes the
 * socket.
 */
#include "engine/device/local_page.h"

#include <arpa/inet.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <cstring>
#include <stdexcept>

#include "engine/async/waits.h"
#include "engine/device/window.h"

namespace engine {
namespace {

// The first line is "GET /?code=7&state=ab HTTP/1.1". Browsers also come in advance, and say nothing; whoever takes his
// time is nobody, and the end of the page ends it at once.
std::string ReadHead(int visitor, int door) {
  using Clock = std::chrono::steady_clock;
  constexpr std::size_t Most = 64 << 10;
  std::string head;
  char part[4096];
  // No events are asked of the door, so other visitors don't disturb; poll still reports that it
  // was shut down.
  pollfd both[] = {{.fd = visitor, .events = POLLIN}, {.fd = door}};
  for (auto end = Clock::now() + std::chrono::seconds(1); head.find("\r\n\r\n") == head.npos;) {
    // The second is for the whole head, so sending it bit by bit gains no time.
    auto left = std::chrono::duration_cast<std::chrono::milliseconds>(end - Clock::now()).count();
    if (left <= 0 || head.size() > Most || ::poll(both, 2, static_cast<int>(left)) <= 0 || both[1].revents) return {};
    auto size = ::recv(visitor, part, sizeof part, 0);
    if (size <= 0) return {};
    head.append(part, static_cast<std::size_t>(size));
  }
  return head;
}

std::string WaitForVisit(int door, const std::string& answer, const std::string& password) {
  // After the shutdown accept4 fails and ends the loop. Each continue passes the close in this
  // line; the visit that is answered closes its own.
  for (int visitor; (visitor = ::accept4(door, nullptr, nullptr, SOCK_CLOEXEC)) >= 0; ::close(visitor)) {
    constexpr std::string_view Start = "GET /?";
    auto head = ReadHead(visitor, door);
    if (!head.starts_with(Start)) continue;
    auto query = head.substr(Start.size(), head.find_first_of(" \r", Start.size()) - Start.size());
    // The added "&" make whole parameters match: "state=7" is found in "code=1&state=7", but not
    // in "state=77".
    if (("&" + query + "&").find("&" + password + "&") == query.npos) continue;
    ::send(visitor, answer.data(), answer.size(), MSG_NOSIGNAL);
    ::close(visitor);
    Window::ComeForward();  // a game that was put aside does nothing else
    return query;
  }
  return {};
}

}  // namespace

LocalPage::Door::~Door() { ::close(id); }

LocalPage::LocalPage(const std::string& text, const std::string& password)
    : door{::socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0)} {
  sockaddr_in here{.sin_family = AF_INET, .sin_addr = {htonl(INADDR_LOOPBACK)}};  // at any door that is free
  auto* place = reinterpret_cast<sockaddr*>(&here);
  socklen_t size = sizeof here;
  // The port was left at 0, so bind picks one and getsockname writes it into here for the address.
  if (::bind(door.id, place, size) != 0 || ::listen(door.id, 8) != 0 || ::getsockname(door.id, place, &size) != 0)
    throw std::runtime_error(std::string("Browsers can't come here: ") + std::strerror(errno));
  address = "http://127.0.0.1:" + std::to_string(ntohs(here.sin_port)) + "/";
  auto page = "<!DOCTYPE html><meta charset=utf-8><title>" + text + "</title><h1 align=center>" + text + "</h1>";
  auto answer = "HTTP/1.1 200 OK\r\nContent-Type: text/html\r\nConnection: close\r\nContent-Length: " +
                std::to_string(page.size()) + "\r\n\r\n" + page;
  visit = std::async(std::launch::async, WaitForVisit, door.id, std::move(answer), password);
}

LocalPage::~LocalPage() { ::shutdown(door.id, SHUT_RDWR); }

Task<std::string> LocalPage::Visit() {
  // Asks without waiting, so that other tasks go on meanwhile.
  co_await Until([this] { return visit.wait_for(std::chrono::seconds(0)) == std::future_status::ready; });
  // get empties the future, so one page has one Visit.
  co_return visit.get();
}

}  // namespace engine
