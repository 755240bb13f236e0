/*
 * Fills a window about one item from its bare id, and looks its words up once, when it is
 * constructed.
 */
#include "game/story/scenes/preview_item_window.h"

#include "game/platform/localization.h"

namespace story {

REFLECT(PreviewItemWindow, ui::Window, Item, Name, Description, OnClaimButtonClick)

PreviewItemWindow::PreviewItemWindow(const std::string& prop)
    : Item("Items/" + prop),
      Name(platform::Localize("preview." + prop + ".name")),
      Description(platform::Localize("preview." + prop + ".text")) {}

}  // namespace story
