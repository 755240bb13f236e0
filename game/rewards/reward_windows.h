#pragma once
#include "engine/render/texture.h"
#include "game/model/rewards.h"
#include "game/ui/windows/give_window.h"
#include "game/ui/windows/hint_manager.h"

// Windows and hints that show what the player has got. They give nothing: their caller does, before or in `onClose`.
//
//   Get<RewardsController>().Apply(rewards, reason);
//   auto window = ui::Make<RewardWindow>(Localize("ui.common.reward"), rewards);
//   window->NeedToPlayEffect = true;                     its icons fly to where they belong
//   window->SetActive(true);
namespace rewards {

model::Rewards SingleRewards(const model::Reward& reward);  // copies of all that it stands for now

using OnClose = std::function<void()>;

// At first a parcel; once opened, a card for each reward.
struct RewardWindow : ui::GiveWindow {
  Property<std::string> Title, Message;
  Property<bool> IsUnpacked, NeedToPlayEffect;
  using Landed = Event<const model::RewardDef&>;
  std::shared_ptr<Landed> OnEffectMoveEnded;  // all of a reward has landed

  explicit RewardWindow(const std::string& title, const model::Rewards& rewards, OnClose onClose = {},
                        std::string view = {}, std::shared_ptr<Landed> ended = std::make_shared<Landed>());
  void OnUnpackButtonClick() { IsUnpacked = true; }
  virtual void OnCloseButtonClick();

private:
  OnClose onClose;
};

// The same at the end of a day in the story, beside what the player has.
struct DayRewardWindow : RewardWindow {
  std::shared_ptr<Property<int>> GoldAmount, EnergyAmount, EnergyCapacity, StarAmount;  // the player's own
  DayRewardWindow(const std::string& title, const model::Rewards& rewards, OnClose onClose = {});
};

struct LetterWindow : ui::GiveWindow {
  std::string Image;           // a sprite's name: it is shown once it has come
  std::string Text;            // or its key
  Property<std::string> From;  // who has signed it

  LetterWindow(std::string image, std::string text, const model::Rewards& rewards, OnClose onClose = {});
  void OnCloseButtonClick();
  bool OnBackButtonClick() override {
    OnCloseButtonClick();
    return true;
  }

private:
  OnClose onClose;
};

// Shows any view, such as a piece of furniture.
struct TemplateRewardWindow : ui::Window {
  std::string TemplatePath;
  TemplateRewardWindow(std::string templatePath, OnClose onClose)
      : Window("UI/PrefabRewardWindow/PrefabRewardWindow"),
        TemplatePath(std::move(templatePath)),
        onClose(std::move(onClose)) {}
  void OnCloseButtonClick();

private:
  OnClose onClose;
};

struct HelpHint : ui::HintData {
  std::string Message;
  explicit HelpHint(std::string message) : HintData("UI/HelpHint/HelpHint"), Message(std::move(message)) {}
};

struct RewardHint : ui::HintData {
  Collection<ui::Given> Rewards;
  explicit RewardHint(const model::Rewards& rewards);
};

}  // namespace rewards
