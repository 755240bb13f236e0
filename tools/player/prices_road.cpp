#include <iostream>
#include <set>
#include <sstream>

#include "engine/render/camera.h"
#include "engine/scene/scene.h"
#include "engine/ui/controls.h"
#include "engine/ui/text.h"
#include "game/analytics/resources.h"
#include "game/library/packs/shelf.h"
#include "game/live_events/events_controller.h"
#include "game/meta/main_screen/main_screen.h"
#include "game/model/economy/purchases.h"
#include "game/model/live_record.h"
#include "game/play/lobby/lobby_controller.h"
#include "game/shop/store_window.h"
#include "game/ui/windows/history_window_manager.h"
#include "tools/player/command.h"
#include "tools/player/possessions.h"

// A hand taps all prices, each in a copy of the program, and asks only whether the player then has something that
// lasts, whatever ends, and whether he could have had it for less. It knows no prices: one is what takes money, gold or
// a token when it is tapped.
namespace {

// What the last tap has cost.
struct Bill {
  std::string product, spent;
  std::map<std::string, double> sums;  // by currency
  bool IsEmpty() const { return sums.empty(); }
} bill;
Completion<bool> till;  // the player stands there, with a product

// All features report in the same way what they take. Energy comes back by itself.
struct Cashier : analytics::IAnalyticsProvider {
  void SendEvent(const std::string& id, const analytics::EventParams& params) override {
    auto text = [&](const char* name) { return analytics::TextOf(*params.Find(name)); };
    if (id != "ResourceSpend" || text("Resource") == "Energy") return;
    bill.sums[text("Resource")] += std::stod(text("Amount"));
    bill.spent += " " + text("Amount") + " " + text("Resource") + " (" + text("Reason") + ")";
  }
};

struct Place {
  std::string name, kind;  // the kind is the same for all things of a list
  std::string words;       // on and around it
  Vec2 at;
  bool hasNumber = false;
};

bool IsDigit(char c) { return c >= '0' && c <= '9'; }
std::string WordsOn(const Node& node) {
  std::string words;
  for (auto* text : node.AllBelow<Text>())
    if (text->IsActive()) words += text->Value + " ";
  return words;
}

// All that a finger reaches now: only things with a number on them, or everything; and what lies at home, or not.
std::vector<Place> FindPlaces(bool areAll, bool isHomeMeant) {
  std::vector<Place> places;
  if (!EventSystem::IsEnabled()) return places;
  auto* home = Find<meta::MainScreen>();
  auto size = Screen::Size();
  for (auto* button : Scene::All<Button>()) {
    auto& node = button->Object();
    bool hasNumber = std::ranges::any_of(WordsOn(node), IsDigit);
    if (!button->IsActive() || !button->IsInteractable() || !(hasNumber || areAll)) continue;
    if (!isHomeMeant && home && home->SceneObject() && node.IsBelow(*home->SceneObject())) continue;
    auto corners = node.WorldCorners();
    Vec3 at = Camera::Main()->WorldToScreen((corners[0] + corners[2]) * .5f);
    if (at.x < 0 || at.y < 0 || at.x >= size.x || at.y >= size.y) continue;
    auto hits = EventSystem::HitAll({at.x, at.y});
    if (hits.empty() || EventSystem::ClickHandler(hits.front().Object.Get()) != &node) continue;
    Place place{node.Path(), "", WordsOn(*node.Parent()), {at.x, static_cast<float>(size.y) - at.y}, hasNumber};
    std::erase_if(place.words, [](char c) { return IsDigit(c) || c == '\n'; });  // times go on
    for (auto* above = &node; above->Parent(); above = above->Parent()) {
      bool isOfList = std::ranges::all_of(above->Name, IsDigit) ||
                      (above->Get<binding::ItemDataContext>() && !above->Get<ui::WindowView>());
      place.kind = "/" + (isOfList ? "*" : above->Name) + place.kind;
    }
    if (place.kind.find("/Purse/") == place.kind.npos) places.push_back(place);  // on all pages it leads to the shop
  }
  return places;
}

// Gold beside it doesn't sell a coat twice.
bool IsOwned(const std::string& sku) {
  auto* product = Get<model::InAppsController>().FindProductBySku(sku);
  bool isOwned = false;
  if (!product) return isOwned;
  for (auto* part : model::Unpack(product->Rewards)) try {
      if (!Get<model::RewardsController>().IsAlreadyApplied(*part)) return false;
      isOwned = true;
    } catch (const std::logic_error&) {  // one can always have more of it
    }
  return isOwned;
}

// Each note says what a price has brought, what it was, and where. The same thing is what leaves the player with the
// same.
std::vector<std::string> TooDear(const std::set<std::string>& notes) {
  std::map<std::string, std::map<double, std::string>> ways;
  for (auto& note : notes) {
    std::istringstream parts(note);
    std::string thing, price, name;
    std::getline(std::getline(std::getline(parts, thing, '\t'), price, '\t'), name);
    ways[thing][std::stod(price)] = name;
  }
  std::vector<std::string> faults;
  for (auto& [thing, names] : ways)
    for (auto& [price, name] : names)
      if (price > names.begin()->first) faults.push_back(name + ": the same costs less as " + names.begin()->second);
  return faults;
}

class Hand {
public:
  bool IsHomeMeant = false;  // else a way that leads home ends there

