#pragma once
#include <httplib.h>

#include <thread>

namespace engine {

// A server in the process of a test. Its answers are set first, by Get and Post; then it opens. It is the last member
// of whoever has one, so that it ends before what its answers use.
struct TestServer : httplib::Server {
  std::string address;  // "http://127.0.0.1:1234/"

  TestServer() {
    set_keep_alive_max_count(1);  // or its end would wait for the clients
    set_tcp_nodelay(true);
  }
  ~TestServer() override {
    stop();
    if (thread.joinable()) thread.join();
  }
  void Open() {
    address = "http://127.0.0.1:" + std::to_string(bind_to_any_port("127.0.0.1")) + "/";
    thread = std::thread([this] { listen_after_bind(); });
    while (!is_running()) std::this_thread::yield();
  }

private:
  std::thread thread;
};

}  // namespace engine
