/*
 * Checks how services are found, refused and ended, with small types that leave traces. Clock and
 * Shop write to ended from their destructors, which shows both the order and what could still be
 * found at that moment. Failure turns an exception into its message, so the tests also fix the
 * wording.
 */
#include "game/foundation/container.h"

#include <gtest/gtest.h>

#include "engine/scene/scene.h"

using namespace foundation;

namespace {

std::string ended;

struct Clock {
  int now = 7;
  ~Clock() { ended += Find<Clock>() ? "clock still found " : "clock "; }
};
struct IShop {
  virtual ~IShop() = default;
  virtual int Price() = 0;
};
struct Shop : IShop {
  Clock& clock;
  // A pointer asks for a service that may be missing and gets null, whereas the reference to Clock
  // makes the creation throw.
  IShop* other;
  Shop(Clock& clock, IShop* other) : clock(clock), other(other) {}
  // Asks the container and not its own reference, to prove that services registered earlier can
  // still be found while this one ends.
  ~Shop() override { ended += "shop at " + std::to_string(Get<Clock>().now) + " "; }
  int Price() override { return clock.now; }
};
struct Lamp : Component {};

struct Containers : testing::Test {
  Containers() { ended.clear(); }
  // Services outlive a test, so without this the next one to register a Clock would be told that
  // there is one already.
  ~Containers() override { Container::Clear(); }
};

std::string Failure(auto call) {
  try {
    call();
  } catch (const std::exception& error) {
    return error.what();
  }
  return "none";
}

}  // namespace

TEST_F(Containers, FindServicesByTheTypeTheyAreRegisteredUnder) {
  EXPECT_EQ(Find<IShop>(), nullptr);
  EXPECT_EQ(Failure([] { Get<IShop>(); }), "There is no service IShop");
  EXPECT_EQ(Failure([] { Container::Register<Shop>(); }), "There is no service Clock");

  auto& clock = Container::Register<Clock>();
  auto& shop = Container::Register<IShop>(engine::Create<Shop>());
  EXPECT_EQ(&shop, Find<IShop>());
  EXPECT_EQ(&clock, &Get<Clock>());
  EXPECT_EQ(static_cast<Shop&>(shop).other, nullptr);
  // Only the type given to Register counts, so the same object is not found under its own class.
  EXPECT_EQ(Find<Shop>(), nullptr);
  EXPECT_EQ(Get<IShop>().Price(), 7);

  EXPECT_EQ(Failure([] { Container::Register<Clock>(); }), "There is a service Clock already");
  EXPECT_EQ(Failure([] { Container::Register<Lamp>(nullptr); }), "Service is null: Lamp");
  // A refused registration leaves the first service in place.
  EXPECT_EQ(&clock, Find<Clock>());
}

TEST_F(Containers, EndTheLatestFirstWhileItFindsTheOthers) {
  Container::Register<Clock>();
  Container::Register<IShop>(engine::Create<Shop>());
  Container::Clear();
  EXPECT_EQ(ended, "shop at 7 clock ");
  EXPECT_EQ(Find<Clock>(), nullptr);
  // Create looks its arguments up in the container, so after Clear the Clock is missing again.
  EXPECT_EQ(Failure([] { engine::Create<Shop>(); }), "There is no service Clock");
}

TEST_F(Containers, NeverAnswerAComponentThatIsGone) {
  Node& node = Scene::Root().AddChild("Lamp");
  // The scene owns the lamp and the container only refers to it. After DestroyNow the entry is
  // still there, but its Ref tells that the lamp is dead, so Find gives null.
  auto& lamp = Container::Register(*node.Add<Lamp>());
  EXPECT_EQ(Find<Lamp>(), &lamp);
  node.DestroyNow();
  EXPECT_EQ(Find<Lamp>(), nullptr);
  Scene::Clear();
}
