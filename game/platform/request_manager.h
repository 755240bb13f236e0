#pragma once
#include "engine/core/json.h"
#include "engine/net/request.h"

namespace platform {

// What a server answered, or why it did not.
template <class T>
struct SendResult {
  std::optional<T> Response;
  std::string Error;
};

// One of the game's own servers: takes forms and answers an object. Without an address nobody answers.
class RequestManager {
public:
  static constexpr int DefaultTimeout = 20;

  // Ends with "/". What is sent is the player's own, so only this machine may be asked without encryption.
  explicit RequestManager(std::string baseUrl = {});
  bool HasAddress() const { return !baseUrl.empty(); }

  template <class T>
  Task<SendResult<T>> SendAsync(std::string endPoint, NameValues fields, int timeout = DefaultTimeout) const {
    SendResult<T> result;
    auto response = co_await Post(endPoint, std::move(fields), timeout);
    if (response.result != Response::Ok) {
      result.Error = response.error;
      co_return result;
    }
    try {
      T answer;
      Fill(answer, ParseJson(response.body));
      result.Response = std::move(answer);
    } catch (const std::exception& error) {
      result.Error = "The answer can't be read: " + std::string(error.what());
    }
    co_return result;
  }

private:
  Completion<Response> Post(const std::string& endPoint, NameValues fields, int timeout) const;
  std::string baseUrl;
};

}  // namespace platform
