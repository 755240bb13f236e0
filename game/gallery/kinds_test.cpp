#include <gtest/gtest.h>

#include <fstream>
#include <regex>

#include "engine/assets/catalogue.h"
#include "engine/core/json.h"
#include "engine/motion/animator.h"
#include "engine/ui/graphic.h"
#include "game/model/actions.h"
#include "game/model/restrictions.h"
#include "game/ui/tween_nodes/tween_node.h"
#include "game/world/wardrobe/wardrobe_defs.h"

namespace {

using Names = std::set<std::string, std::less<>>;

void Read(const std::string& text, const std::regex& name, Names& names) {
  for (std::sregex_iterator found(text.begin(), text.end(), name), end; found != end; ++found)
    names.insert((*found)[1]);
}
std::string ReadFile(const std::filesystem::path& path) {
  std::ifstream file(path);
  return {std::istreambuf_iterator<char>(file), {}};
}
// All that the sources in these folders name so.
Names NamedIn(std::initializer_list<std::filesystem::path> folders, const char* so) {
  Names names;
  for (auto& folder : folders)
    for (auto& entry : std::filesystem::recursive_directory_iterator(folder))
      if (entry.path().extension() == ".cpp" && !entry.path().string().ends_with("_test.cpp"))
        Read(ReadFile(entry.path()), std::regex(so), names);
  return names;
}
constexpr auto Listed = "\nREFLECT\\((\\w+)";

}  // namespace

// Whoever makes a view or a room finds each kind of component at work in some other one, or told of in the docs.
TEST(Content, ViewsShowEveryKindOfComponent) {
  Names shown;
  Catalogue::Open("build/content");
  for (auto& file : Catalogue::OfKind("view")) Read(file.Read(), std::regex("<(\\w+)"), shown);
  Read(ReadFile("docs/furnishing.md"), std::regex("`(\\w+Effect)`"), shown);
  auto kinds = NamedIn({"engine/ui", "game/binding", "game/ui", "game/model", "game/platform", "game/analytics",
                        "game/world", "game/library/older"},
                       Listed);
  auto added = NamedIn({"game"}, R"re((?:Add<(?:\w+::)*|Component>\("|")(\w+)[>"])re");  // code brings these by itself
  added.insert("UnlockedTag");  // lets a button answer that lessons silence: so far they silence none
  int count = 0;
  for (auto* base : {&typeid(binding::BaseBinding), &typeid(MeshEffect), &typeid(LayoutGroup), &typeid(ui::TweenNode),
                     &typeid(StateBehaviour), &typeid(Component)})
    for (auto* type : TypesBelow(*base)) {
      bool isFamily = !TypesBelow(*type->type).empty() || type->name == "MultiBinding";
      bool isMeant = *base != typeid(Component) || !added.contains(type->name);
      if (isFamily || !isMeant || !kinds.contains(type->name)) continue;
      ++count;
      EXPECT_TRUE(shown.contains(type->name)) << "No view has a " << type->name;
    }
  EXPECT_GT(count, 250);
}

// Whoever writes definitions finds each condition, each action and each way to get clothes in some other one, or in the
// docs, where each example can be copied as it stands.
TEST(Content, DefinitionsOrDocsShowEveryKind) {
  const std::type_info* bases[] = {&typeid(model::RestrictionDef), &typeid(model::ActionDef),
                                   &typeid(world::WardrobeItemAcquireDef)};
  Names shown, examples;
  Catalogue::Open("build/content");
  for (auto& file : Catalogue::OfKind("definition")) Read(file.Read(), std::regex(R"re("\$Type": "(\w+)")re"), shown);
  Read(ReadFile("docs/definitions.md"), std::regex(R"re(`(\{"\$Type": .*?\})`)re"), examples);
  for (auto& example : examples) {
    if (example.find("…") != example.npos) continue;
    auto json = ParseJson(example);
    auto name = ReadMember<std::string>(json, "$Type");
    shown.insert(name);
    for (auto* base : bases) {
      auto* kind = FindType(name, *base);
      if (!kind) continue;
      for (auto& [member, value] : json.get_object()) {
        if (member == "$Type") continue;
        auto* field = kind->FindField(std::string_view(member));
        if (!field) ADD_FAILURE() << name << " has no " << std::string_view(member);
        else EXPECT_NO_THROW(FillValue(*field->type, field->type->New().get(), value)) << example;
      }
    }
  }
  auto kinds = NamedIn({"game/story", "game/world"}, Listed);
  for (auto* base : bases)
    for (auto* type : TypesBelow(*base))
      if (kinds.contains(type->name)) EXPECT_TRUE(shown.contains(type->name)) << "Nothing shows " << type->name;
}
