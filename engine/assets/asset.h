#pragma once
#include <atomic>
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/catalogue.h"
#include "engine/async/task.h"
#include "engine/core/reflect.h"

namespace engine {

enum class AssetStatus { Loading, Done, Failed, InvalidKey };

namespace detail {

// What is loaded or being loaded, one for each type and key. Whoever shows it holds it.
struct AssetEntry {
  ContentFile file;
  std::atomic<AssetStatus> status = AssetStatus::Loading;
  std::shared_ptr<void> value;
  std::exception_ptr error;
  Completion<> completion;  // for the main thread
};
using AssetRef = std::shared_ptr<AssetEntry>;
using MakeRecord = std::shared_ptr<void> (*)();
AssetRef BeginLoad(const std::type_info& type, MakeRecord make, std::string_view key);
AssetRef LoadInside(const std::type_info& type, MakeRecord make, std::string_view key);
void LetGo(const AssetEntry* entry);
void ForgetAssets();

template <class T>
std::shared_ptr<void> NewRecord() {
  if constexpr (std::is_default_constructible_v<T>) return std::make_shared<T>();
  else return nullptr;
}

}  // namespace detail

// Shares something that was loaded by its key, or made by code. It stays as long as anybody holds it; views, sounds
// and shaders stay longer, so that they are there at once the next time.
template <class T>
class Asset {
public:
  Asset() = default;
  Asset(std::nullptr_t) {}
  Asset(std::shared_ptr<T> made) : object(std::move(made)) {}
  explicit Asset(const detail::AssetRef& entry)
      : object(entry, static_cast<T*>(entry->value.get())), entry(entry.get()) {}

  T* Get() const { return object.get(); }
  T* operator->() const { return object.get(); }
  T& operator*() const { return *object; }
  explicit operator bool() const { return object != nullptr; }
  operator std::shared_ptr<T>() const { return object; }
  bool operator==(const Asset& other) const { return object == other.object; }

  std::string_view Key() const { return entry && object ? entry->file.key : std::string_view(); }

  void LetGo() const { detail::LetGo(entry); }  // it need not stay longer than anybody holds it

private:
  std::shared_ptr<T> object;
  const detail::AssetEntry* entry = nullptr;
};

// A load or download under way: co_await it.
class AssetOperation {
public:
  explicit AssetOperation(detail::AssetRef entry) : entry(std::move(entry)) {}

  AssetStatus Status() const { return entry->status; }
  std::exception_ptr Error() const { return Status() == AssetStatus::Failed ? entry->error : nullptr; }

  bool IsOver() const { return Status() != AssetStatus::Loading; }
  void Wait(detail::Waiter& waiter) const { entry->completion.Wait(waiter); }
  void Take() const {}

protected:
  detail::AssetRef entry;
};

template <class T>
class Loading : public AssetOperation {
public:
  using AssetOperation::AssetOperation;
  Asset<T> Take() const { return Status() == AssetStatus::Done ? Asset<T>(entry) : nullptr; }  // empty without success
};

// Reads and decodes on a worker. What is in memory already costs no frame. Main thread only.
template <class T>
Loading<T> Load(std::string_view key) {
  return Loading<T>(detail::BeginLoad(typeid(T), &detail::NewRecord<T>, key));
}
// The same inside the call, on any thread. Empty when there is none; a failure is logged.
template <class T>
Asset<T> LoadNow(std::string_view key) {
  return Loading<T>(detail::LoadInside(typeid(T), &detail::NewRecord<T>, key)).Take();
}

// Drops what stays though nobody holds it.
void UnloadUnused();
// The same, without a stutter: one a frame, and only what nobody has held or asked for since the call before. What
// players go back to is still there.
Task<> UnloadForgotten();

// Makes a type loadable, in the .cpp that knows it. The function runs on any thread and may load other assets with
// LoadNow. Listed records need none: they are read from JSON files.
//   static const bool loads = AddLoader<Texture>({"texture"}, [](const ContentFile& file) { … });
enum class Stays { WhileHeld, UntilUnloaded, Always };
template <class T>
using Loader = std::shared_ptr<T> (*)(const ContentFile& file);
namespace detail {
using Decode = std::function<std::shared_ptr<void>(const ContentFile&)>;
bool AddLoader(const std::type_info& type, std::vector<std::string_view> kinds, Decode decode, Stays stays);
}  // namespace detail
template <class T>
bool AddLoader(std::vector<std::string_view> kinds, std::type_identity_t<Loader<T>> load,
               Stays stays = Stays::WhileHeld) {
  return detail::AddLoader(typeid(T), std::move(kinds), load, stays);
}

template <class T>
struct ValueTypeFor<Asset<T>> {
  using Self = Asset<T>;
  struct Type : detail::Valued<Self, AssetType> {
    constexpr Type() : detail::Valued<Self, AssetType>(typeid(Self), sizeof(Self), typeid(T)) {}
    std::string_view Key(const void* asset) const override { return static_cast<const Self*>(asset)->Key(); }
    bool Set(void* asset, std::string_view key) const override {
      auto& self = *static_cast<Self*>(asset);
      self = key.empty() ? nullptr : LoadNow<T>(key);
      return self || key.empty();
    }
  };
};

}  // namespace engine
