/*
 * Checks the reflection layer against a small family of types described with REFLECT and
 * REFLECT_ENUM. ShopDef is the hub: it holds plain, optional, list, map and polymorphic members,
 * and the tests send it through Fill, Write, FindByPath, SetMember and Clone, then compare the
 * object or its exact text. The Values tests do the same for single values with Parse, ToText and
 * Convert. Expected errors go through Failure, which turns an exception into its message, so the
 * wording is pinned as well.
 */
#include "engine/core/reflect.h"

#include <gtest/gtest.h>

#include <limits>

#include "engine/core/curve.h"
#include "engine/core/json.h"
#include "engine/core/path.h"

using namespace engine;

namespace {

// The values leave gaps, so a number can't be mistaken for a position: 5 means Gem although Gem
// comes second.
enum class Coin { Gold = 1, Gem = 5 };
REFLECT_ENUM(Coin, Gold, Gem)

enum class Side : std::uint8_t { None = 0, Left = 1, Right = 2, Far = 128 };
// An enum class has no | of its own. Left | Far is 1 | 128 = 129, which still fits the byte below.
constexpr Side operator|(Side a, Side b) { return static_cast<Side>(static_cast<int>(a) | static_cast<int>(b)); }
REFLECT_ENUM(Side, None, Left, Right, Far)

struct NumberDef {
  using Constant = struct ConstNumberDef;
  virtual ~NumberDef() = default;
  virtual int Get() const = 0;
};
REFLECT(NumberDef, void)

struct ConstNumberDef : NumberDef {
  // The base names this type as its Constant, and the tests expect a bare JSON number such as 7 to
  // serve as a NumberDef whose Get gives 7.
  int Value = 0;
  int Get() const override { return Value; }
};
REFLECT(ConstNumberDef, NumberDef, Value)

struct SumDef : NumberDef {
  std::vector<std::shared_ptr<NumberDef>> Parts;
  int Get() const override {
    int sum = 0;
    // Parts are followed without a null check, so all must be set before Get runs. The writing
    // test puts a null here, but just writes and reads it.
    for (auto& part : Parts) sum += part->Get();
    return sum;
  }
};
REFLECT(SumDef, NumberDef, Parts)

struct DoubleSumDef : SumDef {
  int Get() const override { return 2 * SumDef::Get(); }
};
// Registered under SumDef and so two steps below NumberDef, which the failure table needs for a
// kind whose name isn't found.
REFLECT(DoubleSumDef, SumDef)

namespace one {
struct TwinDef : ConstNumberDef {};
// Registered directly under NumberDef although the C++ parent is ConstNumberDef. With its namesake
// in two, this makes the name TwinDef ambiguous, and the failure table expects both namespaces in
// the message.
REFLECT(TwinDef, NumberDef)
}  // namespace one
namespace two {
struct TwinDef : ConstNumberDef {};
REFLECT(TwinDef, NumberDef)
}  // namespace two

// An aggregate, so the tests rely on the member order: {"a", 2, Coin::Gem} sets all three, while
// {"old"} leaves Amount at 1 and Type at Gold. Paths can pick a list element by its Id.
struct Item {
  std::string Id;
  int Amount = 1;
  Coin Type = Coin::Gold;
};
REFLECT(Item, void, Id, Amount, Type)

struct BaseDef {
  // Makes the type polymorphic, so that a ShopDef can be recognised through a BaseDef reference
  // and dynamic_cast works on a clone.
  virtual ~BaseDef() = default;
  std::string Name;
};
REFLECT(BaseDef, void, Name)

struct ShopDef : BaseDef {
  bool IsOpen = false;
  std::int64_t Since = 0;
  float Speed = 1;
  double Exact = 0;
  Side Sides = Side::None;
  Vec3 Place;
  std::optional<int> Limit;
  // Keeps "no list" apart from "empty list": null leaves it unset, while [] gives a list without
  // elements.
  std::optional<std::vector<int>> Days;
  std::vector<Item> Items;
  // Keys are read by name or number, "Gem" or "1", and written as numbers, so Gem becomes "5".
  OrderedMap<Coin, int> Prices;
  std::shared_ptr<NumberDef> Cost;
  std::shared_ptr<Item> Gift;
  // Not listed in REFLECT, so it stays out of the JSON. It records which reflected method ran.
  int closed = 0;

