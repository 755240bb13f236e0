/*
 * Brings files that the device lacks from a server and keeps them in a folder under their hashes.
 * Open builds the table of absent files in which Fetch and Download look; both put transfers into
 * one shared queue, of which BeginNext runs a few at once. End takes each result, wakes waiting
 * threads, finishes batches and starts the next transfers, and lets a file or the whole server
 * rest after failures. Update gets a newer list with what must come along, and writes that list
 * last, so that it counts from the next Open.
 */
#include "engine/assets/content_server.h"

#include <fcntl.h>
#include <sys/stat.h>

#include <chrono>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <set>

#include "engine/assets/needs.h"
#include "engine/async/wait_outside.h"
#include "engine/async/waits.h"
#include "engine/async/worker.h"
#include "engine/core/codec.h"
#include "engine/device/files.h"
#include "engine/net/fetch_file.h"
#include "engine/net/safe_address.h"

namespace engine {
namespace {

namespace fs = std::filesystem;
using namespace std::chrono_literals;
using Clock = std::chrono::steady_clock;

constexpr int AtOnce = 6;
constexpr int MostPatient = 100;           // threads that wait: players look through hundreds of cards
constexpr auto Silence = 5s;               // without a byte: nobody is there
constexpr auto Pause = 20s;                // before such a server is asked again, or another frame waits
constexpr int FileTries = 4;               // then this file is left alone for as long
constexpr int Failures = 12;               // one after the other: the whole server is ill
constexpr std::uintmax_t Room = 64 << 20;  // that stays free on the device

struct Wanted {
  std::string path;
  FileList::Entry entry;
};

// Files for one who waits for all of them.
struct Batch {
  detail::AssetRef operation;
  std::shared_ptr<Downloading::Bytes> bytes;
  // Starts at one for FetchAll itself, so that a batch with nothing to fetch still ends. With two
  // files it rises to 3, FetchAll takes its own back, and two calls of End bring it from 2 to 0,
  // where Finish runs.
  int left = 1;
  std::string error;  // the first
};
using BatchRef = std::shared_ptr<Batch>;

// One file on its way, shared by all who want it. A waiting thread holds a reference, so it can
// still read isOver and error after End has taken the transfer out of the table.
struct Transfer {
  Wanted file;
  Clock::time_point begun;
  bool isOver = false;
  std::string error;
  std::vector<std::pair<BatchRef, std::int64_t>> batches;  // and how many bytes count for each
};
using TransferRef = std::shared_ptr<Transfer>;

struct State {
  // Both false means that there is no server, and Fetch lets every path pass. isClosing makes
  // Fetch throw Stopped for a file from afar that is not here.
  std::atomic<bool> isOpen = false, isClosing = false;
  std::mutex mutex;
  std::condition_variable ended;
  std::string installed, address;
  std::shared_ptr<const FileList> list;
  std::unordered_map<std::string, FileList::Entry> afar;   // by path, all that is not installed
  std::unordered_map<std::string, TransferRef> transfers;  // by path, those that are not over
  std::deque<TransferRef> waiting;
  int running = 0;
  int patient = 0;  // threads that wait
  Clock::time_point silentUntil, impatientUntil;
  struct Failed {
    int times = 0;
    Clock::time_point restsUntil;
  };
  std::unordered_map<std::string, Failed> failed;  // by path, since they came last
  int failures = 0;                                // since any file came

