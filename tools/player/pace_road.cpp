/*
 * Enters the command `pace`, which sends one Visitor through a number of days and prints a table
 * row for each. Controllers are asked what can be had and paid for, and what is chosen is then
 * mostly tapped by its name, as in a script. The steps of a visit rely on Answer, which deals with
 * windows and scenes until home is calm again, so that the next step finds its buttons. What is
 * met on the way gathers in the news of the day.
 */
#include <fmt/format.h>

#include <iostream>

#include "game/binding/input_lock.h"
#include "game/library/daily/daily_game_mode.h"
#include "game/library/levels_provider.h"
#include "game/library/library_controller.h"
#include "game/library/owned/event_levels.h"
#include "game/library/thematic_game_mode.h"
#include "game/live_events/events_controller.h"
#include "game/paint_screen/painting_screen.h"
#include "game/play/start/start_game_windows.h"
#include "game/play/tool.h"
#include "game/story/quests/quests_controller.h"
#include "game/story/scenes/scenario_player.h"
#include "game/ui/windows/history_window_manager.h"
#include "game/ui/windows/window_manager.h"
#include "game/world/slots/slot_selector_window.h"
#include "game/world/slots/slots_controller.h"
#include "game/world/wardrobe/wardrobe_window.h"
#include "tools/player/command.h"

// How long the game lasts: somebody comes home twice a day, looks at what is new, paints, goes on with the story and
// buys what he can. He touches what a player touches; only the regions of a picture paint themselves.
namespace {

using model::LevelRarity, model::ResourceType;

// Refers to the game without owning it. What he has met and when he may next buy last from day to
// day, while the count of pictures and the news begin anew.
class Visitor {
public:
  Visitor(TestGame& game, int pictures, bool pays) : game(game), pictures(pictures), pays(pays) {}

  void Spend(int today) {
    day = today;
    painted = 0;
    news.clear();
    // Two absences of 12 hours make a day. Of 5 pictures, 5 / 2 = 2 fall to the first visit and
    // the other 3 to the second.
    for (int visit : {1, 2}) {
      game.Away(12 * 3600);
      Answer();
      LookAtEvents();
      GoToMarket();
      if (visit == 1) TakeGift();
      Furnish();
      Dress();
      for (int left = visit == 1 ? pictures / 2 : pictures - pictures / 2; left > 0; --left) Paint();
      Tell();
      Stay();
    }
    Print();
  }

private:
  TestGame& game;
  const int pictures;
  const bool pays;
  // The first day on which he pays; a purchase on day 3 moves it to 13.
  int day = 0, painted = 0, nextPurchase = 3;
  // Set by Buy in an offer and used up by the next StoreWindow, which is confirmed instead of
  // closed.
  bool isBuying = false;
  // Kept over all days, so that a thing is news once. The number is the time an event started, 0
  // for the rest: the same event with a new start is news again.
  std::set<std::pair<std::string, std::int64_t>> met;
  std::string news;

  int Has(ResourceType type) const { return Get<model::ResourcesController>().Get(type); }
  bool Sees(const std::string& name) const { return game.Find(name) != nullptr; }
  // Runs a player's command as a script would, but doesn't complain about words left over. An
  // unknown name throws.
  void Do(const std::string& line) {
    Words words(line);
    ::Command::All().at(words.Next()).run(game, words);
  }
  void Meet(const std::string& what, std::int64_t time = 0) {  // an event can come again
    if (met.emplace(what, time).second) news += (news.empty() ? "" : ", ") + what;
  }

  // As long as energy is endless he paints on, for an evening at most.
  void Stay() {
    // 10800 seconds at 180 a picture: at most 60 pictures. Time passes in each turn even if there
    // was nothing to paint, so the loop ends.
    constexpr int Evening = 3 * 3600, Picture = 180;  // also what is told between two of them
    auto& energy = Get<model::ResourcesData>().Get(ResourceType::Energy);
    for (int spent = 0; spent < Evening && energy.IsInfinite; spent += Picture) {
      Paint();
      Tell();
      game.Away(Picture);
      Answer();
    }
  }

