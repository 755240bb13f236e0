/*
 * Measures reading a long JSON text into reflected objects and writing them back as text, with
 * Boost.JSON's parse as the baseline. The benchmarks share one text, which the first call of
 * Text() builds and keeps. The parsing ones report bytes per second, so their results can be
 * compared directly.
 */
#include <benchmark/benchmark.h>

#include <boost/json/parse.hpp>

#include "engine/core/json.h"

// Reading 5 MB of definitions into 20,000 objects, beside the library's bare parse of the same text.
namespace {

enum class Coin { Gold, Gem, Energy };
REFLECT_ENUM(Coin, Gold, Gem, Energy)

struct RuleDef {
  // Makes the type polymorphic: an item holds its rule by a pointer to this base, while the text
  // names LevelRuleDef as the type.
  virtual ~RuleDef() = default;
};
REFLECT(RuleDef, void)
struct LevelRuleDef : RuleDef {
  int From = 0, To = 0;
};
REFLECT(LevelRuleDef, RuleDef, From, To)

struct PriceDef {
  Coin Type = Coin::Gold;
  int Amount = 0;
};
REFLECT(PriceDef, void, Type, Amount)

struct ItemDef {
  std::string Id, Title, Icon;
  bool IsHidden = false;
  int Order = 0;
  std::int64_t Since = 0;
  float Scale = 1;
  Vec2 Offset;
  std::vector<PriceDef> Prices;
  std::vector<std::string> Tags;
  std::shared_ptr<RuleDef> Rule;
};
REFLECT(ItemDef, void, Id, Title, Icon, IsHidden, Order, Since, Scale, Offset, Prices, Tags, Rule)

const std::string& Text() {
  static const std::string text = [] {
    std::string items;
    for (int i = 0; i < 20'000; ++i) {
      auto number = std::to_string(i);
      // The first item opens the array and each later one begins with a comma. Since always gets
      // ten digits, as 10 + i % 90 stays within 10 and 99: item 0 has 1768464010, item 89 has
      // 1768464099.
      items += std::string(i ? "," : "[") + R"({"Id":"item_)" + number + R"(","Title":"shop.items.item_)" + number +
               R"(.title","Icon":"Icons/Items/)" + number + R"(","IsHidden":false,"Order":)" + number +
               R"(,"Since":17684640)" + std::to_string(10 + i % 90) + R"(,"Scale":1.25,"Offset":{"x":0.5,"y":-)" +
               number +
               R"(},"Prices":[{"Type":"Gem","Amount":12}],"Tags":["shop"],"Rule":{"$Type":"LevelRuleDef","From":3}})";
    }
    return items + "]";
  }();
  return text;
}

void LibraryParse(benchmark::State& state) {
  // Builds the text before the loop starts the clock.
  Text();
  for (auto _ : state) benchmark::DoNotOptimize(boost::json::parse(Text()));
  state.SetBytesProcessed(state.iterations() * static_cast<std::int64_t>(Text().size()));
}
BENCHMARK(LibraryParse)->Unit(benchmark::kMillisecond);

template <engine::Json (*parse)(std::string_view)>
void ReadIntoObjects(benchmark::State& state) {
  for (auto _ : state) {
    // Made anew in each pass, so the time includes allocating the objects and freeing them.
    std::vector<ItemDef> items;
    engine::Fill(items, parse(Text()));
    benchmark::DoNotOptimize(items);
  }
  state.SetBytesProcessed(state.iterations() * static_cast<std::int64_t>(Text().size()));
}
BENCHMARK(ReadIntoObjects<engine::ParseJson>)->Unit(benchmark::kMillisecond);
BENCHMARK(ReadIntoObjects<engine::ParseJsonToRead>)->Unit(benchmark::kMillisecond);

void WriteObjects(benchmark::State& state) {
  std::vector<ItemDef> items;
  engine::Fill(items, engine::ParseJson(Text()));
  for (auto _ : state) benchmark::DoNotOptimize(engine::Write(items));
}
BENCHMARK(WriteObjects)->Unit(benchmark::kMillisecond);

}  // namespace
