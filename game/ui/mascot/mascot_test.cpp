/*
 * Tests the mascot as the game gets her, through IMascot: coming and going, modifications and
 * overrides, and her place among windows. Advance carries the game over her delays and movements.
 */
#include "game/ui/mascot/mascot.h"

#include <gtest/gtest.h>

#include "engine/scene/scene.h"
#include "engine/ui/canvas.h"
#include "game/foundation/container.h"
#include "game/testing.h"
#include "game/ui/motion/flight.h"

using namespace ui;

namespace {
Mascot* Seen() { return Scene::First<Mascot>(); }
}  // namespace

TEST(Mascot, ComesSpeaksAndGoes) {
  TestGame game;
  auto& mascot = Get<IMascot>();
  // Nobody has been shown yet, so the words are dropped and no view is loaded for them.
  mascot.Say("Nobody hears this");
  EXPECT_THROW(mascot.SetAlignment(MascotAlignment::Right), std::logic_error);
  EXPECT_FALSE(Seen());
  mascot.Show(MascotAlignment::Left);
  mascot.Say("Your permit, please.");
  game.Advance(1);
  EXPECT_EQ(game.TextOf("Mascot/Bubble"), "Your permit, please.");
  float left = ui::MiddleOf(*Seen()->mascotPivot).x;
  mascot.SetAlignment(MascotAlignment::Right);
  game.Advance(1.5);
  EXPECT_GT(ui::MiddleOf(*Seen()->mascotPivot).x, left + 5);

  mascot.Hide();
  game.Advance(.2);
  // Comes within the delay of Hide and cancels it; otherwise she would be gone before the next
  // check.
  mascot.Say("One more thing.");  // she stays
  game.Advance(3);
  EXPECT_EQ(game.TextOf("Mascot/Bubble"), "One more thing.");
  mascot.Hide();
  game.Advance(3);
  EXPECT_FALSE(Seen());
}

TEST(Mascot, AModificationHoldsForWhoeverComes) {
  TestGame game;
  auto& mascot = dynamic_cast<OverridableMascot&>(Get<IMascot>());
  mascot.ApplyModification(std::make_shared<PositionMascotModification>(MascotAlignment::Left, 200.f));
  auto place = [&] {
    game.Advance(.5);
    return Seen()->leftMascotPoint->RectAnchors().Position.x;
  };
  mascot.Show(MascotAlignment::Left);
  EXPECT_FLOAT_EQ(place(), 460);
  mascot.Hide();
  game.Advance(2);
  mascot.Show(MascotAlignment::Left);
  // The point belongs at 260 and is moved by 200 once, not twice, though she was shown a second
  // time.
  EXPECT_FLOAT_EQ(place(), 460);
  mascot.RemoveModifications();
  EXPECT_FLOAT_EQ(place(), 260);

  mascot.OverrideMascot(std::make_shared<LazyMascot>("UI/Mascot/Nobody"));
  // There is no template of this name, so the lazy mascot throws while loading. The original stays
  // shown behind the override.
  EXPECT_THROW(mascot.Show(MascotAlignment::Left), std::runtime_error);
  mascot.RemoveOverride();
  mascot.Say("It's me again.");
  EXPECT_EQ(Seen()->bubbleText->Value, "It's me again.");
}

TEST(Mascot, StaysBelowWindowsWhereItsPlaceIsThere) {
  struct Below : IMascotModification {
    // Runs while the view is made, before Show. Show and Say put an order back only when it is 98,
    // so 15 stays.
    void Apply(Mascot& mascot) override { mascot.canvas->Get<Canvas>()->Order = 15; }
    void Revert() override {}
  };
  TestGame game;
  auto& mascot = Get<IMascot>();
  mascot.ApplyModification(std::make_shared<Below>());
  mascot.Show(MascotAlignment::Right);
  mascot.Say("After you.");
  EXPECT_EQ(Seen()->canvas->Get<Canvas>()->Order, 15);
}
