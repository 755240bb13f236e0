/*
 * Works out how far paint reaches from the nights since its slot was first filled, and plays the
 * last night's growth once a day, when the player is there to see it. Update rebuilds the ways
 * after an install or a change of day, Flow moves the time on with each tick, and Show turns that
 * time into reaches.
 */
#include "game/world/slots/creeping_paint.h"

#include "engine/core/curve.h"
#include "engine/core/time.h"
#include "engine/space/room_light.h"
#include "game/foundation/service.h"
#include "game/model/sections.h"
#include "game/play/loading_screen.h"
#include "game/ui/elements/hud.h"
#include "game/ui/sound/sound_manager.h"
#include "game/ui/windows/history_window_manager.h"
#include "game/world/slots/slots_controller.h"
#include "game/world/slots/slots_view_controller.h"

namespace world {

REFLECT(CreepingPaintData, void, FirstDays, SeenDays)
SAVED_SECTION(CreepingPaintData, "CreepingPaint")
SERVICE(CreepingPaint)

static constexpr float Waits = .5f, Seconds = 2.5f;  // until it flows, and until it has come

CreepingPaint::CreepingPaint(CreepingPaintData& data, SlotsController& slots, SlotsViewController& views,
                             TimeProvider& time, ApplicationEventProvider& application)
    : data(data),
      views(views),
      time(time),
      installed(slots.SlotInstalled.Subscribe([this] { Update(); })),
      ticks(application.ApplicationTick.Subscribe([this] {
        if (day != Today()) Update();
        Flow();
      })) {}

// Counts whole days of local time, so the number changes at local midnight.
int CreepingPaint::Today() const { return static_cast<int>(Time::ToLocal(time.GetUtcTime()) / (24 * 60 * 60)); }

void CreepingPaint::Update() {
  constexpr float FirstNight = 1.7f, EachNight = .2f;  // metres
  // No night gives 0, one 1.7, two 1.9 and three 2.1.
  auto after = [](int nights) { return nights > 0 ? FirstNight + EachNight * static_cast<float>(nights - 1) : 0; };
  day = Today();
  flowing = 0;
  ways.clear();
  for (auto* view : views.GetSlotViews()) {
    auto& slot = view->Slot();
    int nights = 0;
    if (!slot.ItemId.Value().empty()) {
      // The day belongs to the slot, not to the item: another item put there goes on with the same
      // nights.
      auto* first = data.FirstDays.Find(slot.Id);
      if (!first || *first > day) data.FirstDays[slot.Id] = day;  // the clock may have been ahead
      else nights = day - *first;
    }
    for (auto* source : view->Object().AllBelow<PaintSource>(true))
      if (!source->AtOnce) ways.push_back({slot.Id, source, after(nights - 1), after(nights)});
  }
  Show();
}

bool CreepingPaint::IsComing(const Way& way) const {
  auto* seen = data.SeenDays.Find(way.Slot);
  // On the first day both reaches are 0, so nothing comes.
  return way.From != way.To && !(seen && *seen == day);
}

void CreepingPaint::Show() {
  // Stays 0 for the first half second, is halfway before easing at 1.75 seconds, and 1 from 3
  // seconds on.
  float come = Evaluate(Ease::Default, Clamp01((flowing - Waits) / Seconds));
  for (auto& way : ways)
    if (way.Source) way.Source->Reach = Lerp(way.From, way.To, IsComing(way) ? come : 1);
  PaintSource::Spread();
}

void CreepingPaint::Flow() {
  if (std::ranges::none_of(ways, [&](auto& way) { return IsComing(way); })) return;
  bool isAtHome = ui::FreeArea::Now() && !Get<ui::HistoryWindowManager>().GetCurrentWindow() &&
                  Get<play::LoadingScreen>().State() == play::LoadingScreenState::Hidden &&
                  !Get<play::LazyLoadingLocationScreen>().IsActive();
  // Being at home matters only for the start; once it flows, an opened window doesn't stop it.
  if (flowing == 0 && !isAtHome) return;
  float before = std::exchange(flowing, flowing + Time::Delta());
  if (flowing <= Waits) return;
  // Only one tick crosses the wait, so the sound starts once.
  if (before <= Waits) ui::SoundManager::PlayEffect("brush-start", ui::SoundChannelType::UI);
  Show();
  // Show has just set the full reach, and marking the day keeps it there.
  if (flowing > Waits + Seconds)
    for (auto& way : ways) data.SeenDays[way.Slot] = day;
}

}  // namespace world
