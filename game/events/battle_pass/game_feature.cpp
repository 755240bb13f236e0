/*
 * Hides score in the blank regions of a picture, counts what the player uncovers, and pays it when
 * the picture is completed. A saved picture is restored before Start, which otherwise scatters new
 * score; each applied tool then marks regions as found and adds to three running totals. These
 * feed the display, the final reward and the save. The same save is read outside the picture to
 * promise a score beforehand and to collect what was found when a season closes. When the season
 * ends during play, the feature saves once more and goes quiet.
 */
#include "engine/async/waits.h"
#include "engine/core/random.h"
#include "game/analytics/resources.h"
#include "game/events/battle_pass/battle_pass.h"
#include "game/foundation/events_manager.h"
#include "game/level_parts/boosters/search.h"
#include "game/live_events/events_controller.h"
#include "game/paint_screen/boosters_manager.h"
#include "game/paint_screen/finds.h"
#include "game/paint_screen/finish/game_rewards.h"
#include "game/paint_screen/game_stats.h"
#include "game/paint_screen/hint_at.h"
#include "game/paint_screen/saving.h"
#include "game/painting/levels_progress.h"
#include "game/platform/localization.h"
#include "game/play/lobby/lobby_controller.h"
#include "game/play/start/start_game_windows.h"
#include "game/rewards/reward_windows.h"
#include "game/state/file_wish.h"
#include "game/ui/motion/flight.h"