  void Close() { closed = 1; }
  void CloseFor(const std::string& days) { closed = std::stoi(days); }
};
// The written JSON follows this order, after the Name of the base. The two methods are found by
// name but leave no trace in the text.
REFLECT(ShopDef, BaseDef, IsOpen, Since, Speed, Exact, Sides, Place, Limit, Days, Items, Prices, Cost, Gift, Close,
        CloseFor)

template <class F>
std::string Failure(F call) {
  // A call that throws nothing gives "no failure", which then shows up in the failed comparison.
  // Exceptions not derived from std::exception pass through.
  try {
    call();
  } catch (const std::exception& error) {
    return error.what();
  }
  return "no failure";
}

}  // namespace

TEST(Json, FillsWhatIsThereInPlace) {
  ShopDef shop;
  // These members are set beforehand to tell apart what Fill keeps, replaces or changes in place.
  shop.Name = "stays";
  shop.Limit = 3;
  shop.Items = {{"old"}};
  shop.Gift = std::make_shared<Item>(Item{"gift", 7});
  auto* gift = shop.Gift.get();
  // Since is 2^53 + 1, which a double can't hold, so a detour through double would show. An
  // unknown member is skipped, enum names ignore case, and "$Type" may follow the other members.
  Fill(shop, ParseJson(R"({"Unknown": {"a": [1]}, "Since": 9007199254740993, "IsOpen": true, "Sides": "Left, far",
      "Items": [{"Id": "a", "Type": "gem"}, {"Amount": 2, "Type": 5}], "Prices": {"Gem": 2, "1": 3}, "Limit": null,
      "Days": [], "Place": {"y": 2.5}, "Gift": {"Amount": 8},
      "Cost": {"Parts": [1, {"Value": 2, "$Type": "ConstNumberDef"}, {"$Type": "SumDef", "Parts": [3]}],
               "$Type": "SumDef"}})"));
  EXPECT_EQ(shop.Name, "stays");
  EXPECT_EQ(shop.Since, 9007199254740993);
  EXPECT_TRUE(shop.IsOpen);
  EXPECT_EQ(shop.Sides, Side::Left | Side::Far);
  ASSERT_EQ(shop.Items.size(), 2u);
  EXPECT_EQ(shop.Items[0].Type, Coin::Gem);
  EXPECT_EQ(shop.Items[0].Amount, 1);
  EXPECT_EQ(shop.Items[1].Type, Coin::Gem);
  EXPECT_EQ(shop.Prices, (OrderedMap<Coin, int>{{Coin::Gem, 2}, {Coin::Gold, 3}}));
  EXPECT_FALSE(shop.Limit);
  EXPECT_TRUE(shop.Days && shop.Days->empty());
  // The text gives y alone, so x and z keep their zeros.
  EXPECT_EQ(shop.Place, Vec3(0, 2.5f, 0));
  // Fill writes into the existing object instead of making a new one: the old pointer sees Amount
  // 8 beside the untouched Id.
  EXPECT_EQ(shop.Gift.get(), gift);
  EXPECT_EQ(gift->Id + std::to_string(gift->Amount), "gift8");
  ASSERT_TRUE(shop.Cost);
  // The parts are a bare 1, a constant 2 and a nested sum of 3.
  EXPECT_EQ(shop.Cost->Get(), 6);
}

