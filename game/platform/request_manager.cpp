#include "game/platform/request_manager.h"

namespace platform {

RequestManager::RequestManager(std::string url) {
  auto begins = [&](std::string_view start) { return url.starts_with(start); };
  if (url.empty() || begins("https://") || begins("http://127.0.0.1:") || begins("http://localhost:"))
    baseUrl = std::move(url);
  else Console::Error("The server's address must begin with https://, so it is not used: " + url);
  if (HasAddress() && !baseUrl.ends_with('/')) baseUrl += '/';
}

Completion<Response> RequestManager::Post(const std::string& endPoint, NameValues fields, int timeout) const {
  if (HasAddress())
    return Request{.url = baseUrl + endPoint,
                   .method = Request::Post,
                   .fields = std::move(fields),
                   .timeLimit = timeout < 0 ? DefaultTimeout : timeout}
        .Send();
  Completion<Response> nobody;
  nobody.Complete(Response{.result = Response::ConnectionError, .error = "There is no server"});
  return nobody;
}

}  // namespace platform