// The score of the pass hangs in some regions of each picture. Who paints one has found it, and gets it with the
// finished picture.
namespace events {

struct BattlePassSegmentSave {
  int Id = 0;
  int Sc = 0;       // score
  bool Op = false;  // found
};
// What hangs in one picture and what it has brought. The three parts are kept apart for the final
// card and the statistics; Score joins them.
struct BattlePassGameFeatureSave {
  std::string EventId;
  int TotalBaseScore = 0, TotalBoosterBonus = 0, TotalOfferBonus = 0;
  std::vector<BattlePassSegmentSave> BattlePassSegments;
  int Score() const { return TotalBaseScore + TotalBoosterBonus + TotalOfferBonus; }
};
REFLECT(BattlePassSegmentSave, void, Id, Sc, Op)
REFLECT(BattlePassGameFeatureSave, void, EventId, TotalBaseScore, TotalBoosterBonus, TotalOfferBonus,
        BattlePassSegments)

// For lessons and views.
struct BoosterHintShown : IEvent {};
REFLECT(BoosterHintShown, IEvent)

// Beside a helper that finds more.
struct BattlePassBoosterBonus : Context {
  std::string Icon, Times;
  Property<std::string> Reminder;  // the clip that it plays
};
REFLECT(BattlePassBoosterBonus, Context, Icon, Times, Reminder)

// What the end of a picture says: how many there are, and what has made them more.
struct BattlePassGameRewardItem : ui::Given {
  int BoosterAmount = 0, Multiplier = 1;  // found by helpers; by the offer
  explicit BattlePassGameRewardItem(const model::Reward& score) : Given(score, "UI/LanternSeason/Found") {}
};
REFLECT(BattlePassGameRewardItem, ui::Given, BoosterAmount, Multiplier)

namespace {

using paint_screen::Level, paint_screen::GameEndReason;
using play::BoosterType;

// Names the feature for the saver and ends the path that FileOf builds, so both uses must stay the
// same for begun pictures to be found.
constexpr auto SaveName = "Battlepass";

// Replays bring none, but those of the story do.
bool IsBattlePassGameMode(const play::IGameMode& mode) {
  auto type = mode.GameModeType();
  return type == "Story" || type == "ColoringPick" || !mode.IsAlreadyCompleted();
}

std::shared_ptr<BattlePassScoreRewardDef> MakeScore(const BattlePassEventData& pass, int amount) {
  auto score = std::make_shared<BattlePassScoreRewardDef>();
  score->Amount = amount;
  score->Icon = pass.Def().CurrencyPath();
  return score;
}

int OfferMultiplier(const BattlePassEventData& pass) {
  // 1 leaves the products below unchanged when there is no offer.
  return pass.HasOfferScoreMultiplier ? pass.Balance().OfferScoreMultiplier : 1;
}

// A picture has as much as is its turn, as far as its blank regions hold that.
int CountScoreRegions(const BattlePassBalanceDef& balance, int regions) {
  // The percentage is a fraction: .1 of 200 regions gives 20. With 5 regions it rounds down to 0
  // and is raised to 1, while 0 regions stay 0.
  return std::min(std::max(1, static_cast<int>(balance.PercentOfScoreSegments * static_cast<float>(regions))), regions);
}
int GetScoreOfPicture(const BattlePassEventData& pass, int regions) {
  auto& balance = pass.Balance();
  if (balance.ScorePerPicture.empty() || regions < 1) return 0;
  int count = CountScoreRegions(balance, regions);
  // The list starts over when it is used up: with 4 entries and 6 pictures completed, entry 2 is
  // next.
  int total = balance.ScorePerPicture[pass.NumCompletedLevels % balance.ScorePerPicture.size()];
  // Keeps the total within what the regions can hold. With 10 regions of 2 to 4 each, 50 becomes
  // 40 and 15 becomes 20.
  return std::max(std::min(total, count * balance.MaxScorePerSegment), count * balance.MinScorePerSegment);
}

// What hangs in a picture, and what was found. None when it can't be read, or belongs to another season.
std::optional<BattlePassGameFeatureSave> ReadFound(const std::string& text, const BattlePassEventData& pass) {
  BattlePassGameFeatureSave save;
  try {
    Fill(save, ParseJson(text));
  } catch (const std::exception& error) {  // the picture matters more
    Console::Log("[BattlePass] can't be read: " + std::string(error.what()));
    return std::nullopt;
  }
  // A save from another season counts as none, so its score can't flow into this one.
  return save.EventId == pass.RecordDef->Id ? std::optional(std::move(save)) : std::nullopt;
}
std::string FileOf(const std::string& levelId) { return painting::LevelSaver::PictureSavePath(levelId) + SaveName; }
std::optional<BattlePassGameFeatureSave> ReadFoundIn(const std::string& levelId, const BattlePassEventData& pass) {
  auto saved = state::FileWish::Read(FileOf(levelId));
  return saved ? ReadFound(*saved, pass) : std::nullopt;
}

// Without what helpers would find.
int GetExpectedScore(const BattlePassEventData& pass, const model::LevelDef& level) {
  auto& progress = Get<painting::LevelsProgressController>();
  // A begun picture has its score fixed already. With 12 found, 3 and 5 still hanging and an offer
  // of 2, it is 12 + 16 = 28; the 12 already contains its bonuses.
  if (auto begun = progress.IsLevelInProgress(level) ? ReadFoundIn(level.Id, pass) : std::nullopt) {
    int score = begun->Score();
    for (auto& hung : begun->BattlePassSegments)
      if (!hung.Op) score += hung.Sc * OfferMultiplier(pass);
    return score;
  }
  // With no usable save it is worked out as Scatter would do it, from the regions still blank: 100
  // regions, a quarter of them painted, count as 75.
  auto painted = progress.GetCompletionPercent(level) * static_cast<float>(level.SegmentsCount);
  return GetScoreOfPicture(pass, level.SegmentsCount - ToInt(painted)) * OfferMultiplier(pass);
}
PICTURE_PROMISE("BattlePass", [](const play::IGameMode& mode) -> model::Rewards {
  auto& controller = Get<BattlePassController>();
  // No season, or a mode that brings no score, means no promise at all.
  if (!controller.IsActive() || !IsBattlePassGameMode(mode)) return {};
  int score = GetExpectedScore(*controller.GetEvent(), mode.GetDef());
  if (score <= 0) return {};
  auto reward = MakeScore(*controller.GetEvent(), score);
  reward->Description = "ui.startgamewindow.battlepass";
  return {reward};
})

struct BattlePassGameFeature : paint_screen::LevelPart, paint_screen::IGameRewardProvider, painting::IGameFeatureSaver {
  static constexpr float InitialReminderTime = 2;

