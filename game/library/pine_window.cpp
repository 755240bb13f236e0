/*
 * Shows the picture library as a window with one page at a time. ShowPineWindow makes the window,
 * waits for its view, lets the caller choose a page and then activates it; activation adds the
 * thematic page if none was chosen. The window destroys itself when the screens change during a
 * game.
 */
#include "game/library/pine_window.h"

#include "game/binding/input_lock.h"
#include "game/foundation/container.h"
#include "game/library/thematic_page.h"
#include "game/play/lobby/lobby_controller.h"
#include "game/ui/windows/history_window_manager.h"

namespace library {

REFLECT(PineWindowModel, ui::Window, Resources)
REFLECT(PineWindowView, ui::ViewFacade, CloseButton, PageContainer)

PineWindowModel::PineWindowModel()
    : MvvmWindow("UI/PineWindow/PineWindow"),
      Resources(std::static_pointer_cast<model::ResourcesData>(Get<model::ResourcesData>().shared_from_this())) {
  screens = Get<ui::HistoryWindowManager>().ScreenChanged.Subscribe([this] {
    if (Get<play::LobbyController>().IsInGame()) Detach(MakeRoom());
  });
}

// For the picture that covers it now.
Task<> PineWindowModel::MakeRoom() {
  co_await NextFrame();  // the screens are still being changed
  Destroy();
}

void PineWindowModel::SetCurrentPage(std::unique_ptr<ui::IWindowElement> page) {
  // Without its logic the page is dropped, so callers wait for WhenReady first.
  if (Logic()) Logic()->SetCurrentPage(std::move(page));
}

void PineWindowModel::OnActivated() {
  if (Logic() && !Logic()->CurrentPage) SetCurrentPage(std::make_unique<PineThematicPageModel>());
}

void PineWindowLogic::InitializeInternal() {
  Subscriptions.ListenEvent(*View->CloseButton, [this] { Model->Destroy(); });
}

void PineWindowLogic::SetCurrentPage(std::unique_ptr<ui::IWindowElement> page) {
  // The old page goes before the new one is created in the same container; null just empties it.
  if (CurrentPage) CurrentPage->Destroy();
  CurrentPage = std::move(page);
  if (CurrentPage) CurrentPage->Create(*View->PageContainer);
}

static Task<> Show(PineConfigurator configurator) {
  InputLock lock;  // from the tap that asks for it
  auto window = ui::Make<PineWindowModel>();
  // The configurator has to come between the two: after the view is ready, before OnActivated
  // looks for a page.
  co_await window->WhenReady();
  if (configurator) configurator(*window);
  window->SetActive(true);
}

void ShowPineWindow(PineConfigurator configurator) { Detach(Show(std::move(configurator))); }

}  // namespace library
