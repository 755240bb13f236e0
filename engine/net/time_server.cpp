#include "engine/net/time_server.h"

#include <netdb.h>
#include <sys/socket.h>
#include <unistd.h>

#include <array>

#include "engine/async/at_most.h"
#include "engine/async/wait_outside.h"
#include "engine/async/worker.h"

namespace engine {

static std::optional<std::int64_t> Ask(const std::string& address, int secondsToWait) {
  auto colon = address.find(':');
  addrinfo wanted{.ai_socktype = SOCK_DGRAM}, *found = nullptr;
  auto port = colon == address.npos ? "123" : address.substr(colon + 1);
  if (getaddrinfo(address.substr(0, colon).c_str(), port.c_str(), &wanted, &found)) return {};
  int server = -1;
  for (auto* at = found; at && server < 0; at = at->ai_next) {  // there may be no way to one of them: only IPv6, say
    server = socket(at->ai_family, SOCK_DGRAM, 0);
    if (connect(server, at->ai_addr, at->ai_addrlen) != 0) close(std::exchange(server, -1));
  }
  freeaddrinfo(found);
  if (server < 0) return {};
  timeval limit{.tv_sec = secondsToWait};
  setsockopt(server, SOL_SOCKET, SO_RCVTIMEO, &limit, sizeof limit);
  std::array<std::uint8_t, 48> packet{27};  // a question of a client, version 3
  constexpr auto Size = static_cast<ssize_t>(packet.size());
  bool isAnswered =
      send(server, packet.data(), packet.size(), 0) == Size && recv(server, packet.data(), packet.size(), 0) == Size;
  close(server);
  std::int64_t since1900 = 0;
  for (int i = 40; i < 44; ++i) since1900 = since1900 << 8 | packet[i];
  constexpr std::int64_t Until1970 = 2208988800;
  if (!isAnswered || since1900 <= Until1970) return {};
  return since1900 - Until1970;
}

Task<std::optional<std::int64_t>> AskTimeServer(std::string address, int secondsToWait) {
  auto answer = OnWorker([address, secondsToWait] {
    WaitOutside others;  // go on
    return Ask(address, secondsToWait);
  });
  co_await AtMost(secondsToWait, answer);  // whoever is asked for its address may think about that for much longer
  co_return answer.IsOver() ? answer.Take() : std::nullopt;
}

}  // namespace engine
