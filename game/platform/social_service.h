#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/async/task.h"
#include "game/foundation/key_value_storage.h"
#include "game/foundation/lineup.h"

namespace platform {

// An account elsewhere through which players are known on all of their devices.
struct ISocialService {
  std::string Id;
  std::string Proof;  // who the player is, sealed so that a server can check it; none where they take his word

  virtual ~ISocialService() = default;
  virtual std::string UserId() const = 0;
  virtual std::string UserName() const { return UserId(); }  // as he knows himself
  virtual bool IsSignedIn() const = 0;
  virtual engine::Task<bool> SignIn() = 0;  // false: the player did not want to, or could not
  virtual void SignOut() = 0;
  virtual engine::Task<std::string> GetName() { co_return ""; }  // of the player there; empty: it tells none
};

// Remembers who has signed in until they sign out. Each kind says how it asks.
struct CachingSocialService : ISocialService {
  struct Player {
    std::string Id, Name;  // without an id he did not want to, or could not
    std::string Proof;
  };

  CachingSocialService(std::string id, std::string_view prefix);
  std::string UserId() const override { return storage.GetString("SocialUserId").value_or(""); }
  std::string UserName() const override;
  bool IsSignedIn() const override { return !UserId().empty(); }
  engine::Task<bool> SignIn() override;
  void SignOut() override;
  engine::Task<std::string> GetName() override;

protected:
  virtual engine::Task<Player> Ask() = 0;

private:
  foundation::KeyValueStorage storage;
};

// Those of this device. One that a release has set up is added by its own file, and is null otherwise. Without any
// there is a book into which players write their names. It takes their word for it: a server that is open to the world
// must ask for more.
inline foundation::Lineup<std::shared_ptr<ISocialService> (*)()> socialServices;
std::vector<std::shared_ptr<ISocialService>> MakeSocialServices();

}  // namespace platform
