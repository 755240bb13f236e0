#include "game/events/exhibition/exhibition.h"
#include "game/ui/windows/window_examples.h"

namespace events {
namespace {

const ui::Example<std::shared_ptr<ExhibitionEventData>> run([] { return FindExhibition(); });
const ui::Example<ExhibitionChestResult> result([] {
  return ExhibitionChestResult{.NewLevels = {"Guests/NearlyAHorse", "Guests/PearDisputed"},
                               .RefundedLevels = {"Guests/AlmostAutumn"}};
});
const ui::WindowExample page("ExhibitionEventWindow", [] {
  if (auto run = FindExhibition()) run->Def().Open(run);
});
const ui::WindowExample prize("ExhibitionPreviewItemsWindow", nullptr);
const ui::WindowExample crates("ExhibitionChestsOfferWindow", [] {
  auto& events = Get<live_events::EventsController>();
  events.RunAnyway("CratesFromTheAttic");
  auto offer = events.GetEvent("CratesFromTheAttic");
  offer->RecordDef->Event->Open(offer);
});

}  // namespace
}  // namespace events
