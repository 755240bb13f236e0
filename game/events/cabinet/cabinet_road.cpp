#include "game/events/cabinet/cabinet.h"
#include "game/ui/windows/window_examples.h"

namespace events {
namespace {

const ui::Example<CuriosityEventData> run([] { return FindCabinet(); });
const ui::WindowExample picture("CuriosityPurchaseLevelWindow", [] { Curiosity(FindCabinet(), 0).OnClick(); });
const ui::WindowExample thing("CuriosityPurchaseItemWindow", nullptr);

}  // namespace
}  // namespace events
