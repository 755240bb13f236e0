/*
 * Posts forms to one server under a base address that is checked once, on construction; a refused
 * address leaves the manager as if it had none.
 */
#include "game/platform/request_manager.h"

#include "engine/net/safe_address.h"

namespace platform {

RequestManager::RequestManager(std::string url) {
  if (url.empty() || IsSafe(url)) baseUrl = std::move(url);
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
  // Already completed, so whoever awaits it gets an error at once instead of waiting for an
  // answer.
  Completion<Response> nobody;
  nobody.Complete(Response{.result = Response::ConnectionError, .error = "There is no server"});
  return nobody;
}

}  // namespace platform