  // A thorough one taps everything, the other one things with a number on them: one of a list, and one window of a
  // class.
  Hand(TestGame& game, bool isThorough) : game(game), isThorough(isThorough) {
    std::vector<std::unique_ptr<analytics::IAnalyticsProvider>> cashier;
    cashier.push_back(std::make_unique<Cashier>());
    analytics::AnalyticsController::SetProviders(std::move(cashier));
    Get<model::InAppService>().Ask = [](model::ProductMetadata product) -> Task<bool> {
      bill.product = product.Sku;
      bill.sums[product.IsoCurrencyCode] = product.LocalizedPrice;
      till = {};
      co_return co_await till;
    };
    std::istringstream lines(Elsewhere([&] {
      auto before = Now();
      EndAll();
      std::string text;
      for (auto& [place, amount] : Gained(before, Now())) text += std::to_string(amount) + " " + place + "\n";
      return text;
    }));
    for (std::string amount, place; lines >> amount && std::getline(lines >> std::ws, place);)
      anyway[place] = std::stod(amount);
  }

  void Look(int depth = 0) {  // taps what is on the screen, and what that leads to
    auto places = NewPlaces();
    before = Now();
    for (auto& place : places)
      Away([&] {
        Tap(place);
        if (bill.IsEmpty() && depth < Deepest) Look(depth + 1);
      });
    std::erase_if(places, [&](auto& place) { return !notes[Paid].contains(place.name); });
    if (!places.empty())
      Away([&] {  // all is over, and the page may still be open
        EndAll();
        isOver = true;
        before = Now();
        for (auto& left : FindPlaces(isThorough, IsHomeMeant))
          if (std::ranges::find(places, left.name, &Place::name) != places.end()) Away([&] { Tap(left); });
      });
  }
  void Visit(const std::function<void()>& open) {
    open();
    Settle();
    auto window = Get<ui::HistoryWindowManager>().GetCurrentWindow();
    if (window && (isThorough || Note(Tapped, TypeName(*window)))) Look();
    Close();
  }
  void Close() {
    while (auto window = Get<ui::HistoryWindowManager>().GetCurrentWindow()) {
      window->Destroy();
      game.Advance(.3);
    }
  }
  void Tell() {  // throws when somebody pays for nothing, or too much
    for (auto& fault : TooDear(notes[Deal])) Accuse(fault);
    auto prices = notes.find(Price), faults = notes.find(Fault);
    std::cout << (prices == notes.end() ? 0 : prices->second.size()) << " prices" << std::endl;
    if (faults != notes.end()) throw std::runtime_error("somebody pays for nothing, or too much");
  }

private:
  enum Kind : char { Tapped = 't', Paid = 'p', Price = 'm', Deal = 'd', Fault = 'f' };
  static constexpr int Deepest = 6, MostAlike = 3;

  TestGame& game;
  const bool isThorough;
  bool isOver = false;
  std::map<char, std::set<std::string>> notes;  // go back from each copy
  std::string news;
  Possessions before, anyway;  // the second: what ends leave to who has bought nothing

  bool Note(Kind kind, const std::string& text) {
    if (!notes[kind].insert(text).second) return false;
    news += std::string(1, kind) + text + "\n";
    return true;
  }
  void Away(const std::function<void()>& play) {
    std::istringstream lines(Elsewhere([&] {
      news.clear();
      play();
      return news;
    }));
    for (std::string line; std::getline(lines, line);) Note(static_cast<Kind>(line[0]), line.substr(1));
  }
  void Settle() {
    game.Advance(.4);
    for (int i = 0; i < 20 && !EventSystem::IsEnabled(); ++i) game.Advance(.1);
  }
  void EndAll() {
    EndEvents();
    auto& events = Get<live_events::EventsController>();
    while (events.Ended.Count() > 0) events.Finish(events.Ended[0]);  // the player has been at home
    game.Advance(.5);
  }

  std::vector<Place> NewPlaces() {
    auto places = FindPlaces(isThorough, IsHomeMeant);
    std::erase_if(places, [&](auto& place) {
      if (isThorough && place.hasNumber) return !Note(Tapped, place.name + " " + place.words);
      for (int number = 0; number < (isThorough ? MostAlike : 1); ++number)
        if (Note(Tapped, place.kind + " " + std::to_string(number))) return false;
      return true;
    });
    return places;
  }

