#include "engine/net/time_server.h"

#include <netdb.h>
#include <sys/socket.h>
#include <unistd.h>

#include <array>

#include "engine/async/worker.h"

namespace engine {

static std::optional<std::int64_t> Ask(const std::string& address, int secondsToWait) {
  auto colon = address.find(':');
  addrinfo wanted{.ai_family = AF_INET, .ai_socktype = SOCK_DGRAM}, *found = nullptr;
  auto port = colon == address.npos ? "123" : address.substr(colon + 1);
  if (getaddrinfo(address.substr(0, colon).c_str(), port.c_str(), &wanted, &found)) return {};
  int server = socket(AF_INET, SOCK_DGRAM, 0);
  timeval limit{.tv_sec = secondsToWait};
  setsockopt(server, SOL_SOCKET, SO_RCVTIMEO, &limit, sizeof limit);
  std::array<std::uint8_t, 48> packet{27};  // a question of a client, version 3
  constexpr auto Size = static_cast<ssize_t>(packet.size());
  bool isAnswered = connect(server, found->ai_addr, found->ai_addrlen) == 0 &&
                    send(server, packet.data(), packet.size(), 0) == Size &&
                    recv(server, packet.data(), packet.size(), 0) == Size;
  close(server);
  freeaddrinfo(found);
  std::int64_t since1900 = 0;
  for (int i = 40; i < 44; ++i) since1900 = since1900 << 8 | packet[i];
  constexpr std::int64_t Until1970 = 2208988800;
  if (!isAnswered || since1900 <= Until1970) return {};
  return since1900 - Until1970;
}

Task<std::optional<std::int64_t>> AskTimeServer(std::string address, int secondsToWait) {
  co_return co_await OnWorker([address, secondsToWait] { return Ask(address, secondsToWait); });
}

}  // namespace engine
