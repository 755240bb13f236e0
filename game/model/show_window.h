#pragma once
#include "game/model/actions.h"
#include "game/ui/windows/window.h"

namespace model {

// A step at home that opens a window and is over when the player has closed it:
//
//   struct ShowFairActionDef : ShowWindowActionDef {
//     std::string GetDescription() const override { return "The fair"; }
//     std::shared_ptr<ui::Window> MakeWindow() const override { return IsOpen() ? ui::Make<FairWindow>() : nullptr; }
//   };
struct ShowWindowActionDef : ActionDef {
  virtual std::shared_ptr<ui::Window> MakeWindow() const = 0;  // null: it isn't the moment
  engine::Task<ActionResult> Execute(ActionContext*) override {
    auto window = MakeWindow();
    if (!window) co_return ActionResult::Skipped;
    window->SetActive(true);
    co_await window->WhenDestroyed();
    co_return ActionResult::Completed;
  }
};

}  // namespace model
