/*
 * Turns messages into gifts and pays each out once. On arrival a message is hashed, looked up in
 * both saved lists, parsed and checked, and its gift then waits in Due. The action opens a window
 * for each waiting gift, whose callback calls Apply. Apply moves the hash from Due to Given before
 * it pays, so a message that comes again, or a second call for the same gift, brings nothing.
 */
#include "game/meta/letters/remote_push_rewards.h"

#include "engine/core/codec.h"
#include "engine/core/json.h"
#include "game/analytics/resources.h"
#include "game/foundation/list_utils.h"
#include "game/foundation/moments.h"
#include "game/foundation/service.h"
#include "game/model/actions.h"
#include "game/model/reward_kinds.h"
#include "game/model/sections.h"
#include "game/platform/localization.h"
#include "game/rewards/reward_windows.h"
#include "game/state/game_state_controller.h"

namespace meta {

SERVICE(RemotePushController)
REFLECT(RemotePushGift, void, Message, Reward)
REFLECT(RemotePushData, void, IsEnabled, Given, Due)
SAVED_SECTION(RemotePushData, "RemotePush")
AT(Init, "RemotePush", [] { Get<RemotePushController>().Initialize(); })

static void CheckPart(const model::Reward& part) {
  // The largest amount for each accepted type; a type that is not listed is refused.
  static const std::map<std::string, int, std::less<>> most = {
      {"ResourceRewardDef", 1000}, {"OverEnergyRewardDef", 100}, {"BoosterRewardDef", 5}, {"StarRewardDef", 3}};
  // A null part ends up like an unknown type, so it is refused before its amount is read.
  auto found = part ? most.find(TypeName(*part)) : most.end();
  auto* resource = dynamic_cast<model::ResourceRewardDef*>(part.get());
  if (found == most.end() || (resource && resource->ResourceType != model::ResourceType::Gold))
    throw std::runtime_error("no reward that a message may bring");
  if (part->Amount < 1 || part->Amount > found->second) throw std::runtime_error("no sound amount");
}

static model::Reward ReadReward(const std::string& text) {
  // Checked first, so an overlong text is not parsed at all.
  if (text.size() > 2000) throw std::runtime_error("too long");
  model::Reward reward;
  FillValue(valueType<model::Reward>, &reward, ParseJson(text));
  // A collection is opened one level deep, and one inside another is refused, as that type is not
  // on the list. The limits hold for each part, so five parts of 1000 gold pass and bring 5000.
  if (auto* several = dynamic_cast<model::CollectionRewardDef*>(reward.get())) {
    if (several->Rewards.size() > 5) throw std::runtime_error("too many rewards");
    for (auto& part : several->Rewards) CheckPart(part);
  } else if (reward) {
    CheckPart(reward);
  }
  return reward;
}

RemotePushController::RemotePushController(RemotePushData& data, platform::RemotePushService& service)
    : data(data), service(service) {
  messages = service.MessageReceived.Subscribe([this](auto& message) { OnMessageReceived(message); });
}

void RemotePushController::Initialize() {
  // The start of the game and SetEnabled both come through here; a false flag leaves the service
  // untouched.
  if (data.IsEnabled) service.Initialize();
}

void RemotePushController::SetEnabled(bool isEnabled) {
  data.IsEnabled = isEnabled;
  Initialize();
}

void RemotePushController::OnMessageReceived(const platform::RemotePushService::Message& message) {
  std::vector<std::string> entries;
  // All entries go into the hashed text, so the same reward under another Id counts as a new
  // message.
  for (auto& [key, value] : message) entries.push_back("[" + key + ", " + value + "]");
  auto all = Join(entries, ", ");
  auto text = message.find("Reward");
  if (text == message.end()) return Console::Log("[RemotePushController] Can't find Reward key in parameters " + all);
  auto hash = Md5(all);
  if (std::ranges::count(data.Given, hash) || std::ranges::count(data.Due, hash, &RemotePushGift::Message)) return;
  try {
    auto reward = ReadReward(text->second);
    if (!reward) return;
    data.Due.push_back({hash, reward});
    Get<state::GameStateController>().Save("RemotePushReceived");
  } catch (const std::exception& error) {
    Console::Error("[RemotePushController] Can't deserialize message: " + std::string(error.what()));
  }
}

// Expects a copy of the gift, not an element of Due: the first line erases it there, and the later
// ones still read it.
void RemotePushController::Apply(const RemotePushGift& gift) {
  std::erase_if(data.Due, [id = gift.Message](auto& due) { return due.Message == id; });
  if (std::ranges::count(data.Given, gift.Message)) return;
  data.Given.push_back(gift.Message);
  // The oldest hash stands in front, so the 101st pushes out the first.
  if (data.Given.size() > RemotePushData::History) data.Given.erase(data.Given.begin());
  Get<model::RewardsController>().ApplyAll({gift.Reward}, model::ResourceChangedReason::RemotePush);
  Get<state::GameStateController>().Save("RemotePushRewardsApplied");
}

struct ShowRemotePushRewardsActionDef : model::ActionDef {
  std::string GetDescription() const override {
    return "Показать пользователю награды выданные удаленным пуш уведомлением";
  }
  Task<model::ActionResult> Execute(model::ActionContext*) override {
    // The list is copied, because Apply erases from Due while the loop is still walking over it.
    auto gifts = Get<RemotePushController>().GetUnappliedRewards();  // what comes meanwhile is for the next time
    for (auto& gift : gifts) {
      auto window =
          ui::Make<rewards::RewardWindow>(platform::Localize("ui.common.reward"), rewards::SingleRewards(gift.Reward),
                                          [gift] { Get<RemotePushController>().Apply(gift); });
      window->NeedToPlayEffect = true;
      window->SetActive(true);
      co_await window->WhenDestroyed();
    }
    co_return gifts.empty() ? model::ActionResult::Skipped : model::ActionResult::Completed;
  }
};
REFLECT(ShowRemotePushRewardsActionDef, model::ActionDef)

}  // namespace meta
