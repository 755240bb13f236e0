/*
 * Checks the order, lookup, saving and name clashes of sections. Registrations last for the whole
 * run, so the tests have tables of their own.
 */
#include "game/model/sections.h"

#include <gtest/gtest.h>

#include "engine/core/json.h"
#include "game/binding/context.h"

namespace model {
namespace {

struct First {
  int Value = 1;
};
struct Second {
  First& first;
  explicit Second(First& first) : first(first) {}
};
class Rules : public Sections<Rules> {
public:
  Rules() : Sections(true) {}
};
class Things : public Sections<Things> {
public:
  Things() : Sections(true) {}
};
REFLECT(First, void, Value)

TEST(Sections, AreFoundByTypeAndStandByName) {
  detail::AddSection<Things>(detail::Describe<Second>("Second"));
  detail::AddSection<Things>(detail::Describe<std::string>("Name"));
  detail::AddRecord<Rules, First>("First");
  {
    // Rules must come first: it publishes First, which the constructor of Second asks for when
    // Things is made.
    Rules rules;
    Things things;
    ASSERT_EQ(things.All().size(), 2u);
    // Registered last, yet it stands first, because "Name" sorts before "Second".
    EXPECT_STREQ(things.All()[0].type->name, "Name");
    EXPECT_EQ(&things.Get<Second>().first, &foundation::Get<First>());
    FillValue(*rules.All()[0].type->value, rules.Find("First"), ParseJson(R"({"Value": 5})"));
    // Filling changed the published object itself, so references to it stay good.
    EXPECT_EQ(foundation::Get<First>().Value, 5);
    EXPECT_EQ(rules.Find("first"), nullptr);
  }
  // The sections died at the brace above, and the container would still refer to them.
  Container::Clear();
}

struct Diary : Context {
  Property<int> Page;
  std::vector<std::string> Guests;
};
REFLECT(Diary, Context, Page, Guests)
class Records : public Sections<Records> {};

TEST(Sections, OfLiveDataAreSavedAsListed) {
  LiveRecord record(typeid(Diary));
  Diary diary, again;
  diary.Page = 7;
  diary.Guests = {"Mira", "Tobi"};
  record.Take(&diary);
  auto text = WriteValue(valueType<LiveRecord>, &record);
  EXPECT_EQ(text, R"({"Page":7,"Guests":["Mira","Tobi"]})");

  LiveRecord read(typeid(Diary));
  FillValue(valueType<LiveRecord>, &read, ParseJson(text));
  // Shows that restoring a property also tells its listeners.
  int heard = 0;
  auto listening = again.Page.OnChange.Subscribe([&] { heard = again.Page; });
  read.Give(&again);
  EXPECT_EQ(heard, 7);
  EXPECT_EQ(again.Guests, diary.Guests);
}

TEST(Sections, OfOneNameAreNamed) {
  detail::AddRecord<Records, First>("Album");
  try {
    detail::AddRecord<Records, Second>("Album");
    ADD_FAILURE();
  } catch (const std::logic_error& error) {
    EXPECT_STREQ(error.what(), "Two sections are called Album: First and Second");
  }
}

}  // namespace
}  // namespace model