  Level& level;
  BattlePassController& controller = Get<BattlePassController>();
  std::shared_ptr<BattlePassEventData> pass;  // null: this picture has nothing to do with it
  std::string modeType;
  std::optional<paint_screen::Finds> finds;
  BattlePassGameFeatureSave found;
  // Set by Scatter or by a successful Restore, whichever comes first, so that score is hung once.
  bool isInitialized = false;
  bool isHintOwed = false;  // something came first: it comes in the next picture, whatever the player finds out himself
  Ref<painting::DrawingSegment> searched;  // what the magnifying glass has shown last
  std::shared_ptr<BattlePassBoosterBonus> bonus = std::make_shared<BattlePassBoosterBonus>();
  Task<> reminding;
  std::vector<Subscription> subscriptions;

  explicit BattlePassGameFeature(Level& level) : level(level) {
    auto* mode = Get<play::LobbyController>().GetGameMode();
    // Leaving here keeps pass null and finds empty, and the methods below check pass before they
    // use either.
    if (!mode || !controller.IsActive() || !IsBattlePassGameMode(*mode)) return;
    pass = controller.GetEvent();
    modeType = mode->GameModeType();
    finds.emplace(level, pass->Def().CurrencyPath());
    // Registered in the constructor, so that Restore can bring back an old state before Start
    // decides whether to scatter.
    level.Get<paint_screen::Saving>().Saver.RegisterFeatureSaver(*this);
    subscriptions.push_back(Get<live_events::EventsController>().Tree().EventFinishing.Subscribe(
        [this](const auto& event, bool) { OnEventFinishing(event); }));
  }

  // ---- what hangs where ----

  Task<> Start() override {
    if (!pass) co_return;
    if (!isInitialized) Scatter();
    // Regions found earlier or painted by now get nothing hung on them, and neither do ids that
    // the picture no longer has.
    for (auto& hung : found.BattlePassSegments)
      if (auto* segment = level.Image.GetFragment(hung.Id); segment && !hung.Op && !segment->IsPainted)
        finds->Hang(*segment);
    finds->Show(GetEarnedScore());
    subscriptions.push_back(Subscribe([this](const play::ToolApplied& applied) { OnToolApplied(applied); }));
    if (pass->Balance().ShowBoosterImprovements && !level.Image.IsFinished()) ShowBoosterBonus();
  }

  void Scatter() {
    isInitialized = true;
    auto& balance = pass->Balance();
    auto segments = level.Image.Segments();
    // Score on a painted region could not be found any more.
    std::erase_if(segments, &painting::DrawingSegment::IsPainted);
    if (segments.empty() || balance.ScorePerPicture.empty()) return;
    int count = CountScoreRegions(balance, static_cast<int>(segments.size()));
    int range = balance.MaxScorePerSegment - balance.MinScorePerSegment;
    // Every chosen region gets the minimum; spare is what is left to share out. With 3 regions of
    // 1 to 4 and a total of 8, that is 5.
    int spare = GetScoreOfPicture(*pass, static_cast<int>(segments.size())) - count * balance.MinScorePerSegment;
    for (int i = 0; i < count; ++i) {
      // Draws one of the regions not yet chosen into place i, so none is picked twice and the rest
      // of the list needs no shuffling.
      std::swap(segments[i], segments[Random::Range(i, static_cast<int>(segments.size()))]);
      int extra = spare > 0 ? Random::Range(0, std::min(range + 1, spare)) : 0;
      spare -= extra;
      found.BattlePassSegments.push_back({segments[i]->Id, balance.MinScorePerSegment + extra});
    }
    // Hands out what chance has left over, from the first region on. If 3, 1 and 2 were drawn from
    // a total of 8, the 2 left make it 4, 2 and 2.
    for (auto& hung : found.BattlePassSegments) {
      // The inner max keeps the upper bound from falling below 0, which clamp does not allow.
      int more = std::clamp(balance.MaxScorePerSegment - hung.Sc, 0, std::max(spare, 0));
      hung.Sc += more;
      spare -= more;
    }
  }

  // ---- painting ----

