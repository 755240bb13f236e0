#include "engine/net/request.h"

#include <curl/curl.h>

#include <atomic>
#include <mutex>
#include <thread>

#include "engine/async/worker.h"
#include "engine/core/codec.h"
#include "engine/core/console.h"
#include "engine/core/text.h"
#include "engine/net/fetch_file.h"
#include "engine/net/safe_address.h"

namespace engine {
namespace {

// Made and destroyed on the main thread; the network's thread fills it in between.
struct Transfer {
  Request request;
  std::size_t most = 64 << 20;             // bytes of an answer: a server that never ends must not fill the memory
  int silenceLimit = 0;                    // seconds without a byte; 0 for none
  std::function<void(Response)> answered;  // instead of the completion, on the network's thread
  Completion<Response> completion;
  Response response;
  std::string body;
  char error[CURL_ERROR_SIZE] = {};
  curl_slist* headers = nullptr;
  CURL* curl = curl_easy_init();
  std::atomic<std::int64_t> loaded = 0, total = 0;
  std::atomic<bool> progressPosted = false;

  ~Transfer() {
    curl_easy_cleanup(curl);
    curl_slist_free_all(headers);
  }
};

// Without what may follow the path or stand before the host: such values belong to nobody else.
std::string PublicAddress(std::string_view url) {
  std::string address(url.substr(0, url.find_first_of("?#")));
  auto host = address.find("://");
  host = host == address.npos ? 0 : host + 3;
  auto path = address.find('/', host);
  if (auto user = address.rfind('@', path); user != address.npos && user >= host) address.erase(host, user + 1 - host);
  return address;
}

std::string Describe(const Request& request) {
  constexpr const char* names[] = {"GET ", "HEAD ", "POST "};
  std::string text = names[static_cast<int>(request.method)] + PublicAddress(request.url);
  for (auto& [name, value] : request.fields) text += ", " + name + ": " + std::to_string(value.size());
  if (!request.body.empty()) text += ", " + std::to_string(request.body.size()) + " bytes";
  return text;
}

std::size_t TakeBody(char* data, std::size_t, std::size_t size, void* to) {
  auto& transfer = *static_cast<Transfer*>(to);
  auto& body = transfer.response.body;
  if (body.size() + size > transfer.most) return 0;  // that ends it
  body.append(data, size);
  return size;
}

std::size_t TakeHeader(char* data, std::size_t, std::size_t size, void* transfer) {
  auto& headers = static_cast<Transfer*>(transfer)->response.headers;
  std::string_view line(data, size);
  if (line.starts_with("HTTP/")) {  // another answer, after a redirect
    headers.clear();
    return size;
  }
  if (auto colon = line.find(':'); colon != line.npos)
    headers.emplace_back(Trim(line.substr(0, colon)), Trim(line.substr(colon + 1)));
  return size;
}

int TakeProgress(void* data, curl_off_t total, curl_off_t loaded, curl_off_t, curl_off_t) {
  auto* transfer = static_cast<Transfer*>(data);
  transfer->total = total;
  if (transfer->loaded.exchange(loaded) == loaded || transfer->progressPosted.exchange(true)) return 0;
  Post([transfer] {  // posted before the end of the transfer, so it runs before that
    transfer->progressPosted = false;
    transfer->request.progress(transfer->loaded, transfer->total);
  });
  return 0;
}

void SetUp(Transfer& transfer) {
  auto& request = transfer.request;
  auto set = [&](CURLoption option, auto value) { curl_easy_setopt(transfer.curl, option, value); };
  set(CURLOPT_URL, request.url.c_str());
  bool isHere = IsSafe(request.url) && request.url.starts_with("http:");
  set(CURLOPT_PROTOCOLS_STR, isHere ? "http" : "https");
  set(CURLOPT_REDIR_PROTOCOLS_STR, isHere ? "http,https" : "https");
  set(CURLOPT_FOLLOWLOCATION, request.followRedirects ? 1L : 0L);
  set(CURLOPT_MAXREDIRS, 20L);
  set(CURLOPT_TIMEOUT, static_cast<long>(request.timeLimit));
  if (transfer.silenceLimit) {
    set(CURLOPT_CONNECTTIMEOUT, static_cast<long>(transfer.silenceLimit));
    set(CURLOPT_LOW_SPEED_TIME, static_cast<long>(transfer.silenceLimit));
    set(CURLOPT_LOW_SPEED_LIMIT, 1L);
  }
  set(CURLOPT_NOSIGNAL, 1L);
  set(CURLOPT_QUICK_EXIT, 1L);  // the end of the program does not wait for a name server
  set(CURLOPT_ERRORBUFFER, transfer.error);
  set(CURLOPT_PRIVATE, &transfer);
  set(CURLOPT_WRITEFUNCTION, &TakeBody);
  set(CURLOPT_WRITEDATA, &transfer);
  set(CURLOPT_HEADERFUNCTION, &TakeHeader);
  set(CURLOPT_HEADERDATA, &transfer);
  if (request.progress) {
    set(CURLOPT_NOPROGRESS, 0L);
    set(CURLOPT_XFERINFOFUNCTION, &TakeProgress);
    set(CURLOPT_XFERINFODATA, &transfer);
  }
  bool typed = false;
  auto add = [&](std::string line) {
    std::ranges::replace_if(line, [](char c) { return c == '\r' || c == '\n'; }, ' ');  // a value can't add headers
    transfer.headers = curl_slist_append(transfer.headers, line.c_str());
  };
  for (auto& [name, value] : request.headers) {
    // curl leaves out a header without a value, unless it ends with a semicolon.
    add(value.empty() ? name + ";" : name + ": " + value);
    typed = typed || curl_strequal(name.c_str(), "Content-Type");
  }
  if (request.method == Request::Head) set(CURLOPT_NOBODY, 1L);
  if (request.method == Request::Post) {
    auto& body = transfer.body = request.body;
    for (auto& [name, value] : request.fields) body += (body.empty() ? "" : "&") + ToUrl(name) + "=" + ToUrl(value);
    set(CURLOPT_POST, 1L);
    set(CURLOPT_POSTFIELDS, body.c_str());
    set(CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(body.size()));
    if (!typed && request.fields.empty()) add("Content-Type: application/octet-stream");
    add("Expect:");  // some servers never answer whether they would take the body
  }
  set(CURLOPT_HTTPHEADER, transfer.headers);
}

void Finish(Transfer& transfer, CURLcode code) {
  auto& response = transfer.response;
  long status = 0;
  curl_easy_getinfo(transfer.curl, CURLINFO_RESPONSE_CODE, &status);
  response.status = static_cast<int>(status);
  switch (code) {
    case CURLE_OK:
      if (status < 400) break;
      response.result = Response::ProtocolError;
      response.error = "status " + std::to_string(status);
      break;
    case CURLE_WRITE_ERROR:
    case CURLE_BAD_CONTENT_ENCODING:
    case CURLE_WEIRD_SERVER_REPLY: response.result = Response::DataError; break;
    default: response.result = Response::ConnectionError;
  }
  if (code != CURLE_OK) response.error = transfer.error[0] ? transfer.error : curl_easy_strerror(code);
}

class Network {
public:
  Network() {
    curl_global_init(CURL_GLOBAL_DEFAULT);
    multi = curl_multi_init();
    thread = std::thread([this] { Run(); });
  }
  // Whatever is being posted still gets there, if that doesn't take long.
  ~Network() {
    latestEnd = Clock::now() + std::chrono::seconds(2);
    ending = true;
    curl_multi_wakeup(multi);
    thread.join();
    for (auto* list : {&running, &starting}) {
      for (auto* transfer : *list) {
        curl_multi_remove_handle(multi, transfer->curl);
        delete transfer;
      }
    }
    curl_multi_cleanup(multi);
  }
  void Start(Transfer* transfer) {
    {
      std::lock_guard lock(mutex);
      starting.push_back(transfer);
    }
    curl_multi_wakeup(multi);
  }

private:
  using Clock = std::chrono::steady_clock;
  CURLM* multi;
  Clock::time_point latestEnd;
  std::atomic<bool> ending = false;
  std::mutex mutex;
  std::vector<Transfer*> starting, running;
  std::thread thread;

