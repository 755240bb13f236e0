#pragma once
#include "game/model/rewards.h"
#include "game/platform/remote_push.h"

// What messages from afar bring. They come from outside: only kinds that we know, a handful of each, and each message
// once.
namespace meta {

struct RemotePushGift {
  std::string Message;  // its hash
  model::Reward Reward;
};

struct RemotePushData {
  static constexpr std::size_t History = 100;
  bool IsEnabled = false;           // the player wants to hear from us
  std::vector<std::string> Given;   // hashes of the last messages whose rewards the player has
  std::vector<RemotePushGift> Due;  // until he is at home: a message comes but once
};

class RemotePushController {
public:
  RemotePushController(RemotePushData& data, platform::RemotePushService& service);
  void Initialize();
  void SetEnabled(bool isEnabled);
  bool IsEnabled() const { return data.IsEnabled; }
  const std::vector<RemotePushGift>& GetUnappliedRewards() const { return data.Due; }
  void Apply(const RemotePushGift& gift);

private:
  void OnMessageReceived(const platform::RemotePushService::Message& message);
  RemotePushData& data;
  platform::RemotePushService& service;
  Subscription messages;
};

}  // namespace meta
