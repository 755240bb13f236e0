#pragma once
#include "game/ui/windows/window.h"
#include "game/world/slots/slots.h"

namespace world {

// What is wanted for a thing that is being tried: gold, money, tickets of an event, or nothing.
struct Price {
  std::string Text;                                 // as the button says it; none: for nothing
  std::string Icon;                                 // of what it is paid with, as Icons/gold; money has none
  std::function<engine::Task<bool>()> Pay;          // gives the things, and saves. Without it one can only look
  static Price InMoney(std::string productId);      // the product brings them
  static Price Of(std::vector<std::string> items);  // what they cost in the room itself
};

// One of the things that are being tried.
struct TriedItem : Context {
  std::string Id, Icon;
  Property<bool> IsSelected;
  engine::Event<> Clicked;
  void OnClick() { Clicked(); }
};

// Over whatever shows things that are being tried. Features that say more about them derive theirs.
struct PreviewItemsWindow : ui::Window {
  std::string Cost, ResourceIcon;
  bool HasCost = false, HasIcon = false, CanPurchase = false;
  Property<bool> HasChoice;  // several things, each to be seen from near
  Collection<TriedItem> Items;
  engine::Event<int> Selected;
  std::string Camera;  // of the room, from which they are seen; none: the first one from near

  explicit PreviewItemsWindow(Price price);
  void SetItems(const std::vector<std::string>& itemIds);
  void OnCancelButtonClick();
  void OnConfirmButtonClick();
  bool OnBackButtonClick() override;

  // Over when the player has taken the things or wants to go back. Whoever has opened the window closes it.
  engine::Completion<bool> Answer;

protected:
  void Dispose() override { OnCancelButtonClick(); }

private:
  void Select(int index);
  engine::Task<> Pay();
  Price price;
  bool isPaying = false;
};

// Shows pieces in their places before the player has them, wherever that is. What was open steps aside and comes back,
// and the room is as it was, unless he takes them:
//
//   bool isTaken = co_await PreviewItems({"HomeLampArc"});                               // for what it costs there
//   bool isTaken = co_await PreviewItems({"HomeLampBuoy"}, Price::InMoney("lamp_buoy"));
//   bool isTaken = co_await PreviewItems(ids, {"12", "Icons/ticket", [=] { return BuyForTickets(12); }});
engine::Task<bool> PreviewItems(std::vector<std::string> itemIds);
engine::Task<bool> PreviewItems(std::vector<std::string> itemIds, Price price);
engine::Task<bool> PreviewItems(std::vector<std::string> itemIds, std::shared_ptr<PreviewItemsWindow> window);

}  // namespace world
