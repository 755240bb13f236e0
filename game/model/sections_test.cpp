#include "game/model/sections.h"

#include <gtest/gtest.h>

#include "engine/core/json.h"

namespace model {
namespace {

struct First {
  int Value = 1;
};
struct Second {
  First& first;
  explicit Second(First& first) : first(first) {}
};
class Things : public Sections<Things> {
public:
  Things() : Sections(true) {}
};
REFLECT(First, void, Value)

TEST(Sections, AreMadeInOrderAndFoundByType) {
  detail::AddSection<Things>(detail::Describe<Second>("Second", 2));
  detail::AddRecord<Things, First>("First", 1);
  {
    Things things;
    ASSERT_EQ(things.All().size(), 2u);
    EXPECT_EQ(&things.Get<Second>().first, &foundation::Get<First>());
    FillValue(*things.All()[0].type->value, things.Find("First"), ParseJson(R"({"Value": 5})"));
    EXPECT_EQ(foundation::Get<First>().Value, 5);
    EXPECT_EQ(things.Find("first"), nullptr);
  }
  Container::Clear();
}

}  // namespace
}  // namespace model
