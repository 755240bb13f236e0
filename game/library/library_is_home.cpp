/*
 * Opens the library at the start when no other page is there, after waiting for the Prepare moment
 * to complete Arrival.
 */
#include "game/library/library_is_home.h"

#include "game/foundation/moments.h"
#include "game/foundation/service.h"
#include "game/library/pine_window.h"
#include "game/ui/windows/history_window_manager.h"

namespace library {

REFLECT(LibraryIsHome, Component)

namespace {
struct Arrival {
  Completion<> Prepared;
};
SERVICE(Arrival)
AT(Prepare, 990, "Library", [] { Get<Arrival>().Prepared.Complete(); })
}  // namespace

void LibraryIsHome::OnWake() { Container::Register(*this); }
void LibraryIsHome::OnStart() { Run(Open()); }

Task<> LibraryIsHome::Open() {
  co_await Container::Get<Arrival>().Prepared;
  // Looked up only after the wait, so a page opened in the meantime is kept.
  if (!Container::Get<ui::HistoryWindowManager>().GetCurrentScreen()) ShowPineWindow();
}

}  // namespace library
