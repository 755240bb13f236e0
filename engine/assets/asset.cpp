#include "engine/assets/asset.h"

#include <condition_variable>
#include <mutex>
#include <thread>
#include <typeindex>

#include "engine/assets/content_server.h"
#include "engine/async/waits.h"
#include "engine/async/worker.h"
#include "engine/core/json.h"

namespace engine {
namespace {

using Clock = std::chrono::steady_clock;
using detail::AssetEntry, detail::AssetRef, detail::Decode, detail::MakeRecord;

struct Decoder {
  std::vector<std::string_view> kinds;
  Decode decode;
  Stays stays{};
};
std::unordered_map<std::type_index, Decoder>& Decoders() {
  static std::unordered_map<std::type_index, Decoder> decoders;
  return decoders;
}

std::unordered_map<std::type_index, Decode>& StandIns() {
  static std::unordered_map<std::type_index, Decode> standIns;
  return standIns;
}

Decoder DecoderOf(const std::type_info& type, MakeRecord make) {
  if (auto found = Decoders().find(type); found != Decoders().end()) return found->second;
  return {{"record"}, [&type, make](const ContentFile& file) {
            auto record = make();
            if (!record) throw std::logic_error("nothing loads a " + ShortName(type));
            FillObject(type, record.get(), ParseJsonToRead(file.Read()));
            return record;
          }};
}

struct Entry : AssetEntry {
  bool lacks = false;  // something in it hasn't come from the server: the next load asks again
};

struct Job {
  AssetRef entry;
  Decode decode;
  std::thread::id thread;  // none before it begins
  bool awaited = false;
};

struct Known {
  std::weak_ptr<AssetEntry> entry;
  AssetRef kept;  // of those that stay
  Stays stays{};
  int unusedSince = 0;  // the UnloadForgotten that has found it so; 0 for none