TEST(Json, FailuresNameTheirPlaceAndKeepWhatWasRead) {
  struct Case {
    const char *json, *message;
  } cases[] = {
      {R"([1])", "expected an object"},
      {R"({"Items": [{"Amount": 1}, {"Amount": "2"}]})", "Items.1.Amount: expected a whole number"},
      {R"({"Items": [{"Amount": 2.5}]})", "Items.0.Amount: expected a whole number"},
      {R"({"Items": [{"Amount": 2147483648}]})", "Items.0.Amount: out of range"},
      {R"({"Items": [{"Type": "Golt"}]})", "Items.0.Type: there is no Coin \"Golt\""},
      {R"({"Items": {"0": 1}})", "Items: expected a list"},
      {R"({"Since": 18446744073709551615})", "Since: out of range"},
      {R"({"Since": 1e300})", "Since: out of range"},
      {R"({"Speed": 1e300})", "Speed: out of range"},
      {R"({"IsOpen": 1})", "IsOpen: expected true or false"},
      {R"({"Name": 1})", "Name: expected a text"},
      {R"({"Sides": 256})", "Sides: out of range"},
      {R"({"Prices": {"Gold": 1, "Tin": 1}})", "Prices.Tin: there is no Coin \"Tin\""},
      {R"({"Cost": "5"})", "Cost: expected a whole number"},
      {R"({"Cost": [5]})", "Cost: expected an object"},
      {R"({"Cost": {"Value": 5}})", "Cost: expected a \"$Type\" of NumberDef"},
      {R"({"Cost": {"$Type": "sumDef"}})", "Cost: there is no NumberDef \"sumDef\""},
      {R"({"Cost": {"$Type": "TwinDef"}})", "Cost: Two kinds of NumberDef are called TwinDef: in one and two"},
      // Only kinds directly below the abstract type have a name in files.
      {R"({"Cost": {"$Type": "DoubleSumDef"}})", "Cost: there is no NumberDef \"DoubleSumDef\""},
      {R"({"Cost": {"$Type": "SumDef", "Parts": [1, {"$Type": "SumDef", "Parts": [true]}]}})",
       "Cost.Parts.1.Parts.0: expected a whole number"},
  };
  for (auto& [json, message] : cases) {
    // A fresh shop for each case, so that nothing read by an earlier one can affect the result.
    ShopDef shop;
    EXPECT_EQ(Failure([&] { Fill(shop, ParseJson(json)); }), message) << json;
  }
  ShopDef shop;
  // The second item fails on its Id and isn't kept, and the third isn't reached. IsOpen is
  // declared before Items yet stays false, so reading follows the order of the text.
  Failure([&] { Fill(shop, ParseJson(R"({"Name": "a", "Items": [{"Id": "b"}, {"Id": 1}, {}], "IsOpen": true})")); });
  EXPECT_EQ(shop.Name, "a");
  ASSERT_EQ(shop.Items.size(), 1u);
  EXPECT_EQ(shop.Items[0].Id, "b");
  EXPECT_FALSE(shop.IsOpen);
}

