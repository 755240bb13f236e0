#include <gtest/gtest.h>

#include <fstream>
#include <regex>

#include "engine/assets/catalogue.h"
#include "engine/motion/animator.h"
#include "engine/ui/graphic.h"
#include "game/ui/tween_nodes/tween_node.h"

// Whoever makes a view finds each kind of binding, effect, layout, reaction and sound at work in some other one.
TEST(Content, ViewsShowEveryKindOfComponent) {
  auto read = [](const std::string& text, const std::regex& name, std::set<std::string, std::less<>>& names) {
    for (std::sregex_iterator found(text.begin(), text.end(), name), end; found != end; ++found)
      names.insert((*found)[1]);
  };
  std::set<std::string, std::less<>> shown, kinds;
  Catalogue::Open("build/content");
  for (auto& file : Catalogue::OfKind("view")) read(file.Read(), std::regex("<(\\w+)"), shown);
  for (std::filesystem::path folder : {"engine/ui", "game/binding", "game/ui", "game/model", "game/platform",
                                       "game/analytics", "game/world/camera", "game/library/older"})
    for (auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
      if (entry.path().extension() != ".cpp" || entry.path().string().ends_with("_test.cpp")) continue;
      std::ifstream file(entry.path());
      std::string text(std::istreambuf_iterator<char>(file), {});
      read(text, std::regex("\nREFLECT\\((\\w+)"), kinds);
    }
  int count = 0;
  for (auto* base : {&typeid(binding::BaseBinding), &typeid(MeshEffect), &typeid(LayoutGroup), &typeid(ui::TweenNode),
                     &typeid(StateBehaviour), &typeid(Component)})
    for (auto* type : TypesBelow(*base)) {
      bool isFamily = !TypesBelow(*type->type).empty() || type->name == "MultiBinding";
      static const std::regex small("^Localize|^Variable|Funnel|CombinedAlpha|Sound|PineNumber");
      bool isMeant = *base != typeid(Component) || std::regex_search(std::string(type->name), small);
      if (isFamily || !isMeant || !kinds.contains(type->name)) continue;
      ++count;
      EXPECT_TRUE(shown.contains(type->name)) << "No view has a " << type->name;
    }
  EXPECT_GT(count, 250);
}
