/*
 * Names the cabinet's ticket and purchase windows as window examples, two of them reached by the
 * clicks a player would make.
 */
#include "game/events/cabinet/cabinet.h"
#include "game/ui/windows/window_examples.h"

namespace events {
namespace {

const ui::WindowExample tickets("CuriosityOfferWindow", [] { TicketPurse().OnTicketsClick(); });
const ui::WindowExample picture("CuriosityPurchaseLevelWindow", [] { Curiosity(FindCabinet(), 0).OnClick(); });
const ui::WindowExample thing("CuriosityPurchaseItemWindow", nullptr);

}  // namespace
}  // namespace events