  int BoosterMultiplier(const play::ToolApplied& applied) {
    // Gives the factor for the tool: 0 for the search, the booster's for brush and bucket, and 1
    // for the rest. The finger earns the booster's factor too on the region that the search has
    // just shown.
    int more = pass->Balance().BoosterScoreMultiplier;
    auto isOf = [&](BoosterType type) {
      auto* item = level.Boosters.Get(type);
      return item && item->Tool == applied.Tool;
    };
    // Any tool use takes the searched region away, so painting elsewhere first forfeits the bonus.
    if (auto last = std::exchange(searched, nullptr);
        last && applied.Tool == &level.Finger && !applied.Segments.empty() && applied.Segments[0] == last.Get()) {
      // Put back, so that further strokes in the same region still count as helped.
      searched = last;
      return more;
    }
    if (dynamic_cast<level_parts::SearchTool*>(applied.Tool)) {
      if (!applied.Segments.empty()) searched = applied.Segments[0];
      // Searching shows a region without painting it, so nothing is found yet.
      return 0;
    }
    return isOf(BoosterType::Brush) || isOf(BoosterType::Bucket) ? more : 1;
  }
  int GetEarnedScore() const { return found.Score(); }

  void OnToolApplied(const play::ToolApplied& applied) {
    int booster = BoosterMultiplier(applied), offer = OfferMultiplier(*pass);
    // Leaves after a search before any region is marked, so its score can still be found by
    // painting.
    if (booster * offer == 0) return;
    if (booster > 1) {
      // An owed hint stays wanted even if the player uses a booster in the meantime.
      if (!isHintOwed) pass->ShowBoosterHint = false;  // they know
      // Starts the wait anew, so the reminder does not jump right after a booster was used.
      Remind(controller.GetDef().BoosterReminderFrequency);
    }
    for (auto* segment : applied.Segments) {
      auto hung = std::ranges::find(found.BattlePassSegments, segment->Id, &BattlePassSegmentSave::Id);
      // Marks the region as found and skips it if it was so before; further strokes on it bring
      // nothing.
      if (hung == found.BattlePassSegments.end() || std::exchange(hung->Op, true)) continue;
      bool isMore = booster > 1 && pass->Balance().ShowBoosterImprovements;
      finds->Take(*segment, booster * offer * hung->Sc,
                  isMore ? "BattlePassBoosterScoreEffect" : "BattlePassScoreEffect");
      // The offer multiplies the booster's share as well. With a score of 3 and both factors 2,
      // the base is 3, the booster adds 3 and the offer 6, together the 12 that Take is given.
      int byBooster = (booster - 1) * hung->Sc, byOffer = booster * hung->Sc * (offer - 1);
      found.TotalBaseScore += hung->Sc;
      found.TotalBoosterBonus += byBooster;
      found.TotalOfferBonus += byOffer;
      paint_screen::CountEarned(level, "BattlePassScoreTotal", hung->Sc);
      paint_screen::CountEarned(level, "BattlePassScoreBooster", byBooster);
      paint_screen::CountEarned(level, "BattlePassScoreOffer", byOffer);
    }
  }

  // ---- the end, of the picture or of the season ----

  void OnGameEnded(GameEndReason reason) override {
    reminding.Stop();
    // A picture that is left unfinished pays nothing here; what was found stays in its save.
    if (!pass || reason != GameEndReason::LevelCompleted) return;
    if (GetEarnedScore() > 0)
      Get<model::RewardsController>().Apply(*Earned(), ResourceChangedReason::LevelCompleted, modeType);
    // Called even if nothing was found, as the picture is completed all the same.
    controller.MoveNextLevel();
  }
  std::shared_ptr<BattlePassScoreRewardDef> Earned() const { return MakeScore(*pass, GetEarnedScore()); }
  void OnEventFinishing(const std::shared_ptr<live_events::IEventData>& event) {
    if (event != pass) return;
    // Must come before pass is cleared: Save writes the season's id from it, and without that id
    // ReadFound would reject the save and the score would be missed.
    level.Get<paint_screen::Saving>().Saver.SaveLevel();  // the season counts it
    // From here on the picture neither pays nor shows score, so what the season counts is not
    // given twice.
    pass = nullptr;
    reminding.Stop();
    finds->Clear();
  }

  std::vector<paint_screen::GameRewardItem> GetRewards() override {
    if (!pass || GetEarnedScore() <= 0) return {};
    auto card = std::make_shared<BattlePassGameRewardItem>(Earned());
    // The amount is shown on the card only where the balance turns the improvements on; the total
    // contains it either way.
    if (pass->Balance().ShowBoosterImprovements) card->BoosterAmount = found.TotalBoosterBonus;
    card->Multiplier = OfferMultiplier(*pass);
    return {card};
  }
  model::Rewards GetMidgameRewards() override {
    return pass && GetEarnedScore() > 0 ? model::Rewards{Earned()} : model::Rewards();
  }

