#pragma once
#include "engine/net/request.h"

namespace engine {

// A file of any size, for any thread. More than so many bytes end it, as do so many seconds without one. The answer
// comes on the network's thread, which has others to serve.
void FetchFile(const std::string& url, std::size_t most, int silenceLimit, std::function<void(Response)> answered);

// The whole program waits: only for its end, when nobody sees it any more.
Response SendAndWait(const Request& request);

}  // namespace engine
