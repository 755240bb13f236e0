/*
 * Sells several packs in one offer, each as a part with its own product. The definition turns its
 * packs into parts for the shared offer code, and the saved data remembers which were bought. A
 * part also counts as taken when the player already owns its pack from elsewhere.
 */
#include "game/analytics/resources.h"
#include "game/library/packs/level_packs.h"
#include "game/library/packs/shelf.h"
#include "game/offers/parts/offer_in_parts.h"

// Packs side by side. One may have both, in any order.
namespace offers {
namespace {

using live_events::EventDef;

struct MultiPackOfferPackDef {
  std::string Banner, ProductId;
  std::string PackId;  // the player may have got it elsewhere, and can look into it
};
REFLECT(MultiPackOfferPackDef, void, Banner, ProductId, PackId)

struct MultiPackOfferData : PartsOfferData {
  // Indices into the definition's Packs, saved with the event, so reordering Packs while an offer
  // runs would change which ones count as bought.
  std::vector<int> PurchasedPacks;
  using PartsOfferData::PartsOfferData;
  bool IsTaken(int index) const override;
  bool IsOpen(int) const override { return true; }
  void Take(int index) override { PurchasedPacks.push_back(index); }
};
REFLECT(MultiPackOfferData, live_events::SalesData, PurchasedPacks)
SAVED_EVENTS(MultiPackOfferData, "MultiPackOffers")

struct MultiPackOfferDef : PartsOfferDef, library::IPackOffer {
  std::vector<MultiPackOfferPackDef> Packs;

  std::shared_ptr<IEventData> NewData(const live_events::EventRecord& record) const override {
    return std::make_shared<MultiPackOfferData>(record);
  }
  std::vector<OfferPart> Parts() const override {
    std::vector<OfferPart> parts;
    for (auto& pack : Packs) {
      auto& part = parts.emplace_back(OfferPart{.ProductId = pack.ProductId, .Icon = pack.Banner});
      // The id is copied into the callback, which may outlive the definition's list. Without a
      // PackId, Look stays unset.
      if (!pack.PackId.empty()) part.Look = [id = pack.PackId] { library::ShowPack(id); };
    }
    return parts;
  }
  model::ResourceChangedReason Reason() const override { return model::ResourceChangedReason::InApp; }
  bool Has(std::string_view packId) const override {
    return std::ranges::find(Packs, packId, &MultiPackOfferPackDef::PackId) != Packs.end();
  }
};
REFLECT(MultiPackOfferDef, EventDef, Window, Packs)

bool MultiPackOfferData::IsTaken(int index) const {
  // Defined down here because it needs the complete MultiPackOfferDef. The index must lie within
  // Packs.
  auto& id = dynamic_cast<const MultiPackOfferDef&>(Def()).Packs[index].PackId;
  // After buying part 1 the list is {1}, so 1 is taken and 0 stays for sale unless its pack is
  // already owned. An empty id skips the question of ownership.
  return std::ranges::find(PurchasedPacks, index) != PurchasedPacks.end() ||
         (!id.empty() && Get<library::LevelPacksController>().IsAcquired(id));
}

struct ShowMultiPackOfferWindowActionDef : ShowPartsOfferActionDef<MultiPackOfferData> {
  std::string GetDescription() const override { return "Показать MultiPack оффер"; }
};
REFLECT(ShowMultiPackOfferWindowActionDef, model::ActionDef, EventId)

}  // namespace
}  // namespace offers