  // ---- helpers find more ----

  void ShowBoosterBonus() {
    bonus->Icon = pass->Def().CurrencyPath();
    bonus->Times = "×" + std::to_string(pass->Balance().BoosterScoreMultiplier);
    // Both helpers share one context, so they show the same factor and jump together. A helper
    // missing from this picture is passed over.
    for (auto type : {BoosterType::Brush, BoosterType::Bucket})
      if (auto* item = level.Boosters.Get(type))
        if (auto view = LoadNow<Template>("UI/LanternSeason/BoosterBonus"))
          Instantiate(*view->Root, &item->Object()).Add<ItemDataContext>()->SetContext(bonus);
    Detach(TellOfBoosters());
    Remind(InitialReminderTime);
  }
  Task<> TellOfBoosters() {
    // Asked before the next line sets the flag again, so the answer is about this picture and not
    // the next.
    bool isWanted = controller.ShouldShowBoosterHint();
    pass->ShowBoosterHint = true;  // in the next picture
    auto* item = level.Boosters.Get(BoosterType::Brush);
    // The wait for a good moment happens only if the hint is wanted. If the moment does not come,
    // the hint is owed and OnToolApplied leaves the flag set.
    isHintOwed = isWanted && !co_await paint_screen::IsHintTime();
    if (!isWanted || !item || isHintOwed) co_return;
    Emit(BoosterHintShown{});
    auto hint = std::make_shared<rewards::HelpHint>(platform::Localize("ui.BattlePassBoosterHint.Hint"));
    auto beside = ui::MiddleOf(item->Object()) - Vec3(.6f, 0, 0);
    Detach(Get<ui::HintManager>().ShowHint(std::move(hint), beside, ui::HintAlignment::Right, 520, 3));
  }
  void Remind(float seconds) {
    // One loop at most runs at a time. Zero or less seconds stops the reminders altogether.
    reminding.Stop();
    if (seconds > 0 && pass->Balance().ShowBoosterImprovements) reminding = Reminding(seconds);
  }
  Task<> Reminding(float seconds) {
    for (;; seconds = controller.GetDef().BoosterReminderFrequency) {
      // The least wait of a second keeps the loop from spinning if the frequency is set to zero.
      co_await Delay(std::max(seconds, 1.f));
      // Emptied first, so that naming the same clip again is a change of value.
      bonus->Reminder = "";
      bonus->Reminder = "Jumping";
    }
  }

  // ---- from one visit to the next ----

  std::string FeatureName() const override { return SaveName; }
  std::string Save() override {
    // The id is set at each save, since ReadFound uses it to tell whether the score belongs to the
    // running season.
    found.EventId = pass ? pass->RecordDef->Id : "";
    return Write(found);
  }
  void Restore(const std::optional<std::string>& data) override {
    // Comes too late once score has been scattered: replacing it then would no longer match what
    // hangs in the picture.
    if (!data || !pass || isInitialized) return;
    auto before = ReadFound(*data, *pass);
    // A save that can't be used leaves isInitialized false, and Start scatters anew.
    if (!before) return;
    found = std::move(*before);
    isInitialized = true;
  }
};
LEVEL_PART(BattlePassGameFeature)

}  // namespace

// Adds up what was found in the begun pictures of this season and sets their totals to zero on
// disk, so a second call does not count them again. Found regions stay marked, and saves of other
// seasons are left alone.
int TakeFromBegunPictures(const BattlePassEventData& pass) {
  int score = 0;
  for (auto& id : Get<painting::LevelsProgressController>().GetLevelIdsInProgress())
    if (auto found = ReadFoundIn(id, pass)) {
      score += found->Score();
      // The rest hangs on: a season that only a wrong clock has ended hangs no new ones.
      found->TotalBaseScore = found->TotalBoosterBonus = found->TotalOfferBonus = 0;
      state::FileWish(FileOf(id)).Write(Write(*found));
    }
  return score;
}

}  // namespace events
