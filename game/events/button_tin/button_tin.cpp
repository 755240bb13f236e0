/*
 * Keeps two saved numbers for a run, the buttons gathered and the presents taken, and works out
 * the rest from them. The reward adds to Buttons, and both the window and the settlement at the
 * end hand the same pair to the track code. So there is one account of what has been given,
 * whichever way a present is claimed.
 */
#include "game/analytics/resources.h"
#include "game/live_events/token_reward.h"
#include "game/meta/events/event_window.h"
#include "game/meta/events/track.h"
#include "game/meta/main_screen/event_button.h"

// Somebody has dropped Wanda's button tin. Each finished picture brings some buttons back, and buttons bring presents.
// A whole event, small enough to copy.
namespace events {
namespace {

struct ButtonTinData : live_events::IEventData {
  Property<int> Buttons, Taken;  // presents
  using IEventData::IEventData;
};
REFLECT(ButtonTinData, live_events::IEventData, Buttons, Taken)
SAVED_EVENTS(ButtonTinData, "ButtonTin")

struct ButtonRewardDef : live_events::TokenRewardDef<&ButtonTinData::Buttons> {
  std::string GetRewardType() const override { return "Button"; }
};
REFLECT(ButtonRewardDef, model::RewardDef)
REWARD_APPLIER(live_events::TokenApplier<ButtonRewardDef>)

struct ButtonTinEventDef : live_events::EventKind<ButtonTinData> {
  model::Rewards PictureRewards;
  meta::TrackDef Track;

  model::Rewards GetPictureRewards(const live_events::IEventData&, const model::LevelDef&, bool isNew) const override {
    return isNew ? PictureRewards : model::Rewards();
  }
  // Hands what the track still owes back to the caller instead of applying it here. With steps at
  // 5 and 50, a tin of 6 buttons yields the first present only.
  model::Rewards Settle(live_events::IEventData& data) const override {
    auto& tin = static_cast<ButtonTinData&>(data);
    return meta::TakeAll(Track, tin.Buttons, tin.Taken);
  }
  void Open(const std::shared_ptr<live_events::IEventData>&) const override { ui::Window::Open("ButtonTinWindow"); }
};
REFLECT(ButtonTinEventDef, live_events::EventDef, PictureRewards, Track)
EVENT_BUTTON(ButtonTinButton, ButtonTinData)

struct ButtonTinWindow : meta::EventWindow<ButtonTinData> {
  meta::Track Track;

  // Event is found by the base class, which is built before the members, so Track can take its
  // counts from it.
  ButtonTinWindow()
      : EventWindow("UI/ButtonTin/ButtonTinWindow"),
        Track(Def<ButtonTinEventDef>().Track, Event->Buttons, Event->Taken) {}
  void Take() { Track.Take(model::ResourceChangedReason::StoryEventCompleted, Event->RecordDef->Id); }
};
REFLECT(ButtonTinWindow, ui::Window, Event, Track, Take)

}  // namespace
}  // namespace events
