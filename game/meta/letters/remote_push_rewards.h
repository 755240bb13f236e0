#pragma once
#include "game/model/rewards.h"
#include "game/platform/remote_push.h"

// What messages from afar bring. They come from outside: only kinds that we know, a handful of each, and each message
// once.
namespace meta {

struct RemotePushData {
  static constexpr std::size_t History = 100;
  bool IsEnabled = false;          // the player wants to hear from us
  std::vector<std::string> Given;  // hashes of the last messages whose rewards the player has
};

class RemotePushController {
public:
  struct Gift {
    std::string Message;  // its hash
    model::Reward Reward;
  };

  RemotePushController(RemotePushData& data, platform::RemotePushService& service);
  void Initialize();
  void SetEnabled(bool isEnabled);
  bool IsEnabled() const { return data.IsEnabled; }
  std::vector<Gift> TakeUnappliedRewards() { return std::exchange(gifts, {}); }
  void Apply(const Gift& gift);

private:
  void OnMessageReceived(const platform::RemotePushService::Message& message);
  RemotePushData& data;
  platform::RemotePushService& service;
  std::vector<Gift> gifts;  // not shown yet
  Subscription messages;
};

}  // namespace meta
