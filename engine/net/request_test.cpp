#include "engine/net/request.h"

#include <gtest/gtest.h>

#include "engine/async/worker.h"
#include "engine/core/console.h"
#include "engine/net/testing.h"

using namespace engine;

namespace {

struct Requests : testing::Test {
  TestServer server;
  const std::string& root = server.address;

  Requests() {
    server.Get("/hello", [](auto&, auto& response) {
      response.set_header("X-First", "  one ");
      response.set_content("hello", "text/plain");
    });
    server.Get("/moved", [](auto&, auto& response) { response.set_redirect("/hello", 301); });
    server.Get("/slow", [](auto&, auto&) { std::this_thread::sleep_for(std::chrono::milliseconds(1100)); });
    server.Get("/big", [](auto&, auto& response) { response.set_content(std::string(3'000'000, 'x'), "text/plain"); });
    server.Post("/echo", [](auto& request, auto& response) {
      response.set_content(request.get_header_value("Content-Type") + "|" + request.get_header_value("X-Evil") + "|" +
                               request.get_header_value("X-Two") + "|" + request.body,
                           "text/plain");
    });
    server.Open();
  }

  static Response Send(const Request& request) {
    Response response;
    bool done = false;
    Detach([](const Request& request, Response& response, bool& done) -> Task<> {
      response = co_await request.Send();
      done = IsMainThread();
    }(request, response, done));
    for (int tries = 0; tries < 10'000 && !done; ++tries) {
      RunPosts();
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    EXPECT_TRUE(done);
    return response;
  }
};

}  // namespace

TEST_F(Requests, AreAnswered) {
  auto response = Send({root + "hello"});
  EXPECT_EQ(response.result, Response::Ok);
  EXPECT_EQ(response.status, 200);
  EXPECT_EQ(response.body, "hello");
  EXPECT_EQ(response.Header("x-fIRST"), "one");
  EXPECT_EQ(response.Header("X-None"), "");

  response = Send({.url = root + "hello", .method = Request::Head});
  EXPECT_EQ(response.status, 200);
  EXPECT_EQ(response.Header("content-length"), "5");
  EXPECT_EQ(response.body, "");
}

TEST_F(Requests, PostFormsAndBytes) {
  auto response = Send({.url = root + "echo",
                        .method = Request::Post,
                        .headers = {{"X-Two", "a\r\nX-Evil: b"}},
                        .fields = {{"z", "1 & ü=%"}, {"a", ""}}});
  EXPECT_EQ(response.body, "application/x-www-form-urlencoded||a  X-Evil: b|z=1%20%26%20%C3%BC%3D%25&a=");
  std::string bytes("\0\x1f\xff", 3);
  EXPECT_EQ(Send({.url = root + "echo", .method = Request::Post, .body = bytes}).body,
            "application/octet-stream|||" + bytes);
  EXPECT_EQ(
      Send({.url = root + "echo", .method = Request::Post, .headers = {{"content-type", "a/b"}}, .body = "x"}).body,
      "a/b|||x");
}

TEST_F(Requests, TellWhatWentWrong) {
  auto response = Send({root + "nowhere"});
  EXPECT_EQ(response.result, Response::ProtocolError);
  EXPECT_EQ(response.status, 404);
  EXPECT_NE(response.Header("content-length"), "");

  auto elsewhere = "http://localhost:80@" + root.substr(std::string_view("http://").size()) + "hello";
  for (std::string url : {"http://127.0.0.1:1/", "file:///etc/passwd", "no address", elsewhere.c_str()}) {
    response = Send({url});
    EXPECT_EQ(response.result, Response::ConnectionError) << url;
    EXPECT_EQ(response.status, 0);
    EXPECT_NE(response.error, "");
  }
  EXPECT_EQ(Send({.url = root + "slow", .timeLimit = 1}).result, Response::ConnectionError);
}

TEST_F(Requests, FollowRedirectsUnlessTheCallerWantsThem) {
  auto response = Send({root + "moved"});
  EXPECT_EQ(response.body, "hello");
  EXPECT_EQ(response.Header("Location"), "");
  response = Send({.url = root + "moved", .followRedirects = false});
  EXPECT_EQ(response.status, 301);
  EXPECT_EQ(response.Header("Location"), "/hello");
}

TEST_F(Requests, TellTheirProgressAndNoSecrets) {
  std::string log;
  auto listening = Console::Written().Subscribe([&](const LogEntry& entry) { log += entry.text; });
  std::int64_t last = 0, whole = 0;
  Request request{root + "big?token=secret"};
  request.progress = [&](std::int64_t loaded, std::int64_t total) {
    EXPECT_GE(loaded, last);
    last = loaded;
    whole = total;
  };
  EXPECT_EQ(Send(request).body.size(), 3'000'000u);
  EXPECT_EQ(last, 3'000'000);
  EXPECT_EQ(whole, 3'000'000);
  Send({.url = "http://me:secret@127.0.0.1:1/x", .method = Request::Post, .fields = {{"id", "secret"}}});
  EXPECT_NE(log.find("/big"), log.npos);
  EXPECT_NE(log.find("id: 6"), log.npos);
  EXPECT_EQ(log.find("secret"), log.npos) << log;
}
