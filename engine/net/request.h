#pragma once
#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/async/task.h"

namespace engine {

using NameValues = std::vector<std::pair<std::string, std::string>>;  // in order

struct Response {
  enum Result { Ok, ConnectionError, ProtocolError, DataError };  // a status from 400 on is a protocol error
  Result result = Ok;
  std::string error;  // for people
  int status = 0;     // 0: nobody answered
  std::string body;
  NameValues headers;  // of the last answer, if there were redirects

  std::string_view Header(std::string_view name) const;  // in any case; empty when absent
};

// A question to a web server:  Response response = co_await request.Send();
// It always gets an answer, on the main thread. The log names what was sent, but never its values.
struct Request {
  enum Method { Get, Head, Post };
  std::string url;
  Method method = Get;
  NameValues headers;
  NameValues fields;  // posted as a form, or else the body as it is
  std::string body;
  int timeLimit = 20;           // in seconds; 0 for none
  bool followRedirects = true;  // else their status and "Location" are the answer
  // In bytes; the total is 0 while unknown.
  std::function<void(std::int64_t loaded, std::int64_t total)> progress;

  Completion<Response> Send() const;
};

}  // namespace engine