  void Run() {
    for (;;) {
      {
        std::lock_guard lock(mutex);
        for (auto* transfer : starting) curl_multi_add_handle(multi, transfer->curl);
        running.insert(running.end(), starting.begin(), starting.end());
        starting.clear();
      }
      int count = 0;
      curl_multi_perform(multi, &count);
      while (auto* message = curl_multi_info_read(multi, &count)) End(message->easy_handle, message->data.result);
      bool isPosting = std::ranges::count(running, Request::Post, [](auto* one) { return one->request.method; }) > 0;
      if (ending && (!isPosting || Clock::now() >= latestEnd)) return;
      curl_multi_poll(multi, nullptr, 0, ending ? 100 : 60'000, nullptr);
    }
  }
  void End(CURL* curl, CURLcode code) {
    Transfer* transfer = nullptr;
    curl_easy_getinfo(curl, CURLINFO_PRIVATE, &transfer);
    curl_multi_remove_handle(multi, curl);
    std::erase(running, transfer);
    Finish(*transfer, code);
    std::shared_ptr<Transfer> done(transfer);
    if (done->answered) return done->answered(std::move(done->response));
    Post([done = std::move(done)] {
      auto& response = done->response;
      std::string text = Describe(done->request) + ": ";
      text += response.result == Response::Ok ? std::to_string(response.status) : response.error;
      Console::Log(text + ", " + std::to_string(response.body.size()) + " bytes came");
      done->completion.Complete(std::move(response));
    });
  }
};

}  // namespace

bool IsSafe(std::string_view url) {
  if (url.starts_with("https://")) return true;
  auto host = url.substr(0, url.find_first_of("/?#", std::string_view("http://").size()));
  bool isHere = host.starts_with("http://127.0.0.1:") || host.starts_with("http://localhost:");
  return isHere && host.find('@') == host.npos;  // "http://localhost:80@example.org" is elsewhere
}

std::string_view Response::Header(std::string_view name) const {
  for (auto& [known, value] : headers)
    if (known.size() == name.size() && curl_strnequal(known.data(), name.data(), name.size())) return value;
  return {};
}

static void Start(std::unique_ptr<Transfer> transfer) {
  static Network network;
  SetUp(*transfer);
  network.Start(transfer.release());
}

Completion<Response> Request::Send() const {
  auto transfer = std::make_unique<Transfer>();
  transfer->request = *this;
  auto completion = transfer->completion;
  Start(std::move(transfer));
  return completion;
}

Response SendAndWait(const Request& request) {
  Transfer transfer;
  transfer.request = request;
  SetUp(transfer);
  Finish(transfer, curl_easy_perform(transfer.curl));
  return std::move(transfer.response);
}

void FetchFile(const std::string& url, std::size_t most, int silenceLimit, std::function<void(Response)> answered) {
  auto transfer = std::make_unique<Transfer>();
  transfer->request = {.url = url, .timeLimit = 0};
  transfer->most = most;
  transfer->silenceLimit = silenceLimit;
  transfer->answered = std::move(answered);
  Start(std::move(transfer));
}

}  // namespace engine
