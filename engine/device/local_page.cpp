#include "engine/device/local_page.h"

#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>

#include <cstring>
#include <stdexcept>
#include <thread>

#include "engine/async/worker.h"
#include "engine/device/window.h"

namespace engine {

struct LocalPage::Door {
  int id;
  ~Door() { ::close(id); }
};

static std::string ReadHead(int visitor) {
  std::string head;
  char part[4096];
  while (head.find("\r\n\r\n") == head.npos && head.size() < 64 << 10) {
    auto size = ::recv(visitor, part, sizeof part, 0);
    if (size <= 0) return {};
    head.append(part, static_cast<std::size_t>(size));
  }
  return head;
}

LocalPage::LocalPage(std::string text, Visited visited)
    : visited(std::make_shared<Visited>(std::move(visited))),
      door(new Door{::socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0)}) {
  sockaddr_in here{.sin_family = AF_INET, .sin_addr = {htonl(INADDR_LOOPBACK)}};  // at any door that is free
  auto* place = reinterpret_cast<sockaddr*>(&here);
  socklen_t size = sizeof here;
  if (::bind(door->id, place, size) != 0 || ::listen(door->id, 8) != 0 || ::getsockname(door->id, place, &size) != 0)
    throw std::runtime_error(std::string("Browsers can't come here: ") + std::strerror(errno));
  address = "http://127.0.0.1:" + std::to_string(ntohs(here.sin_port)) + "/";

  auto page = "<!DOCTYPE html><meta charset=utf-8><title>Vantorell</title><h1 align=center>" + text + "</h1>";
  auto answer = "HTTP/1.1 200 OK\r\nContent-Type: text/html\r\nConnection: close\r\nContent-Length: " +
                std::to_string(page.size()) + "\r\n\r\n" + page;
  auto listen = [door = door, answer = std::move(answer), heard = std::weak_ptr(this->visited)] {
    for (int visitor; (visitor = ::accept4(door->id, nullptr, nullptr, SOCK_CLOEXEC)) >= 0; ::close(visitor)) {
      timeval patience{.tv_sec = 1};  // browsers also come in advance, and say nothing
      ::setsockopt(visitor, SOL_SOCKET, SO_RCVTIMEO, &patience, sizeof patience);
      auto head = ReadHead(visitor);  // "GET /?code=7&state=ab HTTP/1.1"
      if (!head.starts_with("GET /")) continue;
      ::send(visitor, answer.data(), answer.size(), MSG_NOSIGNAL);
      auto target = head.substr(4, head.find_first_of(" \r", 4) - 4);
      auto mark = std::min(target.find('?'), target.size() - 1);
      Post([heard, query = target.substr(mark + 1)] {
        if (auto visited = heard.lock()) (*visited)(query);
      });
      Window::ComeForward();  // a game that was put aside does nothing else
    }
  };
  std::thread(std::move(listen)).detach();  // it may still be waiting for a visitor's word
}

LocalPage::~LocalPage() { ::shutdown(door->id, SHUT_RDWR); }

}  // namespace engine