  // What a hand does in a window, the first that is there: it takes, turns over and opens what costs nothing.
  std::string Touch(const std::string& window) {
    constexpr int DaysBetween = 10;
    if (pays && day >= nextPurchase && window.starts_with("UI/Offers/") && Sees("Buy")) {
      nextPurchase = day + DaysBetween;
      Meet("bought " + window.substr(window.rfind('/') + 1));
      isBuying = true;
      return "Buy";
    }
    // A store that he hasn't opened by buying is closed. The exchange also resets the wish, so one
    // purchase confirms one window.
    if (Sees("StoreWindow/Buy")) return std::exchange(isBuying, false) ? "StoreWindow/Buy" : "StoreWindow/Close";
    for (auto sells : {"GlobalStoreWindow", "PineWindow", "DuziduvuEventWindow"})
      if (window.ends_with(sells)) return "";  // there gifts want an ad or a ticket, and pictures gold
    Words touches(
        "EditorAdWindow/Abort DailyRewardsWindow/Open Unpacked/Take Packed/Take "
        "PickerRewardsWindow/Take PickerRewardsWindow/Items OpenChestWindow/Take OpenChestWindow/Stage "
        "BoscaOpenChestWindow/Take BoscaOpenChestWindow/Stage Pinata/Ready HatBox/Open/Count/Badge "
        "Take Finished/Continue LetterWindow/Close");
    // The first that can be seen wins, so the order of the list is the order of his wishes.
    while (touches.AreLeft())
      if (auto touch = touches.Next(); Sees(touch)) return touch;
    return "";
  }

  // Answers whatever opens, reads what is told, and closes the rest until home is calm.
  void Answer() {
    // Home has to look calm five times, .4 seconds apart, as a window may open late; one that has
    // to be answered starts the count anew. After 400 looks he gives up and shows the tree.
    constexpr int Calm = 5, Patience = 400, MostTouches = 40;
    auto& windows = Get<ui::HistoryWindowManager>();
    std::map<std::string, int> seen;
    std::string before;
    for (int calm = 0, tries = 0; calm < Calm; ++tries) {
      if (tries == Patience) throw std::runtime_error("home never comes to rest\n" + game.Tree());
      game.Advance(.4);
      auto& events = Get<live_events::EventsController>();
      // Noted on each look, so that an event which starts in the meantime isn't missed.
      for (auto event : events.GetEvents())
        Meet(event->RecordDef->Id, events.History().GetLastStartedTime(event->RecordDef->Id));
      // This window is answered even while a scene plays or input is locked; other windows wait
      // until that is over.
      bool isDayOver = Sees("DayRewardWindow");
      if (Get<story::ScenarioPlayer>().IsPlaying() && !isDayOver) {
        Do("watch skips");
        continue;
      }
      if (!windows.GetCurrentWindow() && Sees("MainScreen/Furnish")) {
        ++calm;
        continue;
      }
      calm = 0;
      auto window = windows.GetCurrentWindowOrScreen();
      auto path = window ? window->Path() : "";
      // Nothing to touch at the moment: the next turn lets time pass and looks again.
      if (path.ends_with("MainScreen") || (binding::InputLock::IsLocked() && !isDayOver)) continue;
      int times = ++seen[path];
      // After 40 looks at the same window he stops touching what is in it and tries to close it.
      auto touch = times <= MostTouches ? Touch(path) : "";
      if (touch == "EditorAdWindow/Abort" || touch == "StoreWindow/Close")
        seen[before] = MostTouches;  // it wants an ad or money, and would again
      else before = path;
      try {
        if (!touch.empty()) game.Tap(touch);
        else if (times % 3 < 2) game.Key("Escape");
        else game.Tap(Sees("Main") ? "Main" : "Close");
      } catch (const std::exception&) {
        // it has gone meanwhile
      }
    }
  }

  void LookAtEvents() {
    // The names are gathered first, as a tap and its answers can change the bar while it is being
    // walked through. For the same reason each icon is looked for again before its tap.
    std::vector<std::string> icons;
    if (auto* bar = game.Find("EventBarComponent/Items"))
      for (auto& icon : bar->Children()) icons.push_back("EventBarComponent/Items/" + icon->Name);
    for (auto& icon : icons) {
      if (!Sees(icon)) continue;
      game.Tap(icon);
      game.Advance(1);
      Answer();
    }
  }

  // A picture at the market, for what people liked at the exhibition.
  void GoToMarket() {
    auto& won = Get<library::RewardedLevelsController>();
    for (auto& set : won.GetAllCategories())
      for (auto& level : won.GetVisibleLevels(set)) {
        // The policy is tested before it is asked, as a set may have none.
        if (!Sees("FairScreenComponent") || !set.AcquirePolicy || !set.AcquirePolicy->CanBePurchased(level.Id) ||
            won.IsAcquired(level.Id))
          continue;
        // Too dear for now: the search goes on to the next picture. The first he can pay for ends
        // the visit to the market.
        if (std::stoi(set.AcquirePolicy->GetCostText(level.Id)) > Has(ResourceType::Likes)) continue;
        game.Tap("FairScreenComponent");
        game.Tap("FairEventWindow/Pictures");
        game.Advance(.5);
        if (Sees("FairEventWindow/" + set.Id)) game.Tap("FairEventWindow/" + set.Id);  // when there are several
        // The button is named by what follows the first slash of the id; an id without one is
        // taken whole.
        game.Tap("FairEventWindow/" + level.Id.substr(level.Id.find('/') + 1));
        game.Tap("FairPurchaseLevelWindow/Buy");
        Answer();
        return Meet("picture " + level.Id);
      }
  }