  void AskAgain() {
    silentUntil = impatientUntil = {};
    failed.clear();
    failures = 0;
  }
};
State& TheState() {
  static auto& state = *new State;  // for ever: the network's thread uses it while the program ends
  return state;
}

// A power cut may leave less of a file than there was.
bool IsHere(const std::string& path, const FileList::Entry& entry) {
  struct stat there{};
  if (::stat(path.c_str(), &there) != 0 || there.st_size != entry.size) return false;
  // The access time is set by hand, and that of the last change stays, so that the order in which
  // Trim deletes doesn't depend on how the file system notes reads.
  timespec used[] = {{0, UTIME_NOW}, {0, UTIME_OMIT}};  // for Trim
  ::utimensat(AT_FDCWD, path.c_str(), used, 0);
  return true;
}

// What went wrong; empty when the file is here.
std::string Keep(const Wanted& file, const Response& response) try {
  if (TheState().isClosing) return "nobody needs it any more";
  if (response.result == Response::DataError) return "more came than was announced";
  if (response.result != Response::Ok) return response.error;
  auto content = Gunzip(response.body, file.entry.size);
  // Compared before anything is written, so what lies under a hash was right when it was kept.
  if (std::ssize(content) != file.entry.size || FileList::Hash(content) != file.entry.hash)
    return "it is not what was announced";
  return Files::Write("Content/" + fs::path(file.path).filename().string(), content) ? "" : "it can't be kept";
} catch (const std::exception& error) {
  return error.what();
}

// Why a file can't come now; empty when it can. With the lock held.
std::string WhyNot(const State& state, const std::string& path) {
  if (Clock::now() < state.silentUntil) return state.address + " doesn't answer as it should";
  auto failed = state.failed.find(path);
  if (failed != state.failed.end() && Clock::now() < failed->second.restsUntil) return "it didn't come a moment ago";
  return ContentServer::HasRoom() ? "" : "the device is full";
}

// Called without the lock, once left has reached zero: from then on no transfer changes the batch.
// Completion goes through Post and doesn't run inside this call.
void Finish(const BatchRef& batch) {
  auto& operation = batch->operation;
  if (!batch->error.empty()) operation->error = std::make_exception_ptr(NotHere(batch->error));
  operation->status = operation->error ? AssetStatus::Failed : AssetStatus::Done;
  Post([operation] { operation->completion.Complete(); });
}

void End(const TransferRef& transfer, const std::string& error, bool isSilent);

// With the lock held.
void BeginNext(State& state) {
  for (; state.running < AtOnce && !state.waiting.empty(); ++state.running) {
    auto transfer = state.waiting.front();
    state.waiting.pop_front();
    transfer->begun = Clock::now();
    auto& entry = transfer->file.entry;
    // The answer leads to End, which takes the lock itself, so it must not come from inside this
    // call.
    FetchFile(state.address + entry.hash, static_cast<std::size_t>(std::max<std::int64_t>(entry.packed, 1)),
              Silence / 1s, [transfer](const Response& response) {
                // A connection that fails within five seconds is one failure among others. From
                // five seconds on it means that nobody is there, and End lets the whole server
                // rest at once.
                bool isSilent =
                    response.result == Response::ConnectionError && Clock::now() - transfer->begun >= Silence;
                End(transfer, Keep(transfer->file, response), isSilent);
              });
  }
}

void End(const TransferRef& transfer, const std::string& error, bool isSilent) {
  auto& state = TheState();
  std::vector<BatchRef> finished;
  {
    std::lock_guard lock(state.mutex);
    std::deque<TransferRef> over;
    auto now = Clock::now();
    if (error.empty()) {
      state.failed.erase(transfer->file.path);
      state.failures = 0;
    } else {
      auto& failed = state.failed[transfer->file.path];
      // A rest doesn't set the count back, so a file rests after its 4th failure, its 8th and so
      // on, and may be tried again at once after the others. Success or AskAgain clears it.
      if (++failed.times % FileTries == 0) failed.restsUntil = now + Pause;
      // Failures of different files add up here until one succeeds. At the 12th in a row, or at
      // one silence, all that waits is taken from the queue and ends with this error; transfers
      // that already run go on and report for themselves.
      if (++state.failures >= Failures || isSilent) {  // the others would fare no better
        state.silentUntil = now + Pause;
        state.failures = 0;
        over.swap(state.waiting);
      }
    }
    over.push_front(transfer);
    for (auto& each : over) {
      each->isOver = true;
      if (!error.empty()) each->error = fs::path(each->file.path).filename().string() + ": " + error;
      state.transfers.erase(each->file.path);
      for (auto& [batch, bytes] : each->batches) {
        if (error.empty()) batch->bytes->loaded += bytes;
        else if (batch->error.empty()) batch->error = each->error;
        if (--batch->left == 0) finished.push_back(batch);
      }
    }
    // Just one, however many ended: those from the queue had never begun. It has to come before
    // BeginNext, which starts nothing while six are running.
    --state.running;
    BeginNext(state);
  }
  state.ended.notify_all();
  for (auto& batch : finished) Finish(batch);
}

// With the lock held. What somebody waits for comes before what was only asked for ahead.
TransferRef Begin(State& state, const Wanted& file, bool isUrgent) {
  // Indexing makes an empty entry for a new path, filled below. An urgent request takes a file
  // that still waits out of the queue and puts it in front; one that already runs isn't found
  // there and is returned as it is. Of several urgent ones, the last goes first.
  auto& known = state.transfers[file.path];
  if (known && !(isUrgent && std::erase(state.waiting, known))) return known;  // it has begun, or has its place
  if (!known) known = std::make_shared<Transfer>(Transfer{file});
  auto transfer = known;
  state.waiting.insert(isUrgent ? state.waiting.begin() : state.waiting.end(), transfer);
  BeginNext(state);
  return transfer;
}

void FetchAll(const std::vector<Wanted>& files, const BatchRef& batch) {
  auto& state = TheState();
  {
    std::lock_guard lock(state.mutex);
    for (auto& file : files) {
      if (IsHere(file.path, file.entry)) continue;
      // One file that can't come now fails the batch, but the others are still asked for.
      if (auto why = WhyNot(state, file.path); !why.empty()) {
        batch->error = why;
        continue;
      }
      auto bytes = state.transfers.contains(file.path) ? 0 : file.entry.packed;  // else somebody counts them already
      batch->bytes->total += bytes;
      Begin(state, file, false)->batches.emplace_back(batch, bytes);
      ++batch->left;
    }
    if (--batch->left) return;
  }
  Finish(batch);
}

BatchRef NewBatch() {
  return std::make_shared<Batch>(Batch{std::make_shared<detail::AssetEntry>(), std::make_shared<Downloading::Bytes>()});
}

std::string Read(const fs::path& path) { return ContentFile{"", "", path}.Read(); }

// Without a list of its own an installation is known by its index.
FileList InstalledList(const std::string& installed) {
  auto list = installed + "/list.txt";
  return fs::exists(list) ? FileList::Parse(Read(list))
                          : FileList{.version = FileList::Hash(Read(installed + "/index.txt"))};
}

FileList NewestList(const std::string& installed) {
  auto list = InstalledList(installed);
  if (auto kept = ContentServer::Folder() / "list.txt"; fs::exists(kept)) try {
      // A kept list counts only for the installation it was made for. If the installed content has
      // changed since, the versions differ and the installed list is used.
      if (auto newer = FileList::Parse(Read(kept)); newer.installation == list.version) return newer;
    } catch (const std::exception& error) {
      Console::Error("What came from the content's server is not used: " + std::string(error.what()));
    }
  return list;
}

// Finds out what of a new list is installed, and answers what has to come with it.
std::vector<Wanted> Compare(FileList& list, const FileList& before, const std::string& installed) {
  std::vector<Wanted> lacking;
  for (auto& [path, entry] : list.files) {
    auto old = before.files.find(path);
    auto here = before.PathOf(path, installed);
    std::error_code error;
    bool wasHere = fs::exists(here, error);
    // With an older list, its word and an equal hash decide. If that names no files, as for an
    // installation known by its index alone, the installed file itself is read and hashed.
    if (old != before.files.end()) entry.isInstalled = old->second.isInstalled && old->second.hash == entry.hash;
    else entry.isInstalled = wasHere && before.files.empty() && FileList::Hash(Read(here)) == entry.hash;
    // A large file that the device lacks is left out and comes when it is asked for. If an older
    // version of it was here, the new one comes now.
    if (!entry.isInstalled && (wasHere || !FileList::IsLarge(path)))
      lacking.emplace_back(ContentServer::Folder() / entry.Name(path), entry);
  }
  return lacking;
}

Task<> FetchNow(std::vector<Wanted> files, std::function<void(std::int64_t, std::int64_t)> progress) {
  auto batch = NewBatch();
  FetchAll(files, batch);
  for (Downloading all(batch->operation, batch->bytes); !all.IsOver(); co_await NextFrame())
    if (progress) progress(all.LoadedBytes(), all.TotalBytes());
  if (batch->operation->error) std::rethrow_exception(batch->operation->error);
}

}  // namespace

void ContentServer::Open(const std::string& installed, std::string address) {
  if (!address.empty() && !IsSafe(address)) {
    Console::Error("The server's address must begin with https://, so it is not used: " + address);
    address.clear();
  }
  if (!address.empty() && !address.ends_with('/')) address += '/';
  auto list = address.empty() ? nullptr : std::make_shared<FileList>(NewestList(installed));
  decltype(State::afar) afar;
  if (list) {
    list->kept = Folder();
    for (auto& [path, entry] : list->files)
      if (!entry.isInstalled) afar.emplace(list->PathOf(path, installed), entry);
  }
  auto& state = TheState();
  {
    std::lock_guard lock(state.mutex);
    state.isOpen = list != nullptr;
    state.isClosing = false;
    state.installed = installed;
    state.address = address;
    state.list = list;
    state.afar = std::move(afar);
    state.AskAgain();
  }
  // The state is filled before this, so that a Fetch during the opening already knows what is
  // afar.
  try {
    Catalogue::Open(installed);
  } catch (const std::exception& error) {
    // Update names the installation in each list it keeps. Without that name there is no newer
    // list to give up, so the error goes to the caller; otherwise the kept list is deleted and the
    // installed content gets its turn.
    if (!list || list->installation.empty()) throw;
    Console::Error("What came from the content's server is not used: " + std::string(error.what()));
    DropSpoilt(list->PathOf("index.txt", installed));
    Files::Delete("Content/list.txt");
    return Open(installed, address);
  }
  if (list) Console::Important("The content is version " + Version());
}

void ContentServer::Close() {
  auto& state = TheState();
  {
    std::lock_guard lock(state.mutex);
    // Only a server that was open leaves this mark; without one, Fetch goes on letting everything
    // pass. It is set with the lock held, so a thread about to wait can't miss it.
    if (state.isOpen.exchange(false)) state.isClosing = true;
    state.list = nullptr;
  }
  state.ended.notify_all();
}

bool ContentServer::IsOpen() { return TheState().isOpen; }

std::string ContentServer::Version() {
  constexpr std::size_t Enough = 8;
  auto list = ListOf(TheState().installed);
  return list ? list->version.substr(0, Enough) : "";
}

bool ContentServer::HasRoom() {
  std::error_code error;
  auto disk = fs::space(Files::Folder(), error);
  // If the system can't tell the free space, it counts as enough.
  return error || disk.available >= Room;
}

std::shared_ptr<const FileList> ContentServer::ListOf(const std::string& installed) {
  auto& state = TheState();
  std::lock_guard lock(state.mutex);
  return state.installed == installed ? state.list : nullptr;
}

void ContentServer::Fetch(const std::string& path, Duration patience) {
  auto& state = TheState();
  if (!state.isOpen && !state.isClosing) return;
  std::unique_lock lock(state.mutex);
  auto file = state.afar.find(path);
  if (file == state.afar.end() || IsHere(path, file->second)) return;
  if (state.isClosing) throw Stopped();
  if (auto why = WhyNot(state, path); !why.empty()) throw NotHere(why);
  auto transfer = Begin(state, {path, file->second}, true);
  bool isFrame = IsMainThread();
  // The main thread waits two seconds at most. After a wait in vain it doesn't wait at all for 20
  // seconds, and each further miss begins them anew. So a view that lacks ten files costs one wait
  // of two seconds, not ten.
  if (isFrame) patience = std::min<Duration>(patience, Clock::now() < state.impatientUntil ? 0s : 2s);
  // With a hundred threads waiting, the next gets NotHere at once instead of being held up. Its
  // transfer goes on, so a later load may find the file.
  if (state.patient < MostPatient) {
    std::optional<WaitOutside> others;  // go on: what they load may be here
    if (!isFrame) others.emplace();
    ++state.patient;
    state.ended.wait_for(lock, patience, [&] { return transfer->isOver || state.isClosing; });
    --state.patient;
  }
  if (state.isClosing) throw Stopped();
  if (!transfer->isOver) {
    if (isFrame) state.impatientUntil = Clock::now() + Pause;
    throw NotHere("it is still on its way");
  }
  if (!transfer->error.empty()) throw NotHere(transfer->error);
}

// What came is kept under its hash.
bool ContentServer::DropSpoilt(const fs::path& file) {
  // Only files straight in this folder are judged, since their names begin with the hash of their
  // content. list.txt has no such name and would be deleted, so it must not be passed here.
  if (!IsOpen() || file.parent_path() != Folder()) return false;
  auto name = "Content/" + file.filename().string();
  auto content = Files::Exists(name) ? Files::ReadBytes(name) : std::nullopt;
  if (!content || file.filename().string().starts_with(FileList::Hash(*content))) return false;
  Console::Important("It was spoilt on the device and comes anew: " + name);
  return Files::Delete(name);
}

void ContentServer::AskAgain() {
  auto& state = TheState();
  std::lock_guard lock(state.mutex);
  state.AskAgain();
}

Downloading ContentServer::Download(std::string_view keyOrLabel) {
  auto batch = NewBatch();
  Downloading result(batch->operation, batch->bytes);
  if (!IsOpen()) {
    batch->operation->status = AssetStatus::Done;
    return result;
  }
  RunOnWorker([batch, what = std::string(keyOrLabel)] {
    std::vector<Wanted> files;
    try {
      auto all = FilesNeededFor(what);
      auto& state = TheState();
      std::lock_guard lock(state.mutex);
      std::set<std::string_view> seen;
      for (auto& file : all)
        if (auto afar = state.afar.find(file.path); afar != state.afar.end() && seen.insert(file.path).second)
          files.emplace_back(file.path, afar->second);
    } catch (const std::exception& error) {
      // With an error and no files, FetchAll ends the batch at once as failed.
      batch->error = what + ": " + error.what();
    }
    FetchAll(files, batch);
  });
  return result;
}

Task<bool> ContentServer::Update(std::function<void(std::int64_t, std::int64_t)> progress, Check check) {
  auto& state = TheState();
  // Copies, since another Open can replace both while this waits. A server must be open, or there
  // is no list to compare with.
  auto installed = state.installed;
  auto before = state.list;
  struct Answer {
    std::atomic<bool> isThere = false;
    Response response;
  };
  auto answer = std::make_shared<Answer>();
  FetchFile(state.address + "newest.txt", 1000, Silence / 1s, [answer](Response response) {
    answer->response = std::move(response);
    // Set after the response, which is read as soon as this is seen.
    answer->isThere = true;
  });
  co_await Until([answer] { return answer->isThere.load(); });
  if (answer->response.result != Response::Ok) throw std::runtime_error(answer->response.error);
  auto newest = FileList::Parse(answer->response.body).files;
  if (newest.size() != 1) throw std::runtime_error("newest.txt must name one list");
  auto entry = newest.begin()->second;
  if (entry.hash == before->version) co_return false;

  std::vector<Wanted> lists{{Folder() / entry.Name("list"), entry}};
  co_await FetchNow(lists, {});
  FileList list;
  auto lacking = co_await OnWorker([&list, &lists, before, installed] {
    list = FileList::Parse(Read(lists[0].path));
    if (!list.files.contains("index.txt")) throw std::runtime_error("the list names no index");
    return Compare(list, *before, installed);
  });
  auto first = list.files.find(check.path);
  if (first == list.files.end()) throw std::runtime_error("the list names no " + check.path);
  // This file comes alone and first, so that an unfit list is turned down before the rest is
  // loaded.
  std::vector<Wanted> checked{{Folder() / first->second.Name(check.path), first->second}};
  co_await FetchNow(checked, {});
  if (!check.isFit(Read(checked[0].path))) throw std::runtime_error("it is for other versions of the game");
  co_await FetchNow(std::move(lacking), std::move(progress));
  list.version = entry.hash;
  // Asked of the installation itself, since `before` may be a list that came from the server.
  list.installation = InstalledList(installed).version;
  // The last step: if anything above throws, the old list stays in force, and whole files that
  // have already come aren't fetched again at the next try.
  if (!Files::Write("Content/list.txt", list.Write())) throw std::runtime_error("the list can't be kept");
  co_return true;
}

fs::path ContentServer::Folder() { return Files::Folder() / "Content"; }

std::vector<std::string> ContentServer::Names() {
  auto names = Files::List("Content");
  // So Size doesn't count the list, and Trim can't delete it.
  std::erase(names, "list.txt");
  return names;
}

std::int64_t ContentServer::Size() {
  std::int64_t size = 0;
  for (auto& name : Names()) {
    std::error_code gone;
    if (auto bytes = fs::file_size(Folder() / name, gone); !gone) size += static_cast<std::int64_t>(bytes);
  }
  return size;
}

void ContentServer::Trim(std::int64_t most, std::int64_t lifetime) {
  std::set<std::string> staying;
  if (auto list = ListOf(TheState().installed))
    for (auto& [path, entry] : list->files)
      if (!entry.isInstalled && !FileList::IsLarge(path)) staying.insert(entry.Name(path));
  std::multimap<std::int64_t, std::pair<std::string, std::int64_t>> byUse;
  std::int64_t size = 0;
  for (auto& name : Names()) {
    struct stat there{};
    if (::stat((Folder() / name).c_str(), &there) != 0) continue;
    size += there.st_size;
    if (!staying.contains(name)) byUse.emplace(there.st_atime, std::pair(name, there.st_size));
    // Nobody notices in a text that a part of it is wrong, and starts have no time to look.
    if (staying.contains(name) || name.ends_with(".list")) DropSpoilt(Folder() / name);
  }
  auto now = std::time(nullptr);
  for (auto& [used, file] : byUse) {
    // The longest unused come first, so once both conditions hold, they hold for the rest too. Say
    // 150 bytes lie here, with `most` 100 and `lifetime` 30, and files of 60, 50 and 40 bytes were
    // last used 40, 10 and 1 seconds ago. The first goes, which leaves 90; the second is recent
    // enough and the size fits, so the loop ends. Texts in use count towards the size but aren't
    // in this order, so more than `most` can remain.
    if (size <= most && now - used <= lifetime) break;
    if (Files::Delete("Content/" + file.first)) size -= file.second;
  }
}

}  // namespace engine
