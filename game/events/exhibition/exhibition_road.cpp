/*
 * Gives the exhibition's windows sample data and a way to open them on their own. The page opens
 * only while FindExhibition has a run, and the two offers share one helper that takes their id.
 */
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
// RunAnyway has to come first: what GetEvent returns is used without a check.
void OpenOffer(const char* id) {
  auto& events = Get<live_events::EventsController>();
  events.RunAnyway(id);
  auto offer = events.GetEvent(id);
  offer->RecordDef->Event->Open(offer);
}
const ui::WindowExample crates("ExhibitionChestsOfferWindow", [] { OpenOffer("CratesFromTheAttic"); });
const ui::WindowExample cake("ExhibitionBoostOfferWindow", [] { OpenOffer("FreeCake"); });

}  // namespace
}  // namespace events