  void TakeGift() {
    game.Tap("Store");
    game.Advance(1);
    if (Sees("GlobalStoreWindow/Pages/Daily/DoorstepEnergy/Take"))
      game.Tap("GlobalStoreWindow/Pages/Daily/DoorstepEnergy/Take");
    game.Advance(2);
    // Touch takes nothing in GlobalStoreWindow, so this closes it.
    Answer();
  }

  // All scenes that the stars are enough for.
  void Tell() {
    // A reference to the list itself, so its size below shows whether the scene has been added.
    auto& done = Get<story::QuestsData>().CompletedQuests.Items();
    while (Get<story::QuestsController>().CanCompleteAnyQuest()) {
      auto before = done.size();
      game.Tap("Quests");
      game.Tap("QuestsPage/Start/Button");
      Do("watch skips");
      Answer();
      // Without this a scene that doesn't complete would be tried for ever.
      if (done.size() == before) return;
      Meet("scene " + done.back());
    }
  }

  // The picture of the day, then what was won, then the small ones; when none is left, one of a past event for gold.
  void Paint() {
    // Each branch paints one picture and returns, so the order of the branches is the order of his
    // choice.
    auto& pool = Get<library::LevelsProvider>();
    auto& story = Get<library::PineStoryController>();
    auto& won = Get<library::RewardedLevelsController>();
    auto today = pool.GetCurrentDateString(true);
    auto isLeft = [&](auto& level) { return !story.IsLevelCompleted(level.Def.Id); };
    for (auto& level : pool.GetAllDailyLevels())
      if (level.Def.GetDate() == today && isLeft(level)) {
        // Opens the start window directly instead of finding the picture in a list; PaintAll then
        // taps Start in it.
        ui::Make<play::StartGameSimpleWindowModel>(std::make_shared<library::PineDailyGameMode>(level.Def), level)
            ->SetActive(true);
        return PaintAll();
      }
    for (auto& set : won.GetAllCategories())
      for (auto& level : set.Levels)
        if (won.IsAcquired(level.Id) && !won.IsCompleted(level.Id)) {
          library::OpenRewardedLevel(level.Id);
          return PaintAll();
        }
    for (auto& level : pool.GetAllThematicLevels())
      if (level.Def.GetRarity() == LevelRarity::Common && isLeft(level)) {
        auto mode = std::make_shared<library::PineThematicGameMode>(level.Def, library::ThematicPlace{});
        // Without the energy he paints nothing at all; the picture for gold is meant for when no
        // common one is left.
        if (mode->RequiredEnergy() > Has(ResourceType::Energy)) return;
        ui::Make<play::StartGameForEnergyWindowModel>(mode, level)->SetActive(true);
        return PaintAll();
      }
    auto& past = Get<library::PineEventController>();
    if (!past.IsTabEnabled() || !past.CanTakeRandomLevel() || !past.HasNextRandomLevel()) return;
    game.Tap("Play");
    game.Tap("TabItemEvent");
    game.Tap("RandomEventLevelPanel/Take");
    game.Tap("PineLevelWindow");
    Answer();
    // Begins again from the top after the picture has been taken; the checks above end this when
    // there is none to take.
    Paint();
  }
  // Needs the start window to be open, and comes back when home is calm.
  void PaintAll() {
    game.Tap("StartGameWindow/Start");
    game.Advance(2);
    if (Sees("EditorAdWindow/View")) game.Tap("EditorAdWindow/View");
    auto& image = game.WaitFor("PaintingScreen").Get<paint_screen::PaintingScreen>()->Image();
    while (Sees("Curtains")) game.Advance(.1);
    // Paints each segment where its number stands, one after the other, with a little time in
    // between for the game to follow.
    for (auto* segment : image.Segments()) {
      auto at = segment->Segment->Text->Object().Position();
      image.Paint(*segment, at);
      Emit(play::ToolApplied{.ClickPosition = at, .Segments = {segment}});  // what hangs there is found
      game.Advance(.02);
    }
    ++painted;
    game.WaitFor("Finished/Continue", 30);
    Answer();
  }

