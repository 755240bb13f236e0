#pragma once
#include "game/binding/lists/collection_binding.h"
#include "game/library/packs/shelf.h"
#include "game/live_events/sales.h"

// For some days a pack opens part by part: one is free, the others are bought, each after the one before it. What is
// open follows from the pack alone, so that nothing is paid twice, nor lost, and an offer that comes again goes on.
namespace library {

struct MultiLevelPackOfferStepDef {
  std::string Banner, ProductId;  // without a product it is free
};

struct MultiLevelPackOfferData : live_events::SalesData {
  using SalesData::SalesData;
  const struct MultiLevelPackOfferDef& Def() const;
};

struct MultiLevelPackOfferDef : live_events::EventKind<MultiLevelPackOfferData>, IPackOffer {
  std::string PackId, Window;  // the second is its view
  std::vector<MultiLevelPackOfferStepDef> Steps;

  int CurrentStep() const;  // as many as there are, when all is open
  bool Has(std::string_view packId) const override { return packId == PackId; }
  Task<bool> TryCompleteEvent(std::shared_ptr<live_events::IEventData> data) const override;
  bool IsWorthwhile(const live_events::IEventData*) const override { return CurrentStep() < std::ssize(Steps); }
  void Open(const std::shared_ptr<live_events::IEventData>& data) const override;
};

// A part: its door, how many pictures are behind it, and what it costs.
struct PackStepItem : Context {
  int Idx, LevelsCount = 0;
  std::string Banner, Cost;
  bool IsFree;
  Property<bool> IsOpen, IsClaimed, IsShown;  // shown: its pictures are
  std::function<void()> Look, Take;

  PackStepItem(const MultiLevelPackOfferDef& offer, int index);
  void OnPreviewButtonClick() { Look(); }
  void OnPurchaseButtonClick() { Take(); }
};

// The row of them, in the window and on the card in the shop.
struct PackSteps {
  std::string Name;
  Collection<PackStepItem> Steps;

  explicit PackSteps(std::shared_ptr<MultiLevelPackOfferData> offer);
  void Refresh();

protected:
  std::shared_ptr<MultiLevelPackOfferData> offer;
};

struct PreviewItem : Context {
  std::string Image, Name;
  PreviewItem(std::string image, std::string name) : Image(std::move(image)), Name(std::move(name)) {}
};

struct MultiLevelPackOfferWindow : live_events::SalesWindow, PackSteps {
  Collection<PreviewItem> PreviewLevels;
  Property<bool> IsCurrentStepFree;  // a present waits: nobody leaves without it
  std::function<void(bool isBought, const std::string& productId)> Report;

  explicit MultiLevelPackOfferWindow(const std::shared_ptr<MultiLevelPackOfferData>& offer);
  void PreviewStep(int index);
  void OnCloseButtonClick() { Destroy(); }
  bool OnBackButtonClick() override;

private:
  Task<> PurchaseStep(int index);
  Task<bool> Pay(int index);
  Task<> ShowPictures(int index);
  Task<> FlyToLibrary();
  std::vector<Ref<Node>> Pictures() const;
};

}  // namespace library