TEST(Json, RefusesHostileTexts) {
  // Nesting this deep must end in an ordinary exception, not in an exhausted stack.
  std::string deep(100'000, '[');
  EXPECT_NE(Failure([&] { ParseJson(deep); }).find("line 1: "), std::string::npos);
  for (auto* text : {"", "{", "{}x", "[1,]", "{\"a\":\n1e999}", "\"\xC3\"", "nan", "'a'"})
    EXPECT_TRUE(Failure([&] { ParseJson(text); }).starts_with("line ")) << text;
  EXPECT_TRUE(Failure([&] { ParseJson("{\"a\":1,\n\n oops}"); }).starts_with("line 3: "));
}

TEST(Json, WritesWhatItReads) {
  ShopDef shop;
  // The final \xC3 starts a two-byte character that doesn't follow, so it is written as the
  // replacement character. That one is valid, which lets the second round give the same text.
  shop.Name = "Tea \"&\" \x01\nCafé \xC3";
  shop.Since = std::numeric_limits<std::int64_t>::min();
  // Must come out as 0.1, not with the extra digits the float shows once widened to double.
  shop.Speed = .1f;
  shop.Exact = 902429807.6890763;
  shop.Sides = Side::Far;
  shop.Place = {1.5f, -2, 1e20f};
  shop.Items = {{"a", 2, Coin::Gem}};
  shop.Prices = {{Coin::Gem, 2}};
  auto sum = std::make_shared<SumDef>();
  sum->Parts = {std::make_shared<ConstNumberDef>(), nullptr};
  shop.Cost = sum;
  std::string text =
      R"({"Name":"Tea \"&\" \u0001\nCafé �","IsOpen":false,"Since":-9223372036854775808,"Speed":0.1,)"
      R"("Exact":902429807.6890763,"Sides":128,"Place":{"x":1.5,"y":-2,"z":1e+20},"Limit":null,"Days":null,)"
      R"("Items":[{"Id":"a","Amount":2,"Type":5}],"Prices":{"5":2},)"
      R"("Cost":{"$Type":"SumDef","Parts":[{"$Type":"ConstNumberDef","Value":0},null]},"Gift":null})";
  EXPECT_EQ(Write(shop), text);
  // Writing and filling through the base must still reach the members of ShopDef.
  EXPECT_EQ(Write(static_cast<const BaseDef&>(shop)), text);
  ShopDef copy;
  Fill(static_cast<BaseDef&>(copy), ParseJson(text));
  EXPECT_EQ(Write(copy), text);
  EXPECT_EQ(copy.Exact, shop.Exact);

  // Indented output keeps the member order and the kind of number: 1 stays whole, 1e2 becomes
  // 100.0. Empty lists and objects stay on one line.
  EXPECT_EQ(
      Write(ParseJson(R"({"b":[ ],"a":[1,1.0,1e2,{}],"c":{"x":null}})"), true),
      "{\n  \"b\": [],\n  \"a\": [\n    1,\n    1.0,\n    100.0,\n    {}\n  ],\n  \"c\": {\n    \"x\": null\n  }\n}");
}

TEST(Json, MembersOfDocuments) {
  auto json = ParseJson(R"({"Version": 3, "Name": "a", "Nothing": null, "On": true})");
  EXPECT_EQ(ReadMember<int>(json, "Version"), 3);
  // An absent member and a null one both read as the zero value, whereas RequireMember throws on
  // an absent one.
  EXPECT_EQ(ReadMember<int>(json, "Absent") + ReadMember<int>(json, "Nothing"), 0);
  EXPECT_EQ(ReadMember<std::string>(json, "Absent"), "");
  EXPECT_TRUE(RequireMember<bool>(json, "On"));
  EXPECT_EQ(Failure([&] { RequireMember<int>(json, "Absent"); }), "Absent is missing");
  EXPECT_EQ(Failure([&] { ReadMember<int>(json, "Name"); }), "Name: expected a whole number");
  // Looking inside a text gives null instead of an exception.
  EXPECT_EQ(FindMember(*FindMember(json, "Name"), "x"), nullptr);
}

TEST(Values, HaveTexts) {
  // Checks three steps: the text parses to the value, the value prints as back, and that print
  // parses to the value again. Leave back out where the text is already in its printed form.
  auto check = []<class T>(std::string_view text, const T& value, std::string_view back = {}) {
    EXPECT_EQ(Parse<T>(text), value) << text;
    EXPECT_EQ(ToText(value), back.empty() ? text : back);
    EXPECT_EQ(Parse<T>(ToText(value)), value) << text;
  };
  check("-7", -7);
  check("0.1", .1f);
  check("true", true, "True");
  check("gem", Coin::Gem, "Gem");
  check("Left, Right", Side::Left | Side::Right, "Left,Right");
  check("1,-2.5", Vec2{1, -2.5f});
  check("1,2,3,4", Rect{1, 2, 3, 4});
  // The expected print comes from ToText itself, so this checks the parsing and the way back, not
  // the spelling.
  check("0,0,90", Quat::Euler({0, 0, 90}), ToText(Quat::Euler({0, 0, 90})));
  // Each short digit is doubled: 8 becomes 88, which is 136. Full opacity is left out when
  // printing.
  check("#F80", Color{1, 136 / 255.f, 0, 1}, "#FF8800");
  check("#FF880080", Color{1, 136 / 255.f, 0, 128 / 255.f});
  // Hex digits can't hold this colour: 0.3 * 255 is 76.5, and 1.6 lies above 1. It is therefore
  // printed as plain numbers.
  check("1,0.3,0,1.6", Color{1, .3f, 0, 1.6f});
  check("0,0 0.5,2 1,0", Curve::Through({{0, 0}, {.5f, 2}, {1, 0}}));
  check("0,0,1,2 1,1,0,0", Curve{{{0, 0, 1, 2}, {1, 1, 0, 0}}});
  // A gradient keeps colours and opacities in separate key lists, so the 80 in the text, 128 of
  // 255, also appears in the second list.
  check("0 #FFF, 1 #00000080", Gradient{{{0, Color{}}, {1, Color{0, 0, 0, 128 / 255.f}}}, {{0, 1}, {1, 128 / 255.f}}},
        "0 #FFFFFF, 1 #00000080");
  check(" 1,2  3,4 ", std::vector<Vec2>{{1, 2}, {3, 4}}, "1,2 3,4");
  check("", std::optional<int>());
  check("5", std::optional<int>(5));
  EXPECT_EQ(Parse<Curve>("OutQuad"), Curve::Of(Ease::OutQuad));
}

TEST(Values, SayWhatIsWrongWithAText) {
  EXPECT_EQ(Failure([] { Parse<int>("2.5"); }), "expected a whole number, not \"2.5\"");
  EXPECT_EQ(Failure([] { Parse<float>("1,5"); }), "expected a number, not \"1,5\"");
  EXPECT_EQ(Failure([] { Parse<float>("inf"); }), "expected a number, not \"inf\"");
  EXPECT_EQ(Failure([] { Parse<int>("3000000000"); }), "3000000000 is out of range");
  EXPECT_EQ(Failure([] { Parse<Vec2>("1"); }), "expected 2 numbers parted by commas, not \"1\"");
  EXPECT_EQ(Failure([] { Parse<Coin>("Tin"); }), "there is no Coin \"Tin\"");
  EXPECT_EQ(Failure([] { Parse<Item>("a"); }), "a Item has no text form");
  EXPECT_TRUE(Failure([] { Parse<Color>("#12"); }).starts_with("expected a colour"));
  EXPECT_TRUE(Failure([] { Parse<Color>("#12345Z"); }).starts_with("expected a colour"));
  EXPECT_TRUE(Failure([] { Parse<Curve>("1,0 0,1"); }).starts_with("expected keys in the order"));
}

TEST(Values, Convert) {
  // The source goes in as a type and an untyped pointer. The target can't be deduced, which is why
  // the calls spell out operator().
  auto to = []<class T, class F>(const F& from) { return Convert<T>(valueType<F>, &from); };
  // Halves go to the even neighbour: 2.5 gives 2 and 3.5 gives 4.
  EXPECT_EQ(to.operator()<int>(2.5f), 2);
  EXPECT_EQ(to.operator()<int>(3.5), 4);
  EXPECT_EQ(to.operator()<int>(true), 1);
  EXPECT_EQ(to.operator()<int>(Coin::Gem), 5);
  EXPECT_EQ(to.operator()<int>(std::string(" 12 ")), 12);
  // Must not pass through double, which would round this value up to 2^63.
  EXPECT_EQ(to.operator()<std::int64_t>(std::numeric_limits<std::int64_t>::max()),
            std::numeric_limits<std::int64_t>::max());
  EXPECT_EQ(to.operator()<bool>(.5f), true);
  EXPECT_EQ(to.operator()<bool>(std::string("FALSE")), false);
  EXPECT_EQ(to.operator()<Coin>(std::string("gem")), Coin::Gem);
  EXPECT_EQ(to.operator()<std::string>(false), "False");
  EXPECT_EQ(to.operator()<std::string>(Coin::Gold), "Gold");
  EXPECT_EQ(to.operator()<std::string>(.1f), "0.1");
  EXPECT_EQ(to.operator()<std::string>(Vec2{1, 2}), "1,2");
  EXPECT_EQ(to.operator()<std::string>(std::optional<int>()), "");
  EXPECT_EQ(Convert<int>(valueType<int>, nullptr), 0);
  EXPECT_EQ(Failure([&] { to.operator()<int>(3e9); }), "3000000000 is out of range");
  EXPECT_EQ(Failure([&] { to.operator()<int>(std::numeric_limits<float>::quiet_NaN()); }), "nan is out of range");
  EXPECT_EQ(Failure([&] { to.operator()<int>(std::string("x")); }), "expected a whole number, not \"x\"");
  EXPECT_EQ(Failure([&] { to.operator()<int>(Vec2{}); }), "a Vec2 is no number");
}

TEST(Paths, LeadToMembers) {
  ShopDef shop;
  // Two items share the Id b. The path Items.b must find the first, with Amount 2.
  shop.Items = {{"a", 1}, {"b", 2}, {"b", 3}};
  shop.Prices = {{Coin::Gem, 2}};
  auto sum = std::make_shared<SumDef>();
  sum->Parts = {std::make_shared<ConstNumberDef>()};
  shop.Cost = sum;
  auto text = [&](std::string_view path) {
    auto member = FindByPath(static_cast<BaseDef&>(shop), path);
    return WriteValue(*member.type, member.value);
  };
  EXPECT_EQ(text("Items.2.Amount"), "3");
  EXPECT_EQ(text("Items.b.Amount"), "2");
  EXPECT_EQ(text("Prices.Gem"), "2");
  EXPECT_EQ(text("Cost.Parts.0.Value"), "0");
  EXPECT_EQ(text("Place.x"), "0");
  EXPECT_EQ(Failure([&] { text("Items.c.Amount"); }), "Can't find element with id = c in collection");
  EXPECT_EQ(Failure([&] { text("Items.3"); }), "There is no element 3 among 3");
  EXPECT_EQ(Failure([&] { text("Cost.Parts.a"); }),
            "Can't access to element of list by Id (a). Please implement IReferable interface for elements");
  // In turn: an unknown member, an unset pointer, an empty optional, a key not in the map, a
  // member of a text and an empty path.
  for (auto* path : {"Nothing", "Gift.Amount", "Limit.x", "Prices.Gold", "Name.x", ""})
    EXPECT_TRUE(Failure([&] { text(path); }).ends_with(" not found")) << path;

  // Unlike Fill, SetMember starts from a new value: Amount was 2 and falls back to its default 1.
  SetMember(FindByPath(shop, "Items.b"), ParseJson(R"({"Id": "c"})"));
  EXPECT_EQ(text("Items.1"), R"({"Id":"c","Amount":1,"Type":1})");
  SetMember(FindByPath(shop, "Cost"), 7);
  EXPECT_EQ(shop.Cost->Get(), 7);
  // The second element is no object, so the whole assignment fails and the three old items remain,
  // where Fill would have kept the elements read so far.
  Failure([&] { SetMember(FindByPath(shop, "Items"), ParseJson(R"([{"Id": "x"}, 5])")); });
  EXPECT_EQ(shop.Items.size(), 3u);
}

TEST(Types, AnswerMethodsAndCopies) {
  ShopDef shop;
  auto& type = *FindType(typeid(shop));
  // The second argument points to the method's parameter and is null for a method without one.
  type.FindMethod("Close")->call(&shop, nullptr);
  EXPECT_EQ(shop.closed, 1);
  std::string days = "12";
  type.FindMethod("CloseFor")->call(&shop, &days);
  EXPECT_EQ(shop.closed, 12);
  EXPECT_EQ(type.FindMethod("Open"), nullptr);

  auto cost = std::make_shared<ConstNumberDef>();
  shop.Cost = cost;
  auto copy = Clone<BaseDef>(shop);
  cost->Value = 5;
  // The clone has its own Cost, so the change to 5 doesn't reach it. The cast would throw if the
  // copy had lost its ShopDef part.
  EXPECT_EQ(dynamic_cast<ShopDef&>(*copy).Cost->Get(), 0);
}
