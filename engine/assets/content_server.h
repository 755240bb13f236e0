#pragma once
#include <chrono>
#include <filesystem>
#include <functional>
#include <memory>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/asset.h"
#include "engine/assets/file_list.h"

namespace engine {

// A file hasn't come from the server. Nothing is wrong with it, and the next load asks again.
struct NotHere : std::runtime_error {
  using std::runtime_error::runtime_error;
};

// What the device lacks of something, on its way.
class Downloading : public AssetOperation {
public:
  struct Bytes {
    std::atomic<std::int64_t> loaded = 0, total = 0;
  };
  explicit Downloading(detail::AssetRef entry, std::shared_ptr<const Bytes> bytes = std::make_shared<Bytes>())
      : AssetOperation(std::move(entry)), bytes(std::move(bytes)) {}

  std::int64_t LoadedBytes() const { return bytes->loaded; }
  std::int64_t TotalBytes() const { return bytes->total; }  // 0: the device lacked nothing

private:
  std::shared_ptr<const Bytes> bytes;
};

// Where content comes from that the device lacks: any server of files, with what `publish` has written. There
// newest.txt names the list of all files, and each file lies packed under its hash. What comes lies in the folder
// "Content" of the player's. A file that was on its way when the program ended is fetched anew.
struct ContentServer {
  // Opens the catalogue, with the newest list that has come. Only this machine may be asked without encryption. Without
  // an address all content is that of the folder `installed`.
  static void Open(const std::string& installed, std::string address);
  static void Close();  // nobody waits for anything any more
  static bool IsOpen();
  static std::string Version();  // of the content in use, as newest.txt has it; empty without a server
  static bool HasRoom();         // else nothing comes: what is left on the device is for the player's progress

  // A key or label, with all that it needs. Over at once when there is no server.
  static Downloading Download(std::string_view keyOrLabel);
  // Looks for a newer list, and fetches what has to be there with it: all texts, and what the device had in an older
  // version. True: it counts from the next Open on. Throws when nobody answers, or something is wrong; then all stays.
  // So it does when `isFit` says no to the text of one of the new files, which comes before the others.
  struct Check {
    std::string path;
    std::function<bool(const std::string& text)> isFit;
  };
  static Task<bool> Update(std::function<void(std::int64_t loaded, std::int64_t total)> progress, Check check);
  static void AskAgain();  // the player wants it now: also a server that was ill a moment ago

  static std::filesystem::path Folder();
  static std::vector<std::string> Names();  // of the files that have come: hash and name
  static std::int64_t Size();               // of all of them, in bytes
  // Deletes what nobody has used for so many seconds, and then the longest unused, until no more bytes are left than
  // that. The texts of the catalogue in use stay.
  static void Trim(std::int64_t most, std::int64_t lifetime);

  // ---- for whoever reads content ----
  // Waits until a file is here, if it is one that comes from the server; throws NotHere when it doesn't come in time.
  // Any thread. A frame doesn't wait long: the file is there the next time.
  using Duration = std::chrono::steady_clock::duration;
  static void Fetch(const std::string& path, Duration patience = std::chrono::seconds(20));
  // True: it came from the server and was spoilt on the device, so it is deleted, and the next Fetch brings it anew.
  static bool DropSpoilt(const std::filesystem::path& file);
  static std::shared_ptr<const FileList> ListOf(const std::string& installed);  // null without a server
};

// What a type has in place of a file that hasn't come, for views and others that load inside the call. In the .cpp that
// loads the type.
namespace detail {
bool AddStandIn(const std::type_info& type, Decode make);
}
template <class T>
bool AddStandIn(Loader<T> make) {
  return detail::AddStandIn(typeid(T), make);
}

}  // namespace engine