  // The cheapest thing that isn't his yet.
  void Furnish() {
    // Looks through all slots for things that are unlocked, not yet his, installable and sold for
    // gold. Of equally cheap ones the first stays, as only a lower price replaces it.
    auto& slots = Get<world::SlotsController>();
    const world::SlotDef* place = nullptr;
    const world::SlotItemDef* thing = nullptr;
    for (auto& slot : slots.GetDef().Slots)
      for (auto& item : slot.Items)
        if (slots.IsUnlocked(slot.Id) && !slots.IsAcquired(item.Id) && slots.CanBeInstalled(item.Id) && item.Cost &&
            item.Cost->Type == ResourceType::Gold && (!thing || item.Cost->Amount < thing->Cost->Amount)) {
          place = &slot;
          thing = &item;
        }
    // If the cheapest is too dear, so are the others.
    if (!thing || thing->Cost->Amount > Has(ResourceType::Gold)) return;
    Do("visit " + place->Location);
    game.Tap("Furnish");
    game.Tap(place->Id + "Brush");
    game.WaitFor("SlotSelectorWindow");
    auto window = Get<ui::WindowManager>().GetWindow<world::SlotSelectorWindow>();
    for (int i = 0; i < window->Items.Count(); ++i)
      if (window->Items[i]->Ids[0] == thing->Id) game.Tap(fmt::format("SlotSelectorWindow/Items/{}", i));
    game.Tap("Confirm");
    game.Tap("Done");
    Answer();
    Meet(thing->Id);
  }

  // Clothes for gold, if he has it.
  void Dress() {
    // Takes the first thing he can pay for, not the cheapest, and at most one a visit.
    for (auto& wardrobe : Get<world::WardrobeController>().GetWardrobes())
      for (auto* item : Get<world::WardrobeController>().GetDisplayableItems(wardrobe)) {
        if (!item->Acquire || item->Acquire->GetAcquireIcon() != "Icons/gold" || item->Content->IsAcquired()) continue;
        auto price = item->Acquire->GetAcquireText();
        // "1,200" has to become "1200", or stoi would stop at the comma and read 1.
        std::erase(price, ',');
        if (std::stoi(price) > Has(ResourceType::Gold)) continue;
        game.Tap("Wardrobe");
        game.WaitFor("WardrobeWindow");
        auto window = Get<ui::WindowManager>().GetWindow<world::WardrobeWindow>();
        for (int tab = 0; tab < window->Tabs.Count(); ++tab)
          if (window->Tabs[tab]->Wardrobe.Type == wardrobe.Type) game.Tap(fmt::format("WardrobeWindow/Tabs/{}", tab));
        for (int i = 0; i < window->Items.Count(); ++i)
          if (window->Items[i]->Def.Id == item->Id) {
            game.Advance(2);
            // The Buy button is tapped by its place in the row, so the item has to be scrolled
            // into sight first.
            window->Items.SelectItem(i);  // the row scrolls there
            game.Advance(1);
            game.Tap(fmt::format("WardrobeWindow/Row/{}/Buy", i));
          }
        game.Advance(1);
        game.Tap("WardrobeWindow/Back");
        Answer();
        return Meet(item->Content->FullName());
      }
  }

  void Print() {
    std::map<LevelRarity, int> left;
    // Adds 1 for a picture not yet completed and 0 for a completed one.
    for (auto& level : Get<library::LevelsProvider>().GetAllThematicLevels())
      left[level.Def.GetRarity()] += !Get<library::PineStoryController>().IsLevelCompleted(level.Def.Id);
    // The columns are the day, the pictures painted, those left as common / rare / legendary, then
    // gold, energy, stars and the news.
    std::cout << fmt::format("| {} | {} | {} / {} / {} | {} | {} | {} | {} |\n", day, painted,
                             left[LevelRarity::Common], left[LevelRarity::Rare], left[LevelRarity::Legendary],
                             Has(ResourceType::Gold), Has(ResourceType::Energy), Has(ResourceType::Star), news);
  }
};

const ::Command pace("pace DAYS PICTURES [pays]", [](TestGame& game, Words& words) {
  // Longer frames make many days bearable. The setting is static and stays after the command.
  TestGame::FrameTime = .1f;
  int days = static_cast<int>(words.Number()), pictures = static_cast<int>(words.Number());
  // Whatever stands after the two numbers makes him pay, not just the word "pays".
  Visitor visitor(game, pictures, !words.Rest().empty());
  for (int day = 1; day <= days; ++day) visitor.Spend(day);
});

}  // namespace
