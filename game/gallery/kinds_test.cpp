#include <gtest/gtest.h>

#include <fstream>
#include <regex>

#include "engine/assets/catalogue.h"
#include "engine/core/json.h"
#include "engine/motion/animator.h"
#include "engine/ui/graphic.h"
#include "game/model/sections.h"
#include "game/ui/tween_nodes/tween_node.h"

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
// All that such sources in these folders name so.
const std::regex NotTests("^(?!.*_test).*\\.cpp$");
constexpr auto Listed = "\nREFLECT\\((\\w+)";
Names NamedIn(std::initializer_list<std::filesystem::path> folders, const char* so,
              const std::regex& sources = NotTests) {
  Names names;
  for (auto& folder : folders)
    for (auto& entry : std::filesystem::recursive_directory_iterator(folder))
      if (std::regex_search(entry.path().string(), sources)) Read(ReadFile(entry.path()), std::regex(so), names);
  return names;
}

// What can stand in a definition, each with a field that holds it.
using Types = std::map<const TypeInfo*, const ValueType*>;
void FindTypes(const ValueType& type, Types& found) {
  if (type.kind == ValueType::Optional) return FindTypes(*static_cast<const OptionalType&>(type).item, found);
  if (type.kind == ValueType::List) return FindTypes(*static_cast<const ListType&>(type).item, found);
  if (type.kind == ValueType::Map) return FindTypes(*static_cast<const MapType&>(type).item, found);
  auto* info = type.Info();
  if (!info || !found.emplace(info, &type).second) return;
  for (auto* kind : info->make ? std::vector{info} : TypesBelow(*info->type))
    for (auto& field : kind->fields) FindTypes(*field.type, found);
}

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

// Whoever writes definitions finds each kind of condition, action, reward, number … in some other one, or in the docs,
// where each example can be copied as it stands.
TEST(Content, DefinitionsOrDocsShowEveryKind) {
  Types bases;
  for (auto& section : model::SectionTypes<model::GameDef>()) FindTypes(*section.value, bases);
  std::erase_if(bases, [](auto& base) { return base.first->make; });

  Names shown, examples;
  const std::regex name(R"re("\$Type": "(\w+)")re"), example(R"re(`(\{"\$Type": .*?\})`)re");
  Catalogue::Open("build/content");
  for (auto& file : Catalogue::OfKind("definition")) Read(file.Read(), name, shown);
  for (auto& page : std::filesystem::directory_iterator("docs"))
    if (page.path().extension() == ".md") Read(ReadFile(page.path()), example, examples);
  for (auto& text : examples) {
    Read(text, name, shown);
    auto json = ParseJson(text);
    const TypeInfo* kind = nullptr;
    for (auto& [base, field] : bases) {
      auto* found = base->FindKind(ReadMember<std::string>(json, "$Type"));
      if (!found) continue;
      kind = found;
      EXPECT_NO_THROW(FillValue(*field, field->New().get(), json)) << text;
    }
    ASSERT_TRUE(kind) << "There is no such kind: " << text;
    for (auto& [member, value] : json.get_object())
      EXPECT_TRUE(member == "$Type" || kind->FindField(std::string_view(member))) << kind->name << " has no " << member;
  }

  auto examplesOfCode = NamedIn({"game"}, Listed, std::regex("/gallery/.*\\.cpp$|test(ing)?\\.cpp$"));
  int count = 0;
  for (auto& [base, field] : bases)
    for (auto* kind : TypesBelow(*base->type)) {
      if (examplesOfCode.contains(kind->name)) continue;
      ++count;
      EXPECT_TRUE(shown.contains(kind->name)) << "Nothing shows the " << base->name << " " << kind->name;
    }
  EXPECT_GT(count, 450);
}
