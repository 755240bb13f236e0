/*
 * Handles links that bring a reward or a promo. A known, unused reward id is kept on the device
 * until ClaimRewards meets it with the right tag and passing restrictions. A promo goes into the
 * saved data with its expiry time, where DeepLinkPromoRestriction looks for it. Used reward ids
 * are in the saved data as well, and FindReward checks them each time, so an id left on the device
 * is not paid twice.
 */
#include "game/meta/links/deep_links.h"

#include "engine/core/json.h"
#include "game/analytics/resources.h"
#include "game/foundation/moments.h"
#include "game/foundation/service.h"
#include "game/model/continual_queue.h"
#include "game/model/sections.h"
#include "game/platform/localization.h"
#include "game/rewards/reward_windows.h"
#include "game/ui/windows/custom_window.h"

namespace meta {

SERVICE(DeepLinksController)
REFLECT(DeepLinkRewardDef, void, Id, Reward, Restrictions, Tags)
REFLECT(ExpirationTimeDef, void)
REFLECT(DeepLinkPromoDef, void, Id, ExpirationTime)
REFLECT(DeepLinksDefs, void, Rewards, Promos)
SECTION(DeepLinksDefs, "DeepLinks")
REFLECT(DeeplinkPromoData, void, Id, ExpirationTime)
REFLECT(DeepLinksData, void, UsedRewardIds, UsedPromoIds)
SAVED_SECTION(DeepLinksData, "DeepLinks")
REFLECT(DeepLinksDeviceData, void, RewardIds)

namespace {

struct OnboardingInitializedEvent {
  std::string Type;
};
REFLECT(OnboardingInitializedEvent, void, Type)

// Which invitation the player has followed.
void ReportOnboarding() {
  auto& link = Get<DeepLinksService>().ActiveLink;
  // Without a link, or without the key in it, the type is default, so the event goes out either
  // way.
  auto type = (link ? link->GetValue("onboarding") : std::nullopt).value_or("default");
  analytics::Send(OnboardingInitializedEvent{type}, {.WithCommonParams = false, .Attribution = {.Token = "onboar"}});
  Console::Log("[Deeplink] Key: onboarding, Value " + type);
}

// Initialize starts the link service, whose active link the report then reads; hence the order.
AT(Init, Before("Saving"), "DeepLinks", [] {
  Get<DeepLinksController>().Initialize();
  ReportOnboarding();
})

}  // namespace

DeepLinksController::DeepLinksController(DeepLinksDefs& def, DeepLinksData& data, DeepLinksService& service,
                                         state::GameStateController& state, model::RewardsController& rewards,
                                         TimeProvider& time)
    : def(def), data(data), service(service), state(state), rewards(rewards), time(time) {
  // Subscribed here, before Initialize starts the service, so that a link reported during the
  // start is heard.
  links = service.LinkReceived.Subscribe([this](auto& link) { OnLinkReceived(link); });
}

// Writes only the ids held on the device; used ids and promos go through the game state's own
// Save.
void DeepLinksController::Save() const { storage.SetString("data", Write(device)); }

// Null for an unknown id and for a used one alike. Otherwise the pointer leads into the
// definitions.
const DeepLinkRewardDef* DeepLinksController::FindReward(const std::string& id) const {
  auto found = std::ranges::find(def.Rewards, id, &DeepLinkRewardDef::Id);
  return found == def.Rewards.end() || std::ranges::count(data.UsedRewardIds, id) ? nullptr : &*found;
}

void DeepLinksController::Initialize() {
  try {
    if (auto text = storage.GetString("data").value_or(""); !text.empty()) Fill(device, ParseJson(text));
  } catch (...) {
    LogCurrentException("links");
  }
  // Drops ids whose reward has left the content or has been used, and writes only if there were
  // such.
  if (std::erase_if(device.RewardIds, [this](auto& id) { return !FindReward(id); }) > 0) Save();
  // Expiry is looked at here and not in the restriction. A promo that expires at 100 is kept while
  // the clock says 100 and goes at 101.
  std::erase_if(data.UsedPromoIds, [now = time.GetUtcTime()](auto& promo) {
    bool isOver = promo.ExpirationTime < now;
    if (isOver) Console::Log("Remove PromoId = " + promo.Id);
    return isOver;
  });
  // Comes last, so that new links meet lists that are already loaded and tidied.
  service.Initialize();
  Console::Log("Initialize DeepLink Controller");
}

void DeepLinksController::OnLinkReceived(const Deeplink& link) {
  ProcessRewardLinks(link);
  ProcessPromoLinks(link);
}

void DeepLinksController::ProcessRewardLinks(const Deeplink& link) {
  auto id = link.GetValue("reward");
  // Set anew by each link; one without a reward clears it.
  HasHadIt = id && std::ranges::count(data.UsedRewardIds, *id) > 0;
  if (id && FindReward(*id)) {
    // Removed and put in front, so an id followed twice is held once and the newest is claimed
    // first.
    std::erase(device.RewardIds, *id);
    device.RewardIds.insert(device.RewardIds.begin(), *id);
    Save();
  } else if (!HasHadIt) {
    return;
  }
  if (auto* queue = Find<model::ContinualQueueWatcher>()) queue->Restart();
}

void DeepLinksController::ProcessPromoLinks(const Deeplink& link) {
  auto id = link.GetValue("promo");
  auto promo = std::ranges::find(def.Promos, id.value_or(""), &DeepLinkPromoDef::Id);
  // Past this line both the id and the expiry time can be dereferenced.
  if (!id || promo == def.Promos.end() || !promo->ExpirationTime) return;
  // The old entry goes first, so following a link again renews its time instead of adding a second
  // entry.
  std::erase_if(data.UsedPromoIds, [&](auto& used) { return used.Id == *id; });
  data.UsedPromoIds.push_back({*id, promo->ExpirationTime->GetExpirationTime()});
  state.Save("DeepLinkPromo");
}

model::Rewards DeepLinksController::ClaimRewards(const std::string& tag) {
  model::Rewards given;
  std::vector<std::string> handedOut;
  for (auto& id : device.RewardIds) {
    auto* gift = FindReward(id);
    // An id with another tag or a failing restriction stays on the device for a later claim.
    if (!gift || !std::ranges::count(gift->Tags, tag) || !IsPasses(gift->Restrictions)) continue;
    auto parts = rewards::SingleRewards(gift->Reward);
    data.UsedRewardIds.push_back(id);
    // Collected rather than erased on the spot, since the loop is walking over that very list.
    handedOut.push_back(id);
    rewards.ApplyAll(parts, model::ResourceChangedReason::DeepLinkRewards, id);
    std::ranges::copy(parts, std::back_inserter(given));
  }
  if (handedOut.empty()) return given;
  // The used ids are saved before they leave the device. Should the run end in between, Initialize
  // finds them used and drops them.
  state.Save("DeepLinkRewards", true);
  std::erase_if(device.RewardIds, [&](auto& id) { return std::ranges::count(handedOut, id) > 0; });
  Save();
  // Merged for showing only; the parts have already been applied one by one.
  return Group(given);
}

// ---- for content ----

struct ConstExpirationTimeDef : ExpirationTimeDef {
  int Seconds = 0;
  // With the clock at 1000 and Seconds at 3600, the promo expires at 4600.
  std::int64_t GetExpirationTime() const override { return Get<TimeProvider>().GetUtcTime() + Seconds; }
};
REFLECT(ConstExpirationTimeDef, ExpirationTimeDef, Seconds)

struct DeepLinkPromoRestriction : model::RestrictionDef {
  std::string PromoId;
  bool IsPasses() const override {
    auto* data = Find<DeepLinksData>();
    return data && std::ranges::count(data->UsedPromoIds, PromoId, &DeeplinkPromoData::Id) > 0;
  }
};
REFLECT(DeepLinkPromoRestriction, model::RestrictionDef, PromoId)

struct ShowDeepLinkRewardsActionDef : model::ActionDef {
  std::string GetDescription() const override { return "Показать и забрать награды за переход по диплинку"; }
  Task<model::ActionResult> Execute(model::ActionContext*) override {
    auto& links = Get<DeepLinksController>();
    // Applies the rewards before the window opens, so the window only shows what the player
    // already has.
    auto given = links.ClaimRewards("Common");
    std::shared_ptr<ui::Window> window;
    if (!given.empty()) {
      auto gift = ui::Make<rewards::RewardWindow>(platform::Localize("ui.common.reward"), given);
      gift->NeedToPlayEffect = true;
      window = gift;
    } else if (std::exchange(links.HasHadIt, false)) {
      // Reading the flag has cleared it, so this notice comes once for each such link.
      window = ui::Make<ui::MessageWindow>("ui.common.reward", "ui.NothingNewWindow.Title");
    } else {
      co_return model::ActionResult::Skipped;
    }
    window->SetActive(true);
    co_await window->WhenDestroyed();
    co_return model::ActionResult::Completed;
  }
};
REFLECT(ShowDeepLinkRewardsActionDef, model::ActionDef)

}  // namespace meta