  bool IsUnused() const { return stays == Stays::UntilUnloaded && kept.use_count() == 1; }
};

struct State {
  std::mutex mutex;
  std::condition_variable finished;
  std::map<std::pair<std::type_index, std::string>, Known> entries;
  std::unordered_map<const AssetEntry*, Job> jobs;                    // those that are not over
  std::unordered_map<std::thread::id, const AssetEntry*> waitingFor;  // threads that wait for the job of another
};
State& TheState() {
  static auto& state = *new State;  // for ever: workers may still load while the program ends
  return state;
}

void Report(std::exception_ptr error, bool isHarmless = false) {
  if (isHarmless) Console::Warning("asset: " + Console::Describe(error));
  else Console::Exception(error, "asset");
}

thread_local bool isLacking = false;  // what this thread loads now, as something in it hasn't come

// While a thread decodes something. What is in it is waited for all in all, not each part for itself: who taps for a
// window sees it soon, if without an icon.
struct Inside {
  static thread_local std::optional<Clock::time_point> until;
  bool isOuter = !until;
  Inside() {
    constexpr std::chrono::seconds Patience(4);
    if (isOuter) until = Clock::now() + Patience;
  }
  ~Inside() {
    if (isOuter) until.reset();
  }
};
thread_local std::optional<Clock::time_point> Inside::until;

void Fetch(const ContentFile& file) {
  if (Inside::until) ContentServer::Fetch(file.path, *Inside::until - Clock::now());
  else ContentServer::Fetch(file.path);
}
bool ComesInTime(const ContentFile& file) {
  try {
    Fetch(file);
    return true;
  } catch (const std::exception&) {
    return false;
  }
}

// Decodes it. What was spoilt on the device comes anew.
std::shared_ptr<void> Read(const ContentFile& file, const Decode& decode) {
  auto read = [&] {
    Fetch(file);
    Inside inside;
    auto value = decode(file);
    if (!value) throw std::runtime_error("it can't be read");
    return value;
  };
  try {
    return read();
  } catch (const std::exception&) {
    if (!ContentServer::DropSpoilt(file.path)) throw;
  }
  return read();
}

// With the lock held. What is not there gets an entry of its own that nobody else finds.
AssetRef Find(State& state, const std::type_info& type, MakeRecord make, std::string_view key) {
  std::pair<std::type_index, std::string> name(type, key);
  if (auto found = state.entries.find(name); found != state.entries.end())
    if (auto entry = found->second.entry.lock()) {
      found->second.unusedSince = 0;
      return entry;
    }
  auto entry = std::make_shared<Entry>();
  auto decoder = DecoderOf(type, make);
  auto file = Catalogue::Find(decoder.kinds, key);
  if (!file) {
    entry->status = AssetStatus::InvalidKey;
    return entry;
  }
  entry->file = std::move(*file);
  state.entries[std::move(name)] = {entry, decoder.stays == Stays::WhileHeld ? nullptr : entry, decoder.stays};
  state.jobs[entry.get()] = {entry, std::move(decoder.decode)};
  return entry;
}

// Does the job here, unless somebody has begun it.
void Run(const AssetRef& entry) {
  auto& state = TheState();
  Decode decode;
  {
    std::lock_guard lock(state.mutex);
    auto job = state.jobs.find(entry.get());
    if (job == state.jobs.end() || job->second.thread != std::thread::id()) return;
    job->second.thread = std::this_thread::get_id();
    decode = std::move(job->second.decode);
  }
  bool isOuterLacking = std::exchange(isLacking, false);
  try {
    entry->value = Read(entry->file, decode);
  } catch (const Stopped&) {
    entry->error = std::current_exception();  // the game ends, and what it needed is still on its way
  } catch (const std::exception& error) {
    isLacking = isLacking || dynamic_cast<const NotHere*>(&error);
    entry->error = std::make_exception_ptr(std::runtime_error(entry->file.path + ": " + error.what()));
  }
  bool lacks = static_cast<Entry&>(*entry).lacks = std::exchange(isLacking, isOuterLacking);
  bool awaited;
  {
    std::lock_guard lock(state.mutex);
    entry->status = entry->error ? AssetStatus::Failed : AssetStatus::Done;
    awaited = state.jobs.extract(entry.get()).mapped().awaited;
    if (entry->error || lacks)
      std::erase_if(state.entries,
                    [&](auto& known) { return known.second.entry.lock() == entry; });  // may be tried anew
  }
  state.finished.notify_all();
  if (entry->error) Report(entry->error, lacks);
  if (awaited) Post([entry] { entry->completion.Complete(); });
}

// With the lock held: would this thread wait for itself, perhaps by way of others?
bool NeedsItself(const State& state, const AssetEntry* entry) {
  for (;;) {
    auto job = state.jobs.find(entry);
    if (job == state.jobs.end()) return false;
    if (job->second.thread == std::this_thread::get_id()) return true;
    auto next = state.waitingFor.find(job->second.thread);
    if (next == state.waitingFor.end()) return false;
    entry = next->second;
  }
}

const bool loadsText = AddLoader<std::string>({"definition", "words", "text"}, [](const ContentFile& file) {
  return std::make_shared<std::string>(file.Read());
});
const bool loadsJson = AddLoader<Json>({"definition", "words", "record"}, [](const ContentFile& file) {
  return std::make_shared<Json>(ParseJson(file.Read()));
});

}  // namespace

bool detail::AddLoader(const std::type_info& type, std::vector<std::string_view> kinds, Decode decode, Stays stays) {
  Decoders()[type] = {std::move(kinds), std::move(decode), stays};
  return true;
}

bool detail::AddStandIn(const std::type_info& type, Decode make) {
  StandIns()[type] = std::move(make);
  return true;
}

AssetRef detail::BeginLoad(const std::type_info& type, MakeRecord make, std::string_view key) {
  auto& state = TheState();
  AssetRef entry;
  {
    std::lock_guard lock(state.mutex);
    entry = Find(state, type, make, key);
    auto job = state.jobs.find(entry.get());
    if (job == state.jobs.end() || std::exchange(job->second.awaited, true)) return entry;
  }
  RunOnWorker([entry] { Run(entry); });
  return entry;
}

static AssetRef LoadHere(const std::type_info& type, MakeRecord make, std::string_view key) {
  auto& state = TheState();
  AssetRef entry;
  {
    std::lock_guard lock(state.mutex);
    entry = Find(state, type, make, key);
  }
  Run(entry);
  if (entry->status == AssetStatus::Loading && !ComesInTime(entry->file)) {  // whoever loads it may wait longer
    auto failed = std::make_shared<Entry>();
    failed->file = entry->file;
    failed->status = AssetStatus::Failed;
    failed->lacks = isLacking = true;
    return failed;
  }
  std::unique_lock lock(state.mutex);
  auto finished = [&] {
    isLacking = isLacking || static_cast<Entry&>(*entry).lacks;
    return entry;
  };
  if (entry->status != AssetStatus::Loading) return finished();
  if (NeedsItself(state, entry.get())) {
    auto failed = std::make_shared<Entry>();
    failed->status = AssetStatus::Failed;
    lock.unlock();
    Report(std::make_exception_ptr(std::runtime_error(entry->file.path + ": it needs itself")));
    return failed;
  }
  state.waitingFor[std::this_thread::get_id()] = entry.get();
  state.finished.wait(lock, [&] { return entry->status != AssetStatus::Loading; });
  state.waitingFor.erase(std::this_thread::get_id());
  return finished();
}

AssetRef detail::LoadInside(const std::type_info& type, MakeRecord make, std::string_view key) {
  auto entry = LoadHere(type, make, key);
  auto standIn = StandIns().find(type);
  if (standIn == StandIns().end() || entry->status != AssetStatus::Failed || !static_cast<Entry&>(*entry).lacks)
    return entry;
  auto shown = std::make_shared<Entry>();
  shown->file = entry->file;
  shown->value = standIn->second(entry->file);
  shown->status = AssetStatus::Done;
  return shown;
}

void detail::ForgetAssets() {
  auto& state = TheState();
  decltype(state.entries) forgotten;  // goes without the lock: it may hold much
  std::lock_guard lock(state.mutex);
  forgotten.swap(state.entries);
}

void detail::LetGo(const AssetEntry* entry) {
  auto& state = TheState();
  AssetRef last;  // goes without the lock
  std::lock_guard lock(state.mutex);
  for (auto& [name, known] : state.entries)
    if (known.kept.get() == entry) last = std::move(known.kept);
}

void UnloadUnused() {
  auto& state = TheState();
  for (std::vector<AssetRef> unused(1); !unused.empty();) {  // what they held may be unused after them
    unused.clear();
    std::lock_guard lock(state.mutex);
    for (auto& [name, known] : state.entries)
      if (known.IsUnused()) unused.push_back(std::move(known.kept));
  }
  std::lock_guard lock(state.mutex);
  std::erase_if(state.entries, [](auto& known) { return known.second.entry.expired(); });
}

// False when there was none that has been unused for so long.
static bool UnloadOne(State& state, int since) {
  AssetRef unused;  // goes without the lock
  std::lock_guard lock(state.mutex);
  for (auto& [name, known] : state.entries) {
    if (!known.unusedSince || known.unusedSince > since || !known.IsUnused()) continue;
    unused = std::move(known.kept);
    return true;
  }
  return false;
}

Task<> UnloadForgotten() {
  auto& state = TheState();
  static int calls = 0;
  int before = calls++;
  {
    std::lock_guard lock(state.mutex);
    for (auto& [name, known] : state.entries) {
      if (!known.IsUnused()) known.unusedSince = 0;
      else if (!known.unusedSince) known.unusedSince = calls;
    }
  }
  while (UnloadOne(state, before)) co_await NextFrame();
}

}  // namespace engine