  void Tap(const Place& place) {
    bill = {};
    game.Tap(place.at);
    Settle();
    if (bill.IsEmpty()) return;
    // After the end all products are bought by "sold", too.
    if (isThorough || bill.product.empty()) Note(Paid, place.name);
    auto name = place.name.substr(place.name.find("Windows/") + 8) + ": " + bill.product + bill.spent;
    if (Note(Price, name)) std::cout << name << std::endl;
    if (IsOwned(bill.product)) Accuse(name + ": the player has it, or it has ended");
    if (isOver) return Pay(name + ", after the end");
    if (isThorough && !bill.product.empty())
      Away([&] {
        EndEvents();
        bill.sums.clear();  // another moment: it isn't compared
        Pay(name + ", the end comes at the till");
      });
    Pay(name);
  }
  void NoteDeal(const std::string& name) {
    std::string brought;
    for (auto& [place, amount] : Gained(before, Now())) brought += place + " " + std::to_string(amount) + " ";
    if (brought.empty() || bill.sums.size() != 1) return;
    auto& [currency, sum] = *bill.sums.begin();
    Note(Deal, brought + currency + "\t" + std::to_string(sum) + "\t" + name);
  }
  void Accuse(const std::string& fault) {
    if (Note(Fault, fault)) std::cout << fault << std::endl;
  }
  void Pay(const std::string& name) {
    till.Complete(true);
    game.Advance(.5);
    if (Get<play::LobbyController>().IsInGame()) return;  // he has paid for a picture, and paints
    if (auto lost = Gained(Stored(), Now()); !lost.empty()) Accuse(name + ": a kill takes " + lost.begin()->first);
    if (bill.sums.contains("Gold"))
      for (auto& [place, amount] : before)
        if (place.find("/Resources/1/") != place.npos) amount -= bill.sums["Gold"];
    if (!isOver) {
      NoteDeal(name);
      EndAll();  // before anything is used
    }
    auto isNew = [&](auto& one) {
      auto known = anyway.find(one.first);
      return isOver || known == anyway.end() || one.second > known->second;
    };
    if (std::ranges::none_of(Gained(before, Now()), isNew)) Accuse(name + ": nothing for it");
  }
};

void Start(live_events::IEventData& run) {  // the player has read what it is about
  model::LiveRecord record{typeid(run)};
  auto* data = dynamic_cast<void*>(&run);
  record.Take(data);
  for (std::size_t i = 0; i < record.Count(); ++i)
    if (auto member = record.At(i); member.name == "IsStarted") *static_cast<bool*>(member.value) = true;
  record.Give(data);
}

// All events and cards of the shop whose names have that part, or one of each kind.
void LookAtOffers(TestGame& game, Hand& hand, bool areAll, const std::string& part) {
  auto isWanted = [&](const std::string& id) { return id.find(part) != id.npos; };
  std::vector<std::shared_ptr<live_events::IEventData>> runs;
  std::set<std::string> kinds;
  for (auto event : Get<live_events::EventsController>().GetEvents())
    if (isWanted(event->RecordDef->Id) && (kinds.emplace(event->RecordDef->Kind()).second || areAll))
      runs.push_back(event);
  for (auto& run : runs) hand.Visit([&] { run->RecordDef->Event->Open(run); });
  auto store = ui::Make<shop::GlobalStoreWindow>("Test");
  store->SetActive(true);
  game.Advance(.5);
  for (auto& page : Get<shop::GlobalStoreController>().GetStoreElements())
    for (auto& card : page.Elements) {
      if (!isWanted(card.Id) || (!kinds.insert(card.ElementClassName).second && !areAll)) continue;
      store->GoToPage(page.Id + "/" + card.Id, true);
      game.Advance(.3);
      hand.Look();
    }
  hand.Close();
}

const ::Command prices("prices [here] [all] [PART]", [](TestGame& game, Words& words) {
  TestGame::FrameTime = .1f;
  auto next = words.AreLeft() ? words.Next() : "";
  bool isHere = next == "here";
  if (isHere) next = words.AreLeft() ? words.Next() : "";
  bool areAll = next == "all";
  auto part = areAll ? words.Rest() : next;
  auto& events = Get<live_events::EventsController>();
  for (auto event : events.GetEvents()) Start(*event);
  if (auto receipts = events.GetEventOfType("CashbackEventDef")) {  // they come with every purchase: all would be alike
    receipts->EndTime = 1;
    events.UpdateExisting();
  }
  Get<library::PinePacksController>().UnlockFeature();
  Get<library::PinePacksController>().UpdateSale();  // else each copy would draw another pack of the day
  Hand hand(game, areAll);
  if (!isHere) {
    hand.Close();
    LookAtOffers(game, hand, areAll, part);
    hand.IsHomeMeant = areAll && part.empty();
  }
  if (isHere || hand.IsHomeMeant) hand.Look();
  hand.Tell();
});

// The player gets all that is sold in another way: from then on it can only be sold again.
const ::Command everything("everything", [](TestGame&, Words&) {
  for (auto& product : Get<model::InAppsDef>().Products)
    Get<model::RewardsController>().ApplyAll(product.Rewards, model::ResourceChangedReason::InApp);
  Get<live_events::EventsController>().UpdateExisting();
});

}  // namespace
